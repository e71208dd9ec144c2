#pragma once
#include <functional>
#include <map>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Service.h"
#include "engine/sound/SoundClip.h"

namespace engine {

class SoundDevice;
class SoundSource;

struct SoundSettings {
    std::string folder;  ///< of the `.sound` and `.score` files; those in folders below are named "folder/name"
    std::string soundFont = "/usr/share/sounds/sf2/TimGM6mb.sf2";
    bool silent = false;    ///< opens no device: for tests and the headless game
    std::string recording;  ///< a file that takes all that is heard, in place of a device
};

/// Loads clips and moves all sources on. Main thread only.
class Sounds : public Service<Sounds> {
  public:
    /// Where there is no sound device, all goes on in silence.
    explicit Sounds(SoundSettings settings);
    ~Sounds();

    /// The clip of `folder`/name.sound or .score; the same one every time. A name without a file has that of its
    /// family: Audio_Dead_Goblin_Big that of Audio_Dead_Goblin. A file with the line `Same NAME` stands for another.
    /// Empty, and logged once, when there is none or it is broken.
    ClipRef Load(const std::string& name);
    /// Whether there is a file for it or its family; complains about nothing.
    bool Has(std::string_view name) const { return FindFile(name) != nullptr; }

    /// Once a frame, with the real seconds since the last one.
    void Update(double seconds);
    /// 0 to 1, on top of every source's own.
    void SetMasterVolume(float volume);

  private:
    friend class SoundSource;
    using File = std::pair<const std::string, std::string>;  ///< a clip's name and its path
    const File* FindFile(std::string_view name) const;
    ClipRef Read(const std::string& name);
    void Remove(SoundSource* source);

    SoundSettings settings_;
    std::unique_ptr<SoundDevice> device_;  ///< empty in silence
    std::map<std::string, std::string, std::less<>> files_;
    std::unordered_map<std::string, ClipRef> clips_;
    std::vector<SoundSource*> playing_;
};

}  // namespace engine
