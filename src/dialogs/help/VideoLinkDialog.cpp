/*
 * Shows a popup that offers the video and ends in one of three ways. Closing it records nothing,
 * watching opens the text's address in the browser, and hiding sets the flag and then tells
 * whoever opened the popup.
 */
#include "dialogs/help/VideoLinkDialog.h"

#include "engine/os/System.h"
#include "engine/ui/text/Texts.h"
#include "services/FirstTimeFlags.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

VideoLinkDialog::VideoLinkDialog(Callback<> onHidden) : FGDialog("popups/VideoLink"), onHidden_(std::move(onHidden)) {
    OnClick("Core/CloseBtn", &VideoLinkDialog::Close);
    OnClick("Core/Btn_CheckVideo", &VideoLinkDialog::Watch);
    OnClick("Core/Btn_Hide", &VideoLinkDialog::Hide);
}

void VideoLinkDialog::Show(Callback<> onHidden) {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new VideoLinkDialog(std::move(onHidden))));
}

// Leaves the flag alone, so having watched doesn't count as a refusal.
void VideoLinkDialog::Watch() {
    OpenInBrowser(Texts::Get().Find("Link/VideoGuide"));
    Close();
}

void VideoLinkDialog::Hide() {
    FirstTimeFlags::MarkDone(Introduction::VideoGuide);
    // Runs before Close, while the dialog that holds the callback is surely still there.
    onHidden_();
    Close();
}

}  // namespace fg
