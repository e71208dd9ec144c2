#include "services/ScriptTeamStore.h"

#include <gtest/gtest.h>

#include "services/SavesWorld.h"

namespace fg {
namespace {

TEST(ScriptTeamStore, TeamsAreThereAfterLoading) {
    SavesWorld world;
    {
        ScriptTeamStore teams;
        teams.Start();
        teams.AddUnit("raiders", "first", "Goblin_Spear", 4, "script");
        teams.AddUnit("raiders", "first", "Goblin_Bee", 2, "script");
        teams.GetOrCreateTeam("sleepers");
        FarrowgateFacade::NOTIFY().Broadcast(Notices::kSave);
        teams.AddUnit("raiders", "second", "Goblin_Big", 1, "script");
    }
    ScriptTeamStore teams;
    teams.Start();
    const Proto_Lua_Team_EachGroup* group = teams.PickRandomGroup("raiders");
    ASSERT_TRUE(group);
    EXPECT_EQ(group->groupid(), "first");
    EXPECT_EQ(group->unitlist_size(), 2);
    EXPECT_FALSE(teams.PickRandomGroup("sleepers"));
    EXPECT_FALSE(teams.PickRandomGroup("strangers"));
}

}  // namespace
}  // namespace fg
