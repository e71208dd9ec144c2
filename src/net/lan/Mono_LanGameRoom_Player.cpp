#include "net/lan/Mono_LanGameRoom_Player.h"

#include "core/scene/GameFacade.h"
#include "data/meta/records/HeroMeta.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/text/Texts.h"
#include "net/lan/LanRoomPlayerList.h"
#include "net/lan/Mono_LanGameRoom_GlobalData.h"
#include "services/AccountStore.h"
#include "ui/framework/dialog/FloatingToast.h"
#include "world/influence/InfluenceManager.h"

namespace fg {
namespace {

void Refuse(const char* textKey) {
    FloatingToast::ShowLocalizedColored(textKey, {1, 0, 0, 1});
}

/// Who has chosen no name is "Player 2", so that friends can tell each other apart.
std::string NameInRoom(const std::string& chosen) {
    const auto* list = GameFacade::Find<LanRoomPlayerList>();
    if (!chosen.empty() || !list) return chosen;
    const std::vector<Mono_LanGameRoom_Player*> players = list->Players();
    for (size_t number = players.size();; ++number) {
        const std::string name = fmt::format("{} {}", Texts::Get().Find("Lan/Player"), number);
        if (std::ranges::find(players, name, &Mono_LanGameRoom_Player::NickName) == players.end()) return name;
    }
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
    if (!isReadyForStartGame_ && choiceInfluence_->empty()) return Refuse("Manual/Toast_Need_ChoiceInfluence");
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
    if (!IsServer() || !list || !list->Room()) return;
    if (!list->AllReady()) return Refuse("Manual/Toast_Need_AllPlayerReady");
    list->Room()->StartGame();
}

bool Mono_LanGameRoom_Player::IsReadyForStartGame() const {
    const auto* factions = GameFacade::Find<InfluenceManager>();
    const InfluenceData* side = factions ? factions->Find(ChoiceInfluence()) : nullptr;
    return isReadyForStartGame_ && side && side->isPlayerCanJoin;
}

/// Without what this game doesn't know: it comes from other devices.
PlayerVo Mono_LanGameRoom_Player::ToPlayer() const {
    const ActorConfigTable& tables = ActorConfigTable::Get();
    std::vector<std::string> towers = syncChoiceTowerList_.Items();
    std::erase_if(towers, [&](const std::string& tower) { return !tables.BuildTagOf(tower); });
    return {.uid = gid_,
            .influenceID = choiceInfluence_,
            .nickName = nickName_,
            .carryTowerArray = std::move(towers),
            .heroMetaID = tables.TryGet<HeroMeta>(HeroMetaID()) ? HeroMetaID() : ""};
}

REGISTER_COMPONENT(Mono_LanGameRoom_Player);

}  // namespace fg
