/*
 * Offers the always-on-top flag as the field "alwaysOnTop" and registers the component with the
 * engine.
 */
#include "input/Mono_GameInput_ScreenTap_Agent.h"

#include "engine/objects/ComponentType.h"

namespace fg {

void Mono_GameInput_ScreenTap_Agent::DescribeFields(Fields& fields) {
    fields.Add("alwaysOnTop", &Mono_GameInput_ScreenTap_Agent::isAlwaysOnTop_);
}
REGISTER_COMPONENT(Mono_GameInput_ScreenTap_Agent);

}  // namespace fg
