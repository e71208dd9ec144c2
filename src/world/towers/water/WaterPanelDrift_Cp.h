#pragma once
#include "world/objects/OSOComponent.h"
#include "world/objects/OSOComponentNet.h"
#include "world/tracks/TrackWalker.h"

namespace fg {

/// Lets a raft drift along its channel, any way at forks and back where it ends. The host of the game moves it; all
/// peers know which piece it has, so that nobody tries to place another one there.
class WaterPanelDrift_Cp final : public OSOComponent {
  public:
    /// On the host: it stays where it is meanwhile.
    void SetAnchored(bool isAnchored) { isAnchored_ = isAnchored; }

    void OnBegin(const OSOInitContext& context) override;
    bool IsDriven() const override;
    float TickInterval() const override { return 0; }
    void OnTick() override;
    void OnDead(DeadReason) override { Leave(); }
    void OnEnd() override { Leave(); }
    std::string SaveKey() const override { return "s8"; }
    std::string SaveData() const override;
    void OnAllObjectsLoaded() override;

  private:
    bool Embark();
    void OnPiece(IVec2 before, IVec2 now);
    void Rest();
    void Leave();

    static constexpr IVec2 kNoPiece{-1};

    OSOSynced<IVec2> piece_{this, kNoPiece, &WaterPanelDrift_Cp::OnPiece};  ///< its middle
    TrackWalker walker_;
    float rest_ = 0;  ///< seconds
    bool isAnchored_ = false;
    std::string saved_;  ///< until it is on its way again
};

}  // namespace fg
