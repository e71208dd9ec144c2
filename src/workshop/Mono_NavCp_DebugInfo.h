#pragma once
#include <vector>

#include "core/Common.h"
#include "engine/objects/Component.h"

namespace engine {
class NavMover;
}

namespace fg {

/// How fast its unit walked in each of the first thousand frames since this was added, in tiles a second.
class Mono_NavCp_DebugInfo final : public Component {
  public:
    const std::vector<float>& NowSpeed() const { return nowSpeed_; }

    void OnCreate() override;
    void OnUpdate() override;

  private:
    NavMover* mover_ = nullptr;
    std::vector<float> nowSpeed_;
};

}  // namespace fg
