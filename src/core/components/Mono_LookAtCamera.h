#pragma once
#include "core/Common.h"
#include "engine/objects/Component.h"

namespace engine {
class Camera;
}

namespace fg {

/// Keeps its object flat before the player's eye.
class Mono_LookAtCamera final : public Component {
  public:
    void OnStart() override;
    void OnLateUpdate() override;

  private:
    Ref<Camera> camera_;
};

}  // namespace fg
