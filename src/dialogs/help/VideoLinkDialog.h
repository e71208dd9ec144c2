#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Offers the film that explains the game. Its address is the text Link/VideoGuide, since each language has its own;
/// don't offer it without one.
class VideoLinkDialog final : public FGDialog {
  public:
    /// `onHidden` is called when the player wants no more such offers; FirstTimeFlags knows it by then.
    static void Show(Callback<> onHidden = {});

  private:
    explicit VideoLinkDialog(Callback<> onHidden);
    void Watch();
    void Hide();

    Callback<> onHidden_;
};

}  // namespace fg
