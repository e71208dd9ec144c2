#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace engine {
class Camera;
class Fields;
}  // namespace engine

namespace fg {

/// A layer that seems further away than what lies before it: it goes along with the main camera for a part of its way.
class FGParallaxTarget final : public Component {
  public:
    static void DescribeFields(Fields& fields);
    void OnStart() override;
    void OnUpdate() override;

    bool enableXDirection = false, enableYDirection = false;
    float movePercent = 1;  ///< 0 keeps up with the camera, 1 stays where the camera started

  private:
    Ref<Camera> camera_;
    Vec3 cameraStart_{0}, ownStart_{0};
};

}  // namespace fg
