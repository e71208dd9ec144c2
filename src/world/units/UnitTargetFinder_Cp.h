#pragma once
#include "world/units/Unit_AI_ShareData.h"

namespace fg {

/// Makes its object a decoy: enemies leave it alone, but for a few at a time that it draws away from what they want.
/// On the host of the game:
///
///     soldier.AddComponent<UnitTargetFinder_Cp>(2);
class UnitTargetFinder_Cp final : public OSOComponent {
  public:
    explicit UnitTargetFinder_Cp(int mostAttracted) : most_(static_cast<size_t>(std::max(mostAttracted, 0))) {}
    int MostAttracted() const { return static_cast<int>(most_); }

    void OnBegin(const OSOInitContext& context) override;
    void OnEnd() override;
    void OnTick() override;
    float TickInterval() const override { return 0.5f; }

  private:
    bool CanAttract(const DamageTarget& enemy, const Unit_AI_ShareData& mind) const;

    const size_t most_;
    std::vector<Ref<Unit_AI_ShareData>> attracted_;
};

}  // namespace fg
