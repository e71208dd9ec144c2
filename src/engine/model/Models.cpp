#include "engine/model/Models.h"

#include "engine/model/SkyLight.h"
#include "engine/render/Mesh.h"

namespace engine {

Models::Models(ModelSource source) : reader_(std::move(source)) {}

Models::~Models() = default;

Models::Known& Models::Load(const std::string& name) {
    std::unique_lock lock(mutex_);
    Known& known = known_[name];
    lock.unlock();
    std::call_once(known.isLoaded, [&] {
        try {
            auto data = std::make_unique<ModelData>(Read(name));
            BakeSkyLight(data->mesh);
            BakeSkyLight(data->coarse, true);
            known.data = std::move(data);
        } catch (const OutlineError& error) {
            Log::Error("model '{}': {}", name, error.what());
        }
    });
    return known;
}

ModelData Models::Read(const std::string& name) {
    std::lock_guard lock(readerMutex_);
    ModelData data = reader_.Read(name);
    if (!data.clips.empty()) data.coarse = reader_.ReadCoarse(name);
    return data;
}

const ModelData* Models::Find(const std::string& name) {
    return Load(name).data.get();
}

const std::shared_ptr<Mesh>& Models::FindMesh(const std::string& name) {
    Known& known = Load(name);
    if (known.data && !known.mesh)
        known.mesh = std::make_shared<Mesh>(known.data->mesh, known.data->BakeFrames(), known.data->coarse);
    return known.mesh;
}

}  // namespace engine
