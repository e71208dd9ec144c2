#pragma once
#include <string>
#include <vector>

#include "core/Common.h"
#include "data/schema/PlayerVo.h"
#include "engine/net/NetComponent.h"
#include "engine/net/SyncedMap.h"

class Proto_GamePlay_GlobalData_SaveData;

namespace fg {

/// Who plays in a game, on which side, and what they have stored. The host changes it.
class GamePlayers final : public NetComponent {
  public:
    /// Of the running game; null outside of games.
    static GamePlayers* Current() { return running_.Get(); }
    /// Who plays on this device; an empty record when they aren't in a game.
    static const PlayerVo& Self();
    /// Nobody else is in the game.
    static bool IsAlone() { return running_ && running_->all.Size() == 1; }
    /// On the host: nobody else ever was, not even before the game was saved.
    static bool WasAlwaysAlone() { return IsAlone() && running_->absent_.empty(); }

    SyncedMap<std::string, PlayerVo> all{this};  ///< by their uid

    /// As the host: gives or takes things from a player's storage. False for an unknown player.
    bool ChangeItem(const std::string& metaID, int delta, const std::string& playerUid);
    void ChangeItem_All(const std::string& metaID, int delta);

    /// On the host: those who have come to play, with what they had in the saved game.
    void Gather(const Proto_GamePlay_GlobalData_SaveData& saved);
    /// On the host: those of the saved game who aren't asked back this time, but may be the next.
    const std::vector<PlayerVo>& Absent() const { return absent_; }

    void OnStartServer() override { running_ = this; }
    void OnStartClient() override;

  private:
    void AddThose(const Proto_GamePlay_GlobalData_SaveData& saved);
    void GiveEverybodyASide();
    void TellSides();

    static inline Ref<GamePlayers> running_;

    std::vector<PlayerVo> absent_;
};

}  // namespace fg
