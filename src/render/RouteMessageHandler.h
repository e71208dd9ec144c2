#pragma once
#include <string>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Ref.h"

class Proto_GamePlay_FX_RouteMsg;

namespace fg {

class NetMessageRouter;

/// A manager of a running game: shows short effects on all peers.
class RouteMessageHandler : public Trackable {
  public:
    explicit RouteMessageHandler(NetMessageRouter& router);

    /// By the host. `effect` is a template below "effects/"; see FxSpawner for who sees it.
    void Broadcast(Vec3 position, const std::string& effect, float checkRange);

  private:
    static constexpr uint8_t kRoute = 15;

    void OnMessage(const std::string& payload);
    static void Apply(const Proto_GamePlay_FX_RouteMsg& message);

    NetMessageRouter& router_;
};

}  // namespace fg
