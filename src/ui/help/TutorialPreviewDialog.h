#pragma once
#include <deque>

#include "ui/dialog/FGDialog.h"

namespace fg {

/// Shows a picture that explains something. Others that come meanwhile follow one by one.
class TutorialPreviewDialog final : public FGDialog {
  public:
    TutorialPreviewDialog();

    /// `imageKey` is a sprite of the theme, such as "model/House_Lv1".
    static void Show(const std::string& imageKey, Callback<> onSeen = {});

  private:
    struct Lesson {
        std::string imageKey;
        Callback<> onSeen;
    };

    void Explain(Lesson lesson);
    void GoOn();
    void OnClose() override { onSeen_(); }

    Callback<> onSeen_;
    std::deque<Lesson> next_;
};

}  // namespace fg
