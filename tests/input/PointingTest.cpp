#include <gtest/gtest.h>

#include "engine/model/ModelView.h"
#include "engine/model/Models.h"
#include "engine/physics/Collider.h"
#include "input/InputWorld.h"
#include "input/Mono_GameInput_DragDrop_Agent.h"
#include "input/Mono_GameInput_ScreenTap_Agent.h"

namespace fg {
namespace {

/// Things on the ground that tell what happens to them.
struct PointingTest : testing::Test, InputWorld {
    std::string story;
    Trackable listener;

    Node& Place(const std::string& name, Vec3 position) {
        Node& node = Node::Make(name);
        node.SetPosition(position);
        node.Add<BoxCollider>();
        return node;
    }
    Node& PlaceTappable(const std::string& name, Vec3 position) {
        Node& node = Place(name, position);
        node.Add<Mono_GameInput_ScreenTap_Agent>().onReceiveTapEvent.Add(&listener, [this, name] { story += name; });
        return node;
    }
    std::string Told() { return std::exchange(story, {}); }

    const Vec3 spot{30.5f, 0, 30.5f};
    /// Nearer to the eye, and under the same pixel.
    const Vec3 before = spot - cameraNode.Forward() * 5.0f;
    const Vec2 pixel{960, 540};
};

/// Wants drags with some priority.
struct Taker final : Trackable, IDragDropHandler {
    Taker(std::string& story_, const char* name_, int priority_) : story(story_), name(name_), priority(priority_) {}
    int DragDropPRI() const override { return priority; }
    bool IsCanResponseDragDrop(const PointerRayData&) const override { return isWilling; }
    void OnDragDropStart(const PointerRayData&) override { story += fmt::format("{}+", name); }
    void OnDragDropMove(const PointerRayData&) override {}
    void OnDragDropEnd(const PointerRayData&) override { story += fmt::format("{}-", name); }
    std::string& story;
    const char* name;
    int priority;
    bool isWilling = true;
};

struct Commander final : Trackable, ITapCommander {
    explicit Commander(std::string& story_) : story(story_) {}
    bool IsAiming() const override { return isAiming; }
    bool HasEnemyAt(const Ray&, float distance) const override { return enemyAt < distance; }
    void OnTapRay(const Ray&) override { story += "hero"; }
    std::string& story;
    bool isAiming = false;
    float enemyAt = Physics::kUnlimited;
};

TEST_F(PointingTest, ADragGoesToTheHighestPriorityThenToTheNearest) {
    for (const auto& [name, place] : {std::pair("far", spot), std::pair("near", before)}) {
        auto& agent = Place(name, place).Add<Mono_GameInput_DragDrop_Agent>();
        agent.onDragDropStartAction.Add(&listener, [this, name = name](const PointerRayData&) { story += name; });
    }
    Vec3 focus = view.FocusPosition();
    Drag(pixel, pixel + Vec2(200, 0));
    EXPECT_EQ(Told(), "near");
    EXPECT_EQ(view.FocusPosition(), focus);

    Taker low(story, "low", 1), equal(story, "equal", 10), high(story, "high", 11);
    input.dragDrop.AddHandler(low);
    Drag(pixel, pixel + Vec2(200, 0));
    EXPECT_EQ(Told(), "near");
    input.dragDrop.AddHandler(high);
    input.dragDrop.AddHandler(equal);
    Drag(pixel, pixel + Vec2(200, 0));
    EXPECT_EQ(Told(), "high+high-");
    high.isWilling = false;
    Drag(pixel, pixel + Vec2(200, 0));
    EXPECT_EQ(Told(), "equal+equal-");
}

TEST_F(PointingTest, ADraggedObjectHearsWhereTheFingerIsOnTheGround) {
    PointerRayData last;
    auto& agent = Place("Box", spot).Add<Mono_GameInput_DragDrop_Agent>();
    agent.onDragDropMoveAction.Add(&listener, [&](const PointerRayData& drag) { last = drag; });
    Vec2 goal = PixelOf({33.5f, 0, 28.5f});
    // The first movement of a fast hand leads far away from the object; it was pressed all the same.
    Point(Phase::Down, pixel);
    Point(Phase::Move, goal);
    EXPECT_LT(glm::distance(last.startGroundPos, spot), 0.01f);
    EXPECT_LT(glm::distance(last.currentGroundPos, Vec3(33.5f, 0, 28.5f)), 0.01f);

    // When it goes, the finger takes nothing else.
    agent.GetNode().Destroy();
    Vec3 focus = view.FocusPosition();
    Point(Phase::Move, goal + Vec2(100, 0));
    Point(Phase::Up, goal + Vec2(100, 0));
    EXPECT_EQ(view.FocusPosition(), focus);
}

TEST_F(PointingTest, ASecondFingerEndsADrag) {
    Taker taker(story, "", 1);
    input.dragDrop.AddHandler(taker);
    Point(Phase::Down, {500, 500}, 1);
    Point(Phase::Move, {600, 500}, 1);
    Point(Phase::Down, {800, 500}, 2);
    EXPECT_EQ(Told(), "+-");
}

TEST_F(PointingTest, TheFingerThatLiftsLastAfterZoomingTakesNothing) {
    Place("Box", spot)
        .Add<Mono_GameInput_DragDrop_Agent>()
        .onDragDropStartAction.Add(&listener, [this](const PointerRayData&) { story += "taken"; });
    Point(Phase::Down, pixel, 1);
    Point(Phase::Down, pixel + Vec2(300, 0), 2);
    Point(Phase::Up, pixel + Vec2(300, 0), 2);
    Point(Phase::Move, pixel + Vec2(20, 0), 1);
    Point(Phase::Up, pixel + Vec2(20, 0), 1);
    EXPECT_EQ(Told(), "");
    Drag(pixel, pixel + Vec2(20, 0));
    EXPECT_EQ(Told(), "taken");
}

TEST_F(PointingTest, ATapReachesTheNearestOrWhatIsOnTop) {
    PlaceTappable("far", spot);
    Node& near = PlaceTappable("near", before);
    TapAt(pixel);
    EXPECT_EQ(Told(), "near");
    EXPECT_EQ(input.tapPicker.LastTile(), IVec2(30, 30));
    near.Get<Mono_GameInput_ScreenTap_Agent>()->SetEnabled(false);
    TapAt(pixel);
    EXPECT_EQ(Told(), "far");

    near.Get<Mono_GameInput_ScreenTap_Agent>()->SetEnabled(true);
    world.texts["Sign"] = "Sign\n    + Mono_GameInput_ScreenTap_Agent alwaysOnTop=true\n    + BoxCollider\n";
    Node* sign = Instantiate("Sign");
    sign->SetPosition(spot + cameraNode.Forward() * 3.0f);
    sign->Get<Mono_GameInput_ScreenTap_Agent>()->onReceiveTapEvent.Add(&listener, [this] { story += "sign"; });
    TapAt(pixel);
    EXPECT_EQ(Told(), "sign");
}

TEST_F(PointingTest, ATapGoesPastTheEmptyCornersOfWhatStandsBefore) {
    Models models([](const std::string& name) { return name == "palette" ? "" : "Box size=" + name + "\n"; });
    PlaceTappable("far", spot).Add<ModelView>().SetModel("2");
    Node& near = PlaceTappable("near", before + Vec3(cameraNode.WorldMatrix()[0]) * 0.3f);
    near.Add<ModelView>().SetModel("0.1");
    TapAt(pixel);
    EXPECT_EQ(Told(), "far");
    near.Get<ModelView>()->SetModel("1");
    TapAt(pixel);
    EXPECT_EQ(Told(), "near");

    Commander commander(story);
    input.tapPicker.SetCommander(commander);
    const float distance = glm::distance(cameraNode.Position(), before);
    commander.enemyAt = distance + 1;
    TapAt(pixel);
    EXPECT_EQ(Told(), "near") << "it hides the enemy";
    commander.enemyAt = distance - 1;
    TapAt(pixel);
    EXPECT_EQ(Told(), "hero");
}

TEST_F(PointingTest, WhatNoObjectTakesGoesToTheToolThenToTheCommander) {
    struct Tool : Trackable, IPointerRayReceiver {
        explicit Tool(PointingTest& test_) : test(test_) {}
        void OnPointerRay(const Ray&, bool hitTapReceiver) override {
            test.story += hitTapReceiver ? "tool(hit)" : "tool";
            if (closes) test.input.tapPicker.SetReceiver(nullptr);
        }
        PointingTest& test;
        bool closes = false;
    } tool(*this);
    Commander commander(story);

    PlaceTappable("box ", spot);
    const Vec2 ground{500, 500};
    input.tapPicker.SetCommander(commander);
    TapAt(ground);
    TapAt(pixel);
    EXPECT_EQ(Told(), "herobox ");
    commander.enemyAt = 100;
    TapAt(pixel);
    EXPECT_EQ(Told(), "hero") << "who attacks the box is meant, not the box";
    input.tapPicker.SetReceiver(&tool);
    TapAt(ground);
    TapAt(pixel);
    EXPECT_EQ(Told(), "toolbox tool(hit)");
    tool.closes = true;
    TapAt(ground);
    EXPECT_EQ(Told(), "toolhero");
    commander.isAiming = true;
    TapAt(pixel);
    EXPECT_EQ(Told(), "hero");
}

}  // namespace
}  // namespace fg
