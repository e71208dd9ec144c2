#pragma once
#include <memory>
#include <mutex>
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

    /// Null, and logged once, when it is missing or broken. From any thread; the first call for a model takes some
    /// milliseconds.
    const ModelData* Find(const std::string& name);
    /// What all who show it share, with its clips; null like Find. Main thread only.
    const std::shared_ptr<Mesh>& FindMesh(const std::string& name);

  private:
    struct Known {
        std::once_flag isLoaded;          // who asks meanwhile waits, but only for this one
        std::unique_ptr<ModelData> data;  // null for a missing or broken one
        std::shared_ptr<Mesh> mesh;       // made when it is first shown
    };

    Known& Load(const std::string& name);
    ModelData Read(const std::string& name);

    std::mutex readerMutex_;
    ModelReader reader_;
    std::mutex mutex_;  // for the map alone; what is known stays where it is
    std::unordered_map<std::string, Known> known_;
};

}  // namespace engine
