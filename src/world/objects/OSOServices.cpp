#include "world/objects/OSOServices.h"

#include "core/pool/FGObjectPool.h"
#include "engine/net/NetObject.h"
#include "engine/net/NetSession.h"
#include "engine/objects/Node.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"
#include "world/tracks/OSO_CP_Track.h"
#include "world/tracks/TrackFiles.h"

namespace fg {

OSOServices::OSOServices(Node& objectRoot, TerrainService& map, OSOPropertyReader& objectProperties,
                         NetSession& session)
    : root(&objectRoot),
      terrain(map),
      properties(objectProperties),
      net(session),
      rails(map.Grid(), &TileInfo::rails),
      channels(map.Grid(), &TileInfo::channels) {
    const auto take = [self = Ref<OSOServices>(this)](const std::string& name, Vec3 position, Vec3 euler) -> Node* {
        Node* copy = OSOFacade::Take(name, self ? self->root.Get() : nullptr, position, euler);
        auto* container = copy ? copy->Get<Mono_OSO_Container_Core>() : nullptr;
        if (container && self) container->BeginAsCopy(*self);
        return copy;
    };
    net.SetPool(take, [](Node& object) { FGObjectPool::Recycle(&object); });
    TerrainChunkManager::leavesBareGround = [](const OSOHost& host) {
        const bool isBuilt = host.Container().Quick_OSO_Type().category == Struct_OSO_Type::Category::Build;
        return isBuilt && !OSO_CP_Track::IsPiece(host.Container().MetaID());
    };
}

bool OSOServices::IsEdited() const {
    return !terrain.Settings().isPlayed;
}

bool OSOServices::IsOwnedBy(const NetConnection& player, std::string_view instanceID) const {
    const OSOHost* host = hosts.FindHostByInstanceID(instanceID);
    const auto* object = host ? host->Root().Get<NetObject>() : nullptr;
    return object && object->OwnerId() == player.Id();
}

Routine<> OSOServices::LoadSaved() {
    if (!net.IsServer()) co_return;
    co_await file.Load();
    TrackFiles::Open(*this);
    batches.Start();
    arrivals.Load();
}

}  // namespace fg
