#include "world/combat/deaths/DeathSound.h"

#include "engine/objects/Node.h"
#include "engine/sound/Sounds.h"
#include "render/FxSpawner.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"

namespace fg {

void PlayDeathSound(const OSOHost& host, const std::string& otherwise) {
    std::string sound = "Audio_Dead_" + host.Container().MetaID();
    const size_t shortest = std::string_view("Audio_Dead").size();
    while (sound.size() > shortest && !Sounds::Get().Has(sound)) sound.resize(sound.rfind('_'));
    FxSpawner::PlaySoundAt(sound.size() > shortest ? sound : otherwise, host.Root().Position());
}

}  // namespace fg
