/*
 * Draws the mesh into a depth view from many directions of the sky and adds up how much of it each
 * sample point sees. The corner samples then darken the vertex colours, and the samples also
 * decide which triangles go. They are matched to vertices and triangles by number alone, so the
 * mesh must keep its order until RemoveUnseen, which comes last.
 */
#include "engine/model/SkyLight.h"

#include "engine/model/DepthView.h"

namespace engine {
namespace {

constexpr int kDirections = 28;
constexpr int kPixels = 80;
constexpr Vec3 kDeepShade{0.60f, 0.53f, 0.64f};  // what is left of a colour where no sky is seen: a warm violet

/// Spread evenly over the sky, the lowest ones a little above the horizon.
Vec3 SkyDirection(int index) {
    // Even steps of height cover even areas of a sphere. They run from about 0.14 for the first
    // index to 0.98 for the last.
    float height = 0.12f + 0.88f * (static_cast<float>(index) + 0.5f) / kDirections;
    float angle = static_cast<float>(index) * 2.399963f, flat = std::sqrt(1 - height * height);
    return {flat * std::cos(angle), height, flat * std::sin(angle)};
}

/// Points of a mesh and how much of the sky each of them sees.
struct Samples {
    std::vector<Vec3> points;
    std::vector<Vec3> normals;
    // Sums of weights: of the directions that reach the point, and of all that its normal faces.
    std::vector<float> seen, possible;

    void Add(Vec3 point, Vec3 normal) {
        points.push_back(point);
        normals.push_back(normal);
        seen.push_back(0);
        // Keeps the later division from being 0 / 0 where a normal faces no direction.
        possible.push_back(0.0001f);
    }
    void Look(const DepthView& view, Vec3 sky, float slack) {
        for (size_t i = 0; i < points.size(); ++i) {
            // A direction counts by its cosine to the normal. Those behind the surface enter
            // neither sum, so a free wall isn't darkened for the half of the sky it can't face.
            float weight = glm::dot(sky, normals[i]);
            if (weight <= 0) continue;
            possible[i] += weight;
            if (view.Sees(view.Project(points[i]), slack)) seen[i] += weight;
        }
    }
};

/// One for each vertex. A corner itself often touches another shape; a little inside its faces says more about them.
Samples SampleVertices(const MeshData& mesh, float lift) {
    // xyz sums the middles of the triangles around a vertex and w counts them; a vertex without
    // triangles has w 0, hence the max below.
    std::vector<Vec4> middles(mesh.vertices.size(), Vec4(0));
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        Vec3 sum(0);
        for (size_t j = 0; j < 3; ++j) sum += mesh.vertices[mesh.indices[i + j]].position;
        for (size_t j = 0; j < 3; ++j) middles[mesh.indices[i + j]] += Vec4(sum / 3.0f, 1);
    }
    Samples samples;
    for (size_t i = 0; i < mesh.vertices.size(); ++i) {
        const Vertex& vertex = mesh.vertices[i];
        Vec3 middle = Vec3(middles[i]) / std::max(middles[i].w, 1.0f);
        samples.Add(glm::mix(vertex.position, middle, 0.12f) + vertex.normal * lift, vertex.normal);
    }
    return samples;
}

/// Four for each triangle: its middle and those of its sides.
Samples SampleTriangles(const MeshData& mesh, float lift) {
    // The order is relied on: triangle t owns the samples 4t to 4t + 3, which IsSeen and
    // ShowsFromAfar look up.
    Samples samples;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const Vertex &a = mesh.vertices[mesh.indices[i]], &b = mesh.vertices[mesh.indices[i + 1]],
                     &c = mesh.vertices[mesh.indices[i + 2]];
        Vec3 middle = (a.position + b.position + c.position) / 3.0f;
        samples.Add(middle + a.normal * lift, a.normal);
        for (const auto& [from, to] : {std::pair(a, b), std::pair(b, c), std::pair(c, a)})
            samples.Add(glm::mix((from.position + to.position) / 2.0f, middle, 0.1f) + a.normal * lift, a.normal);
    }
    return samples;
}

