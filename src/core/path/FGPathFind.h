#pragma once
#include "core/path/AStarGridSearch.h"
#include "engine/objects/Callback.h"
#include "engine/objects/Component.h"

namespace fg {

/// Finds ways from cell to cell on any grid. A search that takes too long is given up: no path, and logged. Units walk
/// by Navigation instead.
class FGPathFind final : public Component {
  public:
    static constexpr int kMostSteps = 100;  ///< of AStarGridSearch

    /// At once.
    static PathResult FindPath(IVec2 from, IVec2 to, const GridSearchMap& map);
    /// In a later frame, with little work in each. Answers go with their owners.
    static void FindPathAsync(IVec2 from, IVec2 to, std::shared_ptr<const GridSearchMap> map,
                              Callback<const PathResult&> done);

    void OnUpdate() override;

  private:
    struct Request {
        std::shared_ptr<const GridSearchMap> map;
        Callback<const PathResult&> done;
        AStarGridSearch search;
        int steps = 0;
    };

    std::vector<Request> running_;
    std::vector<Request> asked_;  ///< since the last frame
};

}  // namespace fg
