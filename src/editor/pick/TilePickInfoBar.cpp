/*
 * Shows the tile pointed at, the building and the foundation on it, and where the camera looks.
 * Begin decides which groups get a choice button, SetTile renews the texts whenever the pointer
 * moves, and the camera values are renewed with each update. A tap on a choice button answers
 * through the callback given to Begin.
 */
#include "editor/pick/TilePickInfoBar.h"

#include <fmt/format.h>

#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/objects/Properties.h"
#include "engine/ui/text/Text.h"
#include "input/GameCameraManager.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {

REGISTER_COMPONENT(TilePickInfoBar);

// Meant to be called once for each panel, as every call adds listeners to the buttons; the pick
// tool makes a new panel each time.
void TilePickInfoBar::Begin(TilePickMode mode, IVec2 tile, Callback<IVec2, OSOHost*> onChosen) {
    onChosen_ = std::move(onChosen);
    // With ViewInfo none of the three comparisons holds, so no button is shown. PickObject offers
    // both the building and the foundation.
    Offer("Group_Tile", mode == TilePickMode::PickTile, [this] { onChosen_(tile_, nullptr); });
    Offer("Group_OSO", mode == TilePickMode::PickObject, [this] { Choose(&TileInfo::buildingOccupant); });
    Offer("Group_Foundation", mode == TilePickMode::PickObject, [this] { Choose(&TileInfo::foundationOccupant); });
    SetTile(tile);
    ShowView();
}

void TilePickInfoBar::Offer(const std::string& group, bool isOffered, std::function<void()> choose) {
    NodeAt(GetNode(), group + "/Group_ChoiceBtn").SetActive(isOffered);
    // The listener is added even when the button is hidden; the mode only decides what is visible.
    ButtonAt(GetNode(), group + "/Group_ChoiceBtn/Btn_Choice").AddListener(this, std::move(choose));
}

void TilePickInfoBar::SetTile(IVec2 tile) {
    tile_ = tile;
    Widget<Text>(GetNode(), "Group_Tile/Group_Info/IndexTF").SetText(fmt::format("{},{}", tile.x, tile.y));
    // Outside the map the coordinates are still shown, but the tile can't be chosen.
    ButtonAt(GetNode(), "Group_Tile/Group_ChoiceBtn/Btn_Choice").SetInteractable(FindTile());
    ShowObject("Group_OSO", &TileInfo::buildingOccupant);
    ShowObject("Group_Foundation", &TileInfo::foundationOccupant);
}

const TileInfo* TilePickInfoBar::FindTile() const {
    return GameFacade::Find<TerrainService>()->Grid().TryGetTile(tile_);
}

// The slot is a pointer to a member of TileInfo, so one function serves buildings and foundations.
// Null when the tile is outside the map or the slot is empty.
OSOHost* TilePickInfoBar::FindObject(Slot slot) const {
    const TileInfo* tile = FindTile();
    return tile ? (tile->*slot).Get() : nullptr;
}

void TilePickInfoBar::Choose(Slot slot) {
    // Looks the object up again at the tap, and does nothing if it is gone by then. The tile (-1,
    // -1) tells the listener that an object was chosen.
    if (OSOHost* host = FindObject(slot)) onChosen_(IVec2(-1), host);
}

void TilePickInfoBar::ShowView() {
    const auto& view = *GameFacade::Find<GameCameraManager>();
    // The two numbers are x and z, the position on the ground; the height is left out.
    Widget<Text>(GetNode(), "Group_Camera/PosTF")
        .SetText(fmt::format("{:.2f},{:.2f}", view.FocusPosition().x, view.FocusPosition().z));
    Widget<Text>(GetNode(), "Group_Camera/AngleTF").SetText(fmt::format("{:.2f}", WrapDegrees(view.GetYaw())));
    Widget<Text>(GetNode(), "Group_Camera/SizeTF").SetText(fmt::format("{:.2f}", view.GetOrthographicSize()));
}

void TilePickInfoBar::ShowObject(const std::string& group, Slot slot) {
    const OSOHost* host = FindObject(slot);
    Node& node = NodeAt(GetNode(), group);
    // The whole group disappears when nothing stands there, so its old texts needn't be cleared.
    node.SetActive(host);
    if (!host) return;
    const std::string& metaID = host->Container().MetaID();
    const InfluenceData* owner = GameFacade::Find<InfluenceManager>()->Find(host->Container().ShiLi_String());
    const auto tags = host->Property(Properties::kCustomTags).value_or(std::vector<std::string>());
    // An object whose side isn't found is shown with an empty owner name.
    Widget<Text>(node, "Group_Info/NameTF")
        .SetText(MetaI18N::GetObjectDisplayName(metaID, true, owner ? owner->DisplayName() : ""));
    Widget<Text>(node, "Group_Info/TypeTF").SetText(MetaI18N::GetOSOTypeDisplayName(metaID));
    Widget<Text>(node, "Group_Info/TagTF").SetText(MetaI18N::JoinTags(tags));
}

}  // namespace fg
