#pragma once
#include <vector>

#include "ui/dialog/FGDialog.h"

namespace fg {

/// Shows a picture that explains something. Others that come meanwhile follow one by one.
class TutorialPreviewDialog final : public FGDialog {
  public:
    TutorialPreviewDialog(const std::string& imageKey, Callback<> onSeen);

    /// `imageKey` is a sprite of the theme, such as "model/House_Lv1".
    static void Show(const std::string& imageKey, Callback<> onSeen = {});

  private:
    struct Lesson {
        std::string imageKey;
        Callback<> onSeen;
    };

    void OnClose() override;

    const Callback<> onSeen_;
    std::vector<Lesson> next_;
};

}  // namespace fg
