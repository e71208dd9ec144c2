#pragma once
#include "dialogs/files/ProjectBrowserDialog.h"

namespace fg {

/// The player's own maps: one is chosen to build on, or a new one is made.
class SaveProjectDialog final : public ProjectBrowserDialog {
  public:
    /// Null when the player left without one.
    using Result = Callback<std::shared_ptr<const MapProjectRecord>>;
    static void Show(Result onChosen) { Open<SaveProjectDialog>(std::move(onChosen)); }
    /// Calls `build` at once, or where games of this map are saved once the player agrees to lose them.
    static void AskToBuild(const MapProjectRecord& map, Callback<> build);

    void OnClose() override { onChosen_(chosen_); }

  private:
    friend class FileBrowserWindow;
    explicit SaveProjectDialog(Result onChosen);
    void Create(const std::string& name, const MapPlan& land);
    void Choose(const ProjectPtr& project);

    Result onChosen_;
    ProjectPtr chosen_;
};

}  // namespace fg
