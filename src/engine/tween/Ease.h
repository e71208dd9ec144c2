#pragma once
#include <cstdint>
#include <string_view>

namespace engine {

/// How a movement spreads over its time. The back eases overshoot by a tenth.
enum class Ease : uint8_t {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InBack,
    OutBack,
    InOutBack,
    OutBounce,
    OutElastic,
};

/// From 0 to 1 as `progress` does; in between, some eases leave that range.
float ApplyEase(Ease ease, float progress);

/// Reads "OutBack" and the like, for templates and clips.
bool ReadValue(std::string_view text, Ease& out);

}  // namespace engine
