/*
 * Runs grid searches, either to their end within one call or spread over frames. Asynchronous
 * requests wait in asked_, move to running_ at the end of the next update and then advance by one
 * GoOn() per frame until there is an answer.
 */
#include "core/path/FGPathFind.h"

#include "core/FGLog.h"
#include "core/events/FarrowgateFacade.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Scenes.h"

namespace fg {
namespace {

Ref<FGPathFind> theFinder;

/// Nothing while it is undecided.
std::optional<PathResult> GoOn(AStarGridSearch& search, int& steps) {
    std::optional<PathResult> result = search.Step();
    // The hundredth undecided step gives up, after 100 * 50 = 5000 expanded cells.
    if (result || ++steps < FGPathFind::kMostSteps) return result;
    FGLog::LogError("Reach FGPathFind max loop");
    search.LogListSizes();
    return PathResult();
}

}  // namespace

PathResult FGPathFind::FindPath(IVec2 from, IVec2 to, const GridSearchMap& map) {
    static AStarGridSearch search;
    search.Init(map, from, to);
    std::optional<PathResult> result;
    for (int steps = 0; !result;) result = GoOn(search, steps);
    return *result;
}

void FGPathFind::FindPathAsync(IVec2 from, IVec2 to, std::shared_ptr<const GridSearchMap> map,
                               Callback<const PathResult&> done) {
    if (FarrowgateFacade::IsDuringQuit()) return;
    if (!theFinder) {
        Node& holder = Node::Make("FGPathFind");
        Scenes::Get().KeepThroughLoads(holder);
        theFinder = &holder.Add<FGPathFind>();
    }
    Request& request = theFinder->asked_.emplace_back(Request{std::move(map), std::move(done)});
    // The search keeps a bare pointer to the map. The request's shared_ptr keeps the map alive and
    // at the same address, even when the request moves between the vectors.
    request.search.Init(*request.map, from, to);
}

void FGPathFind::OnUpdate() {
    std::erase_if(running_, [](Request& request) {
        if (request.done.IsStale()) return true;
        std::optional<PathResult> result = GoOn(request.search, request.steps);
        if (result) Guarded("path", [&] { request.done(*result); });
        return result.has_value();
    });
    // Done after the sweep: a callback that asks for another path adds to asked_, so running_
    // isn't changed while it is being filtered.
    std::move(asked_.begin(), asked_.end(), std::back_inserter(running_));
    asked_.clear();
}

}  // namespace fg
