#include "data/schema/OSOInitDTO.h"

#include "proto_game_core.pb.h"

namespace fg {

Proto_Struct_AttackOrder AttackOrderValue::ToProto() const {
    Proto_Struct_AttackOrder message;
    message.set_ishavedata(isHaveData);
    message.set_attackshili(attackShiLi);
    message.set_ishavefirstpri_pos(isHaveFirstPRIPos);
    message.set_firstpri_posx(firstPRIPos.x);
    message.set_firstpri_posz(firstPRIPos.z);
    return message;
}

AttackOrderValue AttackOrderValue::FromProto(const Proto_Struct_AttackOrder& message) {
    return {.isHaveData = message.ishavedata(),
            .attackShiLi = message.attackshili(),
            .isHaveFirstPRIPos = message.ishavefirstpri_pos(),
            .firstPRIPos = {message.firstpri_posx(), 0, message.firstpri_posz()}};
}

Proto_OSO_InitDTO OSOInitDTO::ToProto() const {
    Proto_OSO_InitDTO message;
    message.set_ishavedata(isHaveData);
    message.mutable_carrybufflist()->Assign(carryBuffList.begin(), carryBuffList.end());
    message.set_lua_customtag(luaCustomTag);
    message.set_csharp_customtag(csharpCustomTag);
    message.set_unitaistrategy(static_cast<int32_t>(unitAIStrategy));
    *message.mutable_unitai_attackorder() = unitAIAttackOrder.ToProto();
    *message.mutable_raw_anainfo() = rawAnAInfo.ToProto();
    message.set_isrecordbatchcount(isRecordBatchCount);
    return message;
}

OSOInitDTO OSOInitDTO::FromProto(const Proto_OSO_InitDTO& message) {
    if (!message.ishavedata()) return {};
    return {.isHaveData = true,
            .carryBuffList = {message.carrybufflist().begin(), message.carrybufflist().end()},
            .luaCustomTag = message.lua_customtag(),
            .csharpCustomTag = message.csharp_customtag(),
            .unitAIStrategy = static_cast<MindType>(message.unitaistrategy()),
            .unitAIAttackOrder = AttackOrderValue::FromProto(message.unitai_attackorder()),
            .rawAnAInfo = Struct_AnA_Info::FromProto(message.raw_anainfo()),
            .isRecordBatchCount = message.isrecordbatchcount()};
}

Proto_OSO_CreateBatch_SaveData OSOCreateBatchRecord::ToProto() const {
    Proto_OSO_CreateBatch_SaveData message;
    message.set_createtype(createType);
    message.set_playeruid(playerUID);
    message.set_posx(position.x);
    message.set_posz(position.z);
    message.set_rotationy(rotationY);
    message.set_metaid(metaID);
    message.set_instanceid(instanceID);
    message.set_shili(shili);
    *message.mutable_ext() = ext.ToProto();
    return message;
}

OSOCreateBatchRecord OSOCreateBatchRecord::FromProto(const Proto_OSO_CreateBatch_SaveData& message) {
    return {.createType = message.createtype(),
            .playerUID = message.playeruid(),
            .position = {message.posx(), 0, message.posz()},
            .rotationY = message.rotationy(),
            .metaID = message.metaid(),
            .instanceID = message.instanceid(),
            .shili = message.shili(),
            .ext = OSOInitDTO::FromProto(message.ext())};
}

}  // namespace fg
