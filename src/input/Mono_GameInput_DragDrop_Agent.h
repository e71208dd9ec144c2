/*
 * Turns the three drag callbacks of IDragDropHandler into events of the same kind, so that
 * listeners needn't be handlers themselves.
 */
#pragma once
#include "engine/objects/Callback.h"
#include "engine/objects/Component.h"
#include "input/DragDropDispatcher.h"

namespace engine {
class Fields;
}

namespace fg {

/// Lets the player drag the collider of its node.
class Mono_GameInput_DragDrop_Agent final : public Component, public IDragDropHandler {
  public:
    static void DescribeFields(Fields& fields);  ///< priority

    Event<const PointerRayData&> onDragDropStartAction;
    Event<const PointerRayData&> onDragDropMoveAction;
    Event<const PointerRayData&> onDragDropEndAction;

    int DragDropPRI() const override { return priority_; }
    // Depends on the component alone; where the pointer is plays no part.
    bool IsCanResponseDragDrop(const PointerRayData&) const override { return IsRunning(); }
    void OnDragDropStart(const PointerRayData& drag) override { onDragDropStartAction(drag); }
    void OnDragDropMove(const PointerRayData& drag) override { onDragDropMoveAction(drag); }
    void OnDragDropEnd(const PointerRayData& drag) override { onDragDropEndAction(drag); }

  private:
    // Kept unless the field "priority" sets another; LevelMapCamera, by comparison, answers -1.
    int priority_ = 10;
};

}  // namespace fg
