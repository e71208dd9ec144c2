#pragma once
#include <cstdint>
#include <string>
#include <vector>

class Proto_GamePlay_PlayerInfo_SaveData;

namespace fg {

/// Things of one kind in a player's storage.
struct PlayerItemEntry {
    std::string metaID;
    int num = 0;
    bool operator==(const PlayerItemEntry&) const = default;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(metaID, num);
    }
};

/// A player of a game.
struct PlayerVo {
    static constexpr int kMostTowers = 5;  ///< that a player takes along

    std::string uid;
    std::string influenceID;  ///< the player's faction
    std::string nickName;
    std::vector<std::string> carryTowerArray;  ///< meta ids
    std::vector<PlayerItemEntry> storageArray;
    std::string heroMetaID;  ///< the hero that the player chose, empty for the default one; not stored
    std::string seatKey;     ///< which only this player and the host know; stored, but never sent

    bool operator==(const PlayerVo&) const = default;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(uid, influenceID, nickName, carryTowerArray, storageArray, heroMetaID);
    }
    int32_t ShiLiHash() const;

    Proto_GamePlay_PlayerInfo_SaveData ToProto() const;
    static PlayerVo FromProto(const Proto_GamePlay_PlayerInfo_SaveData& message);
};

}  // namespace fg
