#include "lobby/Mono_LanGameRoom_Player.h"

#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/records/BuildItemMeta.h"
#include "data/meta/records/HeroMeta.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Theme.h"
#include "lobby/LanJoinCheck.h"
#include "lobby/LanRoomPlayerList.h"
#include "lobby/Mono_LanGameRoom_GlobalData.h"
#include "services/AccountStore.h"
#include "ui/popups/FloatingToast.h"
#include "ui/scene/SceneFlowState.h"
#include "world/influence/InfluenceManager.h"

namespace fg {
namespace {

void Refuse(const char* textKey) {
    FloatingToast::ShowLocalizedColored(textKey, *Theme::Get().FindColor("bad"));
}

/// Whoever has chosen no name is "Player 2", so that friends can tell each other apart.
std::string NameInRoom(const std::string& chosen) {
    const auto* list = GameFacade::Find<LanRoomPlayerList>();
    if (!chosen.empty() || !list) return chosen;
    const std::vector<Mono_LanGameRoom_Player*> players = list->Players();
    return FGCommonUtil::FreeName("Lan/PlayerName", players.size(), [&](const std::string& name) {
        return std::ranges::count(players, name, &Mono_LanGameRoom_Player::NickName) > 0;
    });
}

}  // namespace

template <class T>
void Mono_LanGameRoom_Player::OnChanged(const T&, const T&) {
    LanRoomPlayerList::NotifyChanged();
}

void Mono_LanGameRoom_Player::OnStartClient() {
    if (auto* list = GameFacade::Find<LanRoomPlayerList>()) list->Add(*this);
}

void Mono_LanGameRoom_Player::OnStopClient() {
    if (auto* list = GameFacade::Find<LanRoomPlayerList>()) list->Remove(*this);
}

void Mono_LanGameRoom_Player::TakeAccountChoice() {
    const AccountStore& account = AccountStore::Get();
    if (nickName_->empty() || !account.NickName().empty()) nickName_ = NameInRoom(account.NickName());
    heroMetaID_ = account.HeroMetaId();
    syncChoiceTowerList_.Assign(account.TowerChoice());
    LanRoomPlayerList::NotifyChanged();
}

void Mono_LanGameRoom_Player::Switch_IsReady() {
    if (!isReadyForStartGame_ && ChoiceInfluence().empty()) return Refuse("Manual/Toast_Need_ChoiceInfluence");
    isReadyForStartGame_ = !isReadyForStartGame_;
    LanRoomPlayerList::NotifyChanged();
}

void Mono_LanGameRoom_Player::Switch_Influence(const std::string& influenceID) {
    if (isReadyForStartGame_) return Refuse("Manual/Toast_Need_CancelReadyFirst");
    choiceInfluence_ = influenceID;
    LanRoomPlayerList::NotifyChanged();
}

void Mono_LanGameRoom_Player::CallToStart() {
    auto* list = GameFacade::Find<LanRoomPlayerList>();
    const bool hasBegun = SceneFlowState::Get().isSwitching;
    if (!IsServer() || !list || !list->Room() || hasBegun) return;
    const bool isSomebodyComing = std::ranges::any_of(Net::Get().Connections(), [](const auto& connection) {
        return !connection->Player();  // let in, and still loading the room
    });
    if (isSomebodyComing || !list->AllReady()) return Refuse("Manual/Toast_Need_AllPlayerReady");
    list->Room()->StartGame();
}

std::string Mono_LanGameRoom_Player::NickName() const {
    return FGCommonUtil::ShortName(nickName_);
}

const std::string& Mono_LanGameRoom_Player::ChoiceInfluence() const {
    static const std::string kNone;
    const auto* factions = GameFacade::Find<InfluenceManager>();
    const InfluenceData* side = factions ? factions->Find(choiceInfluence_.Get()) : nullptr;
    return side && side->isPlayerCanJoin ? side->id : kNone;
}

PlayerVo Mono_LanGameRoom_Player::ToPlayer() const {
    const ActorConfigTable& tables = ActorConfigTable::Get();
    std::vector<std::string> towers;
    for (const std::string& metaID : syncChoiceTowerList_) {
        const auto* tower = tables.TryGet<BuildItemMeta>(metaID);
        if (tower && tower->CanBeCarried() && towers.size() < PlayerVo::kMostTowers) towers.push_back(metaID);
    }
    return {.uid = gid_,
            .influenceID = ChoiceInfluence(),
            .nickName = NickName(),
            .carryTowerArray = std::move(towers),
            .heroMetaID = tables.TryGet<HeroMeta>(HeroMetaID()) ? HeroMetaID() : "",
            .seatKey = LanJoinCheck::Get().SeatKeyOf(gid_)};
}

REGISTER_COMPONENT(Mono_LanGameRoom_Player);

}  // namespace fg
