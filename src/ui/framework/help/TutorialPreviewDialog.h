#pragma once
#include "ui/framework/dialog/FGDialog.h"

namespace fg {

/// Shows one picture that explains something.
class TutorialPreviewDialog final : public FGDialog {
  public:
    /// `imageKey` is the name of a game asset, such as "Img_Tutorial_LowRes".
    TutorialPreviewDialog(const std::string& imageKey, Callback<> onClosed);
    static void Show(const std::string& imageKey, Callback<> onClosed = {});

  private:
    void OnClose() override { onClosed_(); }

    Callback<> onClosed_;
};

}  // namespace fg
