#pragma once
#include <vector>

namespace engine {

/// How loud people hear it, in decibels below full scale (weighted as in ITU-R BS.1770): of the loudest stretch of so
/// many seconds, or of the whole for 0. `channels` are interleaved. -100 for silence.
float Loudness(const std::vector<float>& samples, int channels, float seconds = 0);

float FromDecibels(float decibels);

/// Leaves soft samples as they are and bends louder ones towards 1, which none reaches.
float Limit(float value);

}  // namespace engine
