#pragma once
#include <cstdint>
#include <random>

#include "engine/base/Service.h"

namespace engine {

/// The one source of chance for game rules; the same seed gives the same game.
class Random : public Service<Random> {
  public:
    explicit Random(uint64_t seed) { Seed(seed); }
    void Seed(uint64_t seed) { generator_.seed(seed); }

    /// Both ends included. Vec3{Range(…), 0, Range(…)} needs its braces: between () ARM begins with another number.
    float Range(float low, float high) { return low + (high - low) * Fraction(); }
    /// 0 to count - 1; 0 when the count is 0 or less.
    int Index(int count) { return count <= 0 ? 0 : static_cast<int>(generator_() % static_cast<uint64_t>(count)); }
    /// 0 to 1, both included.
    float Fraction() { return static_cast<float>(generator_() >> 40) / static_cast<float>((1u << 24) - 1); }
    uint64_t Bits() { return generator_(); }

  private:
    std::mt19937_64 generator_;
};

}  // namespace engine
