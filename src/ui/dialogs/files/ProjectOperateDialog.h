#pragma once
#include "editor/files/VirtualFolderListing.h"
#include "ui/framework/dialog/FGDialog.h"

namespace fg {

/// What can be done with a map besides building and playing it. Those that were installed can't be changed, but copied.
class ProjectOperateDialog final : public FGDialog {
  public:
    static void Show(const VirtualFolderListing::ProjectPtr& project, Callback<> onChanged);

  private:
    ProjectOperateDialog(VirtualFolderListing::ProjectPtr project, Callback<> onChanged);
    void Rename();
    void Describe();
    void DeletePicture();
    void Move();
    void Copy();
    void AskToDelete();

    VirtualFolderListing::ProjectPtr project_;
    Callback<> onChanged_;
};

}  // namespace fg
