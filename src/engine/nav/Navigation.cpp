/*
 * Keeps the graphs with the cuts in them, answers questions about them and steps the movers once a
 * frame. A cut only marks the tiles it touches; Update later hands these to the workers as copies
 * of their shapes and puts the finished tiles in together while no search runs. Path requests,
 * from callers or for movers, are searched by the workers and handed out by Deliver on the thread
 * that calls Update. Other questions are answered at once with search_, which the workers don't
 * use. Workers hold plain pointers to graphs and requests, so neither may go before their work is
 * done.
 */
#include "engine/nav/Navigation.h"

#include <thread>

#include "engine/nav/NavCut.h"
#include "engine/nav/NavMover.h"

namespace engine {
namespace {

constexpr float kRebuildPause = 0.05f;  ///< seconds, so that with the building itself a cut takes less than 0.1
constexpr int kMostThreads = 4;
constexpr float kOnGround = 0.01f;

int ThreadCount() {
    // Leaves one core to the main thread: 2 cores give 1 worker, 8 give 4. The system may report 0
    // cores, which also gives 1.
    return std::clamp(static_cast<int>(std::thread::hardware_concurrency()) - 1, 1, kMostThreads);
}

Vec2 Flat(Vec3 point) {
    return {point.x, point.z};
}

std::optional<Vec3> OnGround(const NavMesh& mesh, const NavSearch::Spot& spot) {
    return spot ? std::optional(Vec3(spot.point.x, mesh.Height(), spot.point.y)) : std::nullopt;
}

}  // namespace

// Held by pointer in graphs_, so its address stays the same while workers build and search it and
// others are added.
struct Navigation::Graph {
    struct TileCut {
        const NavCut* id;
        // Already widened, if the cut asks for it.
        NavRectangle shape;
    };

    Graph(std::string graphName, const MeshData& ground, const NavMeshSettings& settings)
        : name(std::move(graphName)), mesh(ground, settings) {
        size_t count = static_cast<size_t>(mesh.TileCount().x) * mesh.TileCount().y;
        cuts.resize(count);
        isChanged.resize(count);
    }

    std::string name;
    NavMesh mesh;
    std::vector<std::vector<TileCut>> cuts;  ///< by tile
    // 1 while the tile waits in `changed`, so that several cuts on it list it just once.
    std::vector<uint8_t> isChanged;          ///< by tile
    std::vector<IVec2> changed;
};

// Belongs to the worker from Send until isDone, and to the main thread after that. It stays in
// requests_ for so long because the worker has only a bare pointer to it.
struct Navigation::Request {
    const NavMesh* mesh = nullptr;
    Vec3 start{0}, end{0};
    NavPath path;
    // Set last by the worker: whoever sees it true also sees the finished path and route.
    std::atomic<bool> isDone = false;

