/*
 * Opens a block project in the browser and keeps a dialog up until its page reports in. Show stops
 * with a message if BlockEditor names an obstacle; otherwise it gets the address, opens the
 * browser unless the window is headless, and then puts up the dialog. The dialog's own routine
 * closes it once the page has come.
 */
#include "editor/blocks/BlocksDialog.h"

#include "editor/blocks/BlockEditor.h"
#include "engine/frame/Clock.h"
#include "engine/graphics/Window.h"
#include "engine/os/System.h"
#include "engine/ui/text/Text.h"
#include "ui/framework/dialog/FGDialogManager.h"
#include "ui/framework/popups/FloatingToast.h"
#include "ui/framework/popups/MessageDialog.h"

namespace fg {

BlocksDialog::BlocksDialog() : FGDialog("editor/Blocks") {
    OnClick("Core/CloseBtn", &BlocksDialog::Close);
    OnClick("Core/Bottom/OkBtn", &BlocksDialog::Close);
    OnClick("Core/Bottom/Btn_Copy", &BlocksDialog::CopyAddress);
    StartRoutine(this, WaitForPage());
}

void BlocksDialog::Show(OSOHost* thing, const std::optional<BlockProject>& project) {
    if (const char* obstacle = BlockEditor::FindObstacle()) return MessageDialog::ShowLocalized(obstacle);
    const std::string address = BlockEditor::Get().Open(thing, project);
    if (!Window::Get().IsHeadless()) OpenInBrowser(address);
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new BlocksDialog));
}

Routine<> BlocksDialog::WaitForPage() {
    constexpr double kUsually = 10;  // seconds; nobody tells us when there is no browser
    const double late = Clock::Get().RealNow() + kUsually;
    const int before = BlockEditor::Get().LatestPage();
    // Any change of LatestPage counts, so a page that was there before this dialog does not close
    // it.
    const auto hasCome = [before] { return BlockEditor::Get().LatestPage() != before; };
    ChildNode("Core/Bottom/Btn_Copy").SetActive(false);
    while (!hasCome() && Clock::Get().RealNow() < late) co_await NextFrame();
    // The wait does not end here: the user gets the address to copy, and the loop below goes on,
    // so a page opened by hand after 30 seconds still closes the dialog.
    if (!hasCome()) {
        ChildNode("Core/Bottom/Btn_Copy").SetActive(true);
        Child<Text>("Core/MsgTF").SetKey("Blocks/NoPage");
    }
    while (!hasCome()) co_await NextFrame();
    Close();
}

void BlocksDialog::CopyAddress() {
    Window::Get().SetClipboard(BlockEditor::Get().OpenAgain());
    FloatingToast::ShowLocalized("Manual/CopyToClipboardComplete");
}

}  // namespace fg
