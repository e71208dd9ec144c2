#pragma once
#include <atomic>
#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Service.h"
#include "engine/nav/NavCrowd.h"
#include "engine/nav/NavMesh.h"
#include "engine/nav/NavRoute.h"
#include "engine/nav/NavSearch.h"
#include "engine/nav/NavWorkers.h"
#include "engine/objects/Callback.h"

namespace engine {

class NavCut;
class NavMover;

/// Finds ways over the ground and moves everybody who walks there: several named graphs, cut and searched by worker
/// threads. Main thread only. Each graph lies flat at the height of its mesh.
class Navigation : public Service<Navigation> {
  public:
    enum class Answers {
        Later,      ///< when a worker is done, frames later perhaps
        NextUpdate  ///< always: the same frames give the same game
    };

    explicit Navigation(Answers answers = Answers::Later);
    ~Navigation();

    /// Builds the graph from all triangles of the mesh that face up; replaces one of the same name. Takes a moment.
    void AddGraph(const std::string& name, const MeshData& ground, const NavMeshSettings& settings = {});
    void RemoveGraph(std::string_view name);
    void RemoveAllGraphs();

    /// Answers on the main thread, also while time stands still; never when the callback's owner has gone by then.
    /// `isUrgent` puts it before all others.
    void RequestPath(Vec3 start, Vec3 end, std::string_view graph, Callback<const NavPath&> done,
                     bool isUrgent = false);
    NavPath FindPath(Vec3 start, Vec3 end, std::string_view graph);
    /// Where such a path would end: at the goal, or at the nearest place that can be reached. It costs a small part of
    /// a path. Null when there is no ground anywhere near one of the two.
    std::optional<Vec3> FindWayEnd(Vec3 start, Vec3 end, std::string_view graph);

    /// Null when there is no ground within that distance.
    std::optional<Vec3> FindNearest(Vec3 point, std::string_view graph, float maxDistance = NavSearch::kFarthest);
    bool IsWalkable(Vec3 point, std::string_view graph);
    /// There is a way from the ground at one point to that at the other. It costs hardly anything.
    bool IsConnected(Vec3 from, Vec3 to, std::string_view graph);
    /// One can walk from one point to the other without a turn.
    bool IsLineWalkable(Vec3 from, Vec3 to, std::string_view graph);
    /// Pairs of points, for drawing: the edges of the walkable ground, on request those of its polygons too.
    std::vector<Vec3> OutlineOf(std::string_view graph, bool withPolygons = false) const;

    /// Changed cuts are on the ground within 0.1 s; true until they are.
    bool IsRebuilding() const;

    /// For the frame loop: after the physics steps, before the updates.
    void Update(float gameSeconds, float realSeconds);

    // For the components
    NavCrowd& Crowd() { return crowd_; }
    const NavMesh* FindMesh(std::string_view name) const;
    void AddMover(NavMover& mover) { movers_.push_back(&mover); }
    void RemoveMover(NavMover& mover) { std::erase(movers_, &mover); }
    void FindRouteNow(int agent);  ///< an agent of the crowd
    void AddChangedCut(NavCut& cut) { changedCuts_.push_back(&cut); }
    void RemoveChangedCut(NavCut& cut) { std::erase(changedCuts_, &cut); }
    /// Takes the rectangle out of the graphs with these names, of all when there are none; widened by each graph's
    /// agent radius on request.
    void SetCut(const NavCut* cut, const NavRectangle& shape, const std::vector<std::string>& graphs, bool isWidened);
    void RemoveCut(const NavCut* cut);

  private:
    struct Graph;
    struct Request;
    struct Cut {
        NavRectangle shape;
        std::vector<std::string> graphs;
        bool isWidened;
    };

    void CutGraph(Graph& graph, const NavCut* id, const Cut& cut, bool isAdded);
    void CollectCuts();
    void StartRebuild();
    void PlaceRebuilt();
    void FinishWork();
    void RequestRoutes();
    void Send(std::unique_ptr<Request> request, bool isFirst);
    void Deliver();
    void StepMovers(float seconds);

    Answers answers_;
    std::vector<std::unique_ptr<Graph>> graphs_;
    std::unordered_map<const NavCut*, Cut> cuts_;
    std::vector<NavCut*> changedCuts_;
    float sinceRebuild_ = 1;

    std::vector<NavMover*> movers_;
    NavCrowd crowd_;
    NavSearch search_;
    std::vector<int> wishes_;

    std::deque<std::unique_ptr<Request>> requests_;
    std::mutex rebuiltMutex_;
    std::vector<std::pair<Graph*, NavMesh::Tile>> rebuilt_;
    size_t awaitedTiles_ = 0;
    NavWorkers workers_;  ///< last, so that its threads end before what they use
};

}  // namespace engine
