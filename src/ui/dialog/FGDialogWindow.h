#pragma once
#include <memory>

#include "core/Common.h"
#include "engine/objects/ComponentType.h"
#include "ui/dialog/FGDialog.h"
#include "ui/dialog/IDialogTransition.h"

namespace fg {

/// How a dialog opens. What is left out is the usual way: `{.coverAlpha = 0.98f}`.
struct DialogStyle {
    bool useTransition = true;
    std::unique_ptr<IDialogTransition> transition = nullptr;  ///< null for WindowTransition_Default
    float coverAlpha = 0.95f;                                 ///< of the black behind the dialog
    bool hideWhenCovered = true;                              ///< popups never hide
};

/// One opening of a dialog. It sits on the dialog's root and owns the dialog, so that they go together, whatever ends
/// them.
class FGDialogWindow final : public Component {
  public:
    using Closed = Callback<FGDialogWindow&>;

    void Build(std::unique_ptr<FGDialog> dialog, int sortingOrder, Closed onClosed, DialogStyle style);
    void Hide();  ///< another window covers it
    void Show();  ///< and is gone again

    void KeepWritten() { dialog_->KeepWritten(); }

    int SortingOrder() const { return sortingOrder_; }
    bool IsClosed() const { return isClosed_; }  ///< from the beginning of its closing
    bool IsForReading() const { return !isClosed_ && dialog_->IsForReading(); }

  private:
    void OnDialogClose();
    void FinishClose();
    void Deactivate();
    void BlockTouches(bool isBlocked);

    std::unique_ptr<IDialogTransition> transition_;  ///< null when every step happens at once
    std::unique_ptr<FGDialog> dialog_;
    Closed onClosed_;
    bool hideWhenCovered_ = true;
    int sortingOrder_ = 0;
    bool isClosed_ = false;
    bool isCovered_ = false;
    Part<Node> block_;
};

}  // namespace fg
