#pragma once
#include <vector>

#include "core/Common.h"
#include "engine/graphics/MeshData.h"
#include "engine/objects/Component.h"

namespace engine {
class Fields;
}

namespace fg {

/// A small island in a shallow sea, built from its shore line: grass at the height of its node, a road, a beach. All
/// points are tiles (x, z) from the node. `look` is one of those in the .cpp.
class Island final : public Component {
  public:
    struct RoadPlace {
        Vec3 position{0};  ///< in the world
        float yaw = 0;     ///< of whoever walks on along the road
    };

    void OnCreate() override;
    static void DescribeFields(Fields& fields);

    /// From the shore to a point on the grass; negative beyond it.
    float DistanceToShore(Vec2 point) const;
    /// From the middle of the road; endless without one.
    float DistanceToRoad(Vec2 point) const;

    float RoadLength() const { return roadLengths_.empty() ? 0 : roadLengths_.back(); }
    /// After so many tiles, and so many to the right of the middle.
    RoadPlace OnRoad(float distance, float side = 0) const;

    /// The grass in the world: what can be walked on.
    MeshData Ground() const;

  private:
    void AddGrass(MeshData& mesh) const;
    void AddRoad(MeshData& mesh, float width, float height, const Color& color) const;

    std::string look_ = "Meadow";
    std::vector<Vec2> shore_;  // as written, then as smooth lines
    std::vector<Vec2> road_;
    float roadWidth_ = 1.5f;
    std::vector<float> roadLengths_;  // up to each point of the road
};

}  // namespace fg
