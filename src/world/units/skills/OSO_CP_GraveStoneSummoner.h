#pragma once
#include "world/objects/Ability.h"

namespace fg {

class Unit_AI_ShareData;

/// A grave stone that a king has raised: calls the dead for a while, and breaks. Nothing can be built around it. The
/// dead fight for its master, the king; when they fall apart, their strength goes to him.
class OSO_CP_GraveStoneSummoner final : public Ability {
  public:
    void OnBegin(const OSOInitContext& context) override;
    float TickInterval() const override { return 0.1f; }
    void OnTick() override;

    std::string SaveKey() const override { return "s7"; }
    std::string SaveData() const override;

  private:
    /// Seconds until then.
    struct Left {
        float breaks = 10, summons = 1;
        template <class Wire>
        void Serialize(Wire& wire) {
            wire(breaks, summons);
        }
    };

    void Summon();

    Unit_AI_ShareData* unit_ = nullptr;       ///< on the peer that decides for the stone
    double breaksAt_ = 0, nextSummonAt_ = 0;  ///< game time
};

}  // namespace fg
