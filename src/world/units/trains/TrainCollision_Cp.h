#pragma once
#include "world/combat/TargetQuery.h"
#include "world/objects/Ability.h"

namespace fg {

class OSO_CP_AttackProperty;
class OSO_CP_Blood;
class PhysicMove_Cp;
class TrainWagon_Cp;
class Train_Cp;

/// What a train does to those whom it touches: they fly off, but it breaks on whoever is too heavy for that. One with
/// powder explodes at the first touch. Beside the rails buildings count too. On the host.
class TrainCollision_Cp final : public Ability {
  public:
    struct Settings {
        bool explodes = false;
    };
    static void DescribeFields(SettingsOf<TrainCollision_Cp>& fields) { fields.Add("explodes", &Settings::explodes); }
    explicit TrainCollision_Cp(const Settings& settings) : settings_(settings) {}

    /// Breaks on it. Another train doesn't survive that either.
    void CrashInto(const DamageTarget& other);

    void OnBegin(const OSOInitContext&) override;
    float TickInterval() const override { return 0; }
    void OnTick() override;

  private:
    void Touch();
    void FindTouched(TargetList& touched) const;
    bool IsInWay(const DamageTarget& target) const;
    void Throw(const DamageTarget& target, PhysicMove_Cp& body) const;
    void Burst();

    const Settings settings_;
    const Train_Cp* train_ = nullptr;
    const TrainWagon_Cp* wagon_ = nullptr;
    const OSO_CP_AttackProperty* attack_ = nullptr;
    OSO_CP_Blood* blood_ = nullptr;
    Vec3 checkedAt_{0};
};

}  // namespace fg
