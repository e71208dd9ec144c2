#pragma once
#include "core/Common.h"
#include "engine/objects/Component.h"

namespace fg {

/// Something on the campaign's board that grows out of the ground when the player comes there.
class Mono_SingleGame_Level_TransitionAgent final : public Component {
  public:
    /// Once; it can't be seen until then.
    void PlayShowEffect(float delay, float seconds);
};

}  // namespace fg
