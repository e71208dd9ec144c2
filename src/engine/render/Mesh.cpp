/*
 * Holds a shape on the CPU, keeps bounds around all its movement, and brings it to the GPU when
 * asked. SetData raises a version and OnGpu sends the packed vertices when that differs from the
 * one last sent, so several changes between two calls cost one transfer. The frames of moving
 * parts go into a texture of their own, built once because they don't change after construction.
 */
#include "engine/render/Mesh.h"

namespace engine {
namespace {

/// Vertex, as small as the GPU can read it.
struct PackedVertex {
    Vec3 position;
    Vec3 normal;
    Vec2 uv;
    uint32_t color;
    // Team and part must stay side by side in this order, as attribute 4 reads two bytes from the
    // offset of team.
    uint8_t team, part, unused[2];
};

const std::vector<GpuMesh::Attribute> kVertexLayout = {
    {0, GpuMesh::Attribute::Type::Float, 3, offsetof(PackedVertex, position)},
    {1, GpuMesh::Attribute::Type::Float, 3, offsetof(PackedVertex, normal)},
    {2, GpuMesh::Attribute::Type::Float, 2, offsetof(PackedVertex, uv)},
    {3, GpuMesh::Attribute::Type::ByteAsFraction, 4, offsetof(PackedVertex, color)},
    {4, GpuMesh::Attribute::Type::Byte, 2, offsetof(PackedVertex, team)},
};

PackedVertex Pack(const Vertex& vertex) {
    // Clamped first, because a value outside 0 to 255 would wrap around in the byte. A team of 0.5
    // gives 127.5 and is rounded to 128.
    auto team = static_cast<uint8_t>(std::lround(glm::clamp(vertex.team, 0.0f, 1.0f) * 255));
    return {vertex.position, vertex.normal, vertex.uv, PackColor(vertex.color), team, vertex.part, {}};
}

}  // namespace

Mesh::Mesh(MeshData data, std::shared_ptr<const PartFrames> frames, MeshData coarse)
    : data_(std::move(data)), frames_(std::move(frames)) {
    UpdateBounds();
    // The inner mesh gets no coarse one itself, which ends the recursion.
    if (!coarse.indices.empty()) coarse_ = std::make_unique<Mesh>(std::move(coarse));
}

Mesh::~Mesh() = default;

void Mesh::SetData(MeshData data) {
    data_ = std::move(data);
    ++version_;
    UpdateBounds();
}

void Mesh::UpdateBounds() {
    bounds_ = data_.ComputeBounds();
    if (!frames_ || data_.vertices.empty()) return;

    // One box for each part at rest, left empty for parts without vertices, so that these don't
    // widen the bounds. Moving eight corners instead of every vertex may make the bounds too
    // large, but not too small.
    std::vector<std::optional<Bounds>> parts(static_cast<size_t>(frames_->partCount));
    for (const Vertex& vertex : data_.vertices) {
        if (vertex.part >= parts.size()) continue;
        std::optional<Bounds>& box = parts[vertex.part];
        if (!box) box = {vertex.position, vertex.position};
        box->Include(vertex.position);
    }
    for (size_t i = 0; i < frames_->places.size(); ++i) {
        // Places lie frame by frame: with 3 parts, index 7 is part 1 of frame 2.
        const std::optional<Bounds>& box = parts[i % parts.size()];
        if (!box) continue;
        for (int corner = 0; corner < 8; ++corner) {
            // The three bits choose min or max for each axis: corner 5, binary 101, is max x, min
            // y and max z.
            Vec3 point = glm::mix(box->min, box->max, Vec3(corner & 1, corner >> 1 & 1, corner >> 2));
            bounds_.Include(Vec3(frames_->places[i] * Vec4(point, 1)));
        }
    }
}

GpuMesh& Mesh::OnGpu() {
    if (!gpu_) gpu_ = std::make_unique<GpuMesh>(sizeof(PackedVertex), kVertexLayout);
    // The versions start at 1 and 0, so the first call sends.
    if (sentVersion_ == version_) return *gpu_;
    sentVersion_ = version_;
    std::vector<PackedVertex> packed;
    packed.reserve(data_.vertices.size());
    for (const Vertex& vertex : data_.vertices) packed.push_back(Pack(vertex));
    gpu_->SetVertices(packed.data(), packed.size());
    gpu_->SetIndices(data_.indices.data(), data_.indices.size());
    return *gpu_;
}

const Texture* Mesh::FrameTexture() {
    if (frameTexture_ || !frames_) return frameTexture_.get();
    std::vector<Vec4> rows;
    rows.reserve(frames_->places.size() * 3);
    for (const Mat4& place : frames_->places) {
        // GLM stores columns, so this gathers rows; the fourth is left out, being 0 0 0 1 for a
        // plain move, turn or scale. With 3 parts the picture is 9 wide, and part 1 of frame 2
        // fills columns 3 to 5 of row 2.
        for (int row = 0; row < 3; ++row) rows.emplace_back(place[0][row], place[1][row], place[2][row], place[3][row]);
    }
    frameTexture_ = std::make_unique<Texture>(IVec2(frames_->partCount * 3, frames_->FrameCount()), std::move(rows));
    return frameTexture_.get();
}

}  // namespace engine
