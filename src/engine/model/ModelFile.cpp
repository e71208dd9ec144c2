/*
 * Packs a model and the sources it was made from into bytes, and reads it back only if maker,
 * checksum and sources still fit. The maker's code and the checksum stand in front of what the
 * checksum covers: sources, name, parts, bounds, both meshes and the animation message. Read takes
 * them in the order in which Write put them, so the two must change together. Normals and alpha
 * aren't stored: reading finds the normals from the faces and sets alpha to 1.
 */
#include "engine/model/ModelFile.h"

#include <zlib.h>

#include "engine/model/AnimationMessage.h"
#include "engine/net/Wire.h"

namespace engine {
namespace {

constexpr std::string_view kMadeBy = FARROWGATE_MODEL_CODE;  // another one for each change of what makes models

/// Faces are flat, so their normals needn't be stored.
void SetNormals(MeshData& mesh) {
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        Vertex *a = &mesh.vertices[mesh.indices[i]], *b = &mesh.vertices[mesh.indices[i + 1]],
               *c = &mesh.vertices[mesh.indices[i + 2]];
        // The factors make the product a million times longer without turning it, which keeps that
        // of a tiny face away from 0. A vertex shared by several faces would end up with the
        // normal of the last one.
        const Vec3 normal =
            SafeNormalize(glm::cross((b->position - a->position) * 1000.0f, (c->position - a->position) * 1000.0f));
        a->normal = b->normal = c->normal = normal;
    }
}

// Clamped first, so that the result fits into a byte. 0.5 becomes 128 and is read back as 128 /
// 255, about 0.502.
uint8_t ToByte(float share) {
    return static_cast<uint8_t>(std::lround(std::clamp(share, 0.0f, 1.0f) * 255));
}

struct StoredVertex {
    Vec3 position{0};
    uint8_t red = 0, green = 0, blue = 0, team = 0, part = 0;

    template <class Wire>
    void Serialize(Wire& wire) {
        wire(position, red, green, blue, team, part);
    }
};

void Write(WireWriter& wire, const MeshData& mesh) {
    std::vector<StoredVertex> vertices;
    for (const Vertex& vertex : mesh.vertices) {
        const Color& color = vertex.color;
        vertices.push_back(
            {vertex.position, ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(vertex.team), vertex.part});
    }
    wire(vertices, mesh.indices);
}

void Read(WireReader& wire, MeshData& mesh) {
    std::vector<StoredVertex> vertices;
    wire(vertices, mesh.indices);
    mesh.vertices.reserve(vertices.size());
    for (const StoredVertex& stored : vertices) {
        Vertex& vertex = mesh.vertices.emplace_back();
        vertex.position = stored.position;
        vertex.color = {stored.red / 255.0f, stored.green / 255.0f, stored.blue / 255.0f, 1};
        vertex.team = stored.team / 255.0f;
        vertex.part = stored.part;
    }
    // SetNormals uses the indices as they are, so they are checked before it runs.
    if (std::ranges::any_of(mesh.indices, [&](uint32_t index) { return index >= vertices.size(); })) return wire.Fail();
    SetNormals(mesh);
}

}  // namespace

uint32_t ModelFile::Checksum(std::string_view bytes) {
    return static_cast<uint32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

std::string ModelFile::Write(ModelData model, std::vector<Source> sources) {
    WireWriter content;
    content(sources, model.name, model.parts, model.bounds.min, model.bounds.max);
    // Inside the member Write its name hides the free function, so engine:: is needed.
    engine::Write(content, model.mesh);
    engine::Write(content, model.coarse);
    content(ToMessage(model));
    WireWriter file;
    file(std::string(kMadeBy), Checksum(content.Data()));
    file.Bytes(content.Data());
    return file.Take();
}

std::optional<ModelData> ModelFile::Read(std::string_view bytes, const std::function<bool(const Source&)>& isSame) {
    WireReader wire(bytes);
    const auto madeBy = wire.Get<std::string>();
    const auto checksum = wire.Get<uint32_t>();
    // Of 1000 bytes with 960 remaining, the content starts at 40. The maker is compared first, so
    // another maker's file isn't summed up at all.
    if (madeBy != kMadeBy || checksum != Checksum(bytes.substr(bytes.size() - wire.Remaining()))) return std::nullopt;
    // Asked before the meshes are read, so a file whose sources changed is given up early.
    if (!std::ranges::all_of(wire.Get<std::vector<Source>>(), isSame)) return std::nullopt;
    ModelData model;
    wire(model.name, model.parts, model.bounds.min, model.bounds.max);
    engine::Read(wire, model.mesh);
    engine::Read(wire, model.coarse);
    google::protobuf::ArenaOptions roomy;  // for thousands of small messages
    roomy.start_block_size = roomy.max_block_size = 1 << 20;
    google::protobuf::Arena arena(roomy);
    // The message lives in the arena and goes with it; ReadMessage copies what the model keeps.
    auto& animation = *google::protobuf::Arena::CreateMessage<Proto_FG_GPU_Animated_Target>(&arena);
    wire(animation);
    ReadMessage(animation, model);
    return wire.IsComplete() ? std::optional(std::move(model)) : std::nullopt;
}

}  // namespace engine
