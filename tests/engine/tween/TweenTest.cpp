/*
 * Drives tweens by hand in a small world: Frame moves the clock on and then updates them, so a
 * test decides how much time passes. Callbacks append to one shared story, which shows whether and
 * in which order they ran. The first update of a tween takes its starting values and uses up none
 * of its duration, so the tests give one frame before they count time.
 */
#include "engine/tween/Tween.h"

#include <gtest/gtest.h>

#include "support/World.h"

namespace engine {
namespace {

struct TweenTest : testing::Test {
    World world;
    Tweens tweens;
    Node& node = Node::Make("node");
    std::string story;

    void Frame(float seconds = 0.1f) {
        world.Frame(seconds);
        tweens.Update();
    }
    Callback<> Tell(const char* what) {
        return Callback<>(&node, [this, what] { story += what; });
    }
};

TEST_F(TweenTest, StartsFromWhereTheTargetIsAtItsFirstUpdateAndEndsExactly) {
    Tweens::Move(node, {10, 0, 0}, 1).OnDone(Tell("done"));
    Tweens::MoveAxis(node, 1, 2, 1).Relative();
    node.SetLocalPosition({0, 1, 5});
    Frame();
    EXPECT_EQ(node.LocalPosition(), Vec3(0, 1, 5));
    for (int i = 0; i < 9; ++i) Frame();
    EXPECT_EQ(story, "");
    Frame(0.2f);
    // The second tween writes its axis after the first, so y ends at 1 + 2 = 3 and not at the 0 of
    // the move.
    EXPECT_EQ(node.LocalPosition(), Vec3(10, 3, 0));
    EXPECT_EQ(story, "done");
    EXPECT_EQ(tweens.Count(), 0u);
}

TEST_F(TweenTest, ASequenceRunsItsItemsAtTheirTimesAlsoInOneLongFrame) {
    for (float frame : {0.05f, 10.0f}) {
        story.clear();
        node.SetLocalPosition(Vec3(0));
        Sequence sequence(node);
        sequence.Call(Tell("a")).Append(Tweens::Move(node, {1, 0, 0}, 0.2f).OnDone(Tell("b"))).Wait(0.2f);
        // The join starts together with the wait, not with the move: b comes at 0.2, c at 0.2 +
        // 0.1 = 0.3 and d at 0.4, when the wait is over.
        sequence.Join(Tweens::Scale(node, Vec3(2), 0.1f).OnDone(Tell("c"))).Call(Tell("d")).OnDone(Tell("!"));
        Frame(frame);
        EXPECT_EQ(story, "a");
        world.clock.SetTimeScale(1);
        for (int i = 0; i < 10; ++i) Frame(frame);
        EXPECT_EQ(story, "abcd!") << frame;
        EXPECT_EQ(node.LocalScale(), Vec3(2));
    }
}

TEST_F(TweenTest, KilledOnesAndThoseOfPooledOwnersEndWithoutTheirCallbacks) {
    Tween byHandle = Tweens::Move(node, Vec3(1), 0.1f).OnDone(Tell("handle"));
    Tweens::Scale(node, Vec3(2), 0.1f).OnDone(Tell("target"));
    Sequence(node).Wait(0.1f).Call(Tell("sequence"));
    byHandle.Kill();
    EXPECT_FALSE(byHandle.IsRunning());
    Frame();
    Tweens::Kill(node);
    Node& pooled = Node::Make("pooled");
    Tweens::Move(pooled, Vec3(9), 0.1f);
    // Goes out of use and back, as a node from a pool does; the old move must not pull its next
    // user to 9.
    pooled.EndTreeUse();
    pooled.BeginTreeUse();
    for (int i = 0; i < 5; ++i) Frame();
    EXPECT_EQ(story, "");
    EXPECT_EQ(pooled.LocalPosition(), Vec3(0));
    EXPECT_EQ(tweens.Count(), 0u);
}

TEST_F(TweenTest, CallbacksMayStartAndKillTweensWhileTheyRun) {
    Tween self = Tweens::Move(node, Vec3(1), 1);
    self.OnUpdate(Callback<>(&node, [&] {
        for (int i = 0; i < 100; ++i) Tweens::Scale(node, Vec3(2), 0);
        story += "u";
        self.Kill();
    }));
    Frame();
    Frame();
    Frame();
    EXPECT_EQ(story, "u");
    EXPECT_EQ(node.LocalScale(), Vec3(2));
}

TEST_F(TweenTest, LoopsEndlesslyAndKeepsRealTimeInAPause) {
    world.clock.SetTimeScale(0);
    Tweens::MoveAxis(node, 0, 1, 0.25f).Repeat(Tween::kEndless, true).InRealTime();
    Tweens::MoveAxis(node, 2, 1, 0.25f);
    float highest = 0;
    for (int i = 0; i < 1000; ++i) {
        Frame(0.0625f);
        highest = std::max(highest, node.LocalPosition().x);
    }
    EXPECT_EQ(highest, 1);
    // The first frame only starts the tween, and the other 999 make 62.4375 s. There and back
    // takes 0.5 s, so 0.4375 s into the last round it is three quarters of the way back, at 0.25.
    EXPECT_NEAR(node.LocalPosition().x, 0.25f, 0.01f);
    EXPECT_EQ(node.LocalPosition().z, 0);
}

TEST_F(TweenTest, TurnsWholeRoundsAndKeepsEvenSpeedOnACurve) {
    // Two whole rounds end in the rotation they began with, so a blend between both ends wouldn't
    // turn at all. After 0.375 s it has to be at 0.375 * 720 = 270.
    Tweens::Turn(node, {0, 1, 0}, 720, 1);
    Frame();
    for (int i = 0; i < 3; ++i) Frame(0.125f);
    EXPECT_NEAR(node.Yaw(), 270, 0.01f);
    for (int i = 0; i < 5; ++i) Frame(0.125f);
    EXPECT_NEAR(node.Yaw(), 0, 0.01f);

    Node& runner = Node::Make("runner");
    // From the origin the legs are about 1, 6.4 and 15.8 long; with equal time for each, the steps
    // would differ far more than 1.35 times.
    Tweens::MoveAlong(runner, {{0, 0, 1}, {5, 0, 5}, {20, 0, 0}}, 1);
    Frame();
    Vec3 last = runner.Position();
    float shortest = 1e9f, longest = 0;
    for (int i = 0; i < 20; ++i) {
        Frame(0.05f);
        float step = glm::distance(runner.Position(), last);
        shortest = std::min(shortest, step);
        longest = std::max(longest, step);
        last = runner.Position();
    }
    EXPECT_LT(longest, shortest * 1.35f);
    EXPECT_EQ(last, Vec3(20, 0, 0));
}

}  // namespace
}  // namespace engine
