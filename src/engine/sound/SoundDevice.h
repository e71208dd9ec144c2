#pragma once
#include "engine/sound/SoundClip.h"

namespace engine {

/// The loudspeakers, and a thread that renders what they play: effects ahead and whole, music as it goes on.
class SoundDevice {
  public:
    /// Empty, and logged, when there is none.
    static std::unique_ptr<SoundDevice> Open(const std::string& soundFont);
    ~SoundDevice();

    /// Renders an effect in the background.
    void Prepare(ClipRef clip);
    /// The voice that plays it, to be given back with `Stop` or `LetEnd`; -1 when all are busy. An effect that isn't
    /// rendered yet is heard as soon as it is.
    int Play(ClipRef clip, bool loop, float volume);
    void SetVolume(int voice, float volume);
    void Stop(int voice);
    void LetEnd(int voice);
    void SetMasterVolume(float volume);

  private:
    struct Work;
    explicit SoundDevice(std::unique_ptr<Work> work);
    std::unique_ptr<Work> work_;
};

}  // namespace engine
