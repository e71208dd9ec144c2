#pragma once
#include <string>

#include "core/scene/SceneFlowState.h"
#include "engine/objects/Ref.h"

namespace fg {

/// Tells the backend how long a published map is played, and whether to its end; each once a game. A manager of games
/// on such maps.
class MapStatsUserReporter final : public Trackable {
  public:
    explicit MapStatsUserReporter(std::string modID) : modID_(std::move(modID)) {}
    /// The host plays somebody else's published map with friends.
    static bool IsCounted(const SceneEnterArgs& args);

    /// Every frame.
    void Tick();
    /// The player has won or lost.
    void Finish(bool);

  private:
    void Report(const char* key, bool& isReported);

    const std::string modID_;
    double nextCheck_ = 0;
    bool isFinishReported_ = false, isTimeReported_ = false, isEndlessTimeReported_ = false;
};

}  // namespace fg
