#pragma once
#include <optional>

#include "services/maps/VirtualDirectoryStore.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Asks into which folder a file shall go; the first one tapped is it, or a new one.
class FolderChoiceDialog final : public FGDialog {
  public:
    using Result = Callback<const FolderPtr&>;
    static void Show(const FileEntry& file, Result onChosen);
    /// For its copy in an area. Without folders there is nothing to choose, and it goes into none.
    static void ShowForCopy(StorageArea area, Result onChosen);

  private:
    FolderChoiceDialog(StorageArea area, std::optional<FolderPtr> former, Result onChosen);
    void Choose(const FolderPtr& folder);
    void AskForFolder(StorageArea area);
    void Fill(int index, Node& row);

    std::vector<FolderPtr> folders_;   // the first is null: no folder
    std::optional<FolderPtr> former_;  // which is no choice
    Result onChosen_;
};

}  // namespace fg
