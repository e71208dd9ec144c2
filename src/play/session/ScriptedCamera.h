#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Ref.h"

class Proto_CMD_SaveData_Camera;

namespace fg {

class HUDPanelDialog;
class NetMessageRouter;

/// Shows something to all players, each from where they are looking now: a manager of every game. Meanwhile nobody can
/// touch anything. In real time, so that it also moves in a paused game.
class ScriptedCamera : public Trackable {
  public:
    explicit ScriptedCamera(NetMessageRouter& router);

    /// On the host.
    void Move(const Proto_CMD_SaveData_Camera& view);
    bool IsMoving() const { return now_ < seconds_; }
    /// Every frame.
    void Tick();

  private:
    struct View {
        Vec2 point{0};
        float yaw = 0;
        float size = 0;
    };

    void OnMessage(const std::string& payload);
    void Begin(const Proto_CMD_SaveData_Camera& view);

    NetMessageRouter& router_;
    View from_, to_;
    float now_ = 0, seconds_ = 0;
    Ref<HUDPanelDialog> block_;
};

}  // namespace fg
