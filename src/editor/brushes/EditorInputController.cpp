/*
 * Turns drags on the ground into brush strokes and lays a coloured rectangle where the brush would
 * paint. A drag start fixes the brush and opens an undo step, each move paints or erases from the
 * last place to the new one, and the end lets the mark follow the mouse again. Tick reads the same
 * state to place, size and colour the mark.
 */
#include "editor/brushes/EditorInputController.h"

#include "engine/render/GroundShape.h"
#include "engine/ui/Ui.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/widget/Widgets.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

constexpr float kMarkHeight = 0.02f;
constexpr Color kAdds{0.45f, 1, 0.5f, 0.3f}, kRemoves{1, 0.35f, 0.25f, 0.3f};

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
}

bool EditorInputController::IsPainting() const {
    return tool_.Mode() == EditorToolMode::Brush && SceneFlowState::Get().notifyFlags.IsAllClear();
}

void EditorInputController::OnDragDropStart(const PointerRayData& drag) {
    // The brush is copied, so a change of tool in mid-drag waits for the next stroke. BeginStroke
    // serves the eraser too, which begins no step itself.
    held_ = tool_.Key();
    last_ = drag.startGroundPos;
    terrainBrush_.BeginStroke();
}

void EditorInputController::OnDragDropMove(const PointerRayData& drag) {
    finger_ = drag.currentScreenPos;
    if (ObjectEraser::IsMeantBy(held_)) {
        eraser_.Erase(held_, last_, drag.currentGroundPos);
    } else {
        terrainBrush_.Paint(held_, last_, drag.currentGroundPos);
    }
    last_ = drag.currentGroundPos;
}

void EditorInputController::Tick() {
    const Vec2 pixel = finger_ ? *finger_ : Actions::Get().MousePosition();
    const bool isShown = IsPainting() && (finger_ || Ui::Get().IsMouseOnScene());
    mark_.SetActive(isShown);
    if (!isShown) return;
    const BrushKey& key = finger_ ? held_ : tool_.Key();
    const GridRect tiles = TerrainBrush::Footprint(key, PointerRayData::ScreenToGround(pixel));
    // With tiles from (3, 0) and 9 a side, the middle is (7.5, 4.5). Its second number is z on the
    // ground, hence the order in SetPosition.
    const Vec2 size(tiles.width, tiles.height), middle = Vec2(tiles.Min()) + size / 2.0f;
    mark_.SetPosition({middle.x, kMarkHeight, middle.y});
    auto& shape = Widget<GroundShape>(mark_, "");
    shape.size = size;
    shape.color = key.op == BrushOp::Add ? kAdds : kRemoves;
    shape.rimColor = shape.color.WithAlpha(0.9f);
}

}  // namespace fg
