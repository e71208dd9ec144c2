/*
 * Makes each placement one undo step, begun before EditedObjects adds its actions.
 */
#include "editor/objects/EditorBuildOrders.h"

#include "editor/brushes/EditHistory.h"
#include "editor/objects/EditedObjects.h"

namespace fg {

void EditorBuildOrders::Place(const BuildPlan& plan) {
    history_.Begin();
    objects_.Place(plan);
}

}  // namespace fg
