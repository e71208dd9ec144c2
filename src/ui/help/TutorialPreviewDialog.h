#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Shows one picture that explains something. The next one takes its place.
class TutorialPreviewDialog final : public FGDialog {
  public:
    TutorialPreviewDialog();

    /// `imageKey` is a sprite of the theme, such as "model/House_Lv1".
    static void Show(const std::string& imageKey, Callback<> onClosed = {});

  private:
    void Explain(const std::string& imageKey, Callback<> onClosed);
    void Leave();
    void OnClose() override { onClosed_(); }

    Callback<> onClosed_;
};

}  // namespace fg
