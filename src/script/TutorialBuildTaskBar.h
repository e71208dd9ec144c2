#pragma once
#include <string>
#include <vector>

#include "core/Common.h"
#include "engine/lua/LuaValue.h"
#include "engine/objects/Ref.h"

namespace fg {

class OSOHost;

/// Asks the player to build something, or to tell its soldiers where to stand, and counts until it is done.
class TutorialBuildTaskBar final : public Trackable {
  public:
    enum class Goal { Build, SetFlag };
    struct Task {
        Goal goal = Goal::Build;
        std::string metaID;
        int count = 1;
        std::string function;             ///< of the map's scripts, called when it is done …
        std::vector<LuaValue> arguments;  ///< … with these
    };

    explicit TutorialBuildTaskBar(Task task);
    ~TutorialBuildTaskBar() override;
    bool IsDone() const { return isDone_; }
    const Task& What() const { return task_; }
    /// As many as are asked for stand already, though not all are finished.
    bool IsUnderWay() const;
    /// The player's first building of this kind; null when there is none.
    static const OSOHost* FindOwn(const std::string& metaID);

    /// Every frame.
    void Tick();

  private:
    void RefreshText();
    void Finish();
    void OnBuildingFinished(OSOHost* building);

    const Task task_;
    Ref<Node> panel_;
    int built_ = 0;
    bool isDone_ = false;
};

}  // namespace fg
