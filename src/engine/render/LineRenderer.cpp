#include "engine/render/LineRenderer.h"

#include "engine/objects/ComponentType.h"
#include "engine/render/passes/ModelBatch.h"

namespace engine {

Vec3 LineRenderer::PointAt(size_t index) const {
    Vec3 point = points[index % points.size()];
    return isInWorld ? point : GetNode().ToWorld(point);
}

void LineRenderer::Draw(FlatBatch& batch, const View& view) {
    size_t count = points.size() + (isClosed ? 1 : 0);
    if (points.size() < 2) return;
    batch.Use(nullptr);
    // Each piece for itself, a little longer than it is, so that sharp corners keep their breadth.
    for (size_t i = 0; i + 1 < count; ++i) {
        Vec3 ends[2] = {PointAt(i), PointAt(i + 1)};
        Vec3 longer = SafeNormalize(ends[1] - ends[0]) * (width * 0.25f);
        ends[0] -= longer;
        ends[1] += longer;
        uint32_t colors[2];
        for (size_t end = 0; end < 2; ++end) {
            float along = static_cast<float>(i + end) / static_cast<float>(count - 1);
            colors[end] = PackColor(Mix(color, endColor, along));
        }
        const float widths[2] = {width, width};
        batch.AddRibbon(view, ends, widths, colors, 2);
    }
}

Bounds LineRenderer::WorldBounds() const {
    if (points.empty()) return {GetNode().Position(), GetNode().Position()};
    Bounds bounds{PointAt(0), PointAt(0)};
    for (size_t i = 1; i < points.size(); ++i) bounds.Include(PointAt(i));
    return {bounds.min - width, bounds.max + width};
}

void LineRenderer::DescribeFields(Fields& fields) {
    FlatRenderer::DescribeFields(fields);
    fields.Add("points", &LineRenderer::points);
    fields.Add("isInWorld", &LineRenderer::isInWorld);
    fields.Add("isClosed", &LineRenderer::isClosed);
    fields.Add("width", &LineRenderer::width);
    fields.Add("color", &LineRenderer::color);
    fields.Add("endColor", &LineRenderer::endColor);
}
REGISTER_COMPONENT(LineRenderer);

}  // namespace engine
