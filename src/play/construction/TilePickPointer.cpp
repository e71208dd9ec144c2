/*
 * Turns taps and drags into tiles, both through MoveTo, which puts the mark there and then tells
 * onMoved_.
 */
#include "play/construction/TilePickPointer.h"

#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "engine/objects/Templates.h"
#include "input/GameInputService.h"
#include "input/Mono_GameInput_DragDrop_Agent.h"
#include "input/PointerRayData.h"
#include "render/SceneLayerRoots.h"
#include "ui/widget/Widgets.h"
#include "world/terrain/TerrainService.h"

namespace fg {

TilePickPointer::TilePickPointer(const std::string& templateName, IVec2 tile, Callback<IVec2> onMoved)
    : marker_(Instantiate(templateName, GameFacade::Find<SceneLayerRoots>()->sui.Get())),
      tile_(tile),
      onMoved_(std::move(onMoved)) {
    GameFacade::Find<GameInputService>()->tapPicker.SetReceiver(this);
    Widget<Mono_GameInput_DragDrop_Agent>(*marker_, "").onDragDropMoveAction.Add(this, &TilePickPointer::OnDrag);
    // Puts the mark down without calling onMoved_, which hears only of tiles that differ from this
    // first one.
    Place();
}

TilePickPointer::~TilePickPointer() {
    if (marker_) marker_->Destroy();
    // Sets null whoever is the receiver by now, so the next pointer must be made after this one is
    // gone. The service itself may be gone already.
    if (auto* input = GameFacade::Find<GameInputService>()) input->tapPicker.SetReceiver(nullptr);
}

void TilePickPointer::OnPointerRay(const Ray& ray, bool) {
    MoveTo(FGCommonUtil::CellKey(PointerRayData::GroundAt(ray)));
}

void TilePickPointer::OnDrag(const PointerRayData& drag) {
    MoveTo(FGCommonUtil::CellKey(drag.GroundAboveFinger()));
}

void TilePickPointer::MoveTo(IVec2 tile) {
    if (tile == tile_) return;
    // Stored, and the mark moved, before the callback runs: code called from there already gets
    // the new tile from Tile().
    tile_ = tile;
    Place();
    onMoved_(tile);
}

void TilePickPointer::Place() {
    const Vec3 place = FGCommonUtil::CellCentre(tile_);
    if (marker_) marker_->SetPosition({place.x, TerrainService::GroundHeightAt(place), place.z});
}

}  // namespace fg
