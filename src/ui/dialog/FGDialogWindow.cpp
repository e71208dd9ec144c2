/*
 * Takes one dialog from its opening to its end. Build sets up cover, transition and order and
 * calls OnOpen; the dialog's Close then leads through OnDialogClose to FinishClose, which calls
 * OnClose, destroys the node and tells the manager. Hide and Show may come in between, any number
 * of times. With a transition, FinishClose and Deactivate wait for the end of the movement;
 * without one they run at once.
 */
#include "ui/dialog/FGDialogWindow.h"

#include "core/FGLog.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widget/InputField.h"
#include "ui/dialog/WindowTransition_Default.h"
#include "ui/screen/GameCanvasAdjust.h"

namespace fg {

void FGDialogWindow::Build(std::unique_ptr<FGDialog> dialog, int sortingOrder, Closed onClosed, DialogStyle style) {
    dialog_ = std::move(dialog);
    // Needed before OnOpen runs: a window opened in there takes its own order from this one.
    sortingOrder_ = sortingOrder;
    onClosed_ = std::move(onClosed);
    hideWhenCovered_ = style.hideWhenCovered;
    if (style.useTransition) {
        transition_ = style.transition ? std::move(style.transition) : std::make_unique<WindowTransition_Default>();
    }

    Node& root = GetNode();
    if (!root.Get<GameCanvasAdjust>()) {
        FGLog::LogError("{}: its canvas has no GameCanvasAdjust", root.Name());
        root.Add<GameCanvasAdjust>();
    }
    Node* cover = root.Find("Cover");
    if (auto* picture = cover ? cover->Get<Picture>() : nullptr) picture->SetColor({0, 0, 0, style.coverAlpha});
    Node* core = root.Find("Core");
    UiRect* panel = core ? core->Get<UiRect>() : nullptr;
    // Without a panel there is nothing to move, so closing and hiding happen at once.
    if (!panel) transition_ = nullptr;
    if (transition_) {
        transition_->Bind(*panel);
        transition_->PlayOpen();
    }
    root.GetOrAdd<Canvas>().SetOrder(sortingOrder_);
    Ui::Get().Edit(nullptr);  // else the keys would still write, and close, what lies below
    Guarded("OnOpen of a dialog", [&] { dialog_->OnOpen(); });
    // Added last, because Close does nothing while there is no listener. A dialog that closes
    // itself in its first OnOpen would otherwise be torn down while Build is still at work.
    dialog_->AddCloseListener({this, &FGDialogWindow::OnDialogClose});
}

void FGDialogWindow::OnDialogClose() {
    // Set before the movement, so that the manager neither stacks this window nor shows it again
    // while it leaves.
    isClosed_ = true;
    if (transition_) {
        BlockTouches(true);
        transition_->PlayClose({this, &FGDialogWindow::FinishClose});
    } else {
        FinishClose();
    }
}

void FGDialogWindow::FinishClose() {
    dialog_->isClosed_ = true;
    Guarded("OnClose of a dialog", [&] { dialog_->OnClose(); });
    dialog_->EndUse();
    GetNode().SetActive(false);
    GetNode().Destroy();
    // Told last: the closed dialog has had its OnClose before the window below gets its OnOpen.
    onClosed_(*this);
}

void FGDialogWindow::Hide() {
    // A window that stays visible keeps taking touches, and Show later calls its OnOpen without a
    // movement.
    if (!hideWhenCovered_) return;
    isCovered_ = true;
    if (transition_) {
        BlockTouches(true);
        transition_->PlayClose({this, &FGDialogWindow::Deactivate});
    } else {
        Deactivate();
    }
}

void FGDialogWindow::Deactivate() {
    // If Show has come in the meantime, the window is wanted again, and a late end of the movement
    // must not put it away.
    if (isCovered_) GetNode().SetActive(false);
}

void FGDialogWindow::Show() {
    isCovered_ = false;
    BlockTouches(false);
    GetNode().SetActive(true);
    if (hideWhenCovered_ && transition_) transition_->PlayOpen();
    Guarded("OnOpen of a dialog", [&] { dialog_->OnOpen(); });
}

/// While it moves away it takes no touches, and lets none through.
void FGDialogWindow::BlockTouches(bool isBlocked) {
    if (!block_) {
        // The block is made only when first needed, so a window that was never blocked has nothing
        // to lift.
        if (!isBlocked) return;
        Node& block = Node::Make("Block", &GetNode());
        block.Add<Picture>().SetColor({0, 0, 0, 0});
        block.Get<UiRect>()->SetAnchor("fill");
        block.Get<UiRect>()->SetInset(0, 0, 0, 0);
        block_ = Part<Node>(&block);
    }
    block_->SetActive(isBlocked);
    InputField* edited = Ui::Get().Edited();
    // Only a field of this dialog loses the keys; one that is edited in another window keeps them.
    if (isBlocked && edited && edited->GetNode().IsUnder(GetNode())) Ui::Get().Edit(nullptr);
}

}  // namespace fg
