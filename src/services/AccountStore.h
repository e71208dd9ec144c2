#pragma once
#include <string>
#include <vector>

#include "core/Common.h"
#include "data/schema/PlayerVo.h"
#include "engine/base/Service.h"
#include "engine/os/Hash.h"

namespace fg {

/// Who plays on this machine, and what they take into a game. A changed name or id is told as Notices::kAccountChanged.
class AccountStore : public Service<AccountStore> {
  public:
    AccountStore();

    /// By which the servers know this player. Whoever has it can speak for them there, so no other player learns it.
    const std::string& AccountId() const { return accountId_; }
    void SetAccountId(std::string id);
    /// What people may see: it says who a player is, and opens nothing.
    const std::string& PublicNumber() const { return publicNumber_; }
    static std::string PublicNumberOf(const std::string& accountId) { return Sign("number", accountId).substr(0, 16); }
    const std::string& NickName() const { return nickName_; }
    void SetNickName(const std::string& name);  ///< an empty one changes nothing
    /// Another player, who has no name yet.
    void BeginAnew(const std::string& id);

    /// With the terms of use and the privacy notes.
    bool HasAgreed() const { return hasAgreed_; }
    void Agree();

    /// Meta ids of the towers for the build bar; some good ones when the player has never chosen.
    const std::vector<std::string>& TowerChoice() const { return towerChoice_; }
    void SetTowerChoice(std::vector<std::string> metaIds);
    const std::string& HeroMetaId() const { return heroMetaId_; }
    void SetHeroMetaId(const std::string& metaId);

    /// As which the others in a game know this player: for a guest, what the host calls him.
    const std::string& PlayerId() const;
    void SetIdAsGuest(std::string id) { idAsGuest_ = std::move(id); }
    /// In the player's own games. Tells nothing of the account. Games that were saved long ago have accounts in its
    /// place; a player's id stays.
    static std::string PlayerIdOf(const std::string& accountId);
    /// What a host calls the guest who shows this key: nobody comes under another's id without knowing his key.
    static std::string PlayerIdOfSeat(const std::string& seatKey);

    /// Opens this player's seat in the games of one host, and only there: a secret between the two. Hosts are known by
    /// their OwnHostTag, which says nothing of who they are.
    std::string SeatKey(const std::string& hostTag) const { return Sign(hostTag, secret_); }
    std::string OwnHostTag() const { return Sign("host", secret_); }

    /// As they come into a game, on the side where players usually are.
    PlayerVo AsPlayer() const;

  private:
    std::string accountId_, publicNumber_, playerId_, idAsGuest_, nickName_, heroMetaId_;
    std::string secret_;  // never leaves this machine
    std::vector<std::string> towerChoice_;
    bool hasAgreed_ = false;
};

}  // namespace fg
