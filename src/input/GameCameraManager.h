#pragma once
#include <memory>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Ref.h"

namespace engine {
class Camera;
}

namespace fg {

class GameInputService;

/// Hides what happens at some places of the map.
class IVeil {
  public:
    virtual bool Hides(Vec3 place) const = 0;

  protected:
    ~IVeil() = default;
};

/// The player's view of the map: looks down at a point of the ground, which it moves, turns around and comes near to.
/// Every change shows at once. GameFacade::Find<GameCameraManager>() is the one of the running scene.
class GameCameraManager : public Trackable {
  public:
    // Half the height of what is seen, in tiles
    static constexpr float kFirstOrthographicSize = 13;
    static constexpr float kFirstOrthographicSizeSmall = 9;  ///< in a small picture, so that units can be told apart
    static constexpr float kMinOrthographicSize = 7;
    static constexpr float kMaxOrthographicSize = 18;      ///< while a game is played
    static constexpr float kMaxOrthographicSizeWide = 38;  ///< for editing

    /// Takes over the scene's "Main Camera".
    GameCameraManager(IVec2 mapSize, float maxOrthographicSize, GameInputService& input);
    ~GameCameraManager() override;

    /// Every frame, before anything looks through the camera: the player's hand moves on.
    void UpdateTransform();

    /// In tiles.
    void SetMapSize(IVec2 size);
    /// On the ground.
    Vec3 FocusPosition() const { return focus_; }
    /// The nearest point of the map; heights don't matter. Ends a flight.
    void SetFocusPosition(Vec3 position);
    /// Glides there in real time, until the player's hand or somebody else moves the view.
    void FlyTo(Vec3 position, float size, float seconds);
    /// At once, and as near as it wants: for scenes that play themselves.
    void Watch(Vec3 position, float size);
    Vec3 GetMapCenter() const;
    float GetYaw() const { return yaw_; }  ///< exactly as it was set
    void SetYaw(float degrees);
    float GetOrthographicSize() const { return size_; }
    /// Ends a flight.
    void SetOrthographicSize(float size);

    /// A hand that took hold of the ground when the focus was `start` has moved by so many pixels: the ground follows.
    void Drag(Vec3 start, Vec2 pixels);

    // Boxes on the border are in view.
    bool IsCubeInView(Vec3 center, float size) const;
    bool IsBoundsInView(const Bounds& box) const;
    /// The player sees what happens there: it is in view, and nothing hides it.
    bool IsShown(Vec3 place, float size) const { return IsCubeInView(place, size) && !(veil_ && veil_->Hides(place)); }
    void SetVeil(IVeil& veil) { veil_ = &veil; }
    /// Another number whenever the view may have changed.
    int ChangeVersion() const { return changeVersion_; }
    /// Null only when the scene has none.
    Camera* MainCamera() const { return camera_.Get(); }

  private:
    struct Controllers;

    float ClampOrthographicSize(float size) const;
    void MoveTo(Vec3 position);
    void Place();

    IVec2 mapSize_;
    float maxSize_;
    Vec3 focus_{0};
    float yaw_ = 45;
    float size_ = 0;
    int changeVersion_ = 0;
    IVec2 pictureSize_{0};
    Ref<Camera> camera_;
    Ref<IVeil> veil_;
    std::unique_ptr<Controllers> controllers_;
};

}  // namespace fg
