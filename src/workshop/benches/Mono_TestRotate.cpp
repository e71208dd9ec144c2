#include "core/Common.h"
#include "engine/input/Actions.h"
#include "engine/objects/ComponentType.h"

namespace fg {
namespace {

constexpr const char* kTurns = R"(
Test
    Rotate
        MouseDeltaX with=RightButton
)";

}  // namespace

/// Turns its node about its own z axis while the right button is dragged.
class Mono_TestRotate final : public Component {
  public:
    void OnStart() override {
        actions_.Find("Test", "Rotate")->onPerformed.Add(this, [this](Vec2 value) {
            const Quat turn = glm::angleAxis(value.x * speed_ * kDegrees, Vec3(0, 0, 1));
            GetNode().SetLocalRotation(GetNode().LocalRotation() * turn);
        });
    }

    static void DescribeFields(Fields& fields) { fields.Add("speed", &Mono_TestRotate::speed_); }

  private:
    ActionMaps actions_{kTurns, "the turning test"};
    float speed_ = 1;  ///< degrees for each unit of the action
};
REGISTER_COMPONENT(Mono_TestRotate);

}  // namespace fg
