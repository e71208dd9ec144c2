/*
 * Asks Scenes once, at its start, to keep the object through later loads.
 */
#include "core/components/Mono_DontDestroyOnLoad.h"

#include "engine/objects/ComponentType.h"
#include "engine/objects/Scenes.h"

namespace fg {

REGISTER_COMPONENT(Mono_DontDestroyOnLoad);

void Mono_DontDestroyOnLoad::OnStart() {
    Scenes::Get().KeepThroughLoads(GetNode());
}

}  // namespace fg
