#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "play/economy/Economy.h"
#include "script/ScriptFunction.h"
#include "script/TaggedObjects.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

OSOServices& ObjectsOfGame() {
    return *GameFacade::Find<OSOServices>();
}

/// Null when it has gone.
OSOHost* FindObject(const ScriptArgs& args) {
    return args.Text(0).empty() ? nullptr : ObjectsOfGame().hosts.FindHostByInstanceID(args.Text(0));
}

bool IsCalledSo(const OSOHost& host, const std::string& text) {
    const Mono_OSO_Container_Core& container = host.Container();
    if (container.MetaID() == text || container.Lua_CustomTag() == text) return true;
    const std::string* tag = ActorConfigTable::Get().BuildTagOf(container.MetaID());
    return tag && *tag == text;
}

LuaValue GetObjectCount(const ScriptArgs& args) {
    const std::string faction = args.Text(0), what = args.Text(1);
    int64_t count = 0;
    if (faction.empty() || what.empty()) return count;
    for (const OSOHost* host : ObjectsOfGame().hosts.All()) {
        if (!host->IsDead() && host->Container().ShiLi_String() == faction && IsCalledSo(*host, what)) ++count;
    }
    return count;
}

LuaValue GetShiLiMaxHomebaseLevel(const ScriptArgs& args) {
    return static_cast<int64_t>(ObjectsOfGame().index.GetMaxHomebaseLevel(args.Text(0)));
}

void SwitchFaction(OSOHost& host, const std::string& faction) {
    const std::string before = host.Container().ShiLi_String();
    host.Container().ServerOnly_SwitchInfluence(faction);
    ObjectsOfGame().onBuildingEffectsChanged(before);
    ObjectsOfGame().onBuildingEffectsChanged(faction);
}

LuaValue ChangeInfluence(const ScriptArgs& args) {
    const std::string tag = args.Text(2);
    if (!IsFaction(args.Text(1))) return {};
    const std::vector<OSOHost*> all = ObjectsOfGame().hosts.All();
    for (OSOHost* host : all) {
        if (host->IsDead() || host->Container().ShiLi_String() != args.Text(0)) continue;
        const bool isMeant = tag.empty() || TaggedObjects::Has(*host, tag);
        if (isMeant) SwitchFaction(*host, args.Text(1));
    }
    return {};
}

LuaValue ChangeSelfInfluence(const ScriptArgs& args) {
    OSOHost* host = FindObject(args);
    const std::string faction = args.Text(1);
    if (IsFaction(faction) && host && host->Container().ShiLi_String() != faction) SwitchFaction(*host, faction);
    return {};
}

LuaValue ShareBB_SetRecord_Bool(const ScriptArgs& args) {
    OSOHost* host = FindObject(args);
    if (host && !args.Text(1).empty())
        host->OwnProperties().GetOrCreate<ShareBB_Bool>(args.Text(1)).SetValue(args.Bool(2));
    return {};
}

LuaValue ShareBB_SetRecord_Economy(const ScriptArgs& args) {
    OSOHost* host = FindObject(args);
    if (!host || args.Text(1).empty()) return {};
    const auto amount = [&](size_t index) { return static_cast<float>(args.Number(index)); };
    host->OwnProperties()
        .GetOrCreate<ShareBB_Resource>(args.Text(1))
        .SetValue({.gold = amount(2),
                   .wood = amount(3),
                   .stone = amount(4),
                   .iron = amount(5),
                   .power = amount(6),
                   .population = amount(7),
                   .life = amount(8),
                   .honor = amount(9)});
    ObjectsOfGame().onBuildingEffectsChanged(host->Container().ShiLi_String());
    return {};
}

const ScriptFunction kObjectFunctions[] = {
    {"GetObjectCount", "FACTION, WHAT",
     "How many things and units of the faction live that are of this kind (all levels of a building, or one) or have "
     "this tag.",
     GetObjectCount},
    {"GetShiLiMaxHomebaseLevel", "FACTION", "The level of its best home base; -1 when it has none.",
     GetShiLiMaxHomebaseLevel},
    {"ChangeInfluence", "FROM, TO, TAG", "Gives what one faction has to another: all of it, or what has the tag.",
     ChangeInfluence},
    {"ChangeSelfInfluence", "OBJECT, FACTION",
     "Gives one thing to another faction. A script of an object finds its own id in Share.Host_InstanceID.",
     ChangeSelfInfluence},
    {"ShareBB_SetRecord_Bool", "OBJECT, PROPERTY, VALUE",
     "Sets a property of one thing, such as Property_IsInvincible.", ShareBB_SetRecord_Bool},
    {"ShareBB_SetRecord_Economy", "OBJECT, PROPERTY, GOLD, WOOD, STONE, IRON, POWER, PEOPLE, LIFE, HONOR",
     "Sets what one thing costs, stores or brings each day, such as Property_Economy_Maintain.",
     ShareBB_SetRecord_Economy},
};

}  // namespace
}  // namespace fg
