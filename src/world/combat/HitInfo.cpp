#include "world/combat/HitInfo.h"

#include "core/scene/GameFacade.h"
#include "proto_main_game_gameplay.pb.h"
#include "world/influence/InfluenceManager.h"

namespace fg {

Side HitInfo::AttackerSide() const {
    const auto* influences = GameFacade::Find<InfluenceManager>();
    return influences ? influences->SideOf(attackerInfluenceID.Hash()) : kNoSide;
}

bool HitInfo::IsHelpFor(Side side) const {
    const auto* influences = GameFacade::Find<InfluenceManager>();
    return damage <= 0 && influences && influences->IsAlly(AttackerSide(), side);
}

Proto_GamePlay_HitInfo HitInfo::ToProto() const {
    Proto_GamePlay_HitInfo message;
    message.set_type(type);
    message.set_damage(damage);
    message.set_attackeruniqueid(attackerUniqueID);
    message.set_attackerinfluenceid(attackerInfluenceID.Text());
    message.set_iscanattackflyunit(isCanAttackFlyUnit);
    message.set_attacker_ana_attacktype(static_cast<int>(attackType));
    message.set_attacker_ana_attacklevel(attackLevel);
    message.set_carrybuffmetaid(carryBuffMetaID.Text());
    message.set_hatevalue(hateValue);
    message.set_borntargetmetaid(bornTargetMetaID.Text());
    message.set_borntargetcarrybuffmetaid(bornTargetCarryBuffMetaID.Text());
    message.set_ext_float_1(ext[0]);
    message.set_ext_float_2(ext[1]);
    message.set_ext_float_3(ext[2]);
    message.set_ext_string_1(extTexts[0].Text());
    message.set_ext_string_2(extTexts[1].Text());
    message.set_ext_string_3(extTexts[2].Text());
    message.set_ext_string_4(extTexts[3].Text());
    return message;
}

HitInfo HitInfo::FromProto(const Proto_GamePlay_HitInfo& message) {
    return {
        .type = message.type(),
        .damage = message.damage(),
        .attackerUniqueID = message.attackeruniqueid(),
        .attackerInfluenceID = message.attackerinfluenceid(),
        .isCanAttackFlyUnit = message.iscanattackflyunit(),
        .attackType = static_cast<AttackKind>(message.attacker_ana_attacktype()),
        .attackLevel = message.attacker_ana_attacklevel(),
        .carryBuffMetaID = message.carrybuffmetaid(),
        .hateValue = message.hatevalue(),
        .bornTargetMetaID = message.borntargetmetaid(),
        .bornTargetCarryBuffMetaID = message.borntargetcarrybuffmetaid(),
        .ext = {message.ext_float_1(), message.ext_float_2(), message.ext_float_3()},
        .extTexts = {message.ext_string_1(), message.ext_string_2(), message.ext_string_3(), message.ext_string_4()}};
}

}  // namespace fg
