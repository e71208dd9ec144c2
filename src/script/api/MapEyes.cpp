#include "core/scene/GameFacade.h"
#include "data/schema/InfluenceData.h"
#include "script/ScriptFunction.h"
#include "world/fog/FogOfWarManager.h"

namespace fg {
namespace {

LuaValue Add_MapEye(const ScriptArgs& args) {
    auto* fog = GameFacade::Find<FogOfWarManager>();  // only on defence maps
    if (!fog || FactionsCalled(args.Text(1)).empty()) return {};
    fog->AddMapEye(args.Text(0), args.Text(1), {args.Int(2), args.Int(3)}, static_cast<float>(args.Number(4)));
    return {};
}

LuaValue Remove_MapEye(const ScriptArgs& args) {
    if (auto* fog = GameFacade::Find<FogOfWarManager>()) fog->RemoveMapEye(args.Text(0));
    return {};
}

using namespace ScriptValues;
const ScriptFunction kMapEyeFunctions[] = {
    {"Add_MapEye",
     {AnyText("NAME", "eye"), Faction("Default_GoodGuy"), Whole("X", 20), Whole("Z", 31), Number("RANGE", 5)},
     Add_MapEye},
    {"Remove_MapEye", {AnyText("NAME", "eye")}, Remove_MapEye},
};

}  // namespace
}  // namespace fg
