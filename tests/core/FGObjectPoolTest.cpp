#include "core/pool/FGObjectPool.h"

#include <gtest/gtest.h>

#include "core/CoreWorld.h"
#include "core/pool/FG_Recyclable_Mono.h"
#include "core/pool/Mono_FG_AutoRecycleByTime.h"
#include "engine/frame/Delays.h"
#include "engine/model/Models.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/render/SpriteRenderer.h"

namespace fg {
namespace {

class PoolProbe : public FG_Recyclable_Mono {
  public:
    void OnEnable() override { begunAt = GetNode().Position(); }
    void On_RootGo_FirstInitialize() override {
        FG_Recyclable_Mono::On_RootGo_FirstInitialize();
        log += "new ";
    }
    void On_RootGo_RequestFromPool() override {
        FG_Recyclable_Mono::On_RootGo_RequestFromPool();
        log += "out ";
    }
    void OnRecycledToPool() override { log += "back "; }
    void Note() { log += "late "; }
    std::string log;
    Vec3 begunAt{0};
};
REGISTER_COMPONENT(PoolProbe);

struct ObjectPoolTest : testing::Test {
    ObjectPoolTest() {
        world.texts["Arrow"] = "Arrow position=(1, 2, 3)\n    + PoolProbe\n    Tip\n        + PoolProbe\n";
        world.texts["Spark"] = "Spark\n    + Mono_FG_AutoRecycleByTime recycleTime=0.5\n";
    }
    CoreWorld world;
};

TEST_F(ObjectPoolTest, AnObjectComesBackAsNewAndKeepsItsParts) {
    PoolProbe* arrow = FGObjectPool::Request<PoolProbe>("Arrow");
    Node& node = arrow->GetNode();
    auto* tip = node.Find("Tip")->Get<PoolProbe>();
    Ref<Node> known = &node;
    node.SetPosition({9, 9, 9});
    node.SetLocalScale(Vec3(0));
    arrow->SetEnabled(false);
    Delays::Get().Call(0.05f, arrow, &PoolProbe::Note);

    FGObjectPool::Recycle(arrow);
    FGObjectPool::Recycle(arrow);
    EXPECT_FALSE(node.IsActive());
    EXPECT_FALSE(known);
    ASSERT_EQ(FGObjectPool::Request("Arrow"), &node);
    world.Frame();
    EXPECT_EQ(arrow->log, "new out back out ");
    EXPECT_EQ(tip->log, "new out back out ");
    EXPECT_TRUE(node.IsActive() && arrow->IsEnabled());
    EXPECT_EQ(node.Position(), Vec3(1, 2, 3));
    EXPECT_EQ(node.LocalScale(), Vec3(1));
    EXPECT_FALSE(known);  // another use
    EXPECT_NE(FGObjectPool::Request("Arrow"), &node);
}

TEST_F(ObjectPoolTest, WhoWasHiddenHearsOfTheReturnToo) {
    PoolProbe* arrow = FGObjectPool::Request<PoolProbe>("Arrow");
    arrow->GetNode().SetActive(false);
    FGObjectPool::Recycle(arrow);
    EXPECT_EQ(arrow->log, "new out back ");
}

TEST_F(ObjectPoolTest, AnObjectStandsAtItsPlaceWhenItBegins) {
    Node& bow = Node::Make("Bow");
    bow.SetPosition({10, 0, 0});
    for (Vec3 muzzle : {Vec3(10, 1, 0), Vec3(10, 2, 0)}) {
        auto* arrow = FGObjectPool::Request<PoolProbe>("Arrow", {.parent = &bow, .position = muzzle});
        EXPECT_EQ(arrow->begunAt, muzzle);
        EXPECT_EQ(arrow->GetNode().Parent(), &bow);
        FGObjectPool::Recycle(arrow);
    }
}

TEST_F(ObjectPoolTest, GuestsOfAnObjectGoHomeWithIt) {
    Node* carriage = FGObjectPool::Request("Arrow");
    PoolProbe* guest = FGObjectPool::Request<PoolProbe>("Arrow");
    guest->GetNode().SetParent(carriage);
    Ref<Node> stranger = Instantiate("Arrow", carriage);
    FGObjectPool::Recycle(carriage);
    EXPECT_EQ(guest->log, "new out back ");
    EXPECT_NE(guest->GetNode().Parent(), carriage);
    EXPECT_FALSE(stranger);
    EXPECT_EQ(carriage->Children().size(), 1u);
}

TEST_F(ObjectPoolTest, ATimerOfAnEarlierUseDoesNothing) {
    Node* spark = FGObjectPool::Request("Spark");
    world.Frame(0.3f);
    FGObjectPool::Recycle(spark);
    ASSERT_EQ(FGObjectPool::Request("Spark"), spark);
    world.Frame(0.3f);
    EXPECT_TRUE(spark->IsActive());
    world.Frame(0.3f);
    EXPECT_FALSE(spark->IsActive());
}

TEST_F(ObjectPoolTest, AnEffectFadesOutInPlaceBeforeItGoesBack) {
    world.texts["Smoke"] =
        "Smoke position=(1, 0, 0)\n    + Mono_FG_SmoothRecycle_MonoBehaviour waitRecycleTime=0.5\n"
        "    + ParticleEmitter\n    Glow\n        + SpriteRenderer\n";
    auto* smoke = FGObjectPool::Request<FG_Recyclable_Mono>("Smoke");
    Node& node = smoke->GetNode();
    auto* sprite = node.Find("Glow")->Get<SpriteRenderer>();
    Node& chimney = Node::Make("Chimney");
    chimney.SetPosition({5, 0, 0});
    node.SetParent(&chimney, Keep::Local);
    world.Frame();
    smoke->CallToRecycleSelf();
    smoke->CallToRecycleSelf();
    EXPECT_EQ(node.Parent(), nullptr);
    EXPECT_EQ(node.Position().x, 6);
    EXPECT_FALSE(sprite->IsEnabled() || node.Get<ParticleEmitter>()->IsPlaying());
    world.Frame(0.25f);
    EXPECT_TRUE(node.IsActive());
    world.Frame(0.25f);
    EXPECT_FALSE(node.IsActive());
    ASSERT_EQ(FGObjectPool::Request("Smoke"), &node);
    EXPECT_TRUE(sprite->IsEnabled() && node.Get<ParticleEmitter>()->IsPlaying());
    world.Frame(0.25f);
    EXPECT_TRUE(node.IsActive());
}

TEST_F(ObjectPoolTest, AnAnimationCanEndItsObject) {
    Models models{[](const std::string& name) -> std::optional<std::string> {
        return name == "palette" ? "wood #804020"
                                 : "Part Wing\n    Box size=1\nClip Idle length=1\n    Event SelfKill at=0.5\n";
    }};
    world.texts["Bird"] =
        "Bird\n    + Animator\n    + Mono_AnimationSelfKill\n    Model\n        + ModelView model=Bird\n";
    Node* bird = FGObjectPool::Request("Bird");
    for (int i = 0; i < 4; ++i) world.Frame(0.1f);
    EXPECT_TRUE(bird->IsActive());
    for (int i = 0; i < 2; ++i) world.Frame(0.1f);
    EXPECT_FALSE(bird->IsActive());
}

TEST_F(ObjectPoolTest, ObjectsNeverCrossScenes) {
    world.texts["scenes/Next"] = "Next";
    Node* parked = FGObjectPool::Request("Arrow");
    Ref<Node> used = FGObjectPool::Request("Arrow");
    FGObjectPool::Recycle(parked);
    FGObjectPool::BeginNewScene();
    EXPECT_NE(FGObjectPool::Request("Arrow"), parked);
    EXPECT_TRUE(used);
    FGObjectPool::Recycle(used.Get());
    EXPECT_FALSE(used);
    world.scenes.Load("Next");
    world.Frame();
    EXPECT_TRUE(FGObjectPool::Request("Arrow")->IsActive());
}

TEST_F(ObjectPoolTest, NobodyGetsAnObjectThatOthersDestroyed) {
    Node* arrow = FGObjectPool::Request("Arrow");
    FGObjectPool::Recycle(arrow);
    arrow->Destroy();
    world.Frame();
    EXPECT_TRUE(FGObjectPool::Request("Arrow")->IsActive());
}

TEST_F(ObjectPoolTest, AfterAMinuteOfRestObjectsAreDestroyed) {
    std::vector<Ref<Node>> arrows;
    for (int i = 0; i < 3; ++i) arrows.push_back(FGObjectPool::Request("Arrow"));
    auto park = [](Ref<Node>& arrow) {
        Node* node = arrow.Get();
        FGObjectPool::Recycle(node);
        arrow = node;
    };
    auto rest = [&](int seconds) {
        for (int i = 0; i < 4 * seconds; ++i) world.Frame(0.25f);
    };
    park(arrows[0]);
    rest(30);
    park(arrows[1]);
    rest(41);
    EXPECT_FALSE(arrows[0]);
    EXPECT_TRUE(arrows[1]);
    EXPECT_TRUE(arrows[2]);
}

TEST_F(ObjectPoolTest, CopiesOfATemplateInTheSceneGoWithIt) {
    Node& list = Node::Make("List");
    Node& cell = Node::Make("Cell", &list);
    cell.SetActive(false);
    Node* copy = FGObjectPool::RequestByTemplate(cell);
    EXPECT_TRUE(copy->IsActive());
    FGObjectPool::Recycle(copy);
    EXPECT_EQ(FGObjectPool::RequestByTemplate(cell), copy);
    list.DestroyNow();
    Ref<Node> left = copy;
    FGObjectPool::Recycle(copy);
    EXPECT_FALSE(left);
}

TEST_F(ObjectPoolTest, WhatIsMissingIsLogged) {
    LogCapture log;
    EXPECT_FALSE(FGObjectPool::Request("Nothing"));
    EXPECT_TRUE(log.Has("M25Z3Y7: Nothing"));
    EXPECT_FALSE(FGObjectPool::Request<PoolProbe>("Spark"));
    EXPECT_TRUE(log.Has("PoolProbe"));
    Instantiate("Spark");
    world.Frame();
    EXPECT_TRUE(log.Has("Spark is made to be pooled"));
}

}  // namespace
}  // namespace fg
