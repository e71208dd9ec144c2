#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "world/objects/PlayedScene.h"
#include "world/units/UnitTargetFinder_Cp.h"
#include "world/units/Unit_AI_ShareData.h"

namespace fg {
namespace {

struct WhoIsCalled : PlayedScene {
    WhoIsCalled() {
        map.world.texts["Herald"] =
            "Herald\n    + NetObject\n    + Mono_BornUnitAgent_Basic WaitTime=1 MaxAttractUnitNum=1";
        net.SetReady();
        objects.hosts.BroadcastGameStarted();
        objects.arrivals.Load();
    }

    std::vector<OSOHost*> Goblins() const {
        std::vector<OSOHost*> goblins;
        for (OSOHost* host : objects.hosts.All()) {
            if (host->Container().MetaID() == "Goblin_Skinny") goblins.push_back(host);
        }
        return goblins;
    }
};

TEST_F(WhoIsCalled, IsAnnouncedFirstAndComesOnceAlsoInALoadedGame) {
    OSOHost& king = *Spawn("Boss_KingCalvary", {20, 20}, InfluenceData::kBadGuy);
    const struct {
        float savedAfter;  // seconds
        size_t stillToCome;
    } moments[] = {{0, 2}, {0.5f, 2}, {1.2f, 1}, {1.8f, 1}, {2.2f, 0}};
    for (const auto& [savedAfter, stillToCome] : moments) {
        Unit_AI_Target master;
        master.SetAttackable(king.Target());
        for (float delay : {0.0f, 1.0f}) {
            objects.arrivals.Expect({.unit = {.position = {7, 0, 8},
                                              .metaID = "Goblin_Skinny",
                                              .shili = InfluenceData::kBadGuy,
                                              .ext = {.isHaveData = true, .luaCustomTag = "called"}},
                                     .seconds = delay,
                                     .herald = "Herald",
                                     .master = master});
        }
        map.Pass(savedAfter);
        EXPECT_EQ(Goblins().size(), 2 - stillToCome);
        FarrowgateFacade::NOTIFY().Broadcast(Notices::kSave);
        map.Pass(2.5f);
        ASSERT_EQ(Goblins().size(), 2u) << savedAfter;

        objects.arrivals.Load();
        map.Pass(2.5f);
        ASSERT_EQ(Goblins().size(), 2 + stillToCome) << savedAfter;
        for (const OSOHost* goblin : Goblins()) {
            EXPECT_LT(glm::distance(goblin->Root().Position(), Vec3(7, 0, 8)), 3);
            EXPECT_EQ(goblin->Container().Lua_CustomTag(), "called");
            EXPECT_TRUE(goblin->TryGetComponent<UnitTargetFinder_Cp>());
            EXPECT_EQ(goblin->GetComponent<Unit_AI_ShareData>()->GetTarget(TargetSlot::Tracked).Attackable(),
                      king.Target());
        }
        for (OSOHost* goblin : Goblins()) objects.facade.Remove(*goblin);
    }
}

TEST_F(WhoIsCalled, IsNotAnnouncedByWhateverAMapNames) {
    map.world.texts["Dialog"] = "Dialog\n    + NetObject";
    objects.arrivals.Expect(
        {.unit = {.position = {7, 0, 8}, .metaID = "Goblin_Skinny", .shili = InfluenceData::kBadGuy},
         .herald = "Dialog"});
    map.Pass(0.1f);
    EXPECT_EQ(Goblins().size(), 1u);
    EXPECT_FALSE(objects.root->Find("Dialog"));
}

}  // namespace
}  // namespace fg
