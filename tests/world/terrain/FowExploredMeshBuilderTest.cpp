/*
 * Draws the fog over a small map and reads it back, both as the raw fog picture and as the player
 * sees it. The builder asks the fixture's callback which tiles are explored, and the fixture
 * counts these questions. The builder's Tick has to come before drawing, and a later change to the
 * explored list counts only after MarkDirty.
 */
#include "world/terrain/FowExploredMeshBuilder.h"

#include <gtest/gtest.h>

#include "engine/objects/Scenes.h"
#include "engine/render/Stage.h"
#include "render/FowTexture.h"

namespace fg {
namespace {

/// A map of 14 x 9 tiles whose fog is drawn. The player looks north over its middle.
struct FoggyMap : Stage {
    static constexpr IVec2 kSize{14, 9};

    std::vector<IVec2> explored;
    int questions = 0;
    Node& root = Node::Make("FOW");
    // The callback reads explored and questions, so both are declared before the builder and
    // outlive it.
    FowExploredMeshBuilder builder{root, kSize, [this](IVec2 tile) {
                                       ++questions;
                                       return std::find(explored.begin(), explored.end(), tile) != explored.end();
                                   }};

    FoggyMap() {
        camera.GetNode().SetPosition({7, 0, -10});
        FowTexture::Start(root, kSize);
    }
    Image DrawFog() {
        builder.Tick();
        EXPECT_TRUE(window.StartGraphics());
        renderer.DrawTargets();
        return Scenes::Get().Find("FOW/FOW Camera")->Get<Camera>()->Target()->Read();
    }
    /// How well each tile is known, from 0 to 4, in rows from south to north.
    std::vector<std::string> Levels() {
        Image fog = DrawFog();
        // The picture covers the map and a border of one tile on each side, 16 x 11 tiles for a
        // map of 14 x 9. Tile -1 therefore starts at pixel 0.
        IVec2 pixels = fog.size / (kSize + 2);
        std::vector<std::string> rows;
        for (int y = -1; y <= kSize.y; ++y) {
            std::string& row = rows.emplace_back();
            for (int x = -1; x <= kSize.x; ++x) {
                int red = fog.At((x + 1) * pixels.x, (y + 1) * pixels.y)[0];
                // Rounds to the nearest quarter: 31 gives 0, 32 gives 1, 128 gives 2 and 255 gives
                // 4.
                row += static_cast<char>('0' + (red + 32) / 64);
            }
        }
        return rows;
    }
};

TEST(FowExploredMeshBuilder, ExploredTilesFadeOutWithinTheMap) {
    FoggyMap map;
    map.explored = {{1, 0}, {9, 4}};
    // An explored tile reads 4, and the level drops by one with each tile of distance, diagonal
    // steps included. The first string is the border south of the map, which stays at 0 although
    // tile (1, 0) lies next to it.
    EXPECT_EQ(map.Levels(), (std::vector<std::string>{"0000000000000000",  //
                                                      "0343210000000000",  //
                                                      "0333210111111100",  //
                                                      "0222210122222100",  //
                                                      "0111110123332100",  //
                                                      "0000000123432100",  //
                                                      "0000000123332100",  //
                                                      "0000000122222100",  //
                                                      "0000000111111100",  //
                                                      "0000000000000000",  //
                                                      "0000000000000000"}));
}

TEST(FowExploredMeshBuilder, AsksAgainOnlyAfterAChange) {
    FoggyMap map;
    map.builder.Tick();
    map.builder.Tick();
    const int tiles = FoggyMap::kSize.x * FoggyMap::kSize.y;
    // The first Tick asks about all 14 * 9 = 126 tiles without any MarkDirty, the second asks
    // nothing.
    EXPECT_EQ(map.questions, tiles);
    map.builder.MarkDirty();
    map.builder.Tick();
    EXPECT_EQ(map.questions, 2 * tiles);
}

TEST(FowExploredMeshBuilder, ThePlayerSeesWhatIsExplored) {
    FoggyMap map;
    const Vec3 west(4.5f, 0, 6.5f), east(9.5f, 0, 6.5f);
    for (Vec3 place : {west, east}) Stage::Show(Stage::Square({1, 1, 1, 1}), place);
    auto brightness = [&](Vec3 place) {
        map.DrawFog();
        // The squares are white, so one colour channel is enough to tell how bright they are.
        return map.ColorAt(map.TakePicture(), place) & 0xff;
    };
    EXPECT_LT(brightness(west), 0x60u);
    map.explored = {{4, 6}};
    map.builder.MarkDirty();
    EXPECT_GT(brightness(west), 0x80u);
    EXPECT_LT(brightness(east), 0x60u);
}

}  // namespace
}  // namespace fg
