#pragma once
#include "dialogs/files/FileOperateDialog.h"
#include "services/maps/VirtualFolderDiskStore.h"

namespace fg {

/// What can be done with a script besides reading and using it.
class ScriptFileOperateDialog final : public FileOperateDialog {
  public:
    static void Show(const VirtualFolderDiskStore::ScriptPtr& script, Callback<> onChanged);

  private:
    ScriptFileOperateDialog(const VirtualFolderDiskStore::ScriptPtr& script, Callback<> onChanged);
};

}  // namespace fg
