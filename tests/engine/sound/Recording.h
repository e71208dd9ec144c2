#pragma once
#include <array>
#include <cstring>

#include "engine/files/Disk.h"
#include "engine/sound/Loudness.h"
#include "engine/sound/SoundClip.h"

namespace engine {

/// The samples of a .wav file in a stretch of seconds, left and right; none when it is shorter.
inline std::array<std::vector<float>, 2> SamplesOf(const std::string& recording, double from, double to) {
    constexpr size_t kHead = 44, kFrame = 2 * sizeof(float);
    const std::string file = ReadWholeFile(recording).value_or("");
    const auto frame = [](double seconds) { return static_cast<size_t>(seconds * kSampleRate); };
    if (file.size() < kHead + frame(to) * kFrame) return {};
    std::array<std::vector<float>, 2> sides;
    for (size_t i = frame(from); i < frame(to); ++i) {
        float values[2];
        std::memcpy(values, file.data() + kHead + i * kFrame, kFrame);
        for (int side : {0, 1}) sides[side].push_back(values[side]);
    }
    return sides;
}

/// How loud a .wav file is in a stretch of seconds, in decibels: left, right.
inline std::array<float, 2> LoudnessOf(const std::string& recording, double from, double to) {
    const auto sides = SamplesOf(recording, from, to);
    if (sides[0].empty()) return {-200, -200};
    return {Loudness(sides[0], 1), Loudness(sides[1], 1)};
}

}  // namespace engine
