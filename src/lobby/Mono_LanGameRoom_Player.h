#pragma once
#include <string>

#include "core/Common.h"
#include "data/schema/PlayerVo.h"
#include "engine/net/NetComponent.h"
#include "engine/net/Synced.h"
#include "engine/net/SyncedList.h"

namespace fg {

/// One of the players in the LAN room, known to all of them. Only who it stands for changes what they have chosen, on
/// their own device; see LanRoomPlayerList for how to find them.
class Mono_LanGameRoom_Player final : public NetComponent {
  public:
    std::string NickName() const;
    /// The id of a faction that players can join; empty for none yet.
    const std::string& ChoiceInfluence() const;
    const std::string& HeroMetaID() const { return heroMetaID_; }
    const std::vector<std::string>& SyncChoiceTowerList() const { return syncChoiceTowerList_.Items(); }
    bool IsReadyForStartGame() const { return isReadyForStartGame_ && !ChoiceInfluence().empty(); }

    // For the local player. What can't be done is said to them.
    /// Needs a faction.
    void Switch_IsReady();
    /// Empty to leave the present one.
    void Switch_Influence(const std::string& influenceID);
    /// Shows the others the name, the hero and the towers of the account; after each change of these.
    void TakeAccountChoice();
    /// As the host: begins the game when everybody is ready.
    void CallToStart();

    /// As the host, before it is spawned.
    void SetGID(const std::string& playerId) { gid_ = playerId; }
    /// Without what can't be taken into a game: it comes from other devices.
    PlayerVo ToPlayer() const;

    void OnStartClient() override;
    void OnStartOwner() override { TakeAccountChoice(); }
    void OnStopClient() override;

  private:
    template <class T>
    void OnChanged(const T&, const T&);

    template <class T>
    using Own = Synced<T, WrittenBy::Owner>;

    Own<bool> isReadyForStartGame_{this, &Mono_LanGameRoom_Player::OnChanged<bool>};
    Own<std::string> nickName_{this, &Mono_LanGameRoom_Player::OnChanged<std::string>};
    Own<std::string> choiceInfluence_{this, &Mono_LanGameRoom_Player::OnChanged<std::string>};
    Synced<std::string> gid_{this};
    Own<std::string> heroMetaID_{this, &Mono_LanGameRoom_Player::OnChanged<std::string>};
    SyncedList<std::string, WrittenBy::Owner> syncChoiceTowerList_{this};
};

}  // namespace fg
