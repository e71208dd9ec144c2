#include "lobby/LanRoomPlayerList.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "lobby/Mono_LanGameRoom_GlobalData.h"
#include "lobby/Mono_LanGameRoom_Player.h"

namespace fg {

std::vector<Mono_LanGameRoom_Player*> LanRoomPlayerList::Players() const {
    std::vector<Mono_LanGameRoom_Player*> players;
    for (const auto& player : players_) {
        if (player) players.push_back(player.Get());
    }
    return players;
}

Mono_LanGameRoom_Player* LanRoomPlayerList::LocalPlayer() const {
    for (Mono_LanGameRoom_Player* player : Players()) {
        if (player->IsMine()) return player;
    }
    return nullptr;
}

bool LanRoomPlayerList::AllReady() const {
    return std::ranges::all_of(Players(), &Mono_LanGameRoom_Player::IsReadyForStartGame);
}

void LanRoomPlayerList::SetRoom(Mono_LanGameRoom_GlobalData& room) {
    room_ = &room;
}

void LanRoomPlayerList::Add(Mono_LanGameRoom_Player& player) {
    players_.emplace_back(&player);
    NotifyChanged();
}

void LanRoomPlayerList::Remove(Mono_LanGameRoom_Player& player) {
    std::erase_if(players_, [&](const auto& each) { return !each || each == &player; });
    NotifyChanged();
}

void LanRoomPlayerList::NotifyChanged() {
    FarrowgateFacade::NOTIFY().BroadcastAtFrameEnd(Notices::kRoomChanged);
}

}  // namespace fg
