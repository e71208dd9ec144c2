// GCC 12 takes the last reference that erase_if destroys for one that is used again.
#pragma GCC diagnostic ignored "-Wuse-after-free"
#include "ui/dialog/FGDialogManager.h"

#include "core/FGLog.h"
#include "engine/ui/widget/Button.h"

namespace fg {
namespace {

// The first window gets 31 and the first popup 51, since one is added to the highest order in use.
// Popups stay above the windows as long as no more than twenty windows are stacked.
constexpr int kWindowBaseOrder = 30;
constexpr int kPopupBaseOrder = 50;

bool CanOpen(const FGDialog& dialog) {
    if (!dialog.GoRoot()) FGLog::LogError("a dialog without a template can't be opened");
    return dialog.GoRoot() != nullptr;
}

}  // namespace

void FGDialogManager::OpenWindow(std::unique_ptr<FGDialog> dialog, DialogStyle style) {
    if (!CanOpen(*dialog)) return;
    // Before the order is worked out: the covered window must be on the stack to be counted. If it
    // has 31, the new one gets 32.
    HideCurrentToStack();
    auto& window = dialog->GoRoot()->Add<FGDialogWindow>();
    // Set before Build, which runs the dialog's OnOpen: a window opened in there must find this
    // one as the current one to cover it.
    current_ = &window;
    window.Build(std::move(dialog), MaxSortOrder(windowStack_, kWindowBaseOrder) + 1,
                 {this, &FGDialogManager::OnWindowClosed}, std::move(style));
}

void FGDialogManager::OpenPopup(std::unique_ptr<FGDialog> dialog, DialogStyle style) {
    if (!CanOpen(*dialog)) return;
    style.hideWhenCovered = false;
    int order = MaxSortOrder(popups_, kPopupBaseOrder) + 1;
    auto& window = dialog->GoRoot()->Add<FGDialogWindow>();
    // In the list before Build for the same reason: a popup opened from OnOpen then counts this
    // one and comes to lie above it.
    popups_.push_back(&window);
    window.Build(std::move(dialog), order, {this, &FGDialogManager::OnPopupClosed}, std::move(style));
}

bool FGDialogManager::HasOpenDialog() const {
    return current_ || HasOpenPopup();
}

bool FGDialogManager::HasOpenPopup() const {
    // The list can hold references whose window is gone with its node; they don't count.
    return std::any_of(popups_.begin(), popups_.end(), [](const auto& popup) { return bool(popup); });
}

bool FGDialogManager::IsSceneCovered() const {
    return HasOpenPopup() || (current_ && current_->GetNode().Find("Cover"));
}

bool FGDialogManager::IsPlayerReading() const {
    const auto isRead = [](const auto& window) { return window && window->IsForReading(); };
    return isRead(current_) || std::ranges::any_of(popups_, isRead);
}

int FGDialogManager::MaxSortOrder(const Windows& windows, int baseOrder) {
    int order = baseOrder;
    for (const Ref<FGDialogWindow>& window : windows) {
        // Gone windows are passed over, and an empty list gives the base itself.
        if (window) order = std::max(order, window->SortingOrder());
    }
    return order;
}

void FGDialogManager::HideCurrentToStack() {
    // One that is closing goes its way alone.
    if (current_ && !current_->IsClosed()) {
        current_->Hide();
        windowStack_.push_back(current_);
    }
    // Cleared for a closing window too. Its OnWindowClosed then no longer matches current_ and
    // leaves the newer window alone.
    current_ = nullptr;
}

void FGDialogManager::PopAndShow() {
    // A window that was opened meanwhile shows the others again when it closes.
    if (!current_ || current_->IsClosed()) ShowNextOpen();
}

void FGDialogManager::ShowNextOpen() {
    current_ = nullptr;
    // Windows that closed or vanished while covered are dropped here. With A below and a closed B
    // on top, B is thrown away and A is shown.
    while (!windowStack_.empty() && !current_) {
        Ref<FGDialogWindow> top = windowStack_.back();
        windowStack_.pop_back();
        if (top && !top->IsClosed()) current_ = top;
    }
    if (current_) current_->Show();
}

void FGDialogManager::OnWindowClosed(FGDialogWindow& window) {
    // A window that closes while covered changes nothing on the screen, so only the current one
    // brings back another.
    if (current_ == &window) ShowNextOpen();
}

void FGDialogManager::OnPopupClosed(FGDialogWindow& window) {
    if (std::erase(popups_, &window) == 0) FGLog::LogError("Error_69671: a popup has closed that wasn't open");
}

void FGDialogManager::GoBack() {
    auto popup = std::find_if(popups_.rbegin(), popups_.rend(), [](const auto& one) { return bool(one); });
    const Ref<FGDialogWindow>& top = popup != popups_.rend() ? *popup : current_;
    // While the topmost dialog is closing, the key does nothing; it isn't passed on to the dialog
    // below.
    if (!top || top->IsClosed()) return;
    for (const char* path : {"Core/CloseBtn", "Core/Wrap/CloseBtn", "Core/Group_0/Wrap/Btn_Back"}) {
        const Node* closeButton = top->GetNode().Find(path);
        auto* button = closeButton && closeButton->IsActive() ? closeButton->Get<Button>() : nullptr;
        // Only the first button that is active and interactable is tapped, so a dialog that has
        // disabled its button can't be left with the back key.
        if (button && button->IsInteractable()) return button->onClick();
    }
}

void FGDialogManager::KeepWritten() {
    // A list of its own, so that a dialog that opens or closes something meanwhile doesn't disturb
    // the loop.
    Windows open = popups_;
    open.push_back(current_);
    open.insert(open.end(), windowStack_.begin(), windowStack_.end());
    for (const Ref<FGDialogWindow>& window : open) {
        if (window && !window->IsClosed()) Guarded("a text at the end", [&] { window->KeepWritten(); });
    }
}

void FGDialogManager::Reset() {
    // Only the references are dropped: no window is closed from here, and no OnClose runs.
    current_ = nullptr;
    windowStack_.clear();
    popups_.clear();
}

}  // namespace fg
