#pragma once
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/base/Service.h"
#include "engine/model/ModelReader.h"

namespace engine {

class Mesh;

/// All models of assets/models/, each read at its first use and kept as long as the program runs.
class Models : public Service<Models> {
  public:
    explicit Models(ModelSource source);
    ~Models();

    /// Null, and logged once, when it is missing or broken.
    const ModelData* Find(const std::string& name);
    /// What all who show it share, with its clips; null like Find.
    const std::shared_ptr<Mesh>& FindMesh(const std::string& name);

  private:
    struct Known {
        std::unique_ptr<ModelData> data;  // null for a missing or broken one
        std::shared_ptr<Mesh> mesh;       // made when it is first shown
    };

    Known& Load(const std::string& name);

    ModelReader reader_;
    std::unordered_map<std::string, Known> known_;
};

}  // namespace engine
