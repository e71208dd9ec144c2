#include "engine/sound/Sounds.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/base/Outline.h"
#include "engine/sound/Score.h"
#include "engine/sound/SoundDevice.h"
#include "engine/sound/SoundRecipe.h"
#include "engine/sound/SoundSource.h"

namespace engine {
namespace {

std::string ReadText(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    std::ostringstream text;
    text << file.rdbuf();
    return text.str();
}

}  // namespace

Sounds::Sounds(SoundSettings settings) : settings_(std::move(settings)) {
    if (settings_.silent) return;
    device_ = SoundDevice::Open(settings_.soundFont);
    if (!device_) return;
    // Effects are rendered ahead, so that the first click clicks at once.
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(settings_.folder, error)) {
        if (entry.path().extension() == ".sound") Load(entry.path().stem());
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
    std::string path = FindFile(name);
    if (path.empty()) throw OutlineError(fmt::format("{}/{}: there is no such sound", settings_.folder, name));
    std::filesystem::path file = path;
    if (file.stem() != name) return Load(file.stem());

    std::string text = ReadText(path);
    auto clip = std::make_shared<SoundClip>();
    clip->name = name;
    if (file.extension() == ".score") {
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

std::string Sounds::FindFile(std::string name) const {
    while (!name.empty()) {
        for (const char* kind : {".sound", ".score"}) {
            std::string path = settings_.folder + "/" + name + kind;
            if (std::filesystem::exists(path)) return path;
        }
        size_t end = name.rfind('_');
        name.resize(end == std::string::npos ? 0 : end);
    }
    return {};
}

void Sounds::Update(double seconds) {
    // From the back, since a source that ends takes itself out.
    for (size_t i = playing_.size(); i-- > 0;) playing_[i]->Advance(seconds);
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
