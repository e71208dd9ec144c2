#pragma once
#include "editor/brushes/ObjectEraser.h"
#include "editor/brushes/TerrainBrush.h"
#include "input/GameInputService.h"

namespace engine {
class Node;
}

namespace fg {

/// While the brush is in hand, a finger on the map paints; else it moves the view. Shows where the brush would paint.
/// A manager of the world editor.
class EditorInputController final : public Trackable, public IDragDropHandler {
  public:
    /// `root` is that of marks on the ground.
    EditorInputController(const FGEnumKeyHolder& tool, TerrainService& terrain, EditedObjects& objects,
                          EditHistory& history, GameInputService& input, Node& root);

    /// Every frame: the mark follows the finger or the mouse.
    void Tick();

    int DragDropPRI() const override { return 1; }
    bool IsCanResponseDragDrop(const PointerRayData&) const override { return IsPainting(); }
    void OnDragDropStart(const PointerRayData& drag) override;
    void OnDragDropMove(const PointerRayData& drag) override;
    void OnDragDropEnd(const PointerRayData&) override { finger_.reset(); }

  private:
    bool IsPainting() const;

    TerrainBrush terrainBrush_;
    ObjectEraser eraser_;
    const FGEnumKeyHolder& tool_;
    Node& mark_;
    BrushKey held_;               // as it was when the stroke began
    Vec3 last_{0};                // how far it has come
    std::optional<Vec2> finger_;  // that paints
};

}  // namespace fg
