/*
 * Opens the block editor's page in the browser and waits in a popup until it has come. Show()
 * stops with a message if there is an obstacle; otherwise it gets the address, tries the browser
 * and puts up the popup. WaitForPage() then compares LatestPage() with its value at the start and
 * closes the popup once it differs.
 */
#include "dialogs/scripts/BlocksDialog.h"

#include "engine/frame/Clock.h"
#include "engine/graphics/Window.h"
#include "engine/os/System.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "script/blocks/BlockEditor.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/FloatingToast.h"
#include "ui/popups/MessageDialog.h"

namespace fg {

BlocksDialog::BlocksDialog(bool isOpening) : FGDialog("editor/Blocks") {
    OnClick("Core/CloseBtn", &BlocksDialog::Close);
    OnClick("Core/Bottom/OkBtn", &BlocksDialog::Close);
    OnClick("Core/Bottom/Btn_Copy", &BlocksDialog::CopyAddress);
    StartRoutine(this, WaitForPage(isOpening));
}

void BlocksDialog::Show(OSOHost* thing, const std::optional<BlockProject>& project) {
    if (const char* obstacle = BlockEditor::FindObstacle()) return MessageDialog::ShowLocalized(obstacle);
    const std::string address = BlockEditor::Get().Open(thing, project);
    // Without a window no browser is tried, and the popup offers the address right away.
    const bool isOpening = !Window::Get().IsHeadless() && OpenInBrowser(address);
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new BlocksDialog(isOpening)));
}

Routine<> BlocksDialog::WaitForPage(bool isOpening) {
    constexpr double kUsually = 6;  // seconds; nobody tells us when the machine has no browser
    // If the browser was started at 100, the address is held back until 106; if it wasn't, `late`
    // is now and the first loop has nothing to wait for.
    const double late = Clock::Get().RealNow() + (isOpening ? kUsually : 0);
    const int before = BlockEditor::Get().LatestPage();
    const auto hasCome = [before] { return BlockEditor::Get().LatestPage() != before; };
    ChildNode("Core/Bottom/Btn_Copy").SetActive(false);
    while (!hasCome() && Clock::Get().RealNow() < late) co_await NextFrame();
    ChildNode("Core/Bottom/Btn_Copy").SetActive(true);
    // There is no time limit from here on: the popup stays until a page comes or the player closes
    // it. The address is read anew each frame, so the text follows a change.
    while (!hasCome()) {
        Child<Text>("Core/MsgTF").SetText(Texts::Get().Find("Blocks/NoPage") + "\n\n" + BlockEditor::Get().Address());
        co_await NextFrame();
    }
    Close();
}

void BlocksDialog::CopyAddress() {
    Window::Get().SetClipboard(BlockEditor::Get().OpenAgain());
    FloatingToast::ShowLocalized("Manual/CopyToClipboardComplete");
}

}  // namespace fg
