/*
 * Shows one published map and lets the player download it, update it or copy its id. The texts are
 * filled in once by the constructor, while OnOpen compares the map with what is installed and
 * picks the button that fits. Download and update both end in OnFetched, which closes the dialog
 * and then either offers a game on the map or tells what went wrong.
 */
#include "dialogs/market/ModDetailDialog.h"

#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "dialogs/market/MapUpdate.h"
#include "dialogs/market/QuickPlayDialog.h"
#include "engine/graphics/Window.h"
#include "engine/ui/text/Text.h"
#include "services/backend/MapRatings.h"
#include "services/backend/RemoteImageCache.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/published/LocalModStore.h"
#include "services/maps/published/ModPackage.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/FloatingToast.h"

namespace fg {

// Keeps its own copy of the description, as the caller's may be replaced while this is open: a
// market cell, for one, overwrites its own with each Refresh.
ModDetailDialog::ModDetailDialog(const Proto_EGM_ModDesc& desc, Callback<> onClosed)
    : FGDialog("market/ModDetail"), desc_(desc), onClosed_(std::move(onClosed)) {
    Child<Text>("Core/Title").SetText(desc_.mod_tile());
    Child<Text>("Core/List/Viewport/Content/TF_Desc").SetText(FGCommonUtil::NameOrDefault(desc_.mod_desc()));
    Child<Text>("Core/Info/TF_Author").SetText(FGCommonUtil::NameOrAnonymous(desc_.authornickname()));
    Child<Text>("Core/Info/TF_ModID").SetText(desc_.mod_id());
    Child<Text>("Core/Info/TF_Version").SetText(std::to_string(desc_.version()));
    Child<Mono_ImgCacheCp>("Core/Preview").Refresh(ModPackage::PictureKey(desc_));

    // One handler serves both buttons, since a fresh download and an update end alike.
    const LocalModStore::Done onDone{this, &ModDetailDialog::OnFetched};
    OnClick("Core/CloseBtn", &ModDetailDialog::Close);
    OnClick("Core/Info/Btn_Copy", [this] { Copy(); });
    OnClick("Core/Buttons/Btn_Download",
            [this, onDone] { GameFacade::Find<LocalModStore>()->Download(desc_, onDone); });
    OnClick("Core/Buttons/Btn_Update",
            [this, onDone] { GameFacade::Find<LocalModStore>()->UpdateMod(desc_.mod_id(), onDone); });
}

void ModDetailDialog::Open(const Proto_EGM_ModDesc& desc, Callback<> onClosed) {
    FGDialogManager::Get().OpenPopup(std::unique_ptr<FGDialog>(new ModDetailDialog(desc, std::move(onClosed))));
}

void ModDetailDialog::OnOpen() {
    const LocalModRecord* installed = GameFacade::Find<LocalModStore>()->Find(desc_.mod_id());
    // A record alone isn't enough: the map must also be playable and be found in the index. If one
    // of these is missing, it is offered for download again.
    const bool isHere =
        installed && installed->IsPlayable() && GameFacade::Find<DescFileIndex>()->FindProject(desc_.mod_id());
    const bool isOld = isHere && installed->HasNewerVersion();
    // Exactly one of the three buttons shows: download when the map isn't here, update when it is
    // here but old, and the last when it is here and no newer version is known.
    ChildNode("Core/Buttons/Btn_Download").SetActive(!isHere);
    ChildNode("Core/Buttons/Btn_Update").SetActive(isOld);
    ChildNode("Core/Buttons/Btn_AlreadyDownload").SetActive(isHere && !isOld);
    Child<Text>("Core/Info/LikesTF").SetText(MapRatings::Text(desc_.mod_id()));
}

// An empty error means that the map has been installed or updated.
void ModDetailDialog::OnFetched(const std::string& error) {
    Close();
    error.empty() ? QuickPlayDialog::Open(desc_.mod_id()) : MapUpdate::TellFailure(error);
}

void ModDetailDialog::Copy() const {
    Window::Get().SetClipboard(desc_.mod_id());
    FloatingToast::ShowLocalized("Manual/CopyToClipboardComplete");
}

}  // namespace fg
