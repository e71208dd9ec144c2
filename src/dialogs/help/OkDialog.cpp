#include "dialogs/help/OkDialog.h"

#include "engine/ui/text/Text.h"
#include "services/AccountStore.h"
#include "services/ChannelManager.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

OkDialog::OkDialog() : FGDialog("popups/Announcement") {
    if (ChannelManager::Get().Adapter().IsAuxReady()) Child<Text>("Core/Btn_Ok/Label").SetKey("Menu/News/StorePage");
    OnClick("Core/CloseBtn", &OkDialog::Close);
    OnClick("Core/Btn_Ok", &OkDialog::Leave);
}

void OkDialog::Show() {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new OkDialog));
}

void OkDialog::ShowOnFirstVisit() {
    static bool isVisited = false;
    if (AccountStore::Get().HasAgreed() && !std::exchange(isVisited, true)) Show();
}

void OkDialog::Leave() {
    constexpr int kGamePage = 3;
    Close();
    IChannelAdapter& store = ChannelManager::Get().Adapter();
    if (store.IsAuxReady()) store.OpenPageDetail(kGamePage);
}

}  // namespace fg
