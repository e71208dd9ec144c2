#pragma once
#include <memory>
#include <string>

namespace engine {

class Score;
struct SoundRecipe;

/// A sound that can be played, shared by all who play it; `Sounds::Load` makes them. Exactly one of the two is there.
struct SoundClip {
    std::string name;
    double duration = 0;                        ///< in seconds; of music, one round before it begins again
    std::shared_ptr<const SoundRecipe> recipe;  ///< of an effect
    std::shared_ptr<const Score> score;         ///< of music
};

using ClipRef = std::shared_ptr<const SoundClip>;

constexpr int kSampleRate = 44100;

}  // namespace engine
