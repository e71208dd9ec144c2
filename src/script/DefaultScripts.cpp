#include "script/DefaultScripts.h"

#include "core/scene/SceneFlowState.h"
#include "data/meta/MapMode.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/files/Assets.h"
#include "services/maps/MapProjectRecord.h"

namespace fg {
namespace {

std::string PathOf(std::string_view name) {
    return fmt::format("scripts/{}.lua", name);
}

}  // namespace

std::string DefaultScripts::NameForMap(bool isEndless) {
    const auto& map = SceneFlowState::Get().enterArgs.mapProject;
    if (!isEndless && map && Assets::Exists(PathOf(map->name))) return map->name;
    const bool isDefence = CurrentMapMode() == MapMode::Defence;
    return std::string("Lua_Default_Global_") + (isDefence ? "Defence" : "TD") + (isEndless ? "_Endless" : "");
}

std::string DefaultScripts::NameForObject(const std::string& metaID, bool isEndless) {
    const std::string start = isEndless ? "Lua_Endless_Default_" : "Lua_Default_";
    if (Assets::Exists(PathOf(start + metaID))) return start + metaID;
    const std::string* tag = ActorConfigTable::Get().BuildTagOf(metaID);
    return tag && Assets::Exists(PathOf(start + *tag)) ? start + *tag : "";
}

std::optional<std::string> DefaultScripts::Read(std::string_view name) {
    const std::string path = PathOf(name);
    return Assets::Exists(path) ? Assets::Read(path) : std::nullopt;
}

}  // namespace fg
