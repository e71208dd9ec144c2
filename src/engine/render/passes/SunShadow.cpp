/*
 * Frames the part of the world where a camera can see shadows from the side of the sun, and opens
 * a depth map to draw it into. Fit cuts the camera's corner rays to a range of heights, measures
 * the points left along the sun's axes and builds an orthographic view around them. Begin stores
 * such a view for later readers and creates the map at its first call, so Map needs a Begin before
 * it.
 */
#include "engine/render/passes/SunShadow.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/graphics/DrawState.h"

namespace engine {
namespace {

/// Where the edges of what the camera sees run between the two heights.
std::vector<Vec3> SeenCorners(const View& camera) {
    std::vector<Vec3> corners;
    for (Vec2 corner : {Vec2(0, 0), Vec2(1, 0), Vec2(0, 1), Vec2(1, 1)}) {
        Ray ray = camera.RayThrough(corner * camera.size);
        Vec4 last = camera.fromPicture * Vec4(corner * 2.0f - 1.0f, 1, 1);
        float end = glm::distance(ray.origin, Vec3(last) / last.w);
        if (!camera.isOrthographic) end = std::min(end, SunShadow::kFarthest);
        float enter = 0, leave = end;
        // A ray from height 20 falling 0.5 per unit reaches 7 after 26 and -1.5 after 43, so only
        // 26 to 43 is kept. A nearly level ray skips this, as the division would blow up, and
        // keeps its whole length.
        if (std::abs(ray.direction.y) > 0.0001f) {
            float a = (SunShadow::kLowest - ray.origin.y) / ray.direction.y;
            float b = (SunShadow::kHighest - ray.origin.y) / ray.direction.y;
            enter = std::max(enter, std::min(a, b));
            leave = std::min(leave, std::max(a, b));
        }
        if (enter >= leave) continue;
        corners.push_back(ray.At(enter));
        corners.push_back(ray.At(leave));
    }
    return corners;
}

}  // namespace

bool SunShadow::Fit(const View& camera, Vec3 toSun, int pixels, View& out) {
    std::vector<Vec3> corners = SeenCorners(camera);
    if (corners.empty() || toSun.y <= 0) return false;

    // Turned with the camera, the map wastes nothing on what lies beside the picture.
    Vec3 forward = -SafeNormalize(toSun);
    // A level camera's up has no horizontal part, so a little of its forward is mixed in to give
    // the map a direction to turn to.
    Vec3 right = SafeNormalize(glm::cross(Vec3(camera.up.x, 0, camera.up.z) + camera.forward * 0.01f, forward));
    if (right == Vec3(0)) right = {1, 0, 0};
    Vec3 up = glm::cross(forward, right);
    Mat4 place(Vec4(right, 0), Vec4(up, 0), Vec4(forward, 0), Vec4(0, 0, 0, 1));

    Bounds seen{Vec3(1e9f), Vec3(-1e9f)};
    for (Vec3 corner : corners)
        seen.Include(Vec3(glm::dot(corner, right), glm::dot(corner, up), glm::dot(corner, forward)));

    // Whole steps of size and place keep the edges of shadows still while the camera moves.
    Vec2 size = glm::ceil(Vec2(seen.max - seen.min) + 1.0f);
    Vec2 pixel = size / static_cast<float>(pixels);
    // With a width of 22 and 2200 pixels a step is 0.01: the corner snaps down to a multiple of
    // that, then one more pixel is left as a margin. The extra 1 in the size makes up for this
    // shift at the far side.
    Vec2 from = glm::floor(Vec2(seen.min) / pixel) * pixel - pixel;
    // Depth grows away from the sun, so kReach is taken off the near end to catch casters outside
    // the seen part.
    Mat4 projection =
        glm::orthoLH_NO(from.x, from.x + size.x, from.y, from.y + size.y, seen.min.z - kReach, seen.max.z + 1);
    out = View::Make(place, projection, Vec2(pixels), true);
    return true;
}

void SunShadow::Begin(const View& sun, int pixels) {
    sun_ = sun;
    if (!map_) {
        RenderTarget::Settings settings{.hasReadableDepth = true, .isDepthComparable = true, .hasColor = false};
        map_ = std::make_unique<RenderTarget>(IVec2(pixels), settings);
    }
    map_->SetSize(IVec2(pixels));
    map_->Begin();
    DrawState::ClearDepth();
}

}  // namespace engine
