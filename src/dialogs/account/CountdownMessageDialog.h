#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// Guards the deletion of the account by two questions, whose OK can't be tapped before they have been read.
class CountdownMessageDialog final : public FGDialog {
  public:
    static void Show();

  private:
    enum class Step { Delete, LogOut };
    static constexpr int kSecondsToRead = 9;

    explicit CountdownMessageDialog(Step step);
    static void Show(Step step);
    void RefreshOk();
    void GoOn();

    const Step step_;
    int secondsLeft_ = kSecondsToRead;
};

}  // namespace fg