    Callback<const NavPath&> done;
    int agent = -1;  ///< or the one who waits for the route
    // The agent's number at the time of asking, handed back with the route.
    uint32_t ticket = 0;
    NavRoute route;
};

Navigation::Navigation(Answers answers) : answers_(answers), workers_(ThreadCount()) {}

Navigation::~Navigation() = default;

// --- Graphs

void Navigation::AddGraph(const std::string& name, const MeshData& ground, const NavMeshSettings& settings) {
    RemoveGraph(name);
    Graph& graph = *graphs_.emplace_back(std::make_unique<Graph>(name, ground, settings));
    for (const auto& [id, cut] : cuts_) CutGraph(graph, id, cut, true);
    // CutGraph has listed the tiles with cuts; as the loop below lists all tiles, those would be
    // built twice.
    graph.changed.clear();
    std::vector<NavWorkers::Work> floors;
    IVec2 count = graph.mesh.TileCount();
    for (int z = 0; z < count.y; ++z) {
        for (int x = 0; x < count.x; ++x) {
            graph.changed.push_back({x, z});
            floors.push_back([&graph, x, z](NavSearch&) { graph.mesh.BuildFloor({x, z}); });
        }
    }
    workers_.AddBuilds(std::move(floors));
    // The floors must be complete before tiles are built from them. It also places tiles of an
    // earlier rebuild, whose count StartRebuild would overwrite.
    FinishWork();
    StartRebuild();
    // Waits for the tiles too, so the graph can be asked as soon as this returns.
    FinishWork();
}

void Navigation::RemoveGraph(std::string_view name) {
    auto found = std::find_if(graphs_.begin(), graphs_.end(), [&](const auto& graph) { return graph->name == name; });
    if (found == graphs_.end()) return;
    // Queued work and finished tiles still point to this graph, so both have to be gone before it
    // is erased.
    FinishWork();
    crowd_.OnMeshRemoved((*found)->mesh);
    graphs_.erase(found);
}

void Navigation::RemoveAllGraphs() {
    while (!graphs_.empty()) RemoveGraph(graphs_.back()->name);
}

const NavMesh* Navigation::FindMesh(std::string_view name) const {
    for (const auto& graph : graphs_) {
        if (graph->name == name) return &graph->mesh;
    }
    return nullptr;
}

void Navigation::FinishWork() {
    // PlaceRebuilt may have left searches paused, and then the queue would never empty and the
    // wait never end.
    workers_.ResumeSearches();
    workers_.WaitUntilIdle();
    PlaceRebuilt();
}

// --- Questions

void Navigation::RequestPath(Vec3 start, Vec3 end, std::string_view graph, Callback<const NavPath&> done,
                             bool isUrgent) {
    auto request = std::make_unique<Request>();
    request->mesh = FindMesh(graph);
    request->start = start;
    request->end = end;
    request->done = std::move(done);
    if (!request->mesh) Log::Error("navigation: a path is wanted on \"{}\", which doesn't exist", graph);
    Send(std::move(request), isUrgent);
}

void Navigation::Send(std::unique_ptr<Request> request, bool isFirst) {
    Request* sent = requests_.emplace_back(std::move(request)).get();
    // Without a mesh it counts as failed at once, but still goes through Deliver, so the callback
    // isn't run inside RequestPath.
    if (!sent->mesh) {
        sent->path.end = sent->start;
        sent->path.requestedEnd = sent->end;
        sent->isDone = true;
        return;
    }
    workers_.AddSearch(
        [sent](NavSearch& search) {
            // Only an agent needs the route; others get the points alone.
            sent->path = search.FindPath(*sent->mesh, sent->start, sent->end, sent->agent < 0 ? nullptr : &sent->route);
            sent->isDone = true;
        },
        isFirst);
}

void Navigation::Deliver() {
    // Finished requests are taken out before a callback runs, because a callback may ask for
    // another path and so add to requests_ during the loop.
    std::vector<std::unique_ptr<Request>> done;
    for (auto& request : requests_) {
        if (request->isDone) done.push_back(std::move(request));
    }
    if (done.empty()) return;
    std::erase(requests_, nullptr);
    for (auto& request : done) {
        if (request->agent >= 0) {
            crowd_.SetRoute(request->agent, request->ticket, std::move(request->route));
        } else if (!request->done.IsStale()) {
            Guarded("path answer", [&] { request->done(request->path); });
        }
    }
}

NavPath Navigation::FindPath(Vec3 start, Vec3 end, std::string_view graph) {
    if (const NavMesh* mesh = FindMesh(graph)) return search_.FindPath(*mesh, start, end);
    NavPath none;
    none.end = start;
    none.requestedEnd = end;
    return none;
}

std::optional<Vec3> Navigation::FindWayEnd(Vec3 start, Vec3 end, std::string_view graph) {
    const NavMesh* mesh = FindMesh(graph);
    return mesh ? OnGround(*mesh, search_.FindWayEnd(*mesh, Flat(start), Flat(end))) : std::nullopt;
}

std::optional<Vec3> Navigation::FindNearest(Vec3 point, std::string_view graph, float maxDistance) {
    const NavMesh* mesh = FindMesh(graph);
    return mesh ? OnGround(*mesh, search_.FindNearest(*mesh, Flat(point), maxDistance)) : std::nullopt;
}

bool Navigation::IsWalkable(Vec3 point, std::string_view graph) {
    return FindNearest(point, graph, kOnGround).has_value();
}

// Compares island numbers, so no path is searched. Points off the ground count as the nearest
// ground to them.
bool Navigation::IsConnected(Vec3 from, Vec3 to, std::string_view graph) {
    const NavMesh* mesh = FindMesh(graph);
    if (!mesh) return false;
    const NavSearch::Spot start = search_.FindNearest(*mesh, Flat(from)), end = search_.FindNearest(*mesh, Flat(to));
    return start && end && mesh->IslandOf(start.polygon) == mesh->IslandOf(end.polygon);
}

bool Navigation::IsLineWalkable(Vec3 from, Vec3 to, std::string_view graph) {
    const NavMesh* mesh = FindMesh(graph);
    return mesh && search_.IsLineFree(*mesh, Flat(from), Flat(to));
}

std::vector<Vec3> Navigation::OutlineOf(std::string_view graph, bool withPolygons) const {
    const NavMesh* mesh = FindMesh(graph);
    if (!mesh) return {};
    std::vector<Vec2> flat;
    mesh->CollectEdges(flat, withPolygons);
    std::vector<Vec3> lines;
    lines.reserve(flat.size());
    for (Vec2 point : flat) lines.push_back({point.x, mesh->Height(), point.y});
    return lines;
}

// --- Cuts

void Navigation::SetCut(const NavCut* id, const NavRectangle& shape, const std::vector<std::string>& graphs,
                        bool isWidened) {
    auto found = cuts_.find(id);
    if (found != cuts_.end()) {
        const Cut& old = found->second;
        // Setting the same cut again marks no tile, so it costs no rebuild.
        if (old.shape == shape && old.graphs == graphs && old.isWidened == isWidened) return;
        // Takes the old shape out first, so that tiles which the cut has left are rebuilt as well.
        // `old` is gone after this.
        RemoveCut(id);
    }
    const Cut& cut = cuts_[id] = {shape, graphs, isWidened};
    for (auto& graph : graphs_) CutGraph(*graph, id, cut, true);
}

void Navigation::RemoveCut(const NavCut* id) {
    auto found = cuts_.find(id);
    if (found == cuts_.end()) return;
    // Uses the stored cut, so it visits the same tiles as when the cut was added.
    for (auto& graph : graphs_) CutGraph(*graph, id, found->second, false);
    cuts_.erase(found);
}

void Navigation::CutGraph(Graph& graph, const NavCut* id, const Cut& cut, bool isAdded) {
    // An empty list means every graph.
    if (!cut.graphs.empty() && std::find(cut.graphs.begin(), cut.graphs.end(), graph.name) == cut.graphs.end()) return;
    NavRectangle shape = cut.shape;
    // Half sizes of 1 and 2 with a radius of 0.5 become 1.5 and 2.5, so the middle of an agent
    // stays a radius off the sides.
    if (cut.isWidened) shape.halfSize += graph.mesh.Settings().agentRadius;
    // The rectangle may be turned, so its tiles are found by the upright box round its corners;
    // some of them it may not touch.
    Vec2 min(FLT_MAX), max(-FLT_MAX);
    for (Vec2 corner : shape.Corners()) {
        min = glm::min(min, corner);
        max = glm::max(max, corner);
    }
    auto [first, last] = graph.mesh.TilesNear(min, max);
    for (int z = first.y; z <= last.y; ++z) {
        for (int x = first.x; x <= last.x; ++x) {
            // Tiles lie row by row: x 3, z 2 with 10 in a row is tile 23.
            size_t tile = static_cast<size_t>(z) * graph.mesh.TileCount().x + x;
            if (isAdded) {
                graph.cuts[tile].push_back({id, shape});
            } else {
                std::erase_if(graph.cuts[tile], [&](const Graph::TileCut& other) { return other.id == id; });
            }
            if (!graph.isChanged[tile]) graph.changed.push_back({x, z});
            graph.isChanged[tile] = 1;
        }
    }
}

bool Navigation::IsRebuilding() const {
    // Work can wait at three stages: tiles being built or not yet placed, cuts not yet applied,
    // and tiles marked but not yet sent.
    if (awaitedTiles_ || !changedCuts_.empty()) return true;
    return std::any_of(graphs_.begin(), graphs_.end(), [](const auto& graph) { return !graph->changed.empty(); });
}

void Navigation::CollectCuts() {
    // The list is moved out so that the loop stays sound if changedCuts_ grows while a cut is
    // applied.
    std::vector<NavCut*> changed = std::move(changedCuts_);
    changedCuts_.clear();
    for (NavCut* cut : changed) cut->Apply();
}

// Must not run while tiles are awaited, since it sets their count anew. Update checks that, and
// AddGraph finishes the work first.
void Navigation::StartRebuild() {
    std::vector<NavWorkers::Work> builds;
    for (auto& graph : graphs_) {
        for (IVec2 place : graph->changed) {
            size_t tile = static_cast<size_t>(place.y) * graph->mesh.TileCount().x + place.x;
            // Reset now, not when the tile is placed: a cut that comes during the build lists the
            // tile again for the next round.
            graph->isChanged[tile] = 0;
            // The worker gets a copy, as the main thread may change the graph's cuts meanwhile.
            std::vector<NavRectangle> shapes;
            for (const Graph::TileCut& cut : graph->cuts[tile]) shapes.push_back(cut.shape);
            builds.push_back([this, target = graph.get(), place, shapes = std::move(shapes)](NavSearch&) {
                NavMesh::Tile built = target->mesh.BuildTile(place, shapes);
                // Taken after the building, so that workers build side by side and queue only to
                // hand in.
                std::lock_guard lock(rebuiltMutex_);
                rebuilt_.emplace_back(target, std::move(built));
            });
        }
        graph->changed.clear();
    }
    // Read before the works are moved away.
    awaitedTiles_ = builds.size();
    if (!builds.empty()) workers_.AddBuilds(std::move(builds));
}

/// All at once, so that nobody sees half a wall.
void Navigation::PlaceRebuilt() {
    if (!awaitedTiles_) return;
    {
        std::lock_guard lock(rebuiltMutex_);
        // Once the last tile is in, no worker touches rebuilt_ until the next rebuild, so the rest
        // goes without the lock.
        if (rebuilt_.size() < awaitedTiles_) return;
    }
    // If a search still runs, the tiles wait for the next call. Searches stay paused until then,
    // so no new one begins and the running ones come to an end.
    if (!workers_.PauseSearches(answers_ == Answers::NextUpdate)) return;
    // Which of two equal ways is found depends on the order; on which worker was first it must not.
    std::ranges::sort(rebuilt_, {}, [](const auto& rebuilt) {
        const IVec2 place = rebuilt.second.place;
        return std::pair(place.y, place.x);
    });
    for (auto& [graph, tile] : rebuilt_) graph->mesh.Place(std::move(tile));
    std::vector<NavMesh*> touched;
    for (auto& [graph, tile] : rebuilt_) {
        if (std::ranges::find(touched, &graph->mesh) == touched.end()) touched.push_back(&graph->mesh);
    }
    // An island can reach over many tiles, so the numbering waits until all of them are placed,
    // and is done once for each mesh.
    for (NavMesh* mesh : touched) mesh->NumberIslands();
    workers_.ResumeSearches();
    for (NavMesh* mesh : touched) crowd_.OnGroundChanged(*mesh);
    rebuilt_.clear();
    awaitedTiles_ = 0;
}

// --- Frames

void Navigation::Update(float gameSeconds, float realSeconds) {
    // Real time, so that the ground is also rebuilt while the game stands still.
    sinceRebuild_ += realSeconds;
    // One rebuild at a time; changes that come meanwhile gather for the next. With frames of 0.02
    // seconds one can begin at every third.
    if (!awaitedTiles_ && sinceRebuild_ >= kRebuildPause && IsRebuilding()) {
        sinceRebuild_ = 0;
        CollectCuts();
        StartRebuild();
    }
    // In this mode the frame waits for the workers, so the frame in which an answer comes doesn't
    // depend on their speed.
    if (answers_ == Answers::NextUpdate) workers_.WaitUntilIdle();
    PlaceRebuilt();
    // After the new tiles are placed, so that these searches see the changed ground.
    RequestRoutes();
    // Waits for the routes just requested, which are then delivered before the movers step.
    if (answers_ == Answers::NextUpdate) workers_.WaitUntilIdle();
    Deliver();
    if (gameSeconds > 0) StepMovers(gameSeconds);
}

void Navigation::RequestRoutes() {
    wishes_.clear();
    crowd_.CollectWishes(wishes_);
    for (int id : wishes_) {
        const NavAgent& agent = crowd_.At(id);
        auto request = std::make_unique<Request>();
        request->mesh = agent.mesh;
        // The agent's y is the world's z. The height is 0 because a search reads x and z only.
        request->start = {agent.position.x, 0, agent.position.y};
        request->end = {agent.goal.x, 0, agent.goal.y};
        request->agent = id;
        request->ticket = agent.ticket;
        Send(std::move(request), false);
    }
}

void Navigation::FindRouteNow(int id) {
    NavAgent& agent = crowd_.At(id);
    if (!agent.mesh) return;
    agent.wantsRoute = false;
    NavRoute route;
    search_.FindPath(*agent.mesh, {agent.position.x, 0, agent.position.y}, {agent.goal.x, 0, agent.goal.y}, &route);
    // The new ticket differs from the one that a request still under way for this agent carries.
    crowd_.SetRoute(id, ++agent.ticket, std::move(route));
}

void Navigation::StepMovers(float seconds) {
    // Every mover prepares before the crowd moves as a whole, and takes over its result only after
    // that.
    for (NavMover* mover : movers_) mover->BeforeStep();
    crowd_.Step(seconds);
    // Goes by index and asks for the size anew, so the loop holds if movers_ changes during
    // AfterStep.
    for (size_t i = 0; i < movers_.size(); ++i) movers_[i]->AfterStep(seconds);
}

}  // namespace engine
