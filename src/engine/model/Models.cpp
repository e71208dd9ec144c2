#include "engine/model/Models.h"

#include "engine/model/SkyLight.h"
#include "engine/render/Mesh.h"

namespace engine {

Models::Models(ModelSource source) : reader_(std::move(source)) {}

Models::~Models() = default;

Models::Known& Models::Load(const std::string& name) {
    std::lock_guard lock(mutex_);
    auto [place, isNew] = known_.try_emplace(name);
    if (!isNew) return place->second;
    try {
        place->second.data = std::make_unique<ModelData>(reader_.Read(name));
        BakeSkyLight(place->second.data->mesh);
    } catch (const OutlineError& error) {
        Log::Error("model '{}': {}", name, error.what());
    }
    return place->second;
}

const ModelData* Models::Find(const std::string& name) {
    return Load(name).data.get();
}

const std::shared_ptr<Mesh>& Models::FindMesh(const std::string& name) {
    Known& known = Load(name);
    if (known.data && !known.mesh) known.mesh = std::make_shared<Mesh>(known.data->mesh, known.data->BakeFrames());
    return known.mesh;
}

}  // namespace engine
