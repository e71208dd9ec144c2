#pragma once
#include <memory>
#include <vector>

#include "engine/nav/NavMesh.h"
#include "engine/nav/NavRoute.h"

class dtNavMeshQuery;

namespace engine {

/// Asks questions of walkable ground. It has memory of its own, so each thread needs one. Points are (x, z).
class NavSearch {
  public:
    /// A point on the ground and the polygon that it lies on; no polygon means none.
    struct Spot {
        uint32_t polygon = 0;
        Vec2 point{0};
        explicit operator bool() const { return polygon != 0; }
    };

    /// `maxPolygons` is how many a path search may look at; one that only moves and measures needs few.
    explicit NavSearch(int maxPolygons = kForPaths);
    ~NavSearch();

    Spot FindNearest(const NavMesh& mesh, Vec2 point, float maxDistance = kFarthest);
    /// Where a way would end: at the goal, or as near to it as one can get. It searches none, so it takes a moment
    /// only.
    Spot FindWayEnd(const NavMesh& mesh, Vec2 start, Vec2 goal);
    /// The route, when one is wanted, is for a mover to follow.
    NavPath FindPath(const NavMesh& mesh, Vec3 start, Vec3 end, NavRoute* route = nullptr);
    /// Nothing stands in a straight way between two points, both on the ground.
    bool IsLineFree(const NavMesh& mesh, Vec2 from, Vec2 to);
    /// Leaves out the next bend of a route when nothing needs it: polygons are coarse, and pushes lead astray. The spot
    /// may come to lie on a polygon farther on that it touches.
    void Straighten(const NavMesh& mesh, Spot& from, NavRoute& route);
    /// Goes as far towards the target as walls let it, sliding along them, and keeps the route in step.
    Spot Move(const NavMesh& mesh, Spot from, Vec2 to, NavRoute& route);

    static constexpr float kFarthest = 100;
    static constexpr int kForPaths = 32768, kForSteps = 64;

  private:
    void Use(const NavMesh& mesh);
    /// `nearest` is the place on any ground that is nearest to the goal.
    Spot FindReachable(const NavMesh& mesh, const Spot& from, Vec2 goal, const Spot& nearest);
    void SkipTouched(const NavMesh& mesh, Spot& from, NavRoute& route);
    int CastRay(const NavMesh& mesh, Spot from, Vec2 to);
    void ListPoints(const NavMesh& mesh, Vec2 start, const NavRoute& route, NavPath& path);

    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query_;
    int maxPolygons_;
    uint64_t mesh_ = 0;  ///< the number of the one that was asked last
    std::vector<uint32_t> polygons_;
};

}  // namespace engine
