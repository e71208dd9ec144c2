/*
 * Draws a single picture into a render target and reads pixels back to see which part of the
 * texture went where. Corners, edges and middle of the texture differ in colour, so one pixel
 * tells the part. The picture stands in the bottom left corner of the target, so the points asked
 * for are also its own coordinates.
 */
#include "engine/ui/Picture.h"

#include <gtest/gtest.h>

#include "engine/graphics/DrawState.h"
#include "engine/graphics/RenderTarget.h"
#include "engine/ui/UiWorld.h"

namespace engine {
namespace {

constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1};

/// 12 x 12 pixels: red corners of 4 pixels, green edges, a blue middle.
std::shared_ptr<Texture> FramedTexture() {
    Image image({12, 12});
    for (int y = 0; y < 12; ++y) {
        for (int x = 0; x < 12; ++x) {
            // Counts the directions in which the pixel lies at the rim: (1, 1) gives 2, (6, 1)
            // gives 1 and (6, 6) gives 0.
            int edges = (x < 4 || x >= 8) + (y < 4 || y >= 8);
            const Color& color = edges == 2 ? kRed : edges == 1 ? kGreen : kBlue;
            uint8_t* pixel = image.At(x, y);
            for (float part : {color.r, color.g, color.b, color.a}) *pixel++ = static_cast<uint8_t>(part * 255);
        }
    }
    // Without smoothing, the colours don't blend where the picture is enlarged.
    return std::make_shared<Texture>(std::move(image), Texture::Settings{.isSmooth = false});
}

struct Shown {
    // Has to stand before picture, whose initializer uses it.
    UiWorld world;
    Picture& picture = *world.Show("Picture anchor=bottom-left size=(200, 100)\n    + Picture\n").Get<Picture>();

    Image Draw() {
        world.Frame();
        EXPECT_TRUE(world.window.StartGraphics());
        RenderTarget target({1920, 1080});
        target.Begin();
        DrawState::Clear({0, 0, 0, 1});
        world.ui.Draw();
        return target.Read();
    }
};

std::string ColorAt(const Image& image, int x, int y) {
    const uint8_t* pixel = image.At(x, y);
    return pixel[0] > 200 ? "red" : pixel[1] > 200 ? "green" : pixel[2] > 200 ? "blue" : "none";
}

TEST(Picture, CornersOfASlicedOneKeepTheirSize) {
    Shown shown;
    auto sprite = std::make_shared<Sprite>(*MakeSprite(FramedTexture()));
    // These 4 stay 4 pixels at 200 x 100. Stretched as a whole, the corner would be about 67 wide
    // and (6, 6) would be red.
    sprite->border.low = sprite->border.high = Vec2(4);
    shown.picture.SetSprite(sprite);
    Image image = shown.Draw();
    for (auto [x, y, color] : std::initializer_list<std::tuple<int, int, const char*>>{
             {2, 2, "red"},
             {197, 97, "red"},
             {2, 97, "red"},
             {100, 2, "green"},
             {2, 50, "green"},
             {6, 6, "blue"},
             {100, 50, "blue"},
             {193, 93, "blue"},
             {197, 50, "green"},
             {201, 50, "none"},
             {100, 101, "none"},
         }) {
        EXPECT_EQ(ColorAt(image, x, y), color) << x << ", " << y;
    }
}

TEST(Picture, AShapeOfItsOwnIsDrawnAndTouchedOnlyInside) {
    Shown shown;
    auto sprite = std::make_shared<Sprite>(*MakeSprite(FramedTexture()));
    // Half of the texture, below the line x + y = 12. The point (80, 45) is (4.8, 5.4) there and
    // inside; (190, 90) is (11.4, 10.8) and outside.
    sprite->points = {{0, 0}, {0, 12}, {12, 0}};
    sprite->triangles = {0, 1, 2};
    shown.picture.SetSprite(sprite);
    Image image = shown.Draw();
    EXPECT_EQ(ColorAt(image, 5, 5), "red");
    EXPECT_EQ(ColorAt(image, 80, 45), "blue");
    EXPECT_EQ(ColorAt(image, 190, 90), "none");
    EXPECT_TRUE(shown.world.ui.Find({5, 5}));
    EXPECT_FALSE(shown.world.ui.Find({190, 90}));
}

}  // namespace
}  // namespace engine
