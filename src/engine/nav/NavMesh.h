#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/graphics/MeshData.h"

class dtNavMesh;

namespace engine {

/// A part of the ground, seen from above. Points are (x, z).
struct NavRectangle {
    Vec2 center{0};
    Vec2 halfSize{0};
    float yaw = 0;

    std::array<Vec2, 4> Corners() const;
    bool operator==(const NavRectangle&) const = default;
};

struct NavMeshSettings {
    float cellSize = 0.2f;
    float agentRadius = 0.8f;         ///< how far the ground that can be walked on keeps from its edges
    float maxSlope = 1;               ///< degrees
    std::vector<NavRectangle> roads;  ///< preferred to ways beside them that are as long
};

/// The walkable ground of one graph, in square tiles that are rebuilt one by one. All of it lies at one height, so
/// points are (x, z). Building may run on any thread; nobody may read while a tile is being placed.
class NavMesh {
  public:
    static constexpr int kTileCells = 32;
    static constexpr uint8_t kLand = 1, kRoad = 2;  ///< kinds of ground

    /// A rebuilt tile that waits to be placed.
    struct Tile {
        IVec2 place{0};
        std::vector<uint8_t> cells;  ///< 0 where nobody can stand
        unsigned char* data = nullptr;
        int dataSize = 0;

        Tile() = default;
        Tile(Tile&& other) noexcept;
        Tile& operator=(Tile&& other) noexcept;
        ~Tile();
    };

    /// Knows the ground, but has no tiles yet: build and place each one.
    NavMesh(const MeshData& ground, const NavMeshSettings& settings);
    ~NavMesh();

    const NavMeshSettings& Settings() const { return settings_; }
    /// No other mesh ever has the same one.
    uint64_t Number() const { return number_; }
    float Height() const { return height_; }
    IVec2 TileCount() const { return tileCount_; }
    /// The tiles that change when the box does, as first and last; the last may be before the first.
    std::pair<IVec2, IVec2> TilesNear(Vec2 min, Vec2 max) const;

    /// Reads the ground of one tile; once for each, before BuildTile.
    void BuildFloor(IVec2 tile);
    Tile BuildTile(IVec2 tile, const std::vector<NavRectangle>& cuts) const;
    void Place(Tile&& tile);
    /// After the last of some tiles was placed.
    void NumberIslands();
    /// There is a way from one polygon to another exactly when these are the same.
    uint32_t IslandOf(uint32_t polygon) const;

    /// Quick and within a cell's width; exact answers are NavSearch's.
    bool IsCellFree(Vec2 point) const {
        Vec2 cell = (point - origin_) * cellsPerUnit_;
        if (!(cell.x >= 0 && cell.y >= 0 && cell.x < cellCount_.x && cell.y < cellCount_.y)) return false;
        return cells_[static_cast<size_t>(cell.y) * cellCount_.x + static_cast<size_t>(cell.x)] != 0;
    }

    bool HasPolygon(uint32_t polygon) const;
    bool IsInside(uint32_t polygon, Vec2 point) const;
    /// The common edge of two neighbours, seen from the first; false when they aren't neighbours.
    bool FindEdge(uint32_t from, uint32_t to, Vec2& left, Vec2& right) const;
    /// Pairs of points: the edges of the walkable ground, and with `withInner` those between polygons too.
    void CollectEdges(std::vector<Vec2>& out, bool withInner) const;

    const dtNavMesh& Detour() const { return *mesh_; }

  private:
    int FloorWidth() const;

    NavMeshSettings settings_;
    uint64_t number_;
    Vec2 origin_{0};
    float height_ = 0;
    float cellsPerUnit_ = 5;
    IVec2 tileCount_{0};
    IVec2 cellCount_{0};
    std::vector<float> vertices_;
    std::vector<int> triangles_;
    std::vector<std::vector<uint8_t>> floors_;  ///< a tile's cells and kBorder more around it, before any cut
    std::vector<uint8_t> cells_;
    std::vector<std::vector<uint32_t>> islands_;  ///< by tile and polygon, as Detour numbers them
    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh_;
};

}  // namespace engine
