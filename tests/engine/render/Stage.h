/*
 * Gives the render tests a small scene without a visible window and the means to look at it. A
 * test makes a Stage, adds things with Show, calls TakePicture and reads the result with ColorAt.
 * Graphics start with the first picture, so tests that just calculate don't need them.
 */
#pragma once
#include "engine/graphics/Window.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Renderer.h"
#include "support/World.h"

namespace engine {

/// A scene with a camera that looks north along the ground: 8 x 4 tiles on 80 x 40 pixels, tile (0, 0) in the middle.
struct Stage {
    Window window{{.title = "test", .size = {80, 40}, .isHeadless = true}};
    Renderer renderer;
    World world;
    // Declared last, so that window, renderer and world stand before the camera's node is made. On
    // the way out the world goes before the renderer and the window.
    Camera& camera = MakeCamera();

    static Camera& MakeCamera() {
        Node& node = Node::Make("Main Camera");
        node.SetPosition({0, 0, -10});
        Camera& made = node.Add<Camera>();
        made.SetSize(2);
        made.SetBackground({0, 0, 0, 1});
        return made;
    }

    /// A square of one tile that faces the camera.
    static std::shared_ptr<Mesh> Square(const Color& color, float team = 0) {
        MeshData data;
        for (Vec2 corner : {Vec2(-0.5f, -0.5f), Vec2(-0.5f, 0.5f), Vec2(0.5f, 0.5f), Vec2(0.5f, -0.5f)}) {
            Vertex vertex;
            vertex.position = Vec3(corner, 0);
            vertex.normal = {0, 0, -1};
            vertex.color = color;
            vertex.team = team;
            data.vertices.push_back(vertex);
        }
        // Both triangles run clockwise as the camera sees them, which matches the normal towards
        // it.
        data.indices = {0, 1, 2, 0, 2, 3};
        return std::make_shared<Mesh>(std::move(data));
    }

    static MeshRenderer& Show(std::shared_ptr<Mesh> mesh, Vec3 position) {
        // One material serves all things in all tests, which lets equal meshes share a draw call.
        // To change the look of one thing, use its OwnMaterial; a change to this one would reach
        // later tests too.
        static const auto unlit = std::make_shared<Material>("Unlit");
        Node& node = Node::Make("Thing");
        node.SetPosition(position);
        MeshRenderer& shown = node.Add<MeshRenderer>();
        shown.SetMaterial(unlit);
        shown.SetMesh(std::move(mesh));
        return shown;
    }

    Image TakePicture() {
        // This has to come before the render target is made. It is called for each picture, so it
        // must also succeed when graphics already run.
        EXPECT_TRUE(window.StartGraphics());
        RenderTarget target(window.Size());
        renderer.DrawScreen(&target);
        return target.Read();
    }
    /// What is seen at a place, as 0xRRGGBB.
    uint32_t ColorAt(const Image& image, Vec3 place) {
        // The fraction is cut off: x = -0.25 is at 37.5 and reads column 37. The camera and the
        // window's size must be as they were for the picture, and the place must be in view.
        IVec2 pixel(camera.ToScreen(place));
        const uint8_t* bytes = image.At(pixel.x, pixel.y);
        return static_cast<uint32_t>(bytes[0] << 16 | bytes[1] << 8 | bytes[2]);
    }
};

}  // namespace engine
