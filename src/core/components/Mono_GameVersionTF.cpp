/*
 * Writes the channel tag, a space and the game version into the object's text at start; without a
 * text nothing happens.
 */
#include "core/components/Mono_GameVersionTF.h"

#include "engine/objects/ComponentType.h"
#include "engine/os/System.h"
#include "engine/ui/text/Text.h"
#include "services/ChannelManager.h"

namespace fg {

REGISTER_COMPONENT(Mono_GameVersionTF);

void Mono_GameVersionTF::OnStart() {
    if (auto* text = GetNode().Get<Text>()) text->SetText(ChannelManager::Get().ChannelTag() + " " + GameVersion());
}

}  // namespace fg
