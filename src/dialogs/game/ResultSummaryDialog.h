#pragma once
#include "ui/dialog/FGDialog.h"

namespace fg {

/// How far an endless game has come, which nobody wins: the honour earned and the time survived. For whoever leaves it,
/// and can still stay, or when the castle has fallen.
class ResultSummaryDialog final : public FGDialog {
  public:
    static void Show();

  private:
    ResultSummaryDialog();
};

}  // namespace fg
