/*
 * Gives out models by name, each loaded once and then shared. Find and FindMesh both go through
 * Load, which takes the finished file while the checksums in it match the texts, and otherwise
 * reads the text and bakes the light. One mutex guards the map, one the shared reader and one the
 * checksums.
 */
#include "engine/model/Models.h"

#include "engine/model/ModelFile.h"
#include "engine/model/SkyLight.h"
#include "engine/render/Mesh.h"

namespace engine {

namespace {

ModelData ReadWithCoarse(ModelReader& reader, const std::string& name) {
    ModelData data = reader.Read(name);
    data.coarse = reader.ReadCoarse(data);
    return data;
}

void BakeLight(ModelData& data) {
    BakeSkyLight(data.mesh);
    BakeSkyLight(data.coarse, true);
}

}  // namespace

// The reader takes the member because the parameter has been moved from by then, so `texts_` must
// stay declared before `reader_`.
Models::Models(ModelSource texts, ModelSource files)
    : texts_(std::move(texts)), files_(std::move(files)), reader_(texts_) {}

Models::~Models() = default;

std::string Models::MakeFile(const ModelSource& texts, const std::string& name) {
    std::vector<ModelFile::Source> sources;
    ModelReader reader([&](const std::string& asked) {
        std::optional<std::string> text = texts(asked);
        // Notes each text the reader gets, so that a change in one of them makes the file
        // outdated.
        if (text) sources.push_back({asked, ModelFile::Checksum(*text)});
        return text;
    });
    ModelData data = ReadWithCoarse(reader, name);
    BakeLight(data);
    return ModelFile::Write(std::move(data), std::move(sources));
}

Models::Known& Models::Load(const std::string& name) {
    std::unique_lock lock(mutex_);
    // References into an unordered_map survive later insertions, so the lock can go before the
    // slow loading starts.
    Known& known = known_[name];
    lock.unlock();
    // OutlineError is caught inside, so a broken model counts as loaded: it stays null and isn't
    // tried again.
    std::call_once(known.isLoaded, [&] {
        const std::optional<std::string> file = files_ ? files_(name) : std::nullopt;
        std::optional<ModelData> data = file ? ReadFile(*file) : std::nullopt;
        try {
            if (!data) {
                // Light is baked only here, as MakeFile has baked it into a file already; twice
                // would darken twice.
                data = ReadText(name);
                BakeLight(*data);
            }
            known.data = std::make_unique<ModelData>(std::move(*data));
        } catch (const OutlineError& error) {
            Log::Error("model '{}': {}", name, error.what());
        }
    });
    return known;
}

std::optional<ModelData> Models::ReadFile(std::string_view file) {
    return ModelFile::Read(file, [this](const ModelFile::Source& source) {
        std::lock_guard lock(checksumsMutex_);
        const auto [known, isNew] = checksums_.try_emplace(source.name);
        if (isNew) known->second = ModelFile::Checksum(texts_(source.name).value_or(""));
        return known->second == source.checksum;
    });
}

ModelData Models::ReadText(const std::string& name) {
    std::lock_guard lock(readerMutex_);
    return ReadWithCoarse(reader_, name);
}

const ModelData* Models::Find(const std::string& name) {
    return Load(name).data.get();
}

const std::shared_ptr<Mesh>& Models::FindMesh(const std::string& name) {
    Known& known = Load(name);
    if (known.data && !known.mesh) {
        ModelData& data = *known.data;
        // The coarse mesh moves out, so the data that Find gives has it no longer.
        known.mesh = std::make_shared<Mesh>(data.mesh, data.frames, std::move(data.coarse));
    }
    return known.mesh;
}

}  // namespace engine
