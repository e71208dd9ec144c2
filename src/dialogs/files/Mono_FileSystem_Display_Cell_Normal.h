#pragma once
#include <string>

#include "core/Common.h"
#include "engine/objects/Callback.h"
#include "engine/objects/ComponentType.h"

namespace fg {

/// A row in the lists of folders and maps: files/FolderRow and what is made from it.
class Mono_FileSystem_Display_Cell_Normal final : public Component {
  public:
    /// `onTap` isn't called for the row that is chosen already.
    void Refresh(const std::string& name, bool isSelected, Callback<> onTap);

    void OnStart() override;

  private:
    bool isSelected_ = false;
    Callback<> onTap_;
};

}  // namespace fg
