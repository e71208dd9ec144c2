/*
 * Joins meshes into one and measures the box around a mesh, on the CPU alone.
 */
#include "engine/graphics/MeshData.h"

namespace engine {

void MeshData::Append(const MeshData& other, const Mat4& place) {
    auto first = static_cast<uint32_t>(vertices.size());
    // The inverse transpose keeps normals upright on their surface even when the matrix stretches
    // unevenly.
    glm::mat3 turn = glm::transpose(glm::inverse(glm::mat3(place)));
    vertices.reserve(vertices.size() + other.vertices.size());
    for (Vertex vertex : other.vertices) {
        vertex.position = Vec3(place * Vec4(vertex.position, 1));
        vertex.normal = SafeNormalize(turn * vertex.normal);
        vertices.push_back(vertex);
    }
    indices.reserve(indices.size() + other.indices.size());
    // With 10 vertices already here, the other mesh's index 3 becomes 13.
    for (uint32_t index : other.indices) indices.push_back(first + index);
}

Bounds MeshData::ComputeBounds() const {
    if (vertices.empty()) return {};
    Bounds bounds{vertices[0].position, vertices[0].position};
    for (const Vertex& vertex : vertices) bounds.Include(vertex.position);
    return bounds;
}

}  // namespace engine