// Weights are never negative, so the sum rises above 0 as soon as one of the seven samples sees
// some sky.
bool IsSeen(const MeshData& mesh, size_t triangle, const Samples& corners, const Samples& insides) {
    float seen = 0;
    for (size_t i = 0; i < 3; ++i) seen += corners.seen[mesh.indices[triangle * 3 + i]];
    for (size_t i = 0; i < 4; ++i) seen += insides.seen[triangle * 4 + i];
    return seen > 0;
}

// The mean of the four samples. An open face that looks straight up gets about 28 * 0.56 = 15.7,
// one that looks straight down gets 0.
bool ShowsFromAfar(size_t triangle, const Samples& insides) {
    constexpr float kLeast = 2;
    float seen = 0;
    for (size_t i = 0; i < 4; ++i) seen += insides.seen[triangle * 4 + i];
    return seen / 4 > kLeast;
}

void RemoveUnseen(MeshData& mesh, const Samples& corners, const Samples& insides, bool isCoarse) {
    std::vector<uint32_t> kept;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const uint32_t* triangle = &mesh.indices[i];
        // Parts other than 0 may move and uncover what is hidden at rest, so the full mesh keeps
        // their triangles.
        const bool isKept = isCoarse ? ShowsFromAfar(i / 3, insides)
                                     : mesh.vertices[triangle[0]].part != 0 || IsSeen(mesh, i / 3, corners, insides);
        if (isKept) kept.insert(kept.end(), triangle, triangle + 3);
    }
    constexpr uint32_t kUnused = ~0u;
    // Maps old vertex numbers to new ones, given in the order of first use: kept indices 7 3 9 3 7
    // 2 become 0 1 2 1 0 3.
    std::vector<uint32_t> places(mesh.vertices.size(), kUnused);
    std::vector<Vertex> used;
    for (uint32_t& index : kept) {
        if (places[index] == kUnused) {
            places[index] = static_cast<uint32_t>(used.size());
            used.push_back(mesh.vertices[index]);
        }
        index = places[index];
    }
    mesh.vertices = std::move(used);
    mesh.indices = std::move(kept);
}

}  // namespace

void BakeSkyLight(MeshData& mesh, bool isCoarse) {
    if (mesh.vertices.empty()) return;
    Bounds bounds = mesh.ComputeBounds();
    // Half the diagonal holds the mesh from whichever side it is seen; the little extra keeps the
    // pixel size above 0 even for a single point.
    float radius = glm::length(bounds.HalfSize()) + 0.01f, pixel = 2 * radius / kPixels;
    Samples corners = SampleVertices(mesh, pixel), insides = SampleTriangles(mesh, pixel);

    std::vector<Vec3> projected(mesh.vertices.size());
    for (int i = 0; i < kDirections; ++i) {
        Vec3 sky = SkyDirection(i);
        DepthView view(LookRotation(-sky), bounds.Center(), Vec2(radius), IVec2(kPixels));
        for (size_t j = 0; j < projected.size(); ++j) projected[j] = view.Project(mesh.vertices[j].position);
        for (size_t j = 0; j < mesh.indices.size(); j += 3) {
            view.Draw(projected[mesh.indices[j]], projected[mesh.indices[j + 1]], projected[mesh.indices[j + 2]], 0);
        }
        // Only now is the whole mesh drawn; asked earlier, triangles still to come would hide
        // nothing.
        corners.Look(view, sky, pixel);
        insides.Look(view, sky, pixel);
    }

    for (size_t i = 0; i < mesh.vertices.size(); ++i) {
        Vertex& vertex = mesh.vertices[i];
        // Faces that look well downwards get a fixed 0.25. Its root is 0.5, halfway from the deep
        // shade to full colour, so red is multiplied by 0.8.
        float light = vertex.normal.y < -0.5f ? 0.25f : corners.seen[i] / corners.possible[i];
        Vec3 shade = glm::mix(kDeepShade, Vec3(1), std::sqrt(light));
        vertex.color = {vertex.color.r * shade.x, vertex.color.g * shade.y, vertex.color.b * shade.z, vertex.color.a};
    }
    RemoveUnseen(mesh, corners, insides, isCoarse);
}

}  // namespace engine
