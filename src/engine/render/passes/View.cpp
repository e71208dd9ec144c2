/*
 * Builds the matrices, axes and border planes of a view once, and answers questions about
 * visibility and pixels from them. Make derives everything from one placement and one projection,
 * so the fields agree only as long as they are set together. RayThrough and ToPixel go opposite
 * ways between pixels and the world.
 */
#include "engine/render/passes/View.h"

namespace engine {

View View::Make(const Mat4& place, const Mat4& projection, Vec2 size, bool isOrthographic) {
    View view;
    view.position = Vec3(place[3]);
    view.right = SafeNormalize(Vec3(place[0]));
    view.up = SafeNormalize(Vec3(place[1]));
    view.forward = SafeNormalize(Vec3(place[2]));
    view.size = size;
    view.isOrthographic = isOrthographic;
    // Rebuilt from the normalized axes, so that a scale in the placement doesn't reach the
    // matrices.
    Mat4 eye(Vec4(view.right, 0), Vec4(view.up, 0), Vec4(view.forward, 0), Vec4(view.position, 1));
    view.fromWorld = glm::inverse(eye);
    view.toPicture = projection * view.fromWorld;
    view.fromPicture = glm::inverse(view.toPicture);

    Mat4 rows = glm::transpose(view.toPicture);
    for (int i = 0; i < 6; ++i) {
        // Clip space keeps -w <= x, y, z <= w, so each row added to or taken from the last gives
        // one inward plane: left, right, bottom, top, near, far.
        Vec4 plane = i % 2 ? rows[3] - rows[i / 2] : rows[3] + rows[i / 2];
        view.planes[i] = plane / glm::length(Vec3(plane));
    }
    return view;
}

bool View::IsBoxInView(const Bounds& box) const {
    Vec3 center = box.Center(), half = box.HalfSize();
    for (const Vec4& plane : planes) {
        // How far the box extends along the normal. With normal (1, 0, 0), distance 5, center x -6
        // and half size 2, the sum is 1 and the box stays in view.
        float reach = glm::dot(glm::abs(Vec3(plane)), half);
        if (glm::dot(Vec3(plane), center) + plane.w + reach < 0) return false;
    }
    return true;
}

bool View::IsSphereInView(Vec3 center, float radius) const {
    for (const Vec4& plane : planes) {
        if (glm::dot(Vec3(plane), center) + plane.w + radius < 0) return false;
    }
    return true;
}

Ray View::RayThrough(Vec2 pixel) const {
    Vec2 place = pixel / size * 2.0f - 1.0f;
    Vec4 nearPoint = fromPicture * Vec4(place, -1, 1);
    Vec4 farPoint = fromPicture * Vec4(place, 1, 1);
    Vec3 origin = Vec3(nearPoint) / nearPoint.w;
    if (isOrthographic) return {origin, forward};
    return {origin, SafeNormalize(Vec3(farPoint) / farPoint.w - origin)};
}

Vec3 View::ToPixel(Vec3 point) const {
    Vec4 clip = toPicture * Vec4(point, 1);
    float depth = (fromWorld * Vec4(point, 1)).z;
    // Only guards the division: behind a perspective eye w is negative and the pixel comes out
    // mirrored, so look at z first.
    Vec2 place = Vec2(clip) / (clip.w == 0 ? 1.0f : clip.w);
    return {(place + 1.0f) * 0.5f * size, depth};
}

}  // namespace engine
