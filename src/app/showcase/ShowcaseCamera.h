#pragma once
#include <memory>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace engine {
class Camera;
}

namespace fg {

/// Moves the camera on its node over the ground: by dragging, with wheel and keys, with two fingers, and smoothly to
/// wherever it is sent.
class ShowcaseCamera final : public Component {
  public:
    struct Look {
        Vec2 focus{0};      ///< a point (x, z) on the ground
        Vec2 middle{0.5f};  ///< where on the picture it lies, from (0, 0) to (1, 1)
        float size = 8;     ///< half the height of what is seen, in tiles
        float yaw = 45;
        float reach = 10;  ///< how many tiles the player may go away from the focus
    };

    ~ShowcaseCamera() override;

    /// Glides there.
    void Show(const Look& look);

    void OnStart() override;
    void OnUpdate() override;

  private:
    struct Controls;

    void Pan(Vec2 pixels);
    void Zoom(float factor);
    void MoveByKeys(float seconds);
    /// Across the ground, as far as the vector goes right and up on the screen, in tiles.
    Vec2 OnGround(Vec2 screen) const;

    Camera* camera_ = nullptr;
    Look home_, wanted_, shown_;
    std::unique_ptr<Controls> controls_;
};

}  // namespace fg
