#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace engine {

struct ClipEvent {
    float time = 0;  ///< seconds from the clip's start, at most its length
    std::string name;
    int32_t id = 0;  ///< StringHash of the name
};

/// A movement of a model's parts, with events at times.
struct Clip {
    std::string name;
    std::vector<int32_t> ids;  ///< StringHash of its name, then of every other that starts it
    bool isLooping = false;
    std::vector<ClipEvent> events;  ///< in the order of their times

    int firstFrame = 0, lastFrame = 1;  ///< among the model's baked frames
    int frameRate = 1;                  ///< a second
    float Length() const { return static_cast<float>(lastFrame - firstFrame) / static_cast<float>(frameRate); }
};

}  // namespace engine
