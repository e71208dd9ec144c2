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
    /// `files` are those that MakeFile once made of the texts; what is missing there, damaged or old is made anew.
    explicit Models(ModelSource texts, ModelSource files = {});
    ~Models();

    /// Null, and logged once, when it is missing or broken. From any thread; the first call for a model reads it,
    /// which takes some milliseconds when there is no file of it.
    const ModelData* Find(const std::string& name);
    /// For the build. Throws OutlineError.
    static std::string MakeFile(const ModelSource& texts, const std::string& name);
    /// Whether it still says what the texts say.
    bool IsCurrent(std::string_view file) { return ReadFile(file).has_value(); }

    /// What all who show it share, with its clips; null like Find. Main thread only.
    const std::shared_ptr<Mesh>& FindMesh(const std::string& name);

  private:
    struct Known {
        std::once_flag isLoaded;          // who asks meanwhile waits, but only for this one
        std::unique_ptr<ModelData> data;  // null for a missing or broken one
        std::shared_ptr<Mesh> mesh;       // made when it is first shown
    };

    Known& Load(const std::string& name);
    std::optional<ModelData> ReadFile(std::string_view file);
    ModelData ReadText(const std::string& name);

    ModelSource texts_, files_;
    std::mutex checksumsMutex_;
    std::unordered_map<std::string, uint32_t> checksums_;  ///< of texts
    std::mutex readerMutex_;
    ModelReader reader_;
    std::mutex mutex_;  // for the map alone; what is known stays where it is
    std::unordered_map<std::string, Known> known_;
};

}  // namespace engine
