#pragma once
#include "engine/sound/SoundClip.h"

namespace engine {

/// Plays one clip at a time. Without a sound device it is as busy for as long, only silent. Main thread only.
class SoundSource {
  public:
    SoundSource() = default;
    ~SoundSource() { Stop(); }
    SoundSource(const SoundSource&) = delete;
    SoundSource& operator=(const SoundSource&) = delete;

    /// Once, after so many seconds. Ends what played before; an empty clip plays nothing.
    void Play(ClipRef clip, double delay = 0) { Start(std::move(clip), false, delay); }
    /// Again and again, after so many seconds, until `Stop`.
    void PlayLoop(ClipRef clip, double delay = 0) { Start(std::move(clip), true, delay); }
    void Stop();

    /// 0 to 1; kept for what is played later.
    void SetVolume(float volume);
    float Volume() const { return volume_; }

    /// True while the delay runs, too.
    bool IsPlaying() const { return clip_ != nullptr; }

  private:
    friend class Sounds;
    void Start(ClipRef clip, bool loop, double delay);
    void Advance(double seconds);
    void BeginVoice();

    ClipRef clip_;
    bool loop_ = false;
    float volume_ = 1;
    double position_ = 0;  ///< seconds into the clip; negative while the delay runs
    int voice_ = -1;
};

}  // namespace engine
