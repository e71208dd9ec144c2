#pragma once
#include "dialogs/files/ProjectBrowserDialog.h"

namespace fg {

/// Lets the player choose a map to play with others: an installed one or one of their own.
class MapFileSystemDialog final : public ProjectBrowserDialog {
  public:
    /// Called when the window has closed, with null when the player left without a choice. The path is that of the game
    /// to go on with; empty to begin anew.
    using Result = Callback<std::shared_ptr<const MapProjectRecord>, const std::string& /*savePath*/>;
    static void Show(Result onChosen) { Open<MapFileSystemDialog>(std::move(onChosen)); }

    void OnClose() override { onChosen_(chosen_, savePath_); }

  private:
    friend class FileBrowserWindow;
    explicit MapFileSystemDialog(Result onChosen);
    void RefreshInfo() override;
    void Choose(const std::string& savePath);

    Result onChosen_;
    ProjectPtr chosen_;
    std::string savePath_;
};

}  // namespace fg
