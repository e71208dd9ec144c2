/*
 * Remembers where the node has been and draws a ribbon from the oldest point to the node.
 * OnLateUpdate drops old points and adds new ones; Draw works out width and colour from their age
 * each time. Points carry the time of the node's own clock, so both must ask for the same
 * timeKind_.
 */
#include "engine/render/TrailRenderer.h"

#include "engine/frame/GoesOnInPause.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/passes/ModelBatch.h"

namespace engine {

void TrailRenderer::Clear() {
    points_.clear();
}

void TrailRenderer::OnEnable() {
    FlatRenderer::OnEnable();
    timeKind_ = TimeOf(GetNode());
    Clear();
}

void TrailRenderer::OnLateUpdate() {
    constexpr float kShortestPiece = 0.05f;
    double now = Clock::Get().NowIn(timeKind_);
    Vec3 here = GetNode().Position();
    std::erase_if(points_, [&](const Point& point) { return now - point.time > seconds; });
    // A node at rest adds nothing until its last point has aged away; then one point is put where
    // it stands.
    if (points_.empty() || glm::distance(points_.back().position, here) > kShortestPiece)
        points_.push_back({here, now});
}

void TrailRenderer::Draw(FlatBatch& batch, const View& view) {
    // Members rather than locals, so that their memory is used again in the next frame.
    positions_.clear();
    widths_.clear();
    colors_.clear();
    double now = Clock::Get().NowIn(timeKind_);
    auto add = [&](Vec3 position, float age) {
        positions_.push_back(position);
        widths_.push_back(width * (1 - age));
        colors_.push_back(PackColor(Mix(color, endColor, age)));
    };
    for (const Point& point : points_) {
        // With 0.4 seconds and a width of 0.15, a point 0.1 seconds old has age 0.25 and width
        // 0.1125. The least divisor guards against seconds being 0.
        add(point.position, glm::clamp(static_cast<float>(now - point.time) / std::max(seconds, 0.001f), 0.0f, 1.0f));
    }
    // Closes the gap between the last point and the node, which may be up to kShortestPiece long.
    add(GetNode().Position(), 0);
    batch.Use(nullptr, glows);
    batch.AddRibbon(view, positions_.data(), widths_.data(), colors_.data(), positions_.size());
}

Bounds TrailRenderer::WorldBounds() const {
    Bounds bounds{GetNode().Position(), GetNode().Position()};
    for (const Point& point : points_) bounds.Include(point.position);
    return {bounds.min - width, bounds.max + width};
}

void TrailRenderer::DescribeFields(Fields& fields) {
    FlatRenderer::DescribeFields(fields);
    fields.Add("seconds", &TrailRenderer::seconds);
    fields.Add("width", &TrailRenderer::width);
    fields.Add("color", &TrailRenderer::color);
    fields.Add("endColor", &TrailRenderer::endColor);
    fields.Add("glows", &TrailRenderer::glows);
}
REGISTER_COMPONENT(TrailRenderer);

}  // namespace engine
