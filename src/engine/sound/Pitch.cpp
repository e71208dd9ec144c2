/*
 * Converts between note names, MIDI key numbers and frequencies, with key 69 at 440 Hz as the
 * fixed point.
 */
#include "engine/sound/Pitch.h"

namespace engine {

int ReadKey(std::string_view name) {
    // A letter's place is its semitones above C, the gaps being the black keys: F is 5.
    constexpr std::string_view kLetters = "C D EF G A B";
    size_t letter = name.empty() || name[0] == ' ' ? std::string_view::npos : kLetters.find(name[0]);
    if (letter == std::string_view::npos) return -1;
    name.remove_prefix(1);
    int key = static_cast<int>(letter);
    if (!name.empty() && (name[0] == '#' || name[0] == 'b')) {
        key += name[0] == '#' ? 1 : -1;
        name.remove_prefix(1);
    }
    if (name.size() != 1 || name[0] < '0' || name[0] > '9') return -1;
    // "C4" gives 0 + 12 * 5 = 60.
    return key + 12 * (name[0] - '0' + 1);
}

float KeyToHertz(int key) {
    return 440 * std::exp2(static_cast<float>(key - 69) / 12);
}

int HertzToKey(float hertz) {
    return static_cast<int>(std::lround(69 + 12 * std::log2(hertz / 440)));
}

}  // namespace engine
