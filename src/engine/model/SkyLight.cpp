#include "engine/model/SkyLight.h"

#include "engine/model/DepthView.h"

namespace engine {
namespace {

constexpr int kDirections = 28;
constexpr int kPixels = 80;
constexpr Vec3 kDeepShade{0.60f, 0.53f, 0.64f};  // what is left of a colour where no sky is seen: a warm violet

/// Spread evenly over the sky, the lowest ones a little above the horizon.
Vec3 SkyDirection(int index) {
    float height = 0.12f + 0.88f * (static_cast<float>(index) + 0.5f) / kDirections;
    float angle = static_cast<float>(index) * 2.399963f, flat = std::sqrt(1 - height * height);
    return {flat * std::cos(angle), height, flat * std::sin(angle)};
}

}  // namespace

void BakeSkyLight(MeshData& mesh) {
    if (mesh.vertices.empty()) return;
    Bounds bounds = mesh.ComputeBounds();
    float radius = glm::length(bounds.HalfSize()) + 0.01f, pixel = 2 * radius / kPixels;

    // A corner itself often touches another shape; a little inside its faces says more about them.
    size_t count = mesh.vertices.size();
    std::vector<Vec4> middles(count, Vec4(0));
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        Vec3 sum(0);
        for (size_t j = 0; j < 3; ++j) sum += mesh.vertices[mesh.indices[i + j]].position;
        for (size_t j = 0; j < 3; ++j) middles[mesh.indices[i + j]] += Vec4(sum / 3.0f, 1);
    }
    std::vector<Vec3> points(count);
    for (size_t i = 0; i < count; ++i) {
        const Vertex& vertex = mesh.vertices[i];
        Vec3 middle = Vec3(middles[i]) / std::max(middles[i].w, 1.0f);
        points[i] = glm::mix(vertex.position, middle, 0.12f) + vertex.normal * pixel;
    }

    std::vector<float> seen(count, 0), possible(count, 0.0001f);
    std::vector<Vec3> projected(count);
    for (int i = 0; i < kDirections; ++i) {
        Vec3 sky = SkyDirection(i);
        DepthView view(LookRotation(-sky), bounds.Center(), Vec2(radius), IVec2(kPixels));
        for (size_t j = 0; j < count; ++j) projected[j] = view.Project(mesh.vertices[j].position);
        for (size_t j = 0; j < mesh.indices.size(); j += 3) {
            view.Draw(projected[mesh.indices[j]], projected[mesh.indices[j + 1]], projected[mesh.indices[j + 2]], 0);
        }
        for (size_t j = 0; j < count; ++j) {
            float weight = glm::dot(sky, mesh.vertices[j].normal);
            if (weight <= 0) continue;
            possible[j] += weight;
            if (view.Sees(view.Project(points[j]), pixel)) seen[j] += weight;
        }
    }

    for (size_t i = 0; i < count; ++i) {
        Vertex& vertex = mesh.vertices[i];
        float light = vertex.normal.y < -0.5f ? 0.25f : seen[i] / possible[i];
        Vec3 shade = glm::mix(kDeepShade, Vec3(1), std::sqrt(light));
        vertex.color = {vertex.color.r * shade.x, vertex.color.g * shade.y, vertex.color.b * shade.z, vertex.color.a};
    }
}

}  // namespace engine
