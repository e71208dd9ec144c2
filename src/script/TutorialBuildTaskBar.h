#pragma once
#include <string>

#include "core/Common.h"
#include "engine/objects/Ref.h"
#include "script/runtime/ScriptAnswer.h"

namespace engine {
class Node;
}

namespace fg {

class OSOHost;

/// Asks the player to build something, to tell its soldiers where to stand, or to let the hero learn a skill, and
/// counts until it is done. What is being built already doesn't count. Whoever asks the same again in a saved game goes
/// on with what was built.
class TutorialBuildTaskBar final : public Trackable {
  public:
    enum class Goal { Build, SetFlag, LearnSkill };
    struct Task {
        Goal goal = Goal::Build;
        std::string metaID;  ///< of the building, or of the hero
        int count = 1;
        ScriptAnswer answer;  ///< when it is done
    };

    explicit TutorialBuildTaskBar(Task task);
    ~TutorialBuildTaskBar() override;
    bool IsDone() const { return isDone_; }
    /// The same is asked again.
    bool IsLike(const Task& other) const;
    /// Counts on, but is only seen while it is shown.
    void SetShown(bool isShown);
    const Task& What() const { return task_; }
    /// As many as are asked for stand already, though not all are finished.
    bool IsUnderWay() const;
    /// The player's first building of this kind; null when there is none.
    static const OSOHost* FindOwn(const std::string& metaID);
    /// How many skills the player's hero can learn now.
    static int SkillPoints();

    /// Every frame.
    void Tick();
    /// Nobody is asked for it any more.
    void Close();

  private:
    int CountSites() const;
    void SetBuilt(int built);
    /// It is set, or the barracks have gone, so that nobody is left to whom it matters.
    bool IsFlagSettled();
    void RefreshText();
    void Finish();
    void OnBuildingFinished(OSOHost* building);

    const Task task_;
    Ref<Node> panel_;
    int built_ = 0;              ///< below 0 while sites from before are being finished
    bool isBeingBuilt_ = false;  ///< as the text says
    bool isDone_ = false;
    bool hadBarracks_ = false;
    bool hasNewScripts_ = false;  ///< the endless game has begun: who asked for it may have gone
};

}  // namespace fg
