#include "world/combat/OSO_CP_AttackProperty.h"

#include "engine/base/Random.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"

namespace fg {

void OSO_CP_AttackProperty::OnBegin(const OSOInitContext&) {
    static const HashedName kRange("Property_AttackRange"), kView("Property_ViewRange"), kDamage("Property_Damage"),
        kDamageAnA("Property_Damage_AnA"), kCooldown("Property_Cooldown"), kDuration("Property_AttackDuration"),
        kForce("Property_PhysicForcePower"), kBuff("Property_CarryBuff");
    const auto number = [&](const HashedName& key) { return Host().Property<float>(key).value_or(0); };
    if (const auto range = Host().Property<Vec2>(kRange)) attackRange_ = Random::Get().Range(range->x, range->y);
    damage_ = Host().Property<int>(kDamage).value_or(0);
    damageAnA_ = Host().Property<int>(kDamageAnA).value_or(damage_);
    cooldown_ = number(kCooldown);
    viewRange_ = number(kView);
    attackDuration_ = number(kDuration);
    physicForcePower_ = number(kForce);
    carryBuff_ = Host().Property<std::string>(kBuff).value_or("");
}

float OSO_CP_AttackProperty::Cooldown() const {
    return std::max(cooldown_ * Host().Buffs().cooldownFactor, 0.0f);
}

HitInfo OSO_CP_AttackProperty::CreateHitInfo() const {
    const float damage = static_cast<float>(damage_) * Host().Buffs().damageFactor;
    const Struct_OSO_Type& type = Container().Quick_OSO_Type();
    return {.damage = static_cast<int>(std::ceil(std::max(damage, 0.0f))),
            .attackerUniqueID = Container().UniqueID(),
            .attackerInfluenceID = Container().ShiLi_String(),
            .isCanAttackFlyUnit = type.isCanAttackFlyUnit,
            .attackType = type.attackType,
            .carryBuffMetaID = carryBuff_};
}

}  // namespace fg
