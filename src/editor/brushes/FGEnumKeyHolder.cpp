/*
 * Holds the editor's mode and brush, and broadcasts kBrushChanged only when one of them really
 * changes.
 */
#include "editor/brushes/FGEnumKeyHolder.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"

namespace fg {

void FGEnumKeyHolder::SetMode(EditorToolMode mode) {
    if (mode_ == mode) return;
    mode_ = mode;
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kBrushChanged);
}

void FGEnumKeyHolder::Set(BrushKey key) {
    bool isPlacedByHand = key.layer == BrushLayer::OSO || key.layer == BrushLayer::Unit;
    // Swapped before the comparison: asking to add units while floor of the same size is already
    // being added changes nothing and tells nobody. Deleting keeps its layer.
    if (isPlacedByHand && key.op == BrushOp::Add) key.layer = BrushLayer::Floor;
    if (key_ == key) return;
    key_ = key;
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kBrushChanged);
}

}  // namespace fg
