#pragma once
#include "world/objects/OSOComponentNet.h"
#include "world/objects/components/OSO_CP_Sign.h"

namespace fg {

/// An economy building that can be extended in the endless game, once: then it brings more and stores more.
class OSO_CP_EconomyEnhance final : public OSO_CP_Sign {
  public:
    static bool IsNeededBy(const OSOHost& host);

    /// Of any building; what is extended counts only in the endless game.
    static bool Counts(const OSOHost& host);

    bool IsEnhanced() const { return isEnhanced_; }
    /// On the host, when it was paid.
    void Enhance() { isEnhanced_ = true; }

    void OnBegin(const OSOInitContext& context) override;
    std::string SaveKey() const override { return "s5"; }
    std::string SaveData() const override;

  private:
    std::string Text() const override;
    void OnEnhanced(bool before, bool now);

    OSOSynced<bool> isEnhanced_{this, false, &OSO_CP_EconomyEnhance::OnEnhanced};
};

}  // namespace fg
