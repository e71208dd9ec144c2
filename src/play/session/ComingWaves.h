#pragma once
#include "core/Common.h"
#include "engine/net/NetComponent.h"
#include "engine/net/SyncedMap.h"
#include "play/session/WaveAlertInfo.h"

namespace fg {

/// The waves that were announced to the players and haven't come yet. The host changes it.
class ComingWaves final : public NetComponent {
  public:
    SyncedMap<std::string, WaveAlertInfo> all{this};  ///< by their uid

    /// On the host, of those that have come.
    void Forget();
};

}  // namespace fg
