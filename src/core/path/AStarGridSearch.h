#pragma once
#include <optional>
#include <string>
#include <unordered_set>
#include <vector>

#include <glm/gtx/hash.hpp>

#include "core/Common.h"
#include "core/containers/BinaryHeap.h"
#include "engine/base/Math.h"

namespace fg {

/// A grid on which ways are searched. It says where its edges are by cells that can't be walked.
class GridSearchMap {
  public:
    enum class DirectionMode {
        FOUR_DIRECTION,
        EIGHT_DIRECTION,
        EIGHT_DIRECTION_FIX_CORNER,  ///< never cuts the corner of a cell that can't be walked
    };

    virtual ~GridSearchMap() = default;
    virtual bool IsWalkable(IVec2 cell) const = 0;
    virtual DirectionMode GetDirectionMode() const { return DirectionMode::EIGHT_DIRECTION_FIX_CORNER; }
    /// The lower, the earlier the search goes on from this cell. By default it heads for the end: quick, and straight
    /// where nothing is in the way, but not always the shortest way round what is.
    virtual int Evaluate(IVec2 cell, IVec2 start, IVec2 end) const;
};

struct PathResult {
    bool isHavePath = false;
    std::vector<IVec2> steps;  ///< from the start to the end, with both

    std::string ToString() const;  ///< for logs
};

/// A search that is spread over many calls. Memory is kept for the next one.
class AStarGridSearch {
  public:
    static constexpr int kIterationsPerStep = 50;

    /// Begins anew. The map must live until the search is over.
    void Init(const GridSearchMap& map, IVec2 start, IVec2 end);
    /// Goes on for a little while; nothing until it is decided.
    std::optional<PathResult> Step();
    void LogListSizes() const;

  private:
    struct Node {
        IVec2 cell;
        int parent;  ///< -1 for the start
    };
    struct OpenNode {
        int cost;
        int node;
    };
    /// Never 0: of two equally good ones the earlier comes first.
    struct ByCost {
        int operator()(const OpenNode& a, const OpenNode& b) const { return a.cost > b.cost ? 1 : -1; }
    };

    void ExpandNeighbours();
    void TryAddNeighbour(IVec2 cell);
    PathResult BuildPath() const;

    const GridSearchMap* map_ = nullptr;
    IVec2 start_{0}, end_{0};
    std::vector<Node> nodes_;
    std::unordered_set<IVec2> reached_;  ///< those that can't be walked too
    BinaryHeap<OpenNode, ByCost> open_;
    int current_ = 0;
};

}  // namespace fg
