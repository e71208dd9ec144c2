#pragma once
#include <cstdint>

#include "core/Common.h"

namespace fg {

/// Single bits, 0 to 31, of words that are stored or sent. Of a higher number only the five lowest bits count.
class FGBitFlags {
  public:
    static void SetBit(uint32_t& flags, int bit) { flags |= Mask(bit); }
    static void SetBit(int32_t& flags, int bit) {
        flags = static_cast<int32_t>(static_cast<uint32_t>(flags) | Mask(bit));
    }
    static void ClearBit(uint32_t& flags, int bit) { flags &= ~Mask(bit); }
    static bool HasBit(uint32_t flags, int bit) { return (flags & Mask(bit)) != 0; }

  private:
    static uint32_t Mask(int bit) { return 1u << (bit & 31); }
};

}  // namespace fg
