#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/tween/Tween.h"
#include "input/InputWorld.h"
#include "input/LevelMapCamera.h"

namespace fg {
namespace {

struct CameraTest : testing::Test, InputWorld {
    void ExpectFocus(float x, float z) const {
        EXPECT_NEAR(view.FocusPosition().x, x, 0.001f);
        EXPECT_NEAR(view.FocusPosition().z, z, 0.001f);
    }
    void Fly(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.02f) {
            Frame();
            tweens.Update();
        }
    }

    Tweens tweens;
};

TEST_F(CameraTest, BeginsAboveTheMiddleAndStaysWithinItsLimits) {
    ExpectFocus(30.5f, 30.5f);
    EXPECT_EQ(view.GetOrthographicSize(), 13);
    EXPECT_NEAR(cameraNode.Position().y, 30.64f, 0.01f);
    EXPECT_LT(glm::distance(PixelOf({30.5f, 0, 30.5f}), Vec2(960, 540)), 0.1f);

    view.SetFocusPosition({-5, 12, 999});
    EXPECT_EQ(view.FocusPosition(), Vec3(0, 0, 60.5f));
    view.SetOrthographicSize(100);
    EXPECT_EQ(view.GetOrthographicSize(), 18);
    view.SetOrthographicSize(1);
    EXPECT_EQ(view.GetOrthographicSize(), 7);
    view.SetYaw(400);
    EXPECT_EQ(view.GetYaw(), 400);
}

TEST_F(CameraTest, TellsWhatIsInViewAndWhenThatChanges) {
    EXPECT_TRUE(view.IsCubeInView({30, 0, 30}, 2));
    EXPECT_FALSE(view.IsCubeInView({2, 0, 2}, 2));
    EXPECT_TRUE(view.IsCubeInView({2, 0, 2}, 60));

    int version = view.ChangeVersion();
    Frame();
    EXPECT_EQ(view.ChangeVersion(), version);
    view.SetFocusPosition({2, 0, 2});
    EXPECT_NE(view.ChangeVersion(), version);
    EXPECT_TRUE(view.IsCubeInView({2, 0, 2}, 2));
}

TEST_F(CameraTest, TheGroundFollowsWhateverDragsIt) {
    view.SetYaw(90);
    for (Button button : {Button::Left, Button::Middle}) {
        view.SetFocusPosition({30, 0, 30});
        Drag({700, 300}, {800, 500}, button);
        ExpectFocus(30 - 4.815f, 30 + 2.407f);  // backwards, and to its left
    }
    // At the map's edge it gets away from the finger, and meets it again on the way back.
    Vec3 before = view.FocusPosition();
    Point(Phase::Down, {100, 500});
    Point(Phase::Move, {1900, 500});
    Point(Phase::Move, {1900, 1000});
    Point(Phase::Move, {100, 500});
    EXPECT_LT(glm::distance(view.FocusPosition(), before), 0.001f);
    Point(Phase::Up, {100, 500});
}

TEST_F(CameraTest, TheCampaignsViewStaysAboveItsBoard) {
    LevelMapCamera board(input);
    board.SetBounds({{-10, 0, -3}, {30, 1, 3}});
    const Vec3 ground = PointerRayData::ScreenToGround({700, 500});
    Drag({700, 500}, {800, 400});
    EXPECT_LT(glm::distance(PixelOf(ground), Vec2(800, 400)), 0.1f);
    board.SetPosition({-99, 7, 99});
    EXPECT_EQ(board.Position(), Vec3(-10, 0, 3));

    board.FlyTo({99, 0, 0}, 1);
    Fly(1.1f);
    EXPECT_LT(glm::distance(board.Position(), Vec3(30, 0, 0)), 0.01f);
    board.FlyTo({-10, 0, 0}, 1);
    Fly(0.5f);
    Drag({1900, 500}, {100, 500});
    Fly(1);
    EXPECT_GT(board.Position().x, 10) << "the hand is stronger";

    Wheel(-0.01f);
    EXPECT_FLOAT_EQ(board.GetOrthographicSize(), 5.3f);
    Wheel(0.01f);
    EXPECT_FLOAT_EQ(board.GetOrthographicSize(), 4.9f);
}

TEST_F(CameraTest, TheWheelZoomsAndTheRightButtonTurns) {
    view.SetOrthographicSize(13);
    queue.Push(WheelEvent{{300, 900}, 1});
    Frame();
    EXPECT_FLOAT_EQ(view.GetOrthographicSize(), 8.2f);
    ExpectFocus(30.5f, 30.5f);
    Wheel(-0.01f);  // a touchpad
    EXPECT_FLOAT_EQ(view.GetOrthographicSize(), 8.6f);
    Wheel(-9);
    Wheel(-9);
    Wheel(1);  // from the limit, not from beyond it
    EXPECT_FLOAT_EQ(view.GetOrthographicSize(), 13.2f);

    Drag({500, 500}, {590, 700}, Button::Right);
    EXPECT_FLOAT_EQ(view.GetYaw(), 135);
    ExpectFocus(30.5f, 30.5f);
}

TEST_F(CameraTest, TheWheelEndsAFlight) {
    view.FlyTo({10, 0, 10}, 7, 1);
    Wheel(-0.01f);
    EXPECT_FLOAT_EQ(view.GetOrthographicSize(), 13.4f);
    Fly(1.1f);
    EXPECT_FLOAT_EQ(view.GetOrthographicSize(), 13.4f);
    ExpectFocus(30.5f, 30.5f);
}

TEST_F(CameraTest, HeldKeysMoveItSoftly) {
    queue.Push(KeyEvent{"Up", true});
    Wait(1);
    queue.Push(KeyEvent{"Up", false});
    Wait(1);
    Vec3 way = view.FocusPosition() - view.GetMapCenter();
    EXPECT_GT(way.x, 5);  // it looks to the north-east
    EXPECT_NEAR(way.x, way.z, 0.01f);
    int version = view.ChangeVersion();
    Wait(0.1f);
    EXPECT_EQ(view.ChangeVersion(), version);
}

TEST_F(CameraTest, TwoFingersZoomAndTurnAtOnce) {
    Point(Phase::Down, {900, 540}, 1);
    Point(Phase::Down, {1020, 540}, 2);
    for (int step = 1; step <= 30; ++step) {
        float part = static_cast<float>(step);
        Point(Phase::Move, {900 - part * 2, 540 - part * 2}, 1);
        Point(Phase::Move, {1020 + part * 2, 540 + part * 2}, 2);
    }
    EXPECT_LT(view.GetOrthographicSize(), 9);
    EXPECT_GT(view.GetYaw(), 60);
    Point(Phase::Up, {840, 480}, 1);

    // The finger that stays goes on with a drag.
    float size = view.GetOrthographicSize();
    Vec3 focus = view.FocusPosition();
    Point(Phase::Move, {1080, 700}, 2);
    EXPECT_GT(glm::distance(view.FocusPosition(), focus), 1);
    EXPECT_EQ(view.GetOrthographicSize(), size);
}

TEST_F(CameraTest, LeavesTheInterfaceAlone) {
    Show("Panel anchor=fill\n    + Picture\n");
    Frame();
    ASSERT_TRUE(ui.Find({500, 500}));
    int version = view.ChangeVersion();
    for (Button button : {Button::Left, Button::Middle, Button::Right}) Drag({500, 500}, {800, 700}, button);
    Wheel(1);
    Wait(0.2f);
    EXPECT_EQ(view.ChangeVersion(), version);
}

TEST_F(CameraTest, ASceneWithoutACameraIsToldOnce) {
    cameraNode.DestroyNow();
    LogCapture log;
    GameCameraManager blind(IVec2(60), GameCameraManager::kMaxOrthographicSizeWide, input);
    EXPECT_TRUE(log.Has("no Main Camera"));
    blind.SetOrthographicSize(30);
    blind.UpdateTransform();
    EXPECT_FALSE(blind.IsCubeInView({30, 0, 30}, 2));
}

}  // namespace
}  // namespace fg
