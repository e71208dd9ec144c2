#pragma once
#include "core/Common.h"
#include "engine/objects/Ref.h"

namespace fg {

/// Forgets the waves that were announced when they have come. On the host.
class TimedGameStateUpdater : public Trackable {
  public:
    /// Every frame.
    void ServerCleanup();

  private:
    double next_ = 0;
};

}  // namespace fg
