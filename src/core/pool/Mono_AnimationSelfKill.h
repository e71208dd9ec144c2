#pragma once
#include "core/Common.h"
#include "engine/objects/Component.h"

namespace engine {
struct ClipEvent;
}

namespace fg {

/// Its object goes, back to its pool if it has one, when its animation says "SelfKill".
class Mono_AnimationSelfKill : public Component {
  public:
    void OnCreate() override;

  private:
    void OnClipEvent(const ClipEvent& event);
};

}  // namespace fg
