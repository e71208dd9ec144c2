#include "editor/brushes/EditorInputController.h"

#include "engine/physics/Physics.h"
#include "engine/render/GroundShape.h"
#include "engine/ui/Ui.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/widget/Widgets.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

constexpr float kMarkHeight = 0.02f;
constexpr Color kAdds{0.45f, 1, 0.5f, 0.3f}, kRemoves{1, 0.35f, 0.25f, 0.3f};

/// The nearest under the finger; high ones hide the ground behind them.
const Node* ThingAt(const Ray& ray) {
    HitList hits;
    Physics::Get().RaycastAll(ray, Physics::kUnlimited, Layers::kAll, hits);
    for (const Hit& hit : hits) {
        if (hit.collider->GetNode().Get<Mono_OSO_Container_Core>()) return &hit.collider->GetNode();
    }
    return nullptr;
}

}  // namespace

EditorInputController::EditorInputController(const FGEnumKeyHolder& tool, TerrainService& terrain,
                                             EditedObjects& objects, EditHistory& history, GameInputService& input,
                                             Node& root)
    : terrainBrush_(terrain, history),
      eraser_(terrain.Grid(), objects),
      tool_(tool),
      mark_(Node::Make("BrushCursor", &root)) {
    mark_.Add<GroundShape>().shape = GroundShape::Shape::Rectangle;
    mark_.SetActive(false);
    input.dragDrop.AddHandler(*this);
    input.tapPicker.SetReceiver(this);
    input.tapPicker.SetCommander(*this);
}

bool EditorInputController::IsPainting() const {
    return tool_.Mode() == EditorToolMode::Brush && SceneFlowState::Get().notifyFlags.IsAllClear();
}

void EditorInputController::BeginStroke(Vec3 ground) {
    held_ = tool_.Key();
    last_ = ground;
    terrainBrush_.BeginStroke();
    PaintTo(ground);
}

void EditorInputController::PaintTo(Vec3 ground) {
    if (ObjectEraser::IsMeantBy(held_)) {
        eraser_.Erase(held_, last_, ground);
    } else {
        terrainBrush_.Paint(held_, last_, ground);
    }
    last_ = ground;
}

void EditorInputController::OnDragDropStart(const PointerRayData& drag) {
    BeginStroke(drag.startGroundPos);
}

void EditorInputController::OnDragDropMove(const PointerRayData& drag) {
    finger_ = drag.currentScreenPos;
    PaintTo(drag.currentGroundPos);
}

void EditorInputController::OnPointerRay(const Ray& ray, bool hitTapReceiver) {
    if (!hitTapReceiver && IsPainting()) BeginStroke(PointerRayData::GroundAt(ray));
}

void EditorInputController::OnTapRay(const Ray& ray) {
    if (!IsAiming()) return;
    const Node* thing = ThingAt(ray);
    BeginStroke(thing ? thing->Position() : PointerRayData::GroundAt(ray));
}

void EditorInputController::Tick() {
    const Vec2 pixel = finger_ ? *finger_ : Actions::Get().MousePosition();
    const bool isShown = IsPainting() && (finger_ || Ui::Get().IsMouseOnScene());
    mark_.SetActive(isShown);
    if (!isShown) return;
    const BrushKey& key = finger_ ? held_ : tool_.Key();
    const GridRect tiles = TerrainBrush::Footprint(key, PointerRayData::ScreenToGround(pixel));
    const Vec2 size(tiles.width, tiles.height), middle = Vec2(tiles.Min()) + size / 2.0f;
    mark_.SetPosition({middle.x, kMarkHeight, middle.y});
    auto& shape = Widget<GroundShape>(mark_, "");
    shape.size = size;
    shape.color = key.op == BrushOp::Add ? kAdds : kRemoves;
    shape.rimColor = shape.color.WithAlpha(0.9f);
}

}  // namespace fg
