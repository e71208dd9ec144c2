#include "net/NetSpawnRegistry.h"

#include "core/pool/FGObjectPool.h"
#include "data/meta/objects/NetSpawnTemplates.h"
#include "engine/net/Net.h"

namespace fg {

void RegisterSpawnTemplates() {
    Net::Get().SetTemplates(NetSpawnTemplates());
    Net::Get().SetPool([](const std::string& name, Vec3 position,
                          Vec3 euler) { return FGObjectPool::Request(name, {.position = position, .euler = euler}); },
                       [](Node& object) { FGObjectPool::Recycle(&object); });
}

}  // namespace fg
