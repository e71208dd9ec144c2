#pragma once
#include "core/Common.h"
#include "engine/net/NetComponent.h"
#include "engine/net/Remote.h"

namespace fg {

/// Tells the players of a game when one of them has left it, and when they are back.
class Mono_GamePlay_Attendance final : public NetComponent {
  public:
    /// As the host.
    void Tell(const std::string& playerUid, bool isHere) { tell_(playerUid, isHere); }

  private:
    void Show(const std::string& playerUid, bool isHere);

    Remote<std::string, bool> tell_{this, &Mono_GamePlay_Attendance::Show};
};

}  // namespace fg
