#include <cmath>

#include "core/scene/GameFacade.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "play/rules/WinLoseSystem.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "script/ScriptFunction.h"

namespace fg {
namespace {

LuaValue GetNowTime(const ScriptArgs&) {
    return static_cast<int64_t>(std::nearbyint(Mono_GamePlay_GlobalData::Current()->GameTimeForDisplay()));
}

LuaValue GetRandomBossID(const ScriptArgs&) {
    return ActorConfigTable::Get().Derived().groundBosses.GetRandomBossID();
}

LuaValue SetInfluenceWinLose(const ScriptArgs& args) {
    GameFacade::Find<WinLoseSystem>()->ForceShiLiResult(args.Text(0), args.Bool(1));
    return {};
}

LuaValue WinLose_Enable(const ScriptArgs& args) {
    GameFacade::Find<WinLoseSystem>()->SetGoalEnabled(args.Int(0), true);
    return {};
}

LuaValue WinLose_Disable(const ScriptArgs& args) {
    GameFacade::Find<WinLoseSystem>()->SetGoalEnabled(args.Int(0), false);
    return {};
}

const ScriptFunction kRuleFunctions[] = {
    {"GetNowTime", "", "The time of the game as the players see it, in whole seconds.", GetNowTime},
    {"GetRandomBossID", "", "One of the bosses that keep to the ground, for SendUnit.", GetRandomBossID},
    {"SetInfluenceWinLose", "FACTION, HAS_WON", "Ends the game for the players of that faction.", SetInfluenceWinLose},
    {"WinLose_Enable", "GOAL",
     "From now on this ends the game: 1 the last home base falls, 2 a boss reaches it, 3 no lives are left, 4 a boss "
     "is "
     "killed.",
     WinLose_Enable},
    {"WinLose_Disable", "GOAL", "From now on this doesn't end the game, see WinLose_Enable.", WinLose_Disable},
};

}  // namespace
}  // namespace fg
