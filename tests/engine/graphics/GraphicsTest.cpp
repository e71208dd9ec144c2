/*
 * Draws a textured rectangle into an offscreen target and reads the pixels back. The window has to
 * start its graphics before the target, shader and mesh are used, while the texture is made
 * earlier on purpose and must reach the GPU later. It runs once without and once with
 * multisampling.
 */
#include <gtest/gtest.h>

#include "engine/graphics/DrawState.h"
#include "engine/graphics/GpuMesh.h"
#include "engine/graphics/RenderTarget.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Window.h"

namespace engine {
namespace {

struct PictureVertex {
    Vec2 position, uv;
    float color[4];
};

/// A headless window draws with the machine's software GPU.
TEST(Graphics, AHeadlessGameCanDraw) {
    Window window({.title = "test", .size = {64, 32}, .isHeadless = true});
    Image squares({2, 1}, Color{1, 0, 0, 1});
    // Adds blue to the red right pixel, which makes it magenta.
    squares.At(1, 0)[2] = 255;
    // Without smoothing the two pixels stay two plain halves, with no blend between them.
    Texture texture(std::move(squares), {.isSmooth = false});  // before there is any GPU
    // Turns the left pixel green, so the red it had must not show up below.
    texture.SetPart({0, 0}, Image({1, 1}, Color{0, 1, 0, 1}));
    ASSERT_TRUE(window.StartGraphics());

    for (int samples : {0, 4}) {
        RenderTarget target({64, 32}, {.samples = samples});
        target.Begin();
        DrawState::Clear({0, 0, 0, 1});
        Shader shader("Picture");
        ASSERT_TRUE(shader.Use());
        shader.Set("targetSize", Vec2(64, 32));
        shader.Set("picture", texture);
        using Type = GpuMesh::Attribute::Type;
        // The offsets follow PictureVertex; a change to that struct has to be made here too.
        GpuMesh mesh(sizeof(PictureVertex), {{0, Type::Float, 2, offsetof(PictureVertex, position)},
                                             {1, Type::Float, 2, offsetof(PictureVertex, uv)},
                                             {2, Type::Float, 4, offsetof(PictureVertex, color)}});
        // Covers the lower 16 of 32 rows, as y grows upwards. White corners leave the colours of
        // the texture as they are.
        const PictureVertex corners[] = {{{0, 0}, {0, 0}, {1, 1, 1, 1}},
                                         {{64, 0}, {1, 0}, {1, 1, 1, 1}},
                                         {{64, 16}, {1, 1}, {1, 1, 1, 1}},
                                         {{0, 16}, {0, 1}, {1, 1, 1, 1}}};
        const uint32_t triangles[] = {0, 1, 2, 0, 2, 3};
        mesh.SetVertices(corners, 4);
        mesh.SetIndices(triangles, 6);
        DrawState state;
        // Lets only the lower 8 rows through, half of the rectangle.
        state.scissor = Rect{0, 0, 64, 8};
        state.Apply();
        mesh.Draw();

        Image image = target.Read();
        // Channels are bytes here, from 0 to 255, not the 0 to 1 of Color.
        auto pixel = [&](int x, int y) { return Vec3(image.At(x, y)[0], image.At(x, y)[1], image.At(x, y)[2]); };
        EXPECT_EQ(pixel(10, 4), Vec3(0, 255, 0));
        EXPECT_EQ(pixel(50, 4), Vec3(255, 0, 255));
        EXPECT_EQ(pixel(10, 12), Vec3(0)) << "outside the scissor";
        EXPECT_EQ(pixel(10, 20), Vec3(0)) << "above the picture";
    }
}

}  // namespace
}  // namespace engine
