#include "script/DefaultScripts.h"

#include <set>

#include "core/scene/MapMode.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/files/Assets.h"
#include "services/maps/MapProjectRecord.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {
namespace {

std::string PathOf(std::string_view name) {
    return fmt::format("scripts/{}.lua", name);
}

/// Asked for every object that comes.
bool HasScript(const std::string& name) {
    static const auto paths = [] {
        const std::vector<std::string> all = Assets::List("scripts", "*.lua");
        return std::set<std::string>(all.begin(), all.end());
    }();
    return paths.contains(PathOf(name));
}

}  // namespace

std::string DefaultScripts::NameForMap(bool isEndless) {
    const auto& map = SceneFlowState::Get().enterArgs.mapProject;
    if (!isEndless && map && HasScript(map->name)) return map->name;
    const bool isDefence = CurrentMapMode() == MapMode::Defence;
    return std::string("Lua_Default_Global_") + (isDefence ? "Defence" : "TD") + (isEndless ? "_Endless" : "");
}

std::string DefaultScripts::NameForObject(const std::string& metaID, bool isEndless) {
    const std::string start = isEndless ? "Lua_Endless_Default_" : "Lua_Default_";
    if (HasScript(start + metaID)) return start + metaID;
    const std::string& tag = ActorConfigTable::Get().BuildTagOf(metaID);
    return HasScript(start + tag) ? start + tag : "";
}

std::optional<std::string> DefaultScripts::Read(std::string_view name) {
    return HasScript(std::string(name)) ? Assets::Read(PathOf(name)) : std::nullopt;
}

}  // namespace fg
