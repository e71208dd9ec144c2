#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

class Instruments;

/// An effect, written in a `.sound` file as layers that sound together:
///
///     Sound level=-20 reverb=0.2 vary=0.04
///         Sine pitch=(880, 220) decay=0.3
///         Noise low=(4000, 500) attack=0.01 decay=0.2 gain=-6
///         Note "Orchestral Harp" pitch=C5 velocity=90 delay=0.1 hold=0.2 decay=0.5
///
/// Sound: `level` is the loudness that the whole is brought to in decibels (a click -30, a cannon -16); `reverb` 0 to
/// 1; `vary` the part by which pitch, speed and volume differ from one time to the next; `takes` how many versions are
/// heard in turn, of which each has other noise and, where a layer is `loose`, another colour.
/// Layers: Sine, Triangle, Saw, Square, Noise, or a Note of a General MIDI instrument.
/// - `pitch` in hertz or as a name (A4 is 440); a pair glides from one to the other in the layer's time.
///   `vibrato=(times a second, semitones)`.
/// - `low`, `high` or `band` filters: passes what is below, above or around that many hertz; a pair glides.
///   `sharp` is the filter's resonance, 0.7 without.
/// - `delay`, `attack`, `hold`, `decay` in seconds; `gain` in decibels.
/// - `repeat=N every=SECONDS` plays it N times, each `fall` decibels softer; `loose` 0 to 1 makes them uneven in time,
///   volume, pitch and filter.
/// - `take=N` is heard only in the Nth.
struct SoundRecipe {
    enum class Source { Sine, Triangle, Saw, Square, Noise, Note };
    enum class Filter { None, Low, High, Band };

    struct Layer {
        Source source = Source::Sine;
        int program = 0;
        int velocity = 100;
        Vec2 pitch{440};  ///< from, to; in hertz
        Vec2 vibrato{0};
        Filter filter = Filter::None;
        Vec2 cutoff{1000};
        float sharp = 0.7f;
        float delay = 0, attack = 0.002f, hold = 0, decay = 0.1f;
        float gain = 0;
        int repeat = 1;
        float every = 0.1f, fall = 0, loose = 0;
        int take = 0;  ///< 0 in all

        float Length() const { return attack + hold + decay; }
    };

    float level = -22;
    float reverb = 0;
    float vary = 0;
    int takes = 1;
    std::vector<Layer> layers;

    /// In seconds.
    double Duration() const;
};

/// Throws OutlineError with file and line.
SoundRecipe ReadSoundRecipe(std::string_view text, std::string_view file);

/// The samples of one take, one channel, from -1 to 1; the same ones every time.
std::vector<float> RenderSound(const SoundRecipe& recipe, Instruments& instruments, int take = 0);

}  // namespace engine
