#pragma once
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
    int parent = -1;  ///< stands before it in the list; -1 for the model itself
    Vec3 position{0};
    Quat rotation{1, 0, 0, 0};
    Vec3 scale{1};
    Mat4 fromModel{1};  ///< into the part's own space, as long as nothing moves

    /// From the part's own space to its parent's.
    Mat4 ToParent(const PartPose& pose = {}) const;

    template <class Wire>
    void Serialize(Wire& wire) {
        wire(name, parent, position, rotation, scale, fromModel);
    }
};

/// What is known of a model before anybody draws it. Part 0 is the model as a whole, "Root".
struct ModelData {
    static constexpr size_t kMostParts = 64;
    static constexpr float kFramesPerSecond = 30;  ///< that are baked

    std::string name;
    std::vector<ModelPart> parts;
    std::vector<Clip> clips;
    MeshData mesh;      ///< in the model's space, at rest
    MeshData coarse;    ///< the same with far fewer triangles
    Bounds bounds;      ///< of the mesh
    PartFrames frames;  ///< what BakeFrames made, until a Mesh takes it

    /// -1 when there is none.
    int FindPart(std::string_view partName) const;
    /// By the hash of its name or of a trigger; -1 when there is none.
    int FindClip(int32_t id) const;

    /// For every part, how the clip has moved its vertices away from their rest at that time; no clip below 0.
    void Pose(int clip, float time, std::vector<Mat4>& out) const;
    PartPose PoseOf(int part, int clip, float time) const;

    /// All clips as the GPU wants them: frame 0 is rest, then follow the clips.
    PartFrames BakeFrames() const;
    ModelPose FramesAt(int clip, float time) const;
};

}  // namespace engine
