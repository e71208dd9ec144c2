#include "core/util/FGRandomHexId.h"

#include <random>

namespace fg {

std::string FGRandomHexId::NewId() {
    // Not from the game's chance: two games with the same seed must not make the same ids.
    static std::mt19937_64 generator{(uint64_t{std::random_device{}()} << 32) | std::random_device{}()};
    return fmt::format("{:016x}", generator());
}

}  // namespace fg
