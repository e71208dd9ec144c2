#pragma once
#include "dialogs/files/ProjectBrowserDialog.h"

namespace fg {

/// Lets the player choose one of their own maps, for something that is done with it.
class FileChooserDialog final : public ProjectBrowserDialog {
  public:
    /// Not called when the player leaves without a choice.
    using Result = Callback<std::shared_ptr<const MapProjectRecord>>;
    static void Show(Result onChosen) { Open<FileChooserDialog>(std::move(onChosen)); }

  private:
    friend class FileBrowserWindow;
    explicit FileChooserDialog(Result onChosen) : ProjectBrowserDialog("files/FileChooser", StorageArea::WorkSpace) {
        OnClick("Core/Group_3/Wrap/Data/GroupBtn/Btn_Ok", [this, onChosen = std::move(onChosen)] {
            Close();
            onChosen(Project());
        });
    }
    bool CanOperate() const override { return false; }
};

}  // namespace fg
