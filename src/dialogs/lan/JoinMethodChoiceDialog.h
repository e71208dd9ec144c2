#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// How the player wants to find a friend's game.
enum class JoinMethod { NONE, AUTO, MANUAL };

class JoinMethodChoiceDialog final : public FGDialog {
  public:
    /// `onResult` is called once the window has closed, with NONE when the player left.
    static void Show(Callback<JoinMethod> onResult);

  private:
    explicit JoinMethodChoiceDialog(Callback<JoinMethod> onResult);
    void OnClose() override { onResult_(result_); }

    Callback<JoinMethod> onResult_;
    JoinMethod result_ = JoinMethod::NONE;
};

}  // namespace fg
