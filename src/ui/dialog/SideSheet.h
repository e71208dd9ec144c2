#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// A dialog at the right edge of the running battle, which goes on and can be touched beside it; see the template
/// play/SideSheet. It goes when the player taps a building, begins to build, opens another one or changes the
/// language.
class SideSheet : public FGDialog {
  protected:
    explicit SideSheet(const std::string& templateName);

    static void OpenSheet(std::unique_ptr<SideSheet> sheet);

  private:
    void CloseWhenBusy();

    static inline Ref<SideSheet> open_;
};

}  // namespace fg
