#include "world/influence/GamePlayers.h"

#include "core/scene/GameFacade.h"
#include "engine/objects/ComponentType.h"
#include "proto_main_game_gameplay.pb.h"
#include "services/AccountStore.h"
#include "ui/scene/SceneFlowState.h"
#include "world/influence/InfluenceManager.h"

namespace fg {
namespace {

constexpr int kMostOfAKind = 999'999;  // in a player's storage

}  // namespace

void GamePlayers::OnStartClient() {
    running_ = this;
    all.onChanged.Add(this, &GamePlayers::TellSides);
    TellSides();
}

const PlayerVo& GamePlayers::Self() {
    static const PlayerVo kNobody;
    const PlayerVo* self = running_ ? running_->all.Find(AccountStore::Get().PlayerId()) : nullptr;
    return self ? *self : kNobody;
}

bool GamePlayers::ChangeItem(const std::string& metaID, int delta, const std::string& playerUid) {
    const PlayerVo* known = all.Find(playerUid);
    if (!known) return false;
    PlayerVo player = *known;
    std::vector<PlayerItemEntry>& items = player.storageArray;
    auto item = std::ranges::find(items, metaID, &PlayerItemEntry::metaID);
    if (item == items.end()) item = items.insert(item, {metaID, 0});
    item->num = static_cast<int>(std::min<int64_t>(int64_t{item->num} + delta, kMostOfAKind));
    std::erase_if(items, [](const PlayerItemEntry& entry) { return entry.num <= 0; });
    all.Set(playerUid, std::move(player));
    return true;
}

void GamePlayers::ChangeItem_All(const std::string& metaID, int delta) {
    std::vector<std::string> uids;
    for (const auto& [uid, player] : all) uids.push_back(uid);
    for (const std::string& uid : uids) ChangeItem(metaID, delta, uid);
}

void GamePlayers::TellSides() {
    auto* influences = GameFacade::Find<InfluenceManager>();
    if (!influences) return;
    std::vector<int32_t> played;
    for (const auto& [uid, player] : all) played.push_back(player.ShiLiHash());
    influences->SetPlayers(Self().influenceID, std::move(played));
}

void GamePlayers::Gather(const Proto_GamePlay_GlobalData_SaveData& saved) {
    AddThose(saved);
    GiveEverybodyASide();
}

/// All of the saved game are expected back, unless somebody goes on with it alone. Whoever hosts plays too.
void GamePlayers::AddThose(const Proto_GamePlay_GlobalData_SaveData& saved) {
    const SceneEnterArgs& args = SceneFlowState::Get().enterArgs;
    const bool isForFriends = args.mode == EnterMode::LAN_GAME || args.players.empty();
    for (const PlayerVo& player : args.players) all.Set(player.uid, player);
    for (const auto& message : saved.playerarray()) {
        PlayerVo player = PlayerVo::FromProto(message);
        player.uid = AccountStore::PlayerIdOf(player.uid);
        const PlayerVo* now = all.Find(player.uid);
        if (now) player.heroMetaID = now->heroMetaID;
        if (now) player.seatKey = now->seatKey;
        if (now || isForFriends) {
            all.Set(player.uid, player);
        } else {
            absent_.push_back(std::move(player));
        }
    }
    const PlayerVo host = AccountStore::Get().AsPlayer();
    if (!all.Has(host.uid)) all.Set(host.uid, host);
}

/// Not every map has the usual one, or leaves it to players.
void GamePlayers::GiveEverybodyASide() {
    const auto* influences = GameFacade::Find<InfluenceManager>();
    if (!influences) return;
    const auto side = std::ranges::find(influences->All(), true, &InfluenceData::isPlayerCanJoin);
    if (side == influences->All().end()) return;
    for (auto [uid, player] : std::vector(all.Entries())) {
        const InfluenceData* known = influences->Find(player.influenceID);
        if (known && known->isPlayerCanJoin) continue;
        player.influenceID = side->id;
        all.Set(uid, player);
    }
}

REGISTER_COMPONENT(GamePlayers);

}  // namespace fg
