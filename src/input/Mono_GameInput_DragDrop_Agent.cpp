/*
 * Offers the drag priority as the field "priority" and registers the component with the engine.
 */
#include "input/Mono_GameInput_DragDrop_Agent.h"

#include "engine/objects/ComponentType.h"

namespace fg {

void Mono_GameInput_DragDrop_Agent::DescribeFields(Fields& fields) {
    fields.Add("priority", &Mono_GameInput_DragDrop_Agent::priority_);
}
REGISTER_COMPONENT(Mono_GameInput_DragDrop_Agent);

}  // namespace fg
