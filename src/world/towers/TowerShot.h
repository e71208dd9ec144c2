#pragma once
#include <string>

#include "engine/base/Math.h"
#include "world/objects/Ability.h"

namespace fg {

class DamageTarget;
class OSO_CP_AttackProperty;

/// What a tower shoots and what is seen and heard of it, as its template says. The settings of abilities that shoot
/// begin with it.
struct TowerShot {
    std::string shot;  ///< its projectile
    std::string sound;
    std::string flash;        ///< the effect at the muzzle
    bool isAtGround = false;  ///< aims at the feet, not at the heart

    template <class Kind>
    static void DescribeFields(SettingsOf<Kind>& fields) {
        fields.Add("shot", &TowerShot::shot);
        fields.Add("sound", &TowerShot::sound);
        fields.Add("flash", &TowerShot::flash);
        fields.Add("isAtGround", &TowerShot::isAtGround);
    }

    static constexpr const char* kMuzzle = "Muzzle";  ///< the part of a tower's model where its shots start

    AttackShow Show() const { return {.shot = shot, .from = kMuzzle, .flash = flash, .sound = sound}; }
    /// By the peer that decides for the tower.
    void Fire(const OSO_CP_AttackProperty& tower, Vec3 muzzle, const DamageTarget& target) const;
};

}  // namespace fg
