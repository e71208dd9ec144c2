#include <gtest/gtest.h>

#include "data/meta/objects/Properties.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/terrain/MapPhysicsBlocks.h"
#include "world/units/ActorAnimation.h"
#include "world/units/PhysicMove_Cp.h"
#include "world/units/UnitsWorld.h"

namespace fg {
namespace {

/// A shallow lake in the north, and in the south a glade in a wood from which no way leads out.
struct ThrownUnits : UnitsWorld {
    static constexpr Vec2 kPost{15, 15};

    ThrownUnits() {
        Fill({0, 24}, {29, 27}, BottomLogic::kWater);
        for (int x = 8; x <= 22; ++x) {
            for (int z = 2; z <= 8; ++z) {
                const bool isGlade = x > 10 && x < 20 && z > 3 && z < 7;
                if (!isGlade) game.terrain.Grid().TryGetTile({x, z})->top.logicType = TopLogic::kTree;
            }
        }
        BuildWays();
        StartRoutine(game.root.Get(), MapPhysicsBlocks::Build(game.terrain.Grid(), *game.root));
        auto& bottom = Node::Make("Bottom", game.root.Get()).Add<BoxCollider>();
        bottom.SetCenter({15, -3, 26});
        bottom.SetSize({30, 1, 4});
        Pass(0.2f);
    }

    void Pass(float seconds) {
        constexpr float kFrame = 1 / 30.0f;
        for (float past = 0; past < seconds; past += kFrame) {
            Physics::Get().Step(kFrame);
            UnitsWorld::Pass(kFrame);
        }
    }
    static void Throw(OSOHost& unit, Vec3 velocity) {
        const float weight = unit.Property(Properties::kPhysicWeight).value_or(1);
        unit.GetComponent<PhysicMove_Cp>()->AddInstantForce(velocity * weight, Name(kHumans));
    }
};

TEST_F(ThrownUnits, WalkOnWhereverTheyComeDownOrAreGone) {
    constexpr int kCount = 100;
    game.objects.facade.SpawnOnServer({.position = {20.5f, 0, 18.5f}, .metaID = "House_Lv1", .shili = kHumans});
    std::vector<Ref<OSOHost>> units;
    for (int i = 0; i < kCount; ++i) {
        const Vec2 place(11.5f + static_cast<float>(i % 10) * 0.8f, 12 + static_cast<float>(i / 10) * 0.8f);
        units.push_back(&Send("Goblin_Infentry", place, kGoblins, MindType::Guarding, kPost));
    }
    Pass(0.5f);
    for (int i = 0; i < kCount; ++i) {
        const float angle = static_cast<float>(i) / kCount * 2 * std::numbers::pi_v<float>;
        const float speed = 4 + static_cast<float>(i % 5) * 2.5f;
        Throw(*units[i], Vec3(std::sin(angle), 0.9f, std::cos(angle)) * speed);
        EXPECT_FALSE(units[i]->Target()->IsAttackable_Regular());
    }
    Pass(0.2f);
    EXPECT_EQ(units[0]->Root().Get<ActorAnimation>()->Playing(), ActorTrigger::Move) << "it struggles";
    Pass(40);
    int gone = 0;
    for (const Ref<OSOHost>& unit : units) {
        if (!unit || unit->IsDead()) {
            ++gone;
            continue;
        }
        EXPECT_FALSE(unit->GetComponent<PhysicMove_Cp>()->IsThrown());
        EXPECT_LT(DistanceTo(*unit, kPost), 9) << unit->Root().Position().x << ", " << unit->Root().Position().z;
    }
    EXPECT_GT(gone, 0) << "some fell into the lake or off the map";
    EXPECT_LT(gone, kCount / 2);
}

TEST_F(ThrownUnits, AreBlamedOnWhoThrewThem) {
    OSOHost& goblin = Send("Goblin_Infentry", {15, 22}, kGoblins, MindType::Guarding, kPost);
    Pass(0.2f);
    Ref<OSOHost> thrown = &goblin;
    Throw(goblin, {0, 4, 5});
    Throw(goblin, {0, 4, -15});
    EXPECT_EQ(goblin.Target()->LastAttackerInfluence(), Name(kHumans));
    Pass(5);
    EXPECT_FALSE(thrown) << "in the lake: the second push came too late";
}

TEST_F(ThrownUnits, FallDownAlsoWhenPoisonKillsThemInTheAir) {
    OSOHost& goblin = Send("Goblin_Infentry", kPost, kGoblins, MindType::Guarding, kPost);
    Pass(0.2f);
    Throw(goblin, {0, 6, 0});
    Pass(0.4f);
    ASSERT_GT(goblin.Root().Position().y, 1);
    goblin.GetComponent<OSO_CP_Blood>()->ChangeBlood(-1000, BloodChangeReason::Buff);
    Pass(1);
    EXPECT_FLOAT_EQ(goblin.Root().Position().y, 0);
}

}  // namespace
}  // namespace fg
