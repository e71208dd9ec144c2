#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/MeshData.h"
#include "engine/model/Clip.h"
#include "engine/render/passes/ModelBatch.h"

namespace engine {

/// A piece of a model that clips can move and things can be attached to.
struct ModelPart {
    std::string name;
    Mat4 place{1};  ///< at rest: from the part's own space to the model's

    template <class Wire>
    void Serialize(Wire& wire) {
        wire(name, place);
    }
};

/// What is known of a model before anybody draws it. Part 0 is the model as a whole, "Root".
struct ModelData {
    static constexpr size_t kMostParts = 64;

    std::string name;
    std::vector<ModelPart> parts;
    std::vector<Clip> clips;
    std::shared_ptr<const PartFrames> frames;  ///< of all clips, after one at rest; null without clips
    MeshData mesh;                             ///< in the model's space, at rest
    MeshData coarse;                           ///< the same with far fewer triangles
    Bounds bounds;                             ///< of the mesh

    /// -1 when there is none.
    int FindPart(std::string_view partName) const;
    /// By the hash of its name or of a trigger; -1 when there is none.
    int FindClip(int32_t id) const;

    /// Which frames show that moment; those at rest for no clip, below 0.
    ModelPose PoseAt(int clip, float time) const;
    /// From where the mesh has the vertices of a part to where they are then.
    Mat4 MoveOf(int part, const ModelPose& pose) const { return frames ? frames->MoveOf(part, pose) : Mat4(1); }
};

}  // namespace engine
