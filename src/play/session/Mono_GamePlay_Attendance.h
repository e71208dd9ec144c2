#pragma once
#include "core/Common.h"
#include "engine/net/NetComponent.h"
#include "engine/net/Remote.h"

namespace fg {

/// Tells the players of a game when one of them has left it or is back, and for whom all are waiting.
class Mono_GamePlay_Attendance final : public NetComponent {
  public:
    enum class News : uint8_t { Left, Back, Loading };

    /// As the host.
    void Tell(const std::string& playerUid, News news) { tell_(playerUid, news); }

  private:
    void Show(const std::string& playerUid, News news);

    Remote<std::string, News> tell_{this, &Mono_GamePlay_Attendance::Show};
};

}  // namespace fg
