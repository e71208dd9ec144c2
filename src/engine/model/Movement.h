#pragma once
#include <memory>
#include <vector>

#include "engine/model/Curve.h"
#include "engine/model/ModelData.h"

namespace engine {

/// How a part hangs on the one above it.
struct Joint {
    int parent = -1;  ///< stands before it in the list
    Vec3 position{0};
    Quat rotation{1, 0, 0, 0};
    Vec3 scale{1};

    /// From the part's own space to its parent's.
    Mat4 ToParent(const PartPose& pose = {}) const;
};

/// A clip as its text has it.
struct Movement {
    Clip clip;
    float length = 0;  ///< seconds
    std::vector<Curve> curves;
};

/// Gives the model the clips and all their frames. There is a joint for each of its parts.
void BakeMovements(ModelData& model, const std::vector<Joint>& joints, const std::vector<Movement>& movements);

}  // namespace engine
