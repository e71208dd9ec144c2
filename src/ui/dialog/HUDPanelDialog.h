#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Keeps every touch away while something runs that mustn't be disturbed. Whoever opened it closes it:
///
///     Ref<HUDPanelDialog> block = HUDPanelDialog::Open();
///     ...
///     if (block) block->Close();
class HUDPanelDialog final : public FGDialog {
  public:
    static Ref<HUDPanelDialog> Open();
    static Ref<HUDPanelDialog> OpenWithInfo();  ///< a wait of more than half a second shows that one has to wait

    using FGDialog::Close;

  private:
    explicit HUDPanelDialog(bool showsInfo);
    static Ref<HUDPanelDialog> Open(bool showsInfo);
};

}  // namespace fg
