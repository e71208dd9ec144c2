#pragma once
#include "core/Common.h"
#include "engine/objects/Component.h"

namespace fg {

/// Makes its text say who published the game, and its version: "ZL 1.4.2".
class Mono_GameVersionTF final : public Component {
  public:
    void OnStart() override;
};

}  // namespace fg
