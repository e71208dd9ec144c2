#pragma once
#include <cstdint>
#include <initializer_list>
#include <string_view>

namespace engine {

/// Names for the 32 layers that nodes stand on; cameras, physics and lights choose by them. Layer 0 is "Default".
class Layers {
  public:
    /// The number of a layer; a new name takes the next free one.
    static int Index(std::string_view name);
    static uint32_t Mask(std::initializer_list<std::string_view> names);
    static constexpr uint32_t kAll = ~0u;
};

}  // namespace engine
