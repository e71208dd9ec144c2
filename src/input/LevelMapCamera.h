#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Ref.h"
#include "input/DragDropDispatcher.h"

namespace engine {
class Camera;
}

namespace fg {

class GameInputService;

/// The view of the campaign's board, straight from above. The player moves it by dragging or with the arrow keys and
/// comes nearer with the wheel.
class LevelMapCamera final : public Trackable, public IDragDropHandler {
  public:
    // Half the height of what is seen, in tiles
    static constexpr float kMinOrthographicSize = 3.8f, kMaxOrthographicSize = 5.3f;

    /// Takes over the scene's "Main Camera".
    explicit LevelMapCamera(GameInputService& input);

    /// From now on the middle of the view stays within these.
    void SetBounds(const Bounds& bounds);
    Vec3 Position() const { return position_; }  ///< of the point in the middle, on the ground
    void SetPosition(Vec3 position);             ///< the nearest one within the bounds; ends a flight
    /// Glides there, until the player's hand takes over.
    void FlyTo(Vec3 position, float seconds);

    float GetOrthographicSize() const { return size_; }
    void SetOrthographicSize(float size);

    int DragDropPRI() const override { return -1; }
    bool IsCanResponseDragDrop(const PointerRayData&) const override { return true; }
    void OnDragDropStart(const PointerRayData&) override {}
    void OnDragDropMove(const PointerRayData& drag) override;
    void OnDragDropEnd(const PointerRayData&) override {}

  private:
    Vec3 Clamp(Vec3 position) const;
    void Place(Vec3 position);
    void Step(float aside);

    Ref<Camera> camera_;
    Vec3 position_{0}, goal_{0};
    Bounds bounds_{Vec3(0), Vec3(0)};
    float size_ = 0;
};

}  // namespace fg
