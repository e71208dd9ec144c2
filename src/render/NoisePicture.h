#pragma once
#include <memory>

#include "core/Common.h"

namespace engine {
class Texture;
}

namespace fg {

/// Soft blotches for shaders, a different set in each channel, each value about as frequent as any other. It repeats
/// without seams.
std::shared_ptr<const Texture> NoisePicture();

}  // namespace fg
