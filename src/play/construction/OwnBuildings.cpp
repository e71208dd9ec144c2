#include "play/construction/OwnBuildings.h"

#include "core/scene/GameFacade.h"
#include "data/schema/PlayerVo.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

OSOHost* OwnBuildings::Find(const PlayerVo& who, uint32_t uniqueID) {
    auto* objects = GameFacade::Find<OSOServices>();
    OSOHost* found = objects ? objects->hosts.GetHost(uniqueID) : nullptr;
    if (!found || found->IsDead() || found->Container().ShiLi_String() != who.influenceID) return nullptr;
    return found->Container().Quick_OSO_Type().category == Struct_OSO_Type::Category::Build ? found : nullptr;
}

std::vector<uint32_t> OwnBuildings::AllLike(const OSOHost& building) {
    const Mono_OSO_Container_Core& wanted = building.Container();
    std::vector<std::pair<float, uint32_t>> found;
    for (const OSOHost* other : building.Services().hosts.All()) {
        const Mono_OSO_Container_Core& container = other->Container();
        if (other == &building || other->IsDead() || container.MetaID() != wanted.MetaID() ||
            container.ShiLi_Int() != wanted.ShiLi_Int())
            continue;
        found.emplace_back(glm::distance(other->Root().Position(), building.Root().Position()), container.UniqueID());
    }
    std::sort(found.begin(), found.end());
    std::vector<uint32_t> ids;
    for (const auto& [distance, id] : found) ids.push_back(id);
    return ids;
}

}  // namespace fg
