#pragma once
#include "core/Common.h"
#include "engine/frame/Patience.h"

namespace engine {
class NetSession;
}

namespace fg {

/// A guest's patience with its host, while a scene starts:
///
///     for (HostWait wait(session); !isLoaded_; wait.Check()) co_await NextFrame();
class HostWait {
  public:
    explicit HostWait(const NetSession& session) : session_(session) {}
    /// Throws SceneStartError when the host has gone, or half a minute is over.
    void Check();

  private:
    const NetSession& session_;
    Patience patience_{30};
};

}  // namespace fg
