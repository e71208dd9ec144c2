#pragma once
#include "dialogs/files/ProjectBrowserDialog.h"

namespace fg {

/// The player's own maps: one is chosen to build on, or a new one is made.
class SaveProjectDialog final : public ProjectBrowserDialog {
  public:
    /// Null when the player left without one.
    using Result = Callback<std::shared_ptr<const MapProjectRecord>>;
    static void Show(Result onChosen) { Open<SaveProjectDialog>(std::move(onChosen)); }

    void OnClose() override { onChosen_(chosen_); }

  private:
    friend class FileBrowserWindow;
    explicit SaveProjectDialog(Result onChosen);
    /// Games that are saved on the map are only lost when the player agrees.
    void AskToBuild();
    void Create(const std::string& name, const MapPlan& land);
    void Choose(const ProjectPtr& project);

    Result onChosen_;
    ProjectPtr chosen_;
};

}  // namespace fg
