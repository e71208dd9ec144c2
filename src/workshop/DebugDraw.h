#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"

namespace engine {
class Node;
}

namespace fg {

/// Lines and shapes in the picture, for whoever wants to see a range or a form while he works on it. Each lasts one
/// frame: draw it in every OnUpdate.
class DebugDraw {
  public:
    /// Lies level.
    static void DrawCircle(Vec3 centre, float radius, const Color& color);
    static void DrawLine(Vec3 start, Vec3 end, const Color& color);
    /// Begins at the point and reaches as far as its length along the node's z; `size` is width and length.
    static void DrawRect(Vec3 point, Vec2 size, const Node& node, const Color& color);
    static void DrawBox(Vec3 centre, Vec3 size, const Quat& rotation, const Color& color, bool isSolid);
};

}  // namespace fg
