#include "dialogs/market/ModDetailDialog.h"

#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "dialogs/market/MapUpdate.h"
#include "dialogs/saves/LoadGameDialog.h"
#include "engine/graphics/Window.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "lobby/SceneLauncher.h"
#include "play/session/LeftGame.h"
#include "services/backend/ApiRequest.h"
#include "services/backend/MapRatings.h"
#include "services/backend/RemoteImageCache.h"
#include "services/backend/RemoteTableCache.h"
#include "services/maps/DescFileIndex.h"
#include "services/maps/LocalFileManager.h"
#include "services/maps/published/LocalModStore.h"
#include "services/maps/published/ModPackage.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/popups/FloatingToast.h"
#include "ui/widget/FGButton.h"

namespace fg {
namespace {

std::string AboutOf(const Proto_EGM_ModDesc& desc) {
    const std::string about = FGCommonUtil::NameOrDefault(desc.mod_desc());
    const LocalModRecord* installed = GameFacade::Find<LocalModStore>()->Find(desc.mod_id());
    return installed && installed->IsGone() ? Texts::Get().Find("Market/Gone") + "\n\n" + about : about;
}

}  // namespace

ModDetailDialog::ModDetailDialog(const Proto_EGM_ModDesc& desc, Callback<> onClosed)
    : FGDialog("market/ModDetail"), desc_(desc), onClosed_(std::move(onClosed)) {
    Child<Text>("Core/Title").SetText(desc_.mod_tile());
    Child<Text>("Core/List/Viewport/Content/TF_Desc").SetText(AboutOf(desc_));
    Child<Text>("Core/Info/TF_Author").SetText(FGCommonUtil::NameOrAnonymous(desc_.authornickname()));
    Child<Text>("Core/Info/TF_ModID").SetText(desc_.mod_id());
    Child<Text>("Core/Info/TF_Version").SetText(std::to_string(desc_.version()));
    Child<Mono_ImgCacheCp>("Core/Preview").Refresh(ModPackage::PictureKey(desc_));

    const LocalModStore::Done onDone{this, &ModDetailDialog::OnFetched};
    OnClick("Core/CloseBtn", &ModDetailDialog::Close);
    OnClick("Core/Info/Btn_Copy", [this] { Copy(); });
    OnClick("Core/Buttons/Btn_Play", [this] {
        const auto map = Installed();
        LeftGame::BeginAnew(*map, true, {this, [map] { SceneLauncher::StartSinglePlay(map); }});
    });
    OnClick("Core/Buttons/Btn_Load", &ModDetailDialog::ChooseSave);
    OnClick("Core/Buttons/Btn_Like", &ModDetailDialog::Like);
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
    const auto map = Installed();
    const bool isPlayable = map && installed && installed->IsPlayable();
    ChildNode("Core/Buttons/Btn_Download").SetActive(!isPlayable);
    ChildNode("Core/Buttons/Btn_Update").SetActive(isPlayable && installed->HasNewerVersion());
    ChildNode("Core/Buttons/Btn_Play").SetActive(isPlayable);
    ChildNode("Core/Buttons/Btn_Load").SetActive(map && LocalFileManager::HasRuntimeSaves(*map));
    Child<Text>("Core/Info/LikesTF").SetText(MapRatings::Text(desc_.mod_id()));

    const MapRating rating = MapRatings::Of(desc_.mod_id());
    ChildNode("Core/Buttons/Btn_Like").SetActive(installed && RemoteTableCache::Get().TryGet(desc_.mod_id()));
    Child<FGButton>("Core/Buttons/Btn_Like").SetInteractable(rating == MapRating::None);
    Child<Picture>("Core/Buttons/Btn_Like/Icon")
        .SetSprite(Theme::Get().FindSprite(rating == MapRating::Liked ? "icon/heart" : "icon/heart-outline"));
}

void ModDetailDialog::Like() {
    MapRatings::Rate(desc_.mod_id(), MapRating::Liked);
    OnOpen();
}

void ModDetailDialog::OnFetched(const std::string& error) {
    if (!error.empty()) return MapUpdate::TellFailure(error);
    OnOpen();
    FloatingToast::ShowLocalized("Market/Installed");
}

void ModDetailDialog::Copy() const {
    Window::Get().SetClipboard(desc_.mod_id());
    FloatingToast::ShowLocalized("Manual/CopyToClipboardComplete");
}

std::shared_ptr<const MapProjectRecord> ModDetailDialog::Installed() const {
    return GameFacade::Find<DescFileIndex>()->FindProject(desc_.mod_id());
}

/// In a window, which this popup would hide.
void ModDetailDialog::ChooseSave() {
    Close();
    const auto load = [map = Installed()](const SaveRecord& save) {
        SceneLauncher::StartSinglePlay(map, save.Archive());
    };
    LoadGameDialog::Show(LocalFileManager::RuntimeSaveFolder(*Installed()), LoadGameDialog::Loaded::Unowned(load));
}

}  // namespace fg
