#include "world/objects/SceneObjectSaveFile.h"

#include "proto_game_core.pb.h"
#include "services/maps/saves/RuntimeSaveLoader.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

Routine<> SceneObjectSaveFile::Load() {
    const OSOInitMode mode = services_.IsEdited()             ? OSOInitMode::EGM_LoadFromSave
                             : RuntimeSaveLoader::IsNewGame() ? OSOInitMode::GamePlay_First_LoadEGM
                                                              : OSOInitMode::GamePlay_LoadFromSave;
    Proto_OSO_SaveData saved;
    SaveCoordinator::Get().ReadState(kFile, saved);
    services_.facade.uniqueIDCounter = saved.genuniqueid();
    LogLimit complaints;
    const auto create = [&](const Proto_OSO_SaveData_EachObject& record) {
        const LogLimit::Use limited(complaints);
        services_.facade.CreateFromSave(record, mode);
    };
    int created = 0;
    for (const Proto_OSO_SaveData_EachObject& record : saved.osolist()) {
        create(record);
        if (++created % kMostInAFrame == 0) co_await NextFrame();
    }
    for (OSOHost* host : std::vector(services_.hosts.All()))
        host->ForEachComponent<OSOComponent>([](OSOComponent& component) { component.OnAllObjectsLoaded(); });
    SaveCoordinator::Get().Keep(kFile, this, &SceneObjectSaveFile::ToMessage);
}

Proto_OSO_SaveData SceneObjectSaveFile::ToMessage() const {
    Proto_OSO_SaveData saved;
    saved.set_genuniqueid(services_.facade.uniqueIDCounter);
    for (const OSOHost* host : services_.hosts.All()) {
        if (host->IsDead() || host->Container().Quick_OSO_Type().unitInfo.IsHero()) continue;
        *saved.add_osolist() = host->CreateSaveRecord();
    }
    return saved;
}

}  // namespace fg
