#pragma once
#include <map>
#include <set>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Ref.h"

namespace engine {
class Mesh;
class Node;
struct MeshData;
}  // namespace engine

namespace fg {

/// Coloured tiles just above the ground: where something will stand, how far it reaches, what is in its way. Several
/// may paint the same tile, the one of the highest priority wins, between equals the first:
///
///     grid.Clear();
///     grid.SetCellColor(tile, GuideGridMesh::kFree, GuideGridMesh::kFootprint);
///     grid.Rebuild();
class GuideGridMesh {
  public:
    static constexpr Color kBlocked{0.82f, 0.12f, 0.12f, 1};
    static constexpr Color kFree{0.07f, 0.5f, 0.01f, 1};
    static constexpr Color kAllowed{0.14f, 0.33f, 0.97f, 0.7f};
    static constexpr Color kSuitable{0.81f, 0.99f, 0.17f, 0.4f};
    static constexpr Color kInReach{0.22f, 0.91f, 0.97f, 0.7f};

    enum Priority { kAllowedTile = 10, kSuitableTile = 11, kRange = 32, kFootprint = 50, kFlag = 51, kObstacle = 99 };

    /// Shows nothing yet.
    explicit GuideGridMesh(float height);
    ~GuideGridMesh();
    GuideGridMesh(const GuideGridMesh&) = delete;
    GuideGridMesh& operator=(const GuideGridMesh&) = delete;

    void Clear();
    void SetCellColor(IVec2 tile, const Color& color, int priority);
    /// One line goes round all tiles that were given so.
    void Enclose(IVec2 tile) { enclosed_.insert({tile.x, tile.y}); }
    /// Shows what was painted since the last Clear.
    void Rebuild();
    void SetHeight(float height);
    /// Seen through whatever stands there.
    void SetOnTop(bool isOnTop);

  private:
    struct Cell {
        Color color;
        int priority;
    };

    static void AddRectangle(MeshData& data, Vec2 from, Vec2 to, const Color& color);
    void AddBorder(MeshData& data) const;

    std::map<std::pair<int, int>, Cell> cells_;
    std::set<std::pair<int, int>> enclosed_;
    std::shared_ptr<Mesh> mesh_;
    Ref<Node> root_;
};

}  // namespace fg
