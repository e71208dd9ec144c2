/*
 * Searches a grid for a way between two cells, a limited number of expansions per Step(). Init()
 * must come first and makes the start the current node. Step() then expands the current node: new
 * neighbours go into nodes_ with their parent's index and into open_ with their cost, and the
 * cheapest open one becomes current. Once the end is current, the parent links lead back to the
 * start.
 */
#include "core/path/AStarGridSearch.h"

#include "core/FGLog.h"

namespace fg {

int GridSearchMap::Evaluate(IVec2 cell, IVec2, IVec2 end) const {
    // From (1, 2) to (4, 0) this gives 3 + 2 = 5. The way already walked doesn't count.
    IVec2 way = glm::abs(end - cell);
    return way.x + way.y;
}

std::string PathResult::ToString() const {
    std::string text = fmt::format("IsHavePath: {}\n", isHavePath ? "True" : "False");
    for (size_t i = 0; i < steps.size(); ++i)
        text += fmt::format("Step {}:   ( {} , {} )\n", i, steps[i].x, steps[i].y);
    return text;
}

void AStarGridSearch::Init(const GridSearchMap& map, IVec2 start, IVec2 end) {
    map_ = &map;
    start_ = start;
    end_ = end;
    open_.Clear();
    nodes_ = {{start, -1}};
    reached_ = {start};
    current_ = 0;
}

std::optional<PathResult> AStarGridSearch::Step() {
    if (!map_->IsWalkable(start_) || !map_->IsWalkable(end_)) return PathResult();
    for (int i = 0; i < kIterationsPerStep; ++i) {
        // Tested before expanding, so a start that is also the end gives a path of one cell.
        if (nodes_[current_].cell == end_) return BuildPath();
        ExpandNeighbours();
        if (open_.Count() == 0) return PathResult();
        current_ = open_.Pop().node;
    }
    return std::nullopt;
}

void AStarGridSearch::ExpandNeighbours() {
    using Mode = GridSearchMap::DirectionMode;
    constexpr IVec2 kStraight[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};
    constexpr IVec2 kDiagonal[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};

    const IVec2 cell = nodes_[current_].cell;
    for (IVec2 way : kStraight) TryAddNeighbour(cell + way);
    const Mode mode = map_->GetDirectionMode();
    if (mode == Mode::FOUR_DIRECTION) return;
    for (IVec2 way : kDiagonal) {
        // With the corner rule, going from (3, 3) to (4, 4) needs both (4, 3) and (3, 4) to be
        // walkable.
        bool isFree = mode == Mode::EIGHT_DIRECTION ||
                      (map_->IsWalkable(cell + IVec2(way.x, 0)) && map_->IsWalkable(cell + IVec2(0, way.y)));
        if (isFree) TryAddNeighbour(cell + way);
    }
}

void AStarGridSearch::TryAddNeighbour(IVec2 cell) {
    // Whoever reaches a cell first stays its parent, even if a shorter way to it turns up later.
    if (!reached_.insert(cell).second || !map_->IsWalkable(cell)) return;
    nodes_.push_back({cell, current_});
    open_.Add({map_->Evaluate(cell, start_, end_), static_cast<int>(nodes_.size()) - 1});
}

PathResult AStarGridSearch::BuildPath() const {
    PathResult result{.isHavePath = true};
    for (int node = current_; node >= 0; node = nodes_[node].parent) result.steps.push_back(nodes_[node].cell);
    std::reverse(result.steps.begin(), result.steps.end());
    return result;
}

void AStarGridSearch::LogListSizes() const {
    FGLog::Log(fmt::format("Open node length :{} Close node length :{}", open_.Count(),
                           static_cast<int>(reached_.size()) - open_.Count()));
}

}  // namespace fg
