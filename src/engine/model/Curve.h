#pragma once
#include <vector>

#include "engine/base/Math.h"

namespace engine {

/// How far a part is from the place where it rests.
struct PartPose {
    Vec3 move{0};
    Vec3 turn{0};  ///< pitch, yaw, roll in degrees
    Vec3 scale{1};
};

/// One number of one part over time: x, pitch, the height it is stretched to … Texts of models have them; what is shown
/// are the frames that are baked from them.
class Curve {
  public:
    enum class Channel { X, Y, Z, Pitch, Yaw, Roll, ScaleX, ScaleY, ScaleZ, Squash };
    enum class Ease { Smooth, Linear, Step };

    Curve(int part, Channel channel, Ease ease) : part_(part), channel_(channel), ease_(ease) {}

    void Add(float time, float value) { keys_.push_back({time, value, 0}); }
    /// After the last key. Smooth curves pass their keys without overshooting them, and a loop goes on smoothly.
    void Finish(float clipLength, bool isLooping);

    int Part() const { return part_; }
    float At(float time) const;
    void Apply(float time, PartPose& pose) const;

  private:
    struct Key {
        float time = 0, value = 0;
        float slope = 0;  ///< found by Finish
    };

    int part_;
    Channel channel_;
    Ease ease_;
    std::vector<Key> keys_;
};

}  // namespace engine
