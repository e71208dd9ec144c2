#pragma once
#include "core/Common.h"
#include "engine/objects/Component.h"

namespace fg {

/// Its object, which must be a root, stays when scenes change.
class Mono_DontDestroyOnLoad final : public Component {
  public:
    void OnStart() override;
};

}  // namespace fg
