/*
 * Draws one thing at a time onto a black picture with MapMarks and looks at a single pixel to
 * learn whether it got a mark in the given colour. The camera decides where a place in the world
 * falls on the picture, so the test works out that pixel from the camera's size.
 */
#include "world/projects/MapMarks.h"

#include "data/meta/tables/ActorConfigTable.h"
#include "engine/render/Camera.h"
#include "ui/DialogWorld.h"
#include "world/projects/MapPhotograph.h"

namespace fg {
namespace {

TEST(MapMarks, ShowInTheColourOfItsSideWhatIsDefendedAndWhereGoblinsComeFrom) {
    const ActorConfigTable tables;
    const DialogWorld ui;
    auto& camera = Node::Make("Camera").Add<Camera>();
    constexpr IVec2 kMap{60, 60};
    MapPhotograph::LookAtAll(camera, kMap);
    constexpr int kAboveSymbol = 21;  // pixels, still inside the mark
    const Vec3 middle(30, 0, 30), toTheRight = middle + camera.GetNode().Rotation() * Vec3(10, 0, 0);
    // Size counts as half the visible height. With a size of 30 and a picture 600 high, 10 units
    // would be 10 * 300 / 30 = 100 pixels from the middle.
    const IVec2 at =
        MapPhotograph::kPixels / 2 + IVec2(std::lround(10 * MapPhotograph::kPixels.y / 2 / camera.Size()), 0);

    for (const auto& [thing, isMarked] : {std::pair{"Homebase_Defence_Lv2", true},
                                          {"Homebase_TD_Lv1", true},
                                          {"Goblin_Portal", true},
                                          {"House_Lv1", false}}) {
        Image picture(MapPhotograph::kPixels, Color(0, 0, 0, 1));
        MapMarks(picture, camera).Add(thing, toTheRight, Color(0, 1, 0, 1));
        const uint8_t* pixel = picture.At(at.x, at.y + kAboveSymbol);
        EXPECT_EQ(pixel[1] > 200 && pixel[0] == 0, isMarked) << thing;
    }
}

}  // namespace
}  // namespace fg
