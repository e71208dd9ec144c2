#pragma once
#include <optional>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Ref.h"

namespace fg {

class GameCameraManager;
class GameInputService;

/// The middle button drags the ground, the right one turns the view, the wheel glides nearer to what lies under the
/// mouse.
class CameraMouseController final : public Trackable {
  public:
    CameraMouseController(GameCameraManager& view, GameInputService& input);
    void Tick(float seconds);

  private:
    /// On its way to another size.
    struct Glide {
        float wanted;
        float shown;
        Vec2 pixel;
    };

    void OnZoom(float wheel);

    GameCameraManager& view_;
    std::optional<Glide> glide_;
};

}  // namespace fg
