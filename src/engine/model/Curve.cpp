/*
 * Holds the keys of one number over time, finds the value between them and works it into a part's
 * pose. Keys may be added in any order; Finish then sorts them and finds their slopes. At and
 * Apply rely on that order and need at least one key.
 */
#include "engine/model/Curve.h"

namespace engine {

void Curve::Finish(float clipLength, bool isLooping) {
    std::stable_sort(keys_.begin(), keys_.end(), [](const Key& a, const Key& b) { return a.time < b.time; });
    size_t count = keys_.size();
    if (count < 2) return;
    const auto steepness = [&](size_t i) {
        float time = std::max(keys_[i + 1].time - keys_[i].time, 0.0001f);
        return (keys_[i + 1].value - keys_[i].value) / time;
    };
    // The harmonic mean, nearer to the flatter side: 1 and 3 give 1.5. At a peak or a dip it is 0,
    // so the curve turns there instead of overshooting.
    const auto between = [](float a, float b) { return a * b <= 0 ? 0 : 2 * a * b / (a + b); };
    for (size_t i = 1; i + 1 < count; ++i) keys_[i].slope = between(steepness(i - 1), steepness(i));

    bool closes = isLooping && keys_.front().time <= 0 && keys_.back().time >= clipLength &&
                  std::abs(keys_.front().value - keys_.back().value) < 0.001f;
    if (closes) keys_.front().slope = keys_.back().slope = between(steepness(count - 2), steepness(0));
}

float Curve::At(float time) const {
    if (time <= keys_.front().time) return keys_.front().value;
    if (time >= keys_.back().time) return keys_.back().value;
    // Here time lies between the first and the last key, so the search ends. Of several keys at
    // one time the last counts, which keeps span above 0.
    size_t next = 1;
    while (keys_[next].time <= time) ++next;
    const Key &a = keys_[next - 1], &b = keys_[next];
    if (ease_ == Ease::Step) return a.value;
    float span = b.time - a.time, t = (time - a.time) / span;
    if (ease_ == Ease::Linear) return glm::mix(a.value, b.value, t);
    float t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.slope + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * span * b.slope;
}

void Curve::Apply(float time, PartPose& pose) const {
    float value = At(time);
    int channel = static_cast<int>(channel_);
    // Asked first, for its number is above ScaleX too. A height of 0.25 gives a width of 2, and 2
    // * 0.25 * 2 keeps the volume.
    if (channel_ == Channel::Squash) {
        float height = std::max(value, 0.01f),
              width = 1 / std::sqrt(height);  // what it loses in height it gains around
        pose.scale *= Vec3(width, height, width);
    } else if (channel >= static_cast<int>(Channel::ScaleX)) {
        pose.scale[channel % 3] *= value;
    } else {
        (channel < 3 ? pose.move : pose.turn)[channel % 3] += value;
    }
}

}  // namespace engine
