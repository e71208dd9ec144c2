#pragma once
#include "ui/framework/dialog/FGDialog.h"

namespace fg {

/// How an endless game has ended, which nobody wins: with the honour earned and the time survived.
class ResultSummaryDialog final : public FGDialog {
  public:
    static void Show();

  private:
    ResultSummaryDialog();
};

}  // namespace fg
