#include "editor/brushes/EditorInputController.h"

#include "core/scene/SceneFlowState.h"
#include "engine/objects/Templates.h"
#include "engine/render/GroundShape.h"
#include "engine/ui/Ui.h"
#include "ui/framework/widget/Widgets.h"

namespace fg {
namespace {

constexpr float kMarkHeight = 0.02f;
constexpr Color kAdds{0.45f, 1, 0.5f, 0.3f}, kRemoves{1, 0.35f, 0.25f, 0.3f};

}  // namespace

EditorInputController::EditorInputController(const FGEnumKeyHolder& tool, TerrainService& terrain,
                                             GameInputService& input, Node& root)
    : brush(terrain), tool_(tool), mark_(Node::Make("BrushCursor", &root)) {
    mark_.Add<GroundShape>().shape = GroundShape::Shape::Rectangle;
    mark_.SetActive(false);
    input.dragDrop.AddHandler(*this);
    input.tapPicker.SetReceiver(this);
}

bool EditorInputController::IsPainting() const {
    return tool_.Mode() == EditorToolMode::Brush && SceneFlowState::Get().notifyFlags.IsAllClear();
}

void EditorInputController::OnDragDropStart(const PointerRayData& drag) {
    held_ = tool_.Key();
    brush.BeginStroke();
    brush.Paint(held_, drag.startGroundPos, drag.startGroundPos);
    last_ = drag.startGroundPos;
}

void EditorInputController::OnDragDropMove(const PointerRayData& drag) {
    finger_ = drag.currentScreenPos;
    brush.Paint(held_, last_, drag.currentGroundPos);
    last_ = drag.currentGroundPos;
}

void EditorInputController::OnPointerRay(const Ray& ray, bool hitTapReceiver) {
    if (hitTapReceiver || !IsPainting()) return;
    const Vec3 ground = ray.At(-ray.origin.y / ray.direction.y);
    brush.BeginStroke();
    brush.Paint(tool_.Key(), ground, ground);
}

void EditorInputController::Tick() {
    const Vec2 pixel = finger_ ? *finger_ : Actions::Get().MousePosition();
    const bool isShown = IsPainting() && (finger_ || Ui::Get().IsPointerOnScene());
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
