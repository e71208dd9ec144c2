/*
 * Answers questions about flat walkable ground with Detour: nearest places, reachable ends, paths,
 * free lines and single steps of a mover. A path request first snaps both ends to the ground, then
 * swaps a goal on another island for the nearest place on the start's own, and only then searches,
 * so that no search runs towards a goal it can't reach. Movers keep the resulting route, which
 * lies in reverse; Straighten and Move cut or extend its back so that its last step stays the
 * polygon under the mover. The query and the polygon buffer are shared scratch memory, so a later
 * call overwrites what an earlier one left there.
 */
#include "engine/nav/NavSearch.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>
#include <DetourNode.h>

namespace engine {
namespace {

constexpr int kLongestRoute = 8192;  ///< polygons
constexpr int kMostCrossed = 16;     ///< polygons in one step of a mover
constexpr size_t kMostTouched = 16;  ///< polygons round one corner

const dtQueryFilter& Everything() {
    // With 0.4 a stretch of 20 units on a road costs 8, as much as 8 units beside it, so a way may
    // bend to follow a road.
    constexpr float kOnRoad = 0.4f;  // what a step costs, against one beside it
    static const dtQueryFilter filter = [] {
        dtQueryFilter all;
        all.setAreaCost(NavMesh::kRoad, kOnRoad);
        return all;
    }();
    return filter;
}

Vec3 At(const NavMesh& mesh, Vec2 point) {
    return {point.x, mesh.Height(), point.y};
}

/// Whatever would lead back to the same polygon is left out, or a mover who was pushed round a corner with many
/// polygons would turn to and fro there for ever.
void StepOn(const NavMesh& mesh, uint32_t polygon, NavRoute& route) {
    auto& steps = route.steps;
    // The back is the mover's end, so cutting there drops what lies behind it. With A, B, C, goal
    // ahead, stepping from A onto B leaves B, C, goal.
    for (size_t i = steps.size(); i-- > 0;) {
        if (steps[i].polygon != polygon) continue;
        steps.resize(i + 1);
        return;
    }
    // A polygon off the route goes behind the former last one, with the edge that leads back to
    // it. Without a common edge the route stays as it was.
    NavRoute::Step back{polygon, {}, {}};
    if (mesh.FindEdge(polygon, steps.back().polygon, back.left, back.right)) steps.push_back(back);
}

/// The nearest point of all polygons of one island that a query meets.
class NearestOnIsland final : public dtPolyQuery {
  public:
    NearestOnIsland(const NavMesh& mesh, const dtNavMeshQuery& query, uint32_t island, Vec2 point)
        : mesh_(mesh), query_(query), island_(island), point_(point) {}

    // Detour may call this several times for one query. The best find is kept between calls and
    // between queries, so a wider search can only improve it.
    void process(const dtMeshTile*, dtPoly**, dtPolyRef* polygons, int count) override {
        for (int i = 0; i < count; ++i) {
            if (mesh_.IslandOf(polygons[i]) != island_) continue;
            const Vec3 point = At(mesh_, point_);
            Vec3 closest(0);
            query_.closestPointOnPoly(polygons[i], &point.x, &closest.x, nullptr);
            const float way = glm::distance(point_, Vec2(closest.x, closest.z));
            if (way >= distance) continue;
            distance = way;
            found = {polygons[i], {closest.x, closest.z}};
        }
    }

    NavSearch::Spot found;
    float distance = FLT_MAX;

