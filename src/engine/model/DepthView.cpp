/*
 * Draws triangles into a depth buffer in main memory, seen in parallel. Corners go through Project
 * first; Draw then keeps the nearest depth and its id for each pixel, and Sees compares projected
 * points with those depths. So whatever may hide a point has to be drawn before Sees is asked.
 */
#include "engine/model/DepthView.h"

namespace engine {

// 200 pixels across a half size of 10 make 10 pixels a unit.
DepthView::DepthView(const Quat& rotation, Vec3 middle, Vec2 halfSize, IVec2 pixels)
    : right_(rotation * Vec3(1, 0, 0)),
      up_(rotation * Vec3(0, 1, 0)),
      forward_(rotation * Vec3(0, 0, 1)),
      middle_(middle),
      scale_(Vec2(pixels) * 0.5f / halfSize),
      pixels_(pixels),
      depths_(static_cast<size_t>(pixels.x) * pixels.y, 1e9f),
      ids_(depths_.size(), kNothing) {}

Vec3 DepthView::Project(Vec3 point) const {
    Vec3 from = point - middle_;
    Vec2 place = Vec2(glm::dot(from, right_), glm::dot(from, up_)) * scale_ + Vec2(pixels_) * 0.5f;
    return {place, glm::dot(from, forward_)};
}

void DepthView::Draw(Vec3 a, Vec3 b, Vec3 c, int id) {
    // Twice the area, negative for one of the two windings. The shares are divided by it, so they
    // come out positive inside either way and both sides are drawn.
    float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
    if (std::abs(area) < 1e-9f) return;
    Vec3 low = glm::min(glm::min(a, b), c), high = glm::max(glm::max(a, b), c);
    // Only pixels whose middle may lie inside.
    int left = std::max(0, static_cast<int>(std::ceil(low.x - 0.5f)));
    // From 2.3 to 4.4 these are pixels 2 and 3, with their middles at 2.5 and 3.5.
    int right = std::min(pixels_.x - 1, static_cast<int>(std::floor(high.x - 0.5f)));
    int bottom = std::max(0, static_cast<int>(std::ceil(low.y - 0.5f)));
    int top = std::min(pixels_.y - 1, static_cast<int>(std::floor(high.y - 0.5f)));
    if (left > right || bottom > top) return;

    // u and v are the shares of b and c; from one pixel to the next they change by the same steps.
    Vec2 stepX = Vec2(c.y - a.y, a.y - b.y) / area, stepY = Vec2(a.x - c.x, b.x - a.x) / area;
    Vec2 start(static_cast<float>(left) + 0.5f - a.x, static_cast<float>(bottom) + 0.5f - a.y);
    Vec2 row = stepX * start.x + stepY * start.y;
    for (int y = bottom; y <= top; ++y, row += stepY) {
        Vec2 share = row;
        size_t index = Index(left, y);
        for (int x = left; x <= right; ++x, ++index, share += stepX) {
            if (share.x < 0 || share.y < 0 || share.x + share.y > 1) continue;
            float depth = a.z + (b.z - a.z) * share.x + (c.z - a.z) * share.y;
            // At the same depth the first one drawn stays.
            if (depth >= depths_[index]) continue;
            depths_[index] = depth;
            ids_[index] = id;
        }
    }
}

bool DepthView::Sees(Vec3 point, float slack) const {
    // Outside the picture nothing is hidden. This is asked before the cast, which would turn -0.5
    // into pixel 0.
    if (point.x < 0 || point.y < 0) return true;
    int x = static_cast<int>(point.x), y = static_cast<int>(point.y);
    return x >= pixels_.x || y >= pixels_.y || point.z <= DepthAt(x, y) + slack;
}

}  // namespace engine
