/*
 * Opens a popup without a transition, so that it is there and gone at once, and shows its "Info"
 * node only on request and after a delay in real time.
 */
#include "ui/dialog/HUDPanelDialog.h"

#include "engine/frame/Delays.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {
namespace {

constexpr float kInfoDelay = 0.5f;

}  // namespace

HUDPanelDialog::HUDPanelDialog(bool showsInfo) : FGDialog("popups/InputBlock") {
    ChildNode("Info").SetActive(false);
    if (!showsInfo) return;
    Delays::Get().Call(kInfoDelay, this, [this] { ChildNode("Info").SetActive(true); }, TimeKind::Real);
}

Ref<HUDPanelDialog> HUDPanelDialog::Open() {
    return Open(false);
}

Ref<HUDPanelDialog> HUDPanelDialog::OpenWithInfo() {
    return Open(true);
}

Ref<HUDPanelDialog> HUDPanelDialog::Open(bool showsInfo) {
    std::unique_ptr<HUDPanelDialog> dialog(new HUDPanelDialog(showsInfo));
    // Taken before the move, which empties the pointer. If the popup can't be opened, the dialog
    // is destroyed and this reference is empty, so callers test it.
    Ref<HUDPanelDialog> opened = dialog.get();
    FGDialogManager::Get().OpenPopup(std::move(dialog), {.useTransition = false});
    return opened;
}

}  // namespace fg
