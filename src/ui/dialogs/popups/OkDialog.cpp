#include "ui/dialogs/popups/OkDialog.h"

#include "services/ChannelManager.h"
#include "ui/framework/dialog/FGDialogManager.h"

namespace fg {

OkDialog::OkDialog() : FGDialog("popups/Greeting") {
    OnClick("Core/CloseBtn", &OkDialog::Close);
    OnClick("Core/Btn_Ok", &OkDialog::OpenStorePage);
}

void OkDialog::Show() {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new OkDialog));
}

void OkDialog::OpenStorePage() {
    constexpr int kGamePage = 3;
    Close();
    IChannelAdapter& store = ChannelManager::Get().Adapter();
    if (store.IsLoggedIn()) store.OpenPageDetail(kGamePage);
}

}  // namespace fg
