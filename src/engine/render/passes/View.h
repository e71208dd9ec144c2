#pragma once
#include <array>

#include "engine/base/Math.h"

namespace engine {

/// What is seen from one place through one lens on a picture of one size: plain numbers, made by Camera and by lights.
struct View {
    Mat4 fromWorld{1};    ///< to the eye's space: x right, y up, z forward
    Mat4 toPicture{1};    ///< from the world to OpenGL's clip space
    Mat4 fromPicture{1};  ///< its inverse
    Vec3 position{0};
    Vec3 right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1};
    Vec2 size{1};  ///< of the picture, in pixels
    bool isOrthographic = true;
    std::array<Vec4, 6> planes{};  ///< (normal, distance), the normals of length 1 and inward

    /// `place` turns from the eye's space to the world; scales in it are ignored.
    static View Make(const Mat4& place, const Mat4& projection, Vec2 size, bool isOrthographic);

    /// A box that touches the border is in view.
    bool IsBoxInView(const Bounds& box) const;
    bool IsSphereInView(Vec3 center, float radius) const;

    Ray RayThrough(Vec2 pixel) const;
    /// Pixels, and in z the distance in front of the eye: what has a negative one is behind it.
    Vec3 ToPixel(Vec3 point) const;
};

}  // namespace engine
