/*
 * Builds a flat disc or rectangle from triangles in the node's xz plane. Draw fills the middle
 * with a fan, then lays up to two rings around it: the rim, and a soft edge that fades to nothing.
 * All of them take their corners from FindOutline, at different distances inward from the full
 * size.
 */
#include "engine/render/GroundShape.h"

#include "engine/base/Words.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/passes/ModelBatch.h"

namespace engine {

void GroundShape::PutBelow(Vec3 place) {
    constexpr float kAboveGround = 0.1f;
    // The height of the place is dropped: (3, 5, 2) becomes (3, 0.1, 2).
    GetNode().SetPosition({place.x, kAboveGround, place.z});
}

void GroundShape::FindOutline(float inset, std::vector<Vec2>& out) const {
    // An inset larger than half the size shrinks the outline to a point or a line instead of
    // turning it inside out.
    Vec2 half = glm::max(size * 0.5f - inset, Vec2(0));
    if (shape == Shape::Rectangle) {
        out = {{-half.x, -half.y}, {-half.x, half.y}, {half.x, half.y}, {half.x, -half.y}};
        return;
    }
    constexpr float kTilesASide = 0.25f;
    // The count depends on the size and not on the inset, so that two outlines of one shape match
    // corner by corner, as AddRing needs. A disc 2 wide gets 2 * 3.14 / 0.25, so 25 sides; one 1
    // wide would get 12 and is raised to 24.
    int sides = glm::clamp(static_cast<int>(std::max(size.x, size.y) * kPi / kTilesASide), 24, 128);
    out.resize(static_cast<size_t>(sides));
    for (int i = 0; i < sides; ++i) {
        float angle = 2 * kPi * static_cast<float>(i) / static_cast<float>(sides);
        out[i] = half * Vec2(std::sin(angle), std::cos(angle));
    }
}

void GroundShape::AddRing(FlatBatch& batch, float innerInset, float outerInset, const Color& inner,
                          const Color& outer) {
    FindOutline(innerInset, inside_);
    FindOutline(outerInset, outside_);
    auto add = [&](Vec2 point, const Color& pointColor) {
        return batch.AddVertex(GetNode().ToWorld({point.x, 0, point.y}), Vec2(0.5f), PackColor(pointColor));
    };
    uint32_t first = add(inside_[0], inner);
    add(outside_[0], outer);
    // Runs one step past the end, so that the last pair repeats the first corners and closes the
    // ring.
    for (size_t i = 1; i <= inside_.size(); ++i) {
        uint32_t next = add(inside_[i % inside_.size()], inner);
        add(outside_[i % inside_.size()], outer);
        batch.AddTriangle(first, first + 1, next + 1);
        batch.AddTriangle(first, next + 1, next);
        first = next;
    }
}

void GroundShape::Draw(FlatBatch& batch, const View&) {
    batch.Use(nullptr);
    bool hasRim = rimColor.a > 0 && rimWidth > 0;
    // From the edge inward come softness, rim and filling. With softness 0.1 and rimWidth 0.06 the
    // filling ends 0.16 inside, the rim reaches from there to 0.1, and the fade covers the rest.
    float rim = hasRim ? softness + rimWidth : softness;
    FindOutline(rim, inside_);
    uint32_t middle = batch.AddVertex(GetNode().ToWorld({0, 0, 0}), Vec2(0.5f), PackColor(color));
    for (Vec2 point : inside_) {
        batch.AddVertex(GetNode().ToWorld({point.x, 0, point.y}), Vec2(0.5f), PackColor(color));
    }
    auto count = static_cast<uint32_t>(inside_.size());
    // Relies on the corners being numbered directly after the middle. For a rectangle the last
    // triangle takes corner 3 and, by the remainder, corner 0.
    for (uint32_t i = 0; i < count; ++i) batch.AddTriangle(middle, middle + 1 + i, middle + 1 + (i + 1) % count);
    const Color& edge = hasRim ? rimColor : color;
    if (hasRim) AddRing(batch, rim, softness, rimColor, rimColor);
    if (softness > 0) AddRing(batch, softness, 0, edge, edge.WithAlpha(0));
}

Bounds GroundShape::WorldBounds() const {
    const Mat4& place = GetNode().WorldMatrix();
    // Columns 0 and 2 are the node's x and z axes in the world, with its scale. A shape of 4 by 2,
    // turned a quarter about y, thus reaches 1 along x and 2 along z.
    Vec3 reach = glm::abs(Vec3(place[0])) * (size.x * 0.5f) + glm::abs(Vec3(place[2])) * (size.y * 0.5f);
    return {Vec3(place[3]) - reach, Vec3(place[3]) + reach};
}

bool ReadValue(std::string_view text, GroundShape::Shape& out) {
    using enum GroundShape::Shape;
    return ReadWord(text, out, {{"Disc", Disc}, {"Rectangle", Rectangle}});
}

void GroundShape::DescribeFields(Fields& fields) {
    FlatRenderer::DescribeFields(fields);
    fields.Add("shape", &GroundShape::shape);
    fields.Add("size", &GroundShape::size);
    fields.Add("color", &GroundShape::color);
    fields.Add("rimColor", &GroundShape::rimColor);
    fields.Add("rimWidth", &GroundShape::rimWidth);
    fields.Add("softness", &GroundShape::softness);
}
REGISTER_COMPONENT(GroundShape);

}  // namespace engine
