/*
 * Builds ground, units and walls for navigation tests and moves time on by hand. A frame advances
 * the clock first, because navigation takes its time from it, then updates navigation, and only
 * then runs starts, updates and destruction of the objects.
 */
#pragma once
#include "engine/nav/NavCut.h"
#include "engine/nav/NavMover.h"
#include "engine/nav/Navigation.h"
#include "engine/objects/ComponentType.h"
#include "support/World.h"

namespace engine {

/// Flat ground of whole rectangles (x, z, width, depth), wound clockwise seen from above.
inline MeshData MakeGround(const std::vector<IVec2>& cornersAndSizes) {
    MeshData mesh;
    // Corner and size alternate, and a corner without a size at the end is ignored.
    for (size_t i = 0; i + 1 < cornersAndSizes.size(); i += 2) {
        Vec2 corner(cornersAndSizes[i]), size(cornersAndSizes[i + 1]);
        auto base = static_cast<uint32_t>(mesh.vertices.size());
        for (Vec2 at : {Vec2(0, 0), Vec2(1, 0), Vec2(0, 1), Vec2(1, 1)}) {
            Vec2 point = corner + size * at;
            mesh.vertices.emplace_back().position = {point.x, 0, point.y};
        }
        // Rectangles share no vertices, even where they touch, so each counts its indices from its
        // own base.
        for (uint32_t index : {0, 2, 3, 0, 3, 1}) mesh.indices.push_back(base + index);
    }
    return mesh;
}

/// Objects that can walk; time goes in even frames.
struct NavWorld : World {
    static constexpr float kFrame = 1.0f / 60;

    Navigation navigation{Navigation::Answers::NextUpdate};

    void Run(float seconds) {
        // Adding a half rounds to the nearest count: 0.1 seconds are 6 frames even if the division
        // gives slightly less.
        for (int i = 0; i < static_cast<int>(seconds / kFrame + 0.5f); ++i) RunFrame();
    }
    void RunFrame(float seconds = kFrame) {
        clock.Advance(seconds);
        navigation.Update(clock.Delta(), clock.RealDelta());
        loop.RunStarts();
        loop.RunUpdates();
        loop.RunDestruction();
    }
    NavMover& MakeMover(Vec3 position, float speed = 3) {
        Node& node = Node::Make("Unit");
        node.SetPosition(position);
        NavMover& mover = node.Add<NavMover>();
        mover.SetMaxSpeed(speed);
        return mover;
    }
    NavCut& MakeWall(Vec3 position, Vec2 size) {
        Node& node = Node::Make("Wall");
        node.SetPosition(position);
        NavCut& cut = node.Add<NavCut>();
        cut.SetSize(size);
        return cut;
    }
};

}  // namespace engine
