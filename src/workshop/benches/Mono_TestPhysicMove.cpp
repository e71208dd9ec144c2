#include "core/Common.h"
#include "engine/objects/ComponentType.h"
#include "engine/physics/Body.h"
#include "workshop/DebugDraw.h"

namespace fg {

/// A body that is pulled level towards another node.
class Mono_TestPhysicMove final : public Component {
  public:
    void OnFixedUpdate() override {
        constexpr float kNowhere = 0.00001f;
        if (!target_ || power_ <= 0) return;
        Vec3 way = target_->Position() - GetNode().Position();
        way.y = 0;
        if (glm::length(way) > kNowhere) GetNode().Get<Body>()->AddForce(power_ * glm::normalize(way));
    }
    void OnUpdate() override {
        if (target_) DebugDraw::DrawLine(GetNode().Position(), target_->Position(), {0, 1, 0, 1});
    }

    static void DescribeFields(Fields& fields) {
        fields.Add("power", &Mono_TestPhysicMove::power_);
        fields.Add("target", &Mono_TestPhysicMove::target_);
    }

  private:
    float power_ = 0;
    Part<Node> target_;
};
REGISTER_COMPONENT(Mono_TestPhysicMove);

}  // namespace fg