  private:
    const NavMesh& mesh_;
    const dtNavMeshQuery& query_;
    uint32_t island_;
    Vec2 point_;
};

}  // namespace

// Detour writes into polygons_ through a bare pointer, so it gets its full size once and never
// grows later.
NavSearch::NavSearch(int maxPolygons)
    : query_(dtAllocNavMeshQuery(), dtFreeNavMeshQuery), maxPolygons_(maxPolygons), polygons_(kLongestRoute) {}

NavSearch::~NavSearch() = default;

// The query answers for the mesh it was last set to, so this must come before using it. Asking the
// same mesh again costs only the comparison.
void NavSearch::Use(const NavMesh& mesh) {
    if (mesh_ == mesh.Number()) return;
    mesh_ = mesh.Number();
    query_->init(&mesh.Detour(), maxPolygons_);
}

NavSearch::Spot NavSearch::FindNearest(const NavMesh& mesh, Vec2 point, float maxDistance) {
    Use(mesh);
    Vec3 center = At(mesh, point);
    // Small boxes come first because they meet few polygons. Up to 100 the reach goes 1, 4, 16,
    // 64, 100; with a limit of 0.1 there is one round only.
    for (float reach = std::min(1.0f, maxDistance);; reach = std::min(reach * 4, maxDistance)) {
        Vec3 half(reach, 1, reach), nearest(0);
        Spot spot;
        query_->findNearestPoly(&center.x, &half.x, &Everything(), &spot.polygon, &nearest.x);
        spot.point = {nearest.x, nearest.z};
        // A box has corners: what was found there may be farther than something beyond its sides.
        if (spot && glm::distance(point, spot.point) <= reach) return spot;
        if (reach >= maxDistance) return {};
    }
}

// Doesn't call Use: both callers have just done so through FindNearest with the same mesh.
NavSearch::Spot NavSearch::FindReachable(const NavMesh& mesh, const Spot& from, Vec2 goal, const Spot& nearest) {
    if (mesh.IslandOf(nearest.polygon) == mesh.IslandOf(from.polygon)) return nearest;
    NearestOnIsland island(mesh, *query_, mesh.IslandOf(from.polygon), goal);
    const Vec3 center = At(mesh, goal);
    const float farthest = glm::distance(from.point, goal);
    // No ground is nearer to the goal than `nearest`, so smaller boxes would find nothing. If that
    // is 3 away, the reach goes 4, 8, 16.
    for (float reach = glm::distance(nearest.point, goal) + 1;; reach *= 2) {
        const Vec3 half(reach, 1, reach);
        query_->queryPolygons(&center.x, &half.x, &Everything(), &island);
        // The box holds the whole circle of radius `reach`, so nothing outside it can be nearer
        // than this. A find in a corner, say 5 away at reach 4, has to wait for the next round.
        if (island.distance <= reach) return island.found;
        if (reach > farthest) return from;
    }
}

NavSearch::Spot NavSearch::FindWayEnd(const NavMesh& mesh, Vec2 start, Vec2 goal) {
    const Spot from = FindNearest(mesh, start), nearest = FindNearest(mesh, goal);
    return from && nearest ? FindReachable(mesh, from, goal, nearest) : Spot{};
}

NavPath NavSearch::FindPath(const NavMesh& mesh, Vec3 start, Vec3 end, NavRoute* wanted) {
    NavPath path;
    path.requestedEnd = end;
    // The answer if it fails below: a way that ends where it starts, with the result still at
    // Failed and a wanted route untouched.
    path.end = start;
    const Vec2 goal(end.x, end.z);
    const Spot from = FindNearest(mesh, {start.x, start.z}), nearest = FindNearest(mesh, goal);
    if (!from || !nearest) return path;
    Spot to = FindReachable(mesh, from, goal, nearest);

    Vec3 fromPoint = At(mesh, from.point), toPoint = At(mesh, to.point);
    int count = 0;
    dtStatus status = query_->findPath(from.polygon, to.polygon, &fromPoint.x, &toPoint.x, &Everything(),
                                       polygons_.data(), &count, kLongestRoute);
    if (dtStatusFailed(status) || !count) return path;
    // Measured against the nearest ground, not the goal itself: a goal inside a wall still gives
    // Complete when the ground next to it can be reached.
    path.result = to.polygon == nearest.polygon ? NavPath::Result::Complete : NavPath::Result::Partial;
    if (dtStatusDetail(status, DT_PARTIAL_RESULT)) {  // too far for one search
        path.result = NavPath::Result::Partial;
        Vec3 reached(0);
        query_->closestPointOnPoly(polygons_[count - 1], &toPoint.x, &reached.x, nullptr);
        to.point = {reached.x, reached.z};
    }

    // The points are drawn from a route in either case, so there is one even if the caller wants
    // none.
    NavRoute own;
    NavRoute& route = wanted ? *wanted : own;
    route.end = to.point;
    route.steps.resize(count);
    for (int i = 0; i < count; ++i) {
        // Polygons A, B, C become steps C, B, A. The goal's step gets no edge, as VisitCorners
        // takes `end` in its place.
        NavRoute::Step& step = route.steps[count - 1 - i];
        step.polygon = polygons_[i];
        if (i + 1 < count) mesh.FindEdge(polygons_[i], polygons_[i + 1], step.left, step.right);
    }

    path.end = At(mesh, to.point);
    // Casts rays that overwrite polygons_, so the route must be complete by now.
    ListPoints(mesh, from.point, route, path);
    return path;
}

// A corner is dropped when the point before it sees the one after it. The start is never dropped,
// and the length is that of the shortened line, while the route itself keeps its bends.
void NavSearch::ListPoints(const NavMesh& mesh, Vec2 start, const NavRoute& route, NavPath& path) {
    std::vector<Vec2> points{start};
    route.VisitCorners(start, [&](Vec2 corner) {
        while (points.size() > 1 && IsLineFree(mesh, points[points.size() - 2], corner)) points.pop_back();
        points.push_back(corner);
        return true;
    });
    for (size_t i = 0; i < points.size(); ++i) {
        path.points.push_back(At(mesh, points[i]));
        if (i) path.length += glm::distance(points[i - 1], points[i]);
    }
}

/// The polygons under the line, from the first on; none when something stands in the way.
int NavSearch::CastRay(const NavMesh& mesh, Spot from, Vec2 to) {
    Use(mesh);
    Vec3 a = At(mesh, from.point), b = At(mesh, to), normal(0);
    float reached = 0;
    int count = 0;
    dtStatus status = query_->raycast(from.polygon, &a.x, &b.x, &Everything(), &reached, &normal.x, polygons_.data(),
                                      &count, kLongestRoute);
    // Detour reports how far the ray came as a part of the line, and a huge number when it met no
    // wall; below 1 it was stopped. The polygons stay in polygons_ until the next query.
    return dtStatusSucceed(status) && reached >= 1 ? count : 0;
}

bool NavSearch::IsLineFree(const NavMesh& mesh, Vec2 from, Vec2 to) {
    Spot start = FindNearest(mesh, from, 0.1f);
    return start && CastRay(mesh, start, to) > 0;
}

/// Whoever touches a polygon farther on is there already; the way between would lead round their common corner.
void NavSearch::SkipTouched(const NavMesh& mesh, Spot& from, NavRoute& route) {
    constexpr float kTouch = 0.01f;
    Use(mesh);
    auto& steps = route.steps;
    // Goes from the farthest step towards the mover, so the first one touched saves the most. Of
    // 20 steps it looks at 4 to 18; 19 is the mover's own.
    const size_t first = steps.size() > kMostTouched ? steps.size() - kMostTouched : 0;
    for (size_t i = first; i + 1 < steps.size(); ++i) {
        // Infinity stays when Detour doesn't know the polygon, such as the 0 in a route that kept
        // its corners only, and such a step is passed over.
        Vec3 point = At(mesh, from.point), closest(INFINITY);
        query_->closestPointOnPoly(steps[i].polygon, &point.x, &closest.x, nullptr);
        if (glm::distance(from.point, Vec2(closest.x, closest.z)) > kTouch) continue;
        steps.resize(i + 1);
        from = {steps.back().polygon, {closest.x, closest.z}};
        return;
    }
}

void NavSearch::Straighten(const NavMesh& mesh, Spot& from, NavRoute& route) {
    SkipTouched(mesh, from, route);
    auto& steps = route.steps;
    // A route whose last step isn't under the mover can't be mended here; one that kept its
    // corners only ends on polygon 0 and so stays as it is.
    if (steps.size() < 3 || steps.back().polygon != from.polygon) return;
    Vec2 second = route.end;
    int corners = 0;
    route.VisitCorners(from.point, [&](Vec2 corner) {
        second = corner;
        return ++corners < 2;
    });
    // Only the end was visited: the way is straight already.
    if (corners < 2) return;
    // The line may cross polygons of the way in another order than the way does: none of them must stay on it twice.
    auto met = steps.end();
    int crossed = 0;
    for (int i = 0, count = CastRay(mesh, from, second); i < count; ++i) {
        const auto found =
            std::find_if(steps.begin(), met, [&](const NavRoute::Step& step) { return step.polygon == polygons_[i]; });
        if (found == met) continue;
        met = found;
        crossed = i;
    }
    // The ray starts on the mover's own polygon, which is on the route, so nothing is met only if
    // the ray was blocked.
    if (met == steps.end()) return;
    steps.erase(met + 1, steps.end());
    // Puts the ray's polygons before the meeting place, in reverse. With way A, B, C, D and ray A,
    // X, C, it meets at C with `crossed` 2, then adds X and A: the way is now A, X, C, D.
    while (--crossed >= 0) {
        NavRoute::Step step{polygons_[crossed], {}, {}};
        mesh.FindEdge(step.polygon, steps.back().polygon, step.left, step.right);
        steps.push_back(step);
    }
}

NavSearch::Spot NavSearch::Move(const NavMesh& mesh, Spot from, Vec2 to, NavRoute& route) {
    // Polygons are convex, so a straight step inside one meets no wall, and the route stays in
    // step by itself.
    if (mesh.IsInside(from.polygon, to)) return {from.polygon, to};
    Use(mesh);
    Vec3 a = At(mesh, from.point), b = At(mesh, to), reached = a;
    uint32_t crossed[kMostCrossed];
    int count = 0;
    dtStatus status =
        query_->moveAlongSurface(from.polygon, &a.x, &b.x, &Everything(), &reached.x, crossed, &count, kMostCrossed);
    if (dtStatusFailed(status) || !count) return from;
    // Where an edge is open only in a part, all of it counts as open, and one would not slide along the rest.
    if (reached != b) {
        Vec3 beside(0);
        query_->closestPointOnPoly(from.polygon, &b.x, &beside.x, nullptr);
        if (glm::distance(beside, b) < glm::distance(reached, b)) return {from.polygon, {beside.x, beside.z}};
    }
    if (!route.IsEmpty()) {
        // The first polygon is the one it started on, which the route has already. An empty route
        // is skipped because StepOn reads its last step.
        for (int i = 1; i < count; ++i) StepOn(mesh, crossed[i], route);
    }
    return {crossed[count - 1], {reached.x, reached.z}};
}

}  // namespace engine
