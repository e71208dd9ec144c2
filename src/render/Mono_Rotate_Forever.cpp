#include "engine/frame/GoesOnInPause.h"
#include "engine/objects/ComponentType.h"

namespace fg {

/// Its node turns all the time:
///
///     Stars position=(0, 0.8, 0)
///         + ModelView model=shots/stars
///         + Mono_Rotate_Forever speed=(0, 280, 0)
class Mono_Rotate_Forever final : public Component {
  public:
    void OnEnable() override { timeKind_ = TimeOf(GetNode()); }
    void OnUpdate() override {
        const float degrees = glm::length(speed_) * Clock::Get().DeltaIn(timeKind_);
        if (degrees == 0) return;
        const Quat turn = glm::angleAxis(glm::radians(degrees), glm::normalize(speed_));
        GetNode().SetLocalRotation(GetNode().LocalRotation() * turn);
    }
    static void DescribeFields(Fields& fields) { fields.Add("speed", &Mono_Rotate_Forever::speed_); }

  private:
    Vec3 speed_{0, 50, 0};  ///< degrees a second about its own axes
    TimeKind timeKind_ = TimeKind::Game;
};
REGISTER_COMPONENT(Mono_Rotate_Forever);

}  // namespace fg
