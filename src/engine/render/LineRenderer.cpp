/*
 * Draws a line through points as separate ribbons, either one for each piece or cut into moving
 * dashes. Draw picks the way by `dash`; both ways, and the bounds, get their points from PointAt,
 * which brings them into the world.
 */
#include "engine/render/LineRenderer.h"

#include <cmath>

#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/passes/ModelBatch.h"

namespace engine {

Vec3 LineRenderer::PointAt(size_t index) const {
    // The remainder lets the closing piece ask for one index past the end and get the first point.
    // There must be at least one point, which the callers check.
    Vec3 point = points[index % points.size()];
    return isInWorld ? point : GetNode().ToWorld(point);
}

void LineRenderer::Draw(FlatBatch& batch, const View& view) {
    size_t count = points.size() + (isClosed ? 1 : 0);
    if (points.size() < 2) return;
    batch.Use(nullptr);
    if (dash > 0) return DrawDashes(batch, view);
    // Each piece for itself, a little longer than it is, so that sharp corners keep their breadth.
    for (size_t i = 0; i + 1 < count; ++i) {
        Vec3 ends[2] = {PointAt(i), PointAt(i + 1)};
        Vec3 longer = SafeNormalize(ends[1] - ends[0]) * (width * 0.25f);
        ends[0] -= longer;
        ends[1] += longer;
        uint32_t colors[2];
        for (size_t end = 0; end < 2; ++end) {
            // Colours are spread by the number of points, not by length. A closed triangle has
            // count 4, so its corners lie at 0, 1/3 and 2/3, and the closing piece arrives at the
            // first point with 1.
            float along = static_cast<float>(i + end) / static_cast<float>(count - 1);
            colors[end] = PackColor(Mix(color, endColor, along));
        }
        const float widths[2] = {width, width};
        batch.AddRibbon(view, ends, widths, colors, 2);
    }
}

// Needs a dash above 0, as Draw ensures, since the remainder by a period of 0 is no number.
// `begin` is measured from the start of the current piece and carried over to the next.
void LineRenderer::DrawDashes(FlatBatch& batch, const View& view) const {
    const float period = 2 * dash;
    const uint32_t colors[] = {PackColor(color), PackColor(color)};
    const float widths[] = {width, width};
    // Starting at or before the first point lets a dash slide in there instead of popping up
    // whole.
    auto begin = static_cast<float>(std::fmod(Clock::Get().RealNow() * flow, period)) - period;  // of the next dash
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const Vec3 from = PointAt(i), to = PointAt(i + 1);
        const float length = glm::distance(from, to);
        for (; begin < length; begin += period) {
            const float first = std::max(begin, 0.0f), last = std::min(begin + dash, length);
            const Vec3 ends[] = {glm::mix(from, to, first / length), glm::mix(from, to, last / length)};
            // Dashes wholly before the piece are skipped here, and so are pieces of no length,
            // whose ends came from a division by zero.
            if (first < last) batch.AddRibbon(view, ends, widths, colors, 2);
            // Leaves `begin` at the unfinished dash. With dash 1 and length 2.5, the one at 2
            // draws to 2.5, then becomes -0.5 and draws its other half on the next piece.
            if (begin + dash > length) break;  // it goes on round the corner
        }
        begin -= length;
    }
}

Bounds LineRenderer::WorldBounds() const {
    if (points.empty()) return {GetNode().Position(), GetNode().Position()};
    Bounds bounds{PointAt(0), PointAt(0)};
    for (size_t i = 1; i < points.size(); ++i) bounds.Include(PointAt(i));
    // The margin takes in the breadth and the quarter of a width by which Draw lengthens each
    // piece.
    return {bounds.min - width, bounds.max + width};
}

void LineRenderer::DescribeFields(Fields& fields) {
    FlatRenderer::DescribeFields(fields);
    fields.Add("points", &LineRenderer::points);
    fields.Add("isInWorld", &LineRenderer::isInWorld);
    fields.Add("isClosed", &LineRenderer::isClosed);
    fields.Add("width", &LineRenderer::width);
    fields.Add("dash", &LineRenderer::dash);
    fields.Add("flow", &LineRenderer::flow);
    fields.Add("color", &LineRenderer::color);
    fields.Add("endColor", &LineRenderer::endColor);
}
REGISTER_COMPONENT(LineRenderer);

}  // namespace engine
