#pragma once
#include "services/maps/VirtualDirectoryStore.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Asks into which folder a file shall go.
class FolderChoiceDialog final : public FGDialog {
  public:
    /// Null for no folder. Not called when the player leaves without a choice.
    using Result = Callback<StorageArea, const FolderPtr&>;
    /// Offers the folders of these areas, at first those of the first one.
    static void Show(std::vector<StorageArea> areas, Result onChosen);

    void OnOpen() override { ChooseArea(areas_.front()); }

  private:
    FolderChoiceDialog(std::vector<StorageArea> areas, Result onChosen);
    void ChooseArea(StorageArea area);
    void ChooseFolder(const FolderPtr& folder);
    void FillArea(int index, Node& row);
    void FillFolder(int index, Node& row);

    const std::vector<StorageArea> areas_;
    Result onChosen_;
    StorageArea area_ = StorageArea::None;
    std::vector<FolderPtr> folders_;  // of this area; the first is null
    FolderPtr folder_;
};

}  // namespace fg
