/*
 * Fires bullets in a played scene and checks how they fly and turn, where their effects show and
 * whom they throw. A test starts a bullet from the pool with Shoot, lets time pass with map.Pass,
 * and then reads the node that Shoot returned or the things standing in the scene. Effects land
 * under a stage that the fixture hands to the spawner for as long as a test lives. The last test
 * fires nothing and compares the hero tables with the hero models instead.
 */
#include "core/pool/FGObjectPool.h"
#include "data/meta/records/HeroMeta.h"
#include "engine/model/ModelReader.h"
#include "render/FxSpawner.h"
#include "world/heroes/skills/HeroSkill.h"
#include "world/objects/PlayedScene.h"
#include "world/projectiles/Bullet.h"
#include "world/units/PhysicMove_Cp.h"

namespace fg {
namespace {

/// Bare land on which effects are shown.
struct Shots : PlayedScene {
    Node& stage = Node::Make("Stage");

    // The spawner's stage is a static pointer, so it outlives the fixture. The destructor clears
    // it, or it would go on pointing at a node of this scene.
    Shots() { FxSpawner::stage = &stage; }
    ~Shots() override { FxSpawner::stage = nullptr; }

    static Node& Shoot(const char* shot, BulletInfo info) {
        auto* bullet = FGObjectPool::Request<Bullet>(std::string("projectiles/") + shot);
        bullet->Shoot(info);
        return bullet->GetNode();
    }
};

TEST_F(Shots, ComeDownNoseFirst) {
    constexpr Vec3 kStart{10, 0, 10}, kEnd{16, 0, 10};
    for (const char* name : {"Shell", "Bullet_HeroSkill_DeathWither"}) {
        const Node& shot = Shoot(name, {.start = kStart, .end = kEnd});
        Vec3 before = kStart, way{0}, nose{0};
        // The loop ends only when the position equals kEnd exactly, so a bullet must finish on its
        // target and not merely near it. Both directions are taken before time passes, so
        // afterwards they hold the last step in the air.
        while (shot.Position() != kEnd) {
            // In the first round the shot may still be at kStart. The tiny x keeps the vector from
            // being zero, which can't be normalized.
            way = glm::normalize(shot.Position() - before + Vec3(0.0001f, 0, 0));
            nose = shot.Forward();
            before = shot.Position();
            map.Pass(0.02f, 0.02f);
        }
        EXPECT_LT(nose.y, -0.2f) << name;
        // A dot product of 0.97 allows about 14 degrees between the nose and the way flown.
        EXPECT_GT(glm::dot(nose, way), 0.97f) << name;
    }
}

TEST_F(Shots, TumbleUntilTheyLie) {
    const Node& grenade = Shoot("Bullet_DizzyGrenade", {.start = {10, 1, 10}, .end = {16, 0, 10}, .duration = 1});
    // The height of the turned up vector: 1 when the shot stands upright, -1 when it is upside
    // down.
    const auto up = [](const Node& shot) { return (shot.Rotation() * Vec3(0, 1, 0)).y; };
    float lowest = 1;
    // 50 steps of 0.02 make up the whole duration of 1, so the grenade has landed when the loop
    // ends.
    for (int i = 0; i < 50; ++i) {
        map.Pass(0.02f, 0.02f);
        lowest = std::min(lowest, up(grenade));
    }
    EXPECT_LT(lowest, -0.9f);
    EXPECT_GT(up(grenade), 0.9f) << "after whole turns";
    const Vec3 feet{20, 0, 10};
    const Node& dropped =
        Shoot("Bullet_DizzyGrenade", {.start = feet + Vec3(0.3f, 0.8f, 0), .end = feet, .duration = 1});
    // Only a tenth of the duration passes, so so short a drop has to end early, and upright too.
    map.Pass(0.1f);
    EXPECT_EQ(dropped.Position(), feet);
    EXPECT_GT(up(dropped), 0.9f);
}

TEST_F(Shots, AreSeenToStrikeABuildingFromOutside) {
    const OSOHost* house = Spawn("House_Lv1", {16, 10});
    map.Pass(0.2f);
    const Vec3 middle = house->Target()->HitPos();
    Shoot("Boulder", {.start = {8, 1, middle.z}, .end = middle, .aimTargetUniqueID = house->Container().UniqueID()});
    map.Pass(2);
    for (const char* effect : {"Dust", "Stones"}) {
        const Node* shown = stage.Find(effect);
        ASSERT_TRUE(shown) << effect;
        // The boulder comes from x = 8 and is aimed at the middle of the house, yet the effects
        // must appear at the lowest x of its collider, the wall that faces the shooter.
        EXPECT_NEAR(shown->Position().x, house->Target()->GetCollider()->WorldBounds().min.x, 0.1f) << effect;
    }
}

TEST_F(Shots, ThrowAllWhoStandAroundAHeroWhoCharges) {
    std::vector<OSOHost*> around;
    // Three goblins stand right beside the starting tile (10, 10) and one further along the way.
    // The one at (12, 13) stands three rows off that line and must stay put.
    for (const IVec2 tile : {IVec2(9, 10), IVec2(10, 9), IVec2(10, 11), IVec2(13, 10)})
        around.push_back(Spawn("Goblin_Infentry", tile, InfluenceData::kBadGuy));
    const OSOHost* aside = Spawn("Goblin_Infentry", {12, 13}, InfluenceData::kBadGuy);
    map.Pass(0.2f);
    Shoot("Bullet_HeroSkill_Sprint", {.start = {10.5f, 0, 10.5f}, .end = {16, 0, 10.5f}, .hit = {.ext = {10}}});
    map.Pass(0.3f, 0.02f);
    for (const OSOHost* goblin : around)
        EXPECT_TRUE(goblin->GetComponent<PhysicMove_Cp>()->IsThrown()) << goblin->Root().Position().x;
    EXPECT_FALSE(aside->GetComponent<PhysicMove_Cp>()->IsThrown());
}

TEST_F(Shots, LeaveTheHandsOfHeroesWhoThrow) {
    const AssetNames texts("models", "*.txt");
    ModelReader reader([&](const std::string& name) {
        const std::string* path = texts.Find(name);
        return path ? std::optional(Assets::Read(*path)) : std::nullopt;
    });
    int throwers = 0;
    for (const HeroMeta& hero : map.tables.Tables().heroes) {
        for (const HeroSkillLevelMeta& level : map.tables.Tables().heroSkillLevels) {
            const bool isHis =
                level.skillName == hero.skill1 || level.skillName == hero.skill2 || level.skillName == hero.skill3;
            if (!isHis || !Kinds<HeroSkill>::Make(level.skillName)->Show(level, {}).isThrown) continue;
            ++throwers;
            EXPECT_GE(reader.Read(ModelOfMeta(hero.metaID)).FindPart(HeroSkillUse::kHand), 0) << hero.metaID;
        }
    }
    // Without a single thrower the loops above would check nothing and still pass.
    EXPECT_GT(throwers, 0);
}

}  // namespace
}  // namespace fg
