#pragma once
#include "dialogs/files/FileOperateDialog.h"
#include "dialogs/files/VirtualFolderListing.h"

namespace fg {

/// What can be done with a map besides building and playing it. Those that were installed can't be changed, but copied.
class ProjectOperateDialog final : public FileOperateDialog {
  public:
    static void Show(const VirtualFolderListing::ProjectPtr& project, Callback<> onChanged);

  private:
    ProjectOperateDialog(const VirtualFolderListing::ProjectPtr& project, Callback<> onChanged);
};

}  // namespace fg
