/*
 * Measures how loud a clip is heard by filtering its channels, summing the squares into a running
 * total over the frames and looking for the stretch that adds most to it. It also turns decibels
 * into a factor and bends loud samples, both of which the score's player uses.
 */
#include "engine/sound/Loudness.h"

#include "engine/sound/SoundClip.h"

namespace engine {
namespace {

/// A second-order filter; the coefficients are those of its transfer function.
struct Biquad {
    double b0, b1, b2, a1, a2;
    double z1 = 0, z2 = 0;

    double Next(double in) {
        // z1 and z2 carry what earlier samples still add, so a channel needs its own filter, fed
        // in order.
        double out = b0 * in + z1;
        z1 = b1 * in - a1 * out + z2;
        z2 = b2 * in - a2 * out;
        return out;
    }
};

/// The head's lift of treble.
Biquad HeadFilter() {
    double k = std::tan(kPi * 1681.974 / kSampleRate), q = 0.70718, high = std::pow(10, 3.99984 / 20);
    double band = std::pow(high, 0.49967), a0 = 1 + k / q + k * k;
    return {(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
            2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

/// The ear's deafness to the lowest tones.
Biquad LowCut() {
    double k = std::tan(kPi * 38.1355 / kSampleRate), q = 0.50033, a0 = 1 + k / q + k * k;
    return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

}  // namespace

float Loudness(const std::vector<float>& samples, int channels, float seconds) {
    size_t frames = samples.size() / channels;
    std::vector<double> power(frames + 1);  // summed up to each frame
    for (int channel = 0; channel < channels; ++channel) {
        Biquad head = HeadFilter(), low = LowCut();
        for (size_t i = 0; i < frames; ++i) {
            double value = low.Next(head.Next(samples[i * channels + channel]));
            power[i + 1] += value * value;
        }
    }
    for (size_t i = 0; i < frames; ++i) power[i + 1] += power[i];

    size_t window = seconds > 0 ? static_cast<size_t>(seconds * kSampleRate) : frames;
    double loudest = 0;
    // A clip shorter than the window is measured once, whole, yet divided by the full window
    // below, as if silence followed.
    for (size_t end = std::min(window, frames); end <= frames; ++end) {
        loudest = std::max(loudest, power[end] - power[end - std::min(window, end)]);
    }
    double mean = loudest / static_cast<double>(std::max<size_t>(window, 1));
    // The floor keeps silence away from the logarithm of 0.
    return mean < 1e-10 ? -100.0f : static_cast<float>(-0.691 + 10 * std::log10(mean));
}

float FromDecibels(float decibels) {
    return std::pow(10.0f, decibels / 20);
}

float Limit(float value) {
    constexpr float kKnee = 0.6f;
    float size = std::abs(value);
    if (size <= kKnee) return value;
    // The slope is 1 at the knee, so the curve has no corner there; 1.0 becomes about 0.885.
    return std::copysign(kKnee + (0.95f - kKnee) * std::tanh((size - kKnee) / (0.95f - kKnee)), value);
}

}  // namespace engine
