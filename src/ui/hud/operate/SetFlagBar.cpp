/*
 * Runs the bar in which the player moves the flag of a building, and sends the chosen tile as a
 * SetFlag deed. Begin wires the buttons, paints the range, puts up the marker and takes the tap
 * receiver. From then on taps and drags both end in SetCurrent, which keeps the tile and decides
 * whether Ok can be pressed. Confirming, cancelling, losing the building and opening another bar
 * all lead to Close, which gives up the picking flag and the tap receiver that other code shares.
 */
#include "ui/hud/operate/SetFlagBar.h"

#include "core/FGCommonUtil.h"
#include "core/scene/GameFacade.h"
#include "core/scene/SceneFlowState.h"
#include "core/util/FGScreenUtil.h"
#include "data/meta/objects/Properties.h"
#include "engine/objects/Templates.h"
#include "engine/render/MeshRenderer.h"
#include "input/GameInputService.h"
#include "input/Mono_GameInput_DragDrop_Agent.h"
#include "input/PointerRayData.h"
#include "play/deeds/Deed.h"
#include "play/deeds/SetFlag.h"
#include "render/SceneLayerRoots.h"
#include "ui/framework/widget/FGButton.h"
#include "ui/framework/widget/Widgets.h"
#include "world/influence/InfluenceManager.h"
#include "world/map/TerrainService.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"

namespace fg {

REGISTER_COMPONENT(SetFlagBar);

void SetFlagBar::Open(OSOHost& building) {
    // The old bar must close before the new one begins: Close clears the picking flag and the tap
    // receiver, which Begin sets.
    if (open_) open_->Close();
    if (Node* bar = Instantiate("play/FlagBar")) Widget<SetFlagBar>(*bar, "").Begin(building);
}

void SetFlagBar::Begin(OSOHost& building) {
    constexpr float kGridHeight = 0.11f;
    constexpr int kInFront = 5;  // tiles, for the first flag
    open_ = this;
    building_ = &building;
    SceneFlowState::Get().notifyFlags.isPickingTile = true;
    ButtonAt(GetNode(), "Safe/Btn_Ok").AddListener(this, &SetFlagBar::Confirm);
    ButtonAt(GetNode(), "Safe/Btn_Cancel").AddListener(this, &SetFlagBar::Close);
    grid_ = std::make_unique<GuideGridMesh>(kGridHeight);
    // Fills range_, which SetCurrent searches at the end of this method.
    PaintRange();

    marker_ = Instantiate("play/FlagMarker", GameFacade::Find<SceneLayerRoots>()->sui.Get());
    const InfluenceData* owner = GameFacade::Find<InfluenceManager>()->Find(building.Container().ShiLi_String());
    if (owner) Widget<MeshRenderer>(*marker_, "").SetTeamColor(owner->color);
    Widget<Mono_GameInput_DragDrop_Agent>(*marker_, "").onDragDropMoveAction.Add(this, &SetFlagBar::OnDrag);
    GameFacade::Find<GameInputService>()->tapPicker.SetReceiver(*this);

    const IVec3 flag = building.Property(Properties::kSetFlagIndex).value_or(IVec3(0));
    const IVec2 own =
        FGCommonUtil::CellKeyOfObject(building.Container().MetaID(), building.Root().Position(), building.Root().Yaw());
    // A z of 0, also the fallback without a property, means that no flag is set yet. A building at
    // tile (10, 20) then starts with its flag at (10, 25).
    SetCurrent(flag.z > 0 ? IVec2(flag) : own + IVec2(0, kInFront));
}

void SetFlagBar::PaintRange() {
    range_ = FlagRange::Tiles(*building_);
    for (const FlagRange::Tile& tile : range_)
        grid_->SetCellColor(tile.index, tile.isAllowed ? GuideGridMesh::kAllowed : GuideGridMesh::kBlocked,
                            GuideGridMesh::kFlag);
    grid_->Rebuild();
}

void SetFlagBar::OnPointerRay(const Ray& ray, bool) {
    // A level or rising ray doesn't meet the ground ahead, and a level one would divide by zero
    // below.
    if (ray.direction.y >= 0) return;
    // Follows the ray to height 0: from y = 10 with direction.y = -0.5 the factor is -20, so it
    // goes 20 directions forward.
    SetCurrent(FGCommonUtil::CellKey(ray.origin - ray.direction * (ray.origin.y / ray.direction.y)));
}

/// The flag stands above the finger, which would hide it.
void SetFlagBar::OnDrag(const PointerRayData& drag) {
    constexpr float kAboveFinger = 0.1f;  // of the screen's height
    const Vec2 above(0, kAboveFinger * static_cast<float>(FGScreenUtil::GetScreenHeight()));
    SetCurrent(FGCommonUtil::CellKey(PointerRayData::ScreenToGround(drag.currentScreenPos + above)));
}

void SetFlagBar::SetCurrent(IVec2 tile) {
    current_ = tile;
    // Tiles that range_ doesn't list count as not allowed. The marker still goes there; only Ok is
    // locked.
    const bool isAllowed = std::any_of(range_.begin(), range_.end(), [&](const FlagRange::Tile& reached) {
        return reached.isAllowed && reached.index == tile;
    });
    ButtonAt(GetNode(), "Safe/Btn_Ok").SetInteractable(isAllowed);
    const Vec3 place = FGCommonUtil::CellCentre(tile);
    if (marker_) marker_->SetPosition({place.x, TerrainService::GroundHeightAt(place), place.z});
}

void SetFlagBar::OnUpdate() {
    if (!building_ || building_->IsDead()) Close();
}

void SetFlagBar::Confirm() {
    if (building_) Deeds::Ask(SetFlag{.building = building_->Container().UniqueID(), .tile = current_});
    Close();
}

void SetFlagBar::Close() {
    SceneFlowState::Get().notifyFlags.isPickingTile = false;
    GameFacade::Find<GameInputService>()->tapPicker.ClearReceiver();
    // The marker hangs below another root than the bar, so it would stay behind if only this node
    // were destroyed.
    if (marker_) marker_->Destroy();
    GetNode().Destroy();
}

}  // namespace fg
