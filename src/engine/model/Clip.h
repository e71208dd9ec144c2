#pragma once
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

/// How far a part is from the place where it rests.
struct PartPose {
    Vec3 move{0};
    Vec3 turn{0};  ///< pitch, yaw, roll in degrees
    Vec3 scale{1};

    static PartPose Blend(const PartPose& from, const PartPose& to, float weight);
};

/// One number of one part over time: x, pitch, the height it is stretched to …
class Curve {
  public:
    enum class Channel { X, Y, Z, Pitch, Yaw, Roll, ScaleX, ScaleY, ScaleZ, Squash };
    enum class Ease { Smooth, Linear, Step };
    struct Key {
        float time = 0, value = 0;
        float slope = 0;  ///< found by Finish

        template <class Wire>
        void Serialize(Wire& wire) {
            wire(time, value, slope);
        }
    };

    Curve() = default;
    Curve(int part, Channel channel, Ease ease) : part_(part), channel_(channel), ease_(ease) {}

    void Add(float time, float value) { keys_.push_back({time, value, 0}); }
    /// After the last key. Smooth curves pass their keys without overshooting them, and a loop goes on smoothly.
    void Finish(float clipLength, bool isLooping);

    int Part() const { return part_; }
    float At(float time) const;
    void Apply(float time, PartPose& pose) const;

    template <class Wire>
    void Serialize(Wire& wire) {
        wire(part_, channel_, ease_, keys_);
    }

  private:
    int part_ = 0;
    Channel channel_ = Channel::X;
    Ease ease_ = Ease::Smooth;
    std::vector<Key> keys_;
};

struct ClipEvent {
    float time = 0;  ///< seconds from the clip's start, at most its length
    std::string name;
    int32_t id = 0;  ///< StringHash of the name

    template <class Wire>
    void Serialize(Wire& wire) {
        wire(time, name, id);
    }
};

/// A movement of a model's parts, with events at times.
struct Clip {
    std::string name;
    int32_t id = 0;                 ///< StringHash of the name
    std::vector<int32_t> triggers;  ///< StringHash of every other name that starts it
    float length = 0;               ///< seconds, more than 0
    bool isLooping = false;
    std::vector<Curve> curves;
    std::vector<ClipEvent> events;  ///< in the order of their times

    int firstFrame = 0;  ///< among the model's baked frames; one more than `frameCount` of them are its own
    int frameCount = 1;

    template <class Wire>
    void Serialize(Wire& wire) {
        wire(name, id, triggers, length, isLooping, curves, events, firstFrame, frameCount);
    }
};

}  // namespace engine
