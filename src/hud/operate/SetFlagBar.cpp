/*
 * Runs the choice of a guard tile from start to end. Open instantiates the bar and Begin wires it:
 * the buttons, the loss of the building and the player's own result lead to Confirm or Close,
 * while a tile pointed at goes to OnPointed, which checks it against range_. The callback of the
 * caller runs only from Confirm. The flag isPickingTile is up from Begin to Close.
 */
#include "hud/operate/SetFlagBar.h"

#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/objects/Properties.h"
#include "engine/objects/Templates.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/text/Text.h"
#include "play/rules/WinLoseSystem.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

REGISTER_COMPONENT(SetFlagBar);

void SetFlagBar::Open(OSOHost& building, Chosen onChosen) {
    // The old bar has to close first: its Close clears isPickingTile, which Begin then sets for
    // the new one.
    if (open_) open_->Close();
    if (Node* bar = Instantiate("play/FlagBar")) Widget<SetFlagBar>(*bar, "").Begin(building, std::move(onChosen));
}

bool SetFlagBar::IsRefused() {
    return open_ && open_->flag_ && FlagRange::Refusal(open_->range_, open_->flag_->Tile());
}

void SetFlagBar::Begin(OSOHost& building, Chosen onChosen) {
    constexpr float kGridHeight = 0.11f;
    open_ = this;
    building_ = &building;
    building.onLost.Add(this, &SetFlagBar::Close);
    if (auto* game = GameFacade::Find<WinLoseSystem>()) game->onOwnResult.Add(this, [this](bool) { Close(); });
    onChosen_ = std::move(onChosen);
    SceneFlowState::Get().notifyFlags.isPickingTile = true;
    ButtonAt(GetNode(), "Safe/Btn_Ok").AddListener(this, &SetFlagBar::Confirm);
    ButtonAt(GetNode(), "Safe/Btn_Cancel").AddListener(this, &SetFlagBar::Close);
    grid_ = std::make_unique<GuideGridMesh>(kGridHeight);
    // Fills range_, which OnPointed needs at the end of this method.
    PaintRange();

    const IVec3 flag = building.Property(Properties::kSetFlagIndex).value_or(IVec3(0));
    // A z above 0 marks a flag that was set: (12, 7, 1) starts at tile (12, 7). A missing property
    // reads as (0, 0, 0) and starts at FlagRange::First.
    const IVec2 first = flag.z > 0 ? IVec2(flag) : FlagRange::First(building);
    flag_ = std::make_unique<TilePickPointer>("play/FlagMarker", first, Callback<IVec2>(this, &SetFlagBar::OnPointed));
    const InfluenceData* owner = GameFacade::Find<InfluenceManager>()->Find(building.Container().ShiLi_String());
    if (owner) Widget<MeshRenderer>(flag_->Marker(), "").SetTeamColor(owner->color);
    // Brings the button and the message in line with the starting tile, before the player has
    // pointed anywhere.
    OnPointed(flag_->Tile());
}

void SetFlagBar::PaintRange() {
    range_ = FlagRange::Tiles(*building_);
    for (const FlagRange::Tile& tile : range_) {
        const Color& color = tile.isFree ? GuideGridMesh::kAllowed : GuideGridMesh::kBlocked;
        grid_->SetCellColor(tile.index, color.WithAlpha(1), GuideGridMesh::kFlag);
    }
    grid_->Rebuild();
}

void SetFlagBar::OnPointed(IVec2 tile) {
    const char* refusal = FlagRange::Refusal(range_, tile);
    ButtonAt(GetNode(), "Safe/Btn_Ok").SetInteractable(!refusal);
    NodeAt(GetNode(), "Safe/MsgBar").SetActive(refusal);
    if (refusal) Widget<Text>(GetNode(), "Safe/MsgBar/MsgTF").SetText(MetaI18N::Translate(refusal));
}

void SetFlagBar::Confirm() {
    if (building_ && flag_) onChosen_(flag_->Tile());
    Close();
}

void SetFlagBar::Close() {
    SceneFlowState::Get().notifyFlags.isPickingTile = false;
    // Without a flag, IsRefused returns false and Confirm reports no tile, even if they are called
    // after this.
    flag_ = nullptr;
    GetNode().Destroy();
}

}  // namespace fg
