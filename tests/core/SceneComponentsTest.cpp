#include <gtest/gtest.h>

#include "core/FGToolUtil.h"
#include "core/components/FGFixCamera.h"
#include "core/components/FGParallaxTarget.h"
#include "core/components/Mono_AutoSortByZ.h"
#include "core/components/Mono_CompoundTrigger.h"
#include "core/components/Mono_LookAtCamera.h"
#include "engine/physics/Body.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Stage.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UiWorld.h"

namespace fg {
namespace {

TEST(Mono_CompoundTrigger, TellsOfEachVisitorOnce) {
    World world;
    Node& zone = Node::Make("zone");
    for (float x : {0.0f, 1.0f}) {
        auto& part = zone.Add<BoxCollider>();
        part.SetCenter({x, 0, 0});
        part.SetTrigger(true);
    }
    auto& trigger = zone.Add<Mono_CompoundTrigger>();
    std::string told;
    trigger.onEnterCallback.Add(&trigger, [&](Collider&) { told += '+'; });
    trigger.onExitCallback.Add(&trigger, [&](Collider&) { told += '-'; });

    Node& visitor = Node::Make("visitor");
    visitor.Add<SphereCollider>();
    visitor.Add<Body>().SetKinematic(true);
    for (float x : {0.5f, 0.5f, 1.2f, 0.0f}) {  // in both, then in one of them
        visitor.SetPosition({x, 0, 0});
        world.Frame();
        EXPECT_EQ(told, "+") << x;
    }
    visitor.SetPosition({9, 0, 0});
    world.Frame();
    EXPECT_EQ(told, "+");
    world.Frame();
    EXPECT_EQ(told, "+-");
}

TEST(Mono_LookAtCamera, StaysFlatBeforeTheEye) {
    Stage stage;
    Node& parent = Node::Make("parent");
    parent.SetYaw(70);
    Node& sign = Node::Make("sign", &parent);
    sign.Add<Mono_LookAtCamera>();
    stage.camera.GetNode().SetLocalEuler({45, 30, 0});
    stage.world.Frame();
    EXPECT_LT(glm::distance(sign.Forward(), stage.camera.GetNode().Forward()), 1e-5f);
}

TEST(Mono_AutoSortByZ, SortsTheGroupOrElseTheSprite) {
    World world;
    for (bool hasGroup : {false, true}) {
        for (auto [z, order] : {std::pair(0.123f, -12), std::pair(-0.5f, 50)}) {
            Node& node = Node::Make("sprite");
            auto& sprite = node.Add<SpriteRenderer>();
            auto* group = hasGroup ? &node.Add<SortingGroup>() : nullptr;
            node.Add<Mono_AutoSortByZ>();
            node.SetPosition({0, 0, z});
            world.Frame();
            EXPECT_EQ(sprite.SortingOrder(), hasGroup ? 0 : order);
            EXPECT_EQ(group ? group->order : order, order);
        }
    }
}

TEST(FGParallaxTarget, FollowsForAPartOfTheWay) {
    struct Case {
        bool x, y;
        float percent;
        Vec3 place;
    };
    // The layer starts at (1, 2, 3), the camera at the origin.
    const Case cases[] = {{false, false, 0.5f, {1, 2, 3}},
                          {true, false, 0, {10, 2, 3}},
                          {true, true, 0.75f, {2.5f, 5, 3}},
                          {true, true, 1, {0, 0, 3}}};
    for (const Case& c : cases) {
        Stage stage;
        stage.camera.GetNode().SetPosition(Vec3(0));
        Node& layer = Node::Make("layer");
        layer.SetPosition({1, 2, 3});
        auto& target = layer.Add<FGParallaxTarget>();
        target.enableXDirection = c.x;
        target.enableYDirection = c.y;
        target.movePercent = c.percent;
        stage.world.Frame();
        stage.camera.GetNode().SetPosition({10, 20, -5});
        stage.world.Frame();
        EXPECT_EQ(layer.Position(), c.place) << c.percent;
    }
}

/// They are used through templates alone.
struct TemplateComponentsTest : testing::Test {
    UiWorld ui;
};

TEST_F(TemplateComponentsTest, ACameraShowsPixelsOnce) {
    ui.world.texts["eyes"] = R"(
Eyes
    Tall position=(1, 1, -7)
        + Camera size=3
        + FGFixCamera
    Wide position=(1, 1, -7)
        + Camera size=3
        + FGFixCamera fixType=FIX_WIDTH
    Blind
        + FGFixCamera
)";
    LogCapture log;
    Node& eyes = *Instantiate("eyes");
    ui.Frame();
    EXPECT_EQ(eyes.Find("Tall")->Position(), Vec3(960, 540, -7));
    EXPECT_EQ(eyes.Find("Tall")->Get<Camera>()->Size(), 540);
    EXPECT_EQ(eyes.Find("Wide")->Get<Camera>()->Size(), 3);
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_TRUE(log.Has("FGFixCamera should attach to an gameobject with camera"));
    for (Node* eye : eyes.Children()) EXPECT_FALSE(eye->Get<FGFixCamera>()) << eye->Name();
}

TEST_F(TemplateComponentsTest, AnObjectStaysThroughSceneLoads) {
    ui.world.texts["stays"] = "Stays\n    + Mono_DontDestroyOnLoad\n";
    ui.world.texts["scenes/next"] = "next\n";
    Instantiate("stays");
    Node::Make("Goes");
    ui.Frame();
    Scenes::Get().Load("next");
    ui.Frame();
    EXPECT_TRUE(Scenes::Get().Find("Stays"));
    EXPECT_FALSE(Scenes::Get().Find("Goes"));
}

TEST_F(TemplateComponentsTest, AWholeTreeFadesButForItsHiddenParts) {
    Tweens tweens;
    Node& root = ui.Show(R"(
Root
    + Picture color=#102030
    Label
        + Text text="x"
    Hidden active=false
        + Picture
    Spark
        + SpriteRenderer
    Body
        + MeshRenderer
)");
    const auto alphas = [&root] {
        return std::vector{root.Get<Graphic>()->GetColor().a, root.Find("Label")->Get<Graphic>()->GetColor().a,
                           root.Find("Spark")->Get<SpriteRenderer>()->color.a,
                           root.Find("Body")->Get<MeshRenderer>()->GetMaterial()->GetColor().a,
                           root.Find("Hidden")->Get<Graphic>()->GetColor().a};
    };
    FGToolUtil::SetAlphaAll(&root, 0.5f);
    EXPECT_EQ(alphas(), (std::vector{0.5f, 0.5f, 0.5f, 0.5f, 1.0f}));
    EXPECT_FLOAT_EQ(root.Get<Graphic>()->GetColor().b, 0x30 / 255.0f);
    EXPECT_EQ(Material::Default()->GetColor().a, 1) << "others look as before";

    EXPECT_EQ(FGToolUtil::FadeAllGraphics(&root, 1, 0).size(), 4u);
    for (int i = 0; i < 12; ++i) {
        ui.Frame(0.1f);
        tweens.Update();
    }
    EXPECT_EQ(alphas(), (std::vector{0.0f, 0.0f, 0.0f, 0.0f, 1.0f}));
    EXPECT_TRUE(FGToolUtil::FadeAllGraphics(nullptr, 1, 0).empty());
}

}  // namespace
}  // namespace fg
