#pragma once
#include <stdexcept>

#include "core/Common.h"

namespace fg {

/// Why a scene can't begin, in words for the player.
class SceneStartError : public std::runtime_error {
  public:
    using std::runtime_error::runtime_error;
};

}  // namespace fg
