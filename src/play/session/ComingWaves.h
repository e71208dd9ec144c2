#pragma once
#include "core/Common.h"
#include "engine/net/NetComponent.h"
#include "engine/net/SyncedMap.h"
#include "play/session/WaveAlertInfo.h"

namespace fg {

/// The waves that were announced to the players and haven't come yet. The host changes it.
class ComingWaves final : public NetComponent {
  public:
    /// Of the running game; null outside of games.
    static ComingWaves* Current() { return running_.Get(); }

    SyncedMap<std::string, WaveAlertInfo> all{this};  ///< by their uid

    /// On the host, of those that have come.
    void Forget();

    void OnStartServer() override { running_ = this; }
    void OnStartClient() override { running_ = this; }

  private:
    static inline Ref<ComingWaves> running_;
};

}  // namespace fg
