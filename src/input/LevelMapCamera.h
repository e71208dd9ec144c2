#pragma once
#include <vector>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Ref.h"
#include "input/DragDropDispatcher.h"

namespace engine {
class Camera;
}

namespace fg {

class GameInputService;

/// The view of the campaign's board: looks down at a point of it, always from the same side. The player moves it by
/// dragging or with the arrow keys and comes nearer with the wheel or two fingers.
class LevelMapCamera final : public Trackable, public IDragDropHandler {
  public:
    // Half the height of what is seen, in tiles
    static constexpr float kMinOrthographicSize = 6, kMaxOrthographicSize = 11;
    static constexpr float kYaw = 45;

    /// Takes over the scene's "Main Camera".
    explicit LevelMapCamera(GameInputService& input);

    /// From now on the view stays among these points; where they end, they may lie beside its middle.
    void SetBounds(const std::vector<Vec3>& points);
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
    Vec2 boundsMin_{0}, boundsMax_{0};  // to the right and up on the screen
    float size_ = 9;
};

}  // namespace fg
