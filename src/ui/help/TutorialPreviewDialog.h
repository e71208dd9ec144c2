#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Shows one picture that explains something. The next one takes its place.
class TutorialPreviewDialog final : public FGDialog {
  public:
    TutorialPreviewDialog();

    /// `imageKey` is the name of a game asset, such as "Img_Tutorial_LowRes".
    static void Show(const std::string& imageKey, Callback<> onClosed = {});

  private:
    void Explain(const std::string& imageKey, Callback<> onClosed);
    void Leave();
    void OnClose() override { onClosed_(); }

    Callback<> onClosed_;
};

}  // namespace fg
