#include "engine/sound/WavFile.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/sound/SoundClip.h"

namespace engine {

WavFile::WavFile(const std::string& path) : file_(path, std::ios::binary) {
    WriteHead();
    if (!file_) throw std::runtime_error(fmt::format("can't write {}", path));
}

WavFile::~WavFile() {
    file_.seekp(0);
    WriteHead();
}

void WavFile::Add(const std::vector<float>& stereo) {
    const size_t size = stereo.size() * sizeof(float);
    file_.write(reinterpret_cast<const char*>(stereo.data()), static_cast<std::streamsize>(size));
    bytes_ += static_cast<uint32_t>(size);
}

void WavFile::WriteHead() {
    constexpr uint16_t kFloats = 3, kChannels = 2, kFrameBytes = kChannels * sizeof(float);
    const auto write = [this](auto... numbers) {
        (file_.write(reinterpret_cast<const char*>(&numbers), sizeof(numbers)), ...);
    };
    file_ << "RIFF";
    write(bytes_ + 36);
    file_ << "WAVEfmt ";
    write(uint32_t{16}, kFloats, kChannels, uint32_t{kSampleRate}, uint32_t{kSampleRate * kFrameBytes}, kFrameBytes,
          uint16_t{8 * sizeof(float)});
    file_ << "data";
    write(bytes_);
}

}  // namespace engine
