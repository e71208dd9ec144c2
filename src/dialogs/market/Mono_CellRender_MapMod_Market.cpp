/*
 * Draws one map of the market into a cell and opens its details on a tap. Refresh stores the
 * description and the callback, and the listener set up in OnCreate uses whichever were stored
 * last.
 */
#include "dialogs/market/Mono_CellRender_MapMod_Market.h"

#include "core/scene/GameFacade.h"
#include "dialogs/market/ModDetailDialog.h"
#include "engine/ui/text/Text.h"
#include "services/backend/MapRatings.h"
#include "services/backend/RemoteImageCache.h"
#include "services/maps/published/LocalModStore.h"
#include "services/maps/published/ModPackage.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

void Mono_CellRender_MapMod_Market::OnCreate() {
    // Captures the cell and not its map, so that a cell which has been filled anew opens the map
    // it shows now.
    ButtonAt(GetNode(), "").AddListener(this, [this] { ModDetailDialog::Open(desc_, onChanged_); });
}

void Mono_CellRender_MapMod_Market::Refresh(const Proto_EGM_ModDesc& desc, Callback<> onChanged) {
    constexpr int kHot = 1785;
    desc_ = desc;
    onChanged_ = std::move(onChanged);
    const LocalModRecord* installed = GameFacade::Find<LocalModStore>()->Find(desc.mod_id());
    // True only for an installed map, so the icons for installed and for update never show
    // together.
    const bool isOld = installed && installed->HasNewerVersion();
    Widget<Text>(GetNode(), "TF_Title").SetText(desc.mod_tile());
    Widget<Mono_ImgCacheCp>(GetNode(), "Preview").Refresh(ModPackage::PictureKey(desc));
    const std::string likes = MapRatings::Text(desc.mod_id());
    NodeAt(GetNode(), "Likes").SetActive(!likes.empty());
    Widget<Text>(GetNode(), "Likes/TF").SetText(likes);
    // The limit itself isn't enough: 1785 shows no icon, 1786 does.
    NodeAt(GetNode(), "Icon_Hot").SetActive(desc.hotvalue() > kHot);
    NodeAt(GetNode(), "Icon_Installed").SetActive(installed && !isOld);
    NodeAt(GetNode(), "Icon_Update").SetActive(isOld);
}
REGISTER_COMPONENT(Mono_CellRender_MapMod_Market);

}  // namespace fg
