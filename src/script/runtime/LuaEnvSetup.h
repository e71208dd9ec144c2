#pragma once
#include <memory>
#include <string>

#include "core/scene/GameSystem.h"
#include "engine/lua/Lua.h"
#include "script/TutorialBuildTaskBar.h"
#include "script/runtime/HostLuaContainer.h"
#include "script/runtime/ScriptWatch.h"
#include "services/ScriptTeamStore.h"

namespace fg {

struct TextFileEntry;

/// Runs the scripts of the map and of its objects. What they do reaches the guests as part of the game.
class LuaEnvSetup final : public GameSystem {
  public:
    static constexpr Runs kRuns{.where = On::Host, .turn = TickStep::Scripts};
    LuaEnvSetup();

    void OnAllThere() override;
    /// The first one loads the scripts of the map, so that their rules hold from the start. Their orders are carried
    /// out once all players see the map, or have had their time.
    void Tick() override;
    /// Those of the map; null until the game runs.
    HostLuaContainer* GlobalContainer() const { return global_.get(); }
    /// Those of the things on the map, then those of the map.
    std::vector<HostLuaContainer*> All() const;

    /// For scripts: a command by its name, and its values.
    void Order(std::vector<LuaValue> arguments);
    /// A script has asked for what makes no sense: its author hears of it, with file and line, and it goes on.
    static void TellMistake(const std::string& what);
    /// Tells the author what went wrong.
    void TellError(const std::string& call, const LuaError& error);

    /// What the author of a map has been told, by "NAME:LINE".
    const std::map<std::string, std::string>& Faults() const { return faults_; }
    /// Its author has changed this script: wherever it runs, it begins as in a new game. What it has done stays; what
    /// it had ordered, asked and offered is forgotten.
    void BeginAnew(const TextFileEntry& script);
    /// What a script has to say goes to the log, as long as it isn't endless.
    void Print(const std::string& text);
    /// The variables of a script, as far as there is room in the save: all scripts share it.
    LuaTable ReadForSave(const LuaRef& variables, const std::string& script);

    /// Before those that the player hasn't done yet: they are shown again afterwards.
    void ShowTask(TutorialBuildTaskBar::Task task);
    /// What the player has been asked last and hasn't done yet; null when all is done.
    TutorialBuildTaskBar* OpenTask() const;

    Lua lua;
    ScriptWatch watch;
    ScriptTeamStore teams;
    int previews = 0;  ///< that scripts have shown
    /// Takes what the script orders that runs now.
    ScriptCommandQueue* nowQueue = nullptr;

  private:
    /// On a map of the player's own, who is its author then. `fault` begins with the script's name and line; of each
    /// line the first one counts.
    void TellAuthor(const std::string& fault);
    void TickTasks();
    bool IsTimeToBegin() const;
    void TellWhoIsAwaited();

    std::map<std::string, std::string> faults_;
    std::string newFaults_;
    int mistakes_ = 0, printed_ = 0;
    uint64_t savedFrame_ = 0;
    size_t saveRoom_ = 0;  ///< bytes left in the save of that frame
    double begin_ = 0;     ///< of the game, by the clock
    double nextNews_ = 0;  ///< of those who are still loading it
    bool hasBegun_ = false;
    std::unique_ptr<HostLuaContainer> global_;
    std::vector<std::unique_ptr<TutorialBuildTaskBar>> tasks_;
};

}  // namespace fg
