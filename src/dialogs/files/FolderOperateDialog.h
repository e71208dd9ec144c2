#pragma once
#include "services/maps/VirtualDirectoryStore.h"
#include "ui/dialog/FGDialog.h"

namespace fg {

/// What can be done with a folder.
class FolderOperateDialog final : public FGDialog {
  public:
    static void Show(const FolderPtr& folder, Callback<> onChanged);

  private:
    FolderOperateDialog(FolderPtr folder, Callback<> onChanged);
    void Rename();
    void AskToDelete();

    FolderPtr folder_;
    Callback<> onChanged_;
};

}  // namespace fg
