#include "services/AccountStore.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "data/schema/InfluenceData.h"
#include "engine/files/Entries.h"
#include "engine/net/Net.h"

namespace fg {
namespace {

constexpr const char* kNickName = "Key_NickName";
constexpr const char* kTowers = "ChoiceTowerList";
constexpr const char* kHero = "ChoiceHeroMetaID";
constexpr const char* kSecret = "Key_Secret";
constexpr const char* kAgreed = "Policy_IsAgree";
constexpr const char* kDefaultHero = "Hero_Knight";
constexpr const char* kPlayer = "player-";

std::string MakePlayerId(const char* kind, const std::string& secret) {
    constexpr size_t kDigits = 32;
    return kPlayer + Sign(kind, secret).substr(0, kDigits);
}

std::vector<std::string> DefaultTowers() {
    std::vector<std::string> towers;
    for (const char* tag : {"Trap_Spike", "Barrack_Sword", "Tower_Fire", "Tower_Cannon", "Tower_Archer"}) {
        const IBuildLevelMeta* tower = ActorConfigTable::Get().Derived().buildTags.TryGetByLevel(tag, 1);
        if (tower) towers.push_back(tower->MetaID());
    }
    return towers;
}

}  // namespace

AccountStore::AccountStore() : publicNumber_(PublicNumberOf(accountId_)), playerId_(PlayerIdOf(accountId_)) {
    Entries entries;
    nickName_ = entries.GetText(kNickName);
    towerChoice_ = entries.Has(kTowers) ? entries.GetTexts(kTowers) : DefaultTowers();
    heroMetaId_ = entries.GetText(kHero, kDefaultHero);
    hasAgreed_ = entries.GetBool(kAgreed);
    secret_ = entries.GetText(kSecret);
    if (!secret_.empty()) return;
    secret_ = NewGuid();
    entries.SetText(kSecret, secret_);
}

void AccountStore::SetAccountId(std::string id) {
    accountId_ = std::move(id);
    publicNumber_ = PublicNumberOf(accountId_);
    playerId_ = PlayerIdOf(accountId_);
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kAccountChanged);
}

void AccountStore::SetNickName(const std::string& name) {
    if (name.empty()) return;
    nickName_ = name;
    Entries().SetText(kNickName, name);
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kAccountChanged);
}

void AccountStore::BeginAnew(const std::string& id) {
    nickName_.clear();
    Entries().Delete(kNickName);
    SetAccountId(id);
}

void AccountStore::Agree() {
    hasAgreed_ = true;
    Entries().SetBool(kAgreed, true);
}

void AccountStore::SetTowerChoice(std::vector<std::string> metaIds) {
    towerChoice_ = std::move(metaIds);
    Entries().SetTexts(kTowers, towerChoice_);
}

void AccountStore::SetHeroMetaId(const std::string& metaId) {
    if (metaId == heroMetaId_) return;
    heroMetaId_ = metaId;
    Entries().SetText(kHero, metaId);
}

const std::string& AccountStore::PlayerId() const {
    const bool isOwnGame = !Net::Exists() || Net::Get().IsServer() || idAsGuest_.empty();
    return isOwnGame ? playerId_ : idAsGuest_;  // also while the host's game is still on the screen
}

std::string AccountStore::PlayerIdOf(const std::string& accountId) {
    return accountId.starts_with(kPlayer) ? accountId : MakePlayerId("player", accountId);
}

std::string AccountStore::PlayerIdOfSeat(const std::string& seatKey) {
    return MakePlayerId("guest", seatKey);
}

PlayerVo AccountStore::AsPlayer() const {
    return {.uid = playerId_,
            .influenceID = InfluenceData::kGoodGuy,
            .nickName = nickName_,
            .carryTowerArray = towerChoice_,
            .heroMetaID = heroMetaId_};
}

}  // namespace fg
