#include "data/schema/PlayerVo.h"

#include "engine/base/StringHash.h"
#include "proto_main_game_gameplay.pb.h"

namespace fg {

int32_t PlayerVo::ShiLiHash() const {
    return engine::StringHash(influenceID);
}

Proto_GamePlay_PlayerInfo_SaveData PlayerVo::ToProto() const {
    Proto_GamePlay_PlayerInfo_SaveData message;
    message.set_uid(uid);
    message.set_influenceid(influenceID);
    message.set_nickname(nickName);
    message.set_seatkey(seatKey);
    for (const auto& tower : carryTowerArray) {
        if (!tower.empty()) message.add_carrytowerarray(tower);
    }
    for (const auto& item : storageArray) {
        auto* stored = message.add_storagearray();
        stored->set_metaid(item.metaID);
        stored->set_num(item.num);
    }
    return message;
}

PlayerVo PlayerVo::FromProto(const Proto_GamePlay_PlayerInfo_SaveData& message) {
    PlayerVo player{.uid = message.uid(),
                    .influenceID = message.influenceid(),
                    .nickName = message.nickname(),
                    .carryTowerArray = {message.carrytowerarray().begin(), message.carrytowerarray().end()},
                    .seatKey = message.seatkey()};
    for (const auto& item : message.storagearray()) player.storageArray.push_back({item.metaid(), item.num()});
    return player;
}

}  // namespace fg
