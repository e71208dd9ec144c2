#pragma once
#include <memory>
#include <string>
#include <string_view>

namespace engine {

constexpr int kPercussion = 128;

/// The General MIDI program of that name ("Orchestral Harp"), 0 to 127, `kPercussion`, or -1 for an unknown one.
int FindInstrument(std::string_view name);

/// Sixteen players who share a room. They play on the sound font; where it is missing, on plain oscillators.
class Instruments {
  public:
    struct Player {
        int program = 0;
        float volume = 0.8f;
        float pan = 0;  ///< -1 left to 1 right
        float reverb = 0.3f;
        float chorus = 0;
    };

    explicit Instruments(const std::string& soundFont);
    ~Instruments();

    /// `size` 0 to 1 is that of the room.
    void SetRoom(float size);
    void SetPlayer(int channel, const Player& player);
    /// Key 60 is the middle C, velocity 1 to 127.
    void NoteOn(int channel, int key, int velocity);
    void NoteOff(int channel, int key);
    /// Cuts all notes and their echoes.
    void Silence();
    /// Writes the next frames, left and right in turn.
    void Render(float* stereo, int frames);

  private:
    struct Band;
    struct FontBand;
    struct OscillatorBand;
    std::unique_ptr<Band> band_;
};

}  // namespace engine
