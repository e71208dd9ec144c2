#include "core/Common.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"

namespace fg {

/// Looks down on a place and sways a little, so that a picture that nobody touches stays alive.
class DriftingCamera final : public Component {
  public:
    void OnCreate() override { camera_ = &GetNode().GetOrAdd<Camera>(); }
    void OnEnable() override { Look(); }
    void OnUpdate() override { Look(); }

    static void DescribeFields(Fields& fields) {
        fields.Add("focus", &DriftingCamera::focus_);
        fields.Add("size", &DriftingCamera::size_);
        fields.Add("breadth", &DriftingCamera::breadth_);
        fields.Add("yaw", &DriftingCamera::yaw_);
    }

  private:
    void Look() {
        auto wave = [](double seconds) {
            return static_cast<float>(std::sin(Clock::Get().RealNow() / seconds * 2 * 3.14159265358979));
        };
        camera_->SetSize(std::max(size_, breadth_ / camera_->Aspect()));
        GetNode().SetLocalEuler({kPitch, yaw_ + kSwing * wave(47), 0});
        Vec3 focus(focus_.x + kStray * wave(31), 0, focus_.y + kStray * wave(23));
        GetNode().SetPosition(focus - GetNode().Forward() * kDistance);
    }

    static constexpr float kPitch = 42;
    static constexpr float kDistance = 60;  // tiles; an orthographic picture doesn't change with it
    static constexpr float kSwing = 5;      // degrees
    static constexpr float kStray = 0.4f;   // tiles

    Camera* camera_ = nullptr;
    Vec2 focus_{0};      // a point (x, z) on the ground
    float size_ = 9;     // half the height of the picture, in tiles
    float breadth_ = 0;  // half of what is seen from left to right at least, on narrow screens too
    float yaw_ = 45;
};
REGISTER_COMPONENT(DriftingCamera);

}  // namespace fg
