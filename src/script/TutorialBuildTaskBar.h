#pragma once
#include <string>
#include <vector>

#include "core/Common.h"
#include "engine/lua/LuaValue.h"
#include "engine/objects/Ref.h"

namespace fg {

class OSOHost;

/// Asks the player to build something, and counts until it is done.
class TutorialBuildTaskBar final : public Trackable {
  public:
    struct Task {
        std::string metaID;
        int count = 1;
        std::string function;             ///< of the map's scripts, called when it is done …
        std::vector<LuaValue> arguments;  ///< … with these
    };

    explicit TutorialBuildTaskBar(Task task);
    ~TutorialBuildTaskBar() override;
    bool IsDone() const { return isDone_; }

  private:
    void RefreshText();
    void OnBuildingFinished(OSOHost* building);

    const Task task_;
    Ref<Node> panel_;
    int built_ = 0;
    bool isDone_ = false;
};

}  // namespace fg
