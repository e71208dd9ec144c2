/*
 * Checks how a camera turns pixels into rays, places into pixels, and boxes into seen or unseen.
 * Each test builds its own Stage, whose view is 8 x 4 tiles on 80 x 40 pixels, so one tile is 10
 * pixels. The expected numbers follow from that scale and from the camera's place at z = -10.
 */
#include "engine/render/Camera.h"

#include <gtest/gtest.h>

#include "engine/render/Stage.h"

namespace engine {
namespace {

void ExpectNear(Vec3 a, Vec3 b) {
    EXPECT_LT(glm::distance(a, b), 0.001f) << a.x << " " << a.y << " " << a.z;
}

TEST(Camera, RaysAndScreenPointsAgree) {
    Stage stage;
    for (bool isOrthographic : {true, false}) {
        stage.camera.SetOrthographic(isOrthographic);
        stage.camera.GetNode().SetLocalEuler({50, 45, 0});
        stage.camera.GetNode().SetPosition({3, 20, -7});
        for (Vec2 pixel : {Vec2(0, 0), Vec2(80, 40), Vec2(13, 31)}) {
            Vec3 point = stage.camera.RayThrough(pixel).At(17);
            Vec3 back = stage.camera.ToScreen(point);
            EXPECT_LT(glm::distance(Vec2(back), pixel), 0.01f);
            EXPECT_GT(back.z, 0);
        }
    }
}

TEST(Camera, OrthographicSizeIsHalfTheHeight) {
    Stage stage;
    ExpectNear(stage.camera.ToScreen({0, 2, 0}), {40, 40, 10});
    // Across: 40 - 4 * 10 = 0 pixels. The third number is the distance in front of the camera: 5 -
    // (-10) = 15.
    ExpectNear(stage.camera.ToScreen({-4, 0, 5}), {0, 20, 15});
    stage.window.SetSize({40, 40});
    ExpectNear(stage.camera.ToScreen({2, 0, 0}), {40, 20, 10});
}

TEST(Camera, BoxesThatTouchTheBorderAreInView) {
    Stage stage;
    struct Case {
        Vec3 center;
        bool isSeen;
    };
    // The right border is at x = 4: the box around 4.4 begins at 3.9 and is seen, the one around
    // 4.6 begins at 4.1 and is not. The last two lie behind the camera and 200.5 tiles in front of
    // it.
    for (const Case& box : {Case{{0, 0, 0}, true},
                            {{4.4f, 0, 0}, true},
                            {{4.6f, 0, 0}, false},
                            {{0, -2.4f, 0}, true},
                            {{0, 2.6f, 0}, false},
                            {{0, 0, -10.5f}, false},
                            {{0, 0, 191}, false}}) {
        EXPECT_EQ(stage.camera.IsBoxInView({box.center - 0.5f, box.center + 0.5f}), box.isSeen) << box.center.x;
    }
}

}  // namespace
}  // namespace engine
