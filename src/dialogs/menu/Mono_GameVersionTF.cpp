/*
 * Writes the game's version into the text on its own node at start, with the channel's tag and a
 * space in front when the adapter reports IsAuxReady().
 */
#include "dialogs/menu/Mono_GameVersionTF.h"

#include "engine/objects/ComponentType.h"
#include "engine/os/System.h"
#include "engine/ui/text/Text.h"
#include "services/ChannelManager.h"

namespace fg {

REGISTER_COMPONENT(Mono_GameVersionTF);

void Mono_GameVersionTF::OnStart() {
    const ChannelManager& channel = ChannelManager::Get();
    const std::string store = channel.Adapter().IsAuxReady() ? channel.ChannelTag() + " " : "";
    if (auto* text = GetNode().Get<Text>()) text->SetText(store + GameVersion());
}

}  // namespace fg
