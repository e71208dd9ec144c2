#pragma once
#include "engine/sound/SoundClip.h"

namespace engine {

/// The loudspeakers, and a thread that renders what they play: effects ahead and whole, music as it goes on.
class SoundDevice {
  public:
    /// Opens the device in the background. Where there is none, that is logged, and nothing is ever heard. With a
    /// `recording` all goes into that file instead; throws std::runtime_error when it can't be written.
    explicit SoundDevice(const std::string& soundFont, const std::string& recording = "");
    ~SoundDevice();

    /// Renders an effect in the background.
    void Prepare(ClipRef clip);
    /// The voice that plays it, to be given back with `Stop` or `LetEnd`. An effect that isn't rendered yet is heard as
    /// soon as it is. When all voices are busy, the effect that is nearest to its end makes room; what is asked of its
    /// voice later does nothing. -1 only when there is no device, or nothing but music and loops.
    int Play(ClipRef clip, bool loop, float volume);
    void SetVolume(int voice, float volume);
    void Stop(int voice);
    void LetEnd(int voice);
    void SetMasterVolume(float volume);
    /// Writes the next seconds of a recording, as soon as all that is heard in them is rendered. Does nothing without.
    void Record(double seconds);

  private:
    struct Work;
    std::unique_ptr<Work> work_;
};

}  // namespace engine
