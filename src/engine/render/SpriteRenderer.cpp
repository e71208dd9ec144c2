/*
 * Turns one sprite into a quad for the flat batch, with a box around it that holds for any
 * direction it may face.
 */
#include "engine/render/SpriteRenderer.h"

#include "engine/objects/ComponentType.h"
#include "engine/render/passes/ModelBatch.h"

namespace engine {

void SpriteRenderer::Draw(FlatBatch& batch, const View& view) {
    if (color.a <= 0) return;
    const Mat4& place = GetNode().WorldMatrix();
    Vec3 x(place[0]), y(place[1]), middle(place[3]);
    if (facesCamera) {
        // Only the length of the node's axis is kept, so its scale still counts but its rotation
        // doesn't.
        x = view.right * glm::length(x);
        y = view.up * glm::length(y);
    }
    // Worked out before x and y are multiplied by the size, which would otherwise count twice.
    Vec3 corner = middle - x * (size.x * pivot.x) - y * (size.y * pivot.y);
    x *= size.x;
    y *= size.y;
    batch.Use(picture);
    batch.AddQuad({corner, corner + y, corner + x + y, corner + x}, PackColor(color), part);
}

Bounds SpriteRenderer::WorldBounds() const {
    const Mat4& place = GetNode().WorldMatrix();
    Vec3 scale(glm::length(Vec3(place[0])), glm::length(Vec3(place[1])), 0);
    // The whole diagonal times half plus the pivot's distance from the middle: a size of 1 with
    // its pivot at the bottom middle reaches 1.41, while its farthest corner is 1.12 away.
    float reach = glm::length(scale * Vec3(size, 0)) * (0.5f + glm::length(pivot - 0.5f));
    return {Vec3(place[3]) - reach, Vec3(place[3]) + reach};
}

void SpriteRenderer::DescribeFields(Fields& fields) {
    FlatRenderer::DescribeFields(fields);
    fields.Add("picture", &SpriteRenderer::picture);
    fields.Add("size", &SpriteRenderer::size);
    fields.Add("pivot", &SpriteRenderer::pivot);
    fields.Add("color", &SpriteRenderer::color);
    fields.Add("facesCamera", &SpriteRenderer::facesCamera);
}
REGISTER_COMPONENT(SpriteRenderer);

}  // namespace engine
