#include "engine/sound/Sounds.h"

#include <filesystem>

#include "engine/base/Outline.h"
#include "engine/files/Disk.h"
#include "engine/sound/Score.h"
#include "engine/sound/SoundDevice.h"
#include "engine/sound/SoundRecipe.h"
#include "engine/sound/SoundSource.h"

namespace engine {
namespace {

constexpr std::string_view kEffect = ".sound";
constexpr std::string_view kMusic = ".score";

}  // namespace

Sounds::Sounds(SoundSettings settings) : settings_(std::move(settings)) {
    std::error_code error;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(settings_.folder, error)) {
        std::filesystem::path path = entry.path();
        if (path.extension() != kEffect && path.extension() != kMusic) continue;
        files_[path.lexically_relative(settings_.folder).replace_extension().generic_string()] = path.string();
    }
    if (settings_.silent && settings_.recording.empty()) return;
    device_ = std::make_unique<SoundDevice>(settings_.soundFont, settings_.recording);
    // Effects are rendered ahead, so that the first click clicks at once.
    for (const auto& [name, path] : files_) {
        if (path.ends_with(kEffect)) Load(name);
    }
}

Sounds::~Sounds() {
    while (!playing_.empty()) playing_.back()->Stop();
}

ClipRef Sounds::Load(const std::string& name) {
    auto [it, isNew] = clips_.try_emplace(name);
    ClipRef& clip = it->second;
    if (!isNew) return clip;
    try {
        clip = Read(name);
    } catch (const OutlineError& error) {
        Log::Error("Sound: {}", error.what());
    }
    return clip;
}

ClipRef Sounds::Read(const std::string& name) {
    const File* file = FindFile(name);
    if (!file) throw OutlineError(fmt::format("there is no '{}' in {}", name, settings_.folder));
    const auto& [fileName, path] = *file;
    if (fileName != name) return Load(fileName);

    std::string text = ReadWholeFile(path).value_or("");
    auto clip = std::make_shared<SoundClip>();
    clip->name = name;
    if (path.ends_with(kMusic)) {
        clip->score = std::make_shared<Score>(text, path);
        clip->duration = clip->score->Duration();
        return clip;
    }
    std::vector<OutlineItem> items = ParseOutline(text, path);
    if (items.size() == 1 && items[0].word == "Same" && items[0].values.size() == 1) return Load(items[0].values[0]);
    clip->recipe = std::make_shared<SoundRecipe>(ReadSoundRecipe(text, path));
    clip->duration = clip->recipe->Duration();
    if (device_) device_->Prepare(clip);
    return clip;
}

const Sounds::File* Sounds::FindFile(std::string_view name) const {
    while (!name.empty()) {
        if (auto file = files_.find(name); file != files_.end()) return &*file;
        size_t end = name.rfind('_');
        name = name.substr(0, end == std::string_view::npos ? 0 : end);
    }
    return nullptr;
}

void Sounds::Update(double seconds) {
    // From the back, since a source that ends takes itself out.
    for (size_t i = playing_.size(); i-- > 0;) playing_[i]->Advance(seconds);
    if (device_) device_->Record(seconds);
}

void Sounds::SetMasterVolume(float volume) {
    if (device_) device_->SetMasterVolume(std::clamp(volume, 0.0f, 1.0f));
}

void Sounds::Remove(SoundSource* source) {
    source->clip_ = nullptr;
    source->voice_ = -1;
    std::erase(playing_, source);
}

}  // namespace engine
