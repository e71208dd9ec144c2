#include "dialogs/help/OkDialog.h"

#include "engine/files/Entries.h"
#include "engine/os/Hash.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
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
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new OkDialog));
}

void OkDialog::ShowUnread() {
    constexpr const char* kKnownNews = "Key_KnownNews";
    const std::string news = Md5(Texts::Get().Find("Menu/News/Text", "en"));
    if (!AccountStore::Get().HasAgreed() || Entries().GetText(kKnownNews) == news) return;
    Entries().SetText(kKnownNews, news);
    Show();
}

void OkDialog::Leave() {
    constexpr int kGamePage = 3;
    Close();
    IChannelAdapter& store = ChannelManager::Get().Adapter();
    if (store.IsAuxReady()) store.OpenPageDetail(kGamePage);
}

}  // namespace fg
