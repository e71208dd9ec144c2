/*
 * Makes the meshes of hill blocks and keeps them for blocks that look alike. Get finds the corners
 * where the hill bends inwards, turns them into the model's own directions and looks for a mesh of
 * that name and those bends. Only when there is none yet does Make take the model, drop the walls
 * at the block's sides and replace the bent corners by parts of the inner corner's model.
 * Neighbouring blocks decide the bends, so a block must be asked for again when one beside it
 * changes.
 */
#include "world/terrain/HillMeshes.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/model/Models.h"
#include "engine/render/Mesh.h"

namespace fg {
namespace {

// Slightly inside the block's side, so that walls right on it are found despite rounding.
constexpr float kBorder = MapBlockGrid::kBlock / 2.0f - 0.001f;
constexpr float kBendFrom = 0.95f;  // from the block's middle: all of an inner corner's cliff lies beyond it

// Clockwise from above, so that a quarter turn leads from one to the next.
constexpr IVec2 kCorners[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
constexpr int kFirstCorner = 1, kAllCorners = 15;  // bits

/// A bit for each corner where the hill goes on along both sides but not between them.
int BendsOf(const MapBlockGrid& blocks, IVec2 block) {
    const auto isHill = [&](IVec2 at) {
        // A block outside the map has no tile and counts as no hill.
        const TileInfo* first = blocks.TryGetBlockTile(at);
        return first && first->IsHill();
    };
    int bends = 0;
    for (int i = 0; i < 4; ++i) {
        const IVec2 corner = kCorners[i];
        const bool isBend = isHill(block + IVec2(corner.x, 0)) && isHill(block + IVec2(0, corner.y));
        // Hill at (1, 0) and (0, 1) but not at (1, 1) sets bit 0, the first of kCorners.
        if (isBend && !isHill(block + corner)) bends |= 1 << i;
    }
    return bends;
}

Vertex Between(const Vertex& from, const Vertex& to, float share) {
    // What isn't blended below stays as `from` has it.
    Vertex vertex = from;
    vertex.position = glm::mix(from.position, to.position, share);
    vertex.uv = glm::mix(from.uv, to.uv, share);
    vertex.color = Mix(from.color, to.color, share);
    vertex.team = glm::mix(from.team, to.team, share);
    return vertex;
}

/// What lies farther than `distance` from the middle along `way`.
MeshData CutBeyond(const MeshData& mesh, Vec3 way, float distance) {
    MeshData kept;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const auto first = static_cast<uint32_t>(kept.vertices.size());
        for (size_t side = 0; side < 3; ++side) {
            const Vertex& from = mesh.vertices[mesh.indices[i + side]];
            const Vertex& to = mesh.vertices[mesh.indices[i + (side + 1) % 3]];
            const float before = glm::dot(from.position, way) - distance, after = glm::dot(to.position, way) - distance;
            if (before >= 0) kept.vertices.push_back(from);
            // Where the side crosses the plane a vertex is added: 3 before and -1 after give a
            // share of 3 / 4.
            if ((before >= 0) != (after >= 0)) kept.vertices.push_back(Between(from, to, before / (before - after)));
        }
        // Cutting a triangle leaves no corners, three or four. These form a fan around the first:
        // four make (0, 1, 2) and (0, 2, 3), and with none the loop doesn't run.
        for (uint32_t corner = first + 2; corner < kept.vertices.size(); ++corner)
            kept.indices.insert(kept.indices.end(), {first, corner - 1, corner});
    }
    return kept;
}

/// Replaces a corner of the block by that of an inner corner's model, which has its bend at the first one.
MeshData WithBend(const MeshData& block, const MeshData& innerCorner, int corner) {
    const Vec3 x(kCorners[corner].x, 0, 0), z(0, 0, kCorners[corner].y);
    // Negating both direction and distance keeps the near side instead. These two steps take
    // everything up to kBendFrom along x, then the strip beyond it up to kBendFrom along z, which
    // leaves just the corner column empty.
    MeshData bent = CutBeyond(block, -x, -kBendFrom);
    bent.Append(CutBeyond(CutBeyond(block, x, kBendFrom), -z, -kBendFrom));
    MeshData turned;
    turned.Append(innerCorner, glm::mat4_cast(FromEuler({0, 90.0f * static_cast<float>(corner), 0})));
    bent.Append(CutBeyond(CutBeyond(turned, x, kBendFrom), z, kBendFrom));
    return bent;
}

MeshData WithoutInnerWalls(MeshData mesh) {
    auto isInner = [&](const uint32_t* corners) {
        for (int axis : {0, 2}) {
            float least = 1e9f, most = -1e9f;
            for (int i = 0; i < 3; ++i) {
                float at = mesh.vertices[corners[i]].position[axis];
                least = std::min(least, at);
                most = std::max(most, at);
            }
            // Inner only if the whole triangle lies at one side of the block; one that reaches the
            // side with an edge or a corner stays.
            if (least > kBorder || most < -kBorder) return true;
        }
        return false;
    };
    std::vector<uint32_t> kept;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        if (!isInner(&mesh.indices[i])) kept.insert(kept.end(), &mesh.indices[i], &mesh.indices[i] + 3);
    }
    // Only the indices shrink. Vertices keep their places, so the remaining indices stay valid.
    mesh.indices = std::move(kept);
    return mesh;
}

}  // namespace

const std::shared_ptr<Mesh>& HillMeshes::Get(const MapBlockGrid& blocks, IVec2 block, const TileLayer& top) {
    // As the model has them, before it is turned.
    const int turns = ((top.displayRotation / 90) % 4 + 4) % 4, bends = BendsOf(blocks, block);
    // Turns the four bits round in a circle, against the block's rotation. At 90 degrees, bit 1
    // becomes bit 0, while bit 0 is shifted up by 3 and becomes bit 3; the mask drops what leaves
    // the four.
    const int ownBends = (bends >> turns | bends << (4 - turns)) & kAllCorners;
    auto [place, isNew] =
        meshes_.try_emplace(fmt::format("{} {}", NameOf(top.displayType, top.displayVariety), ownBends));
    // A null is kept as well, so a model that wasn't found isn't searched for again.
    if (isNew) place->second = Make(top.displayType, top.displayVariety, ownBends);
    return place->second;
}

std::string HillMeshes::NameOf(int type, int variety) const {
    return fmt::format("{}Terrain_Block_{}_{}", prefix_, type, variety);
}

std::shared_ptr<Mesh> HillMeshes::Make(int type, int variety, int bends) const {
    const std::shared_ptr<Mesh> model = Models::Get().FindMesh(NameOf(type, variety));
    if (!model) return nullptr;
    MeshData mesh = WithoutInnerWalls(model->Data());
    const std::shared_ptr<Mesh> inner = Models::Get().FindMesh(NameOf(TopDisplay::kHillInnerCorner, 0));
    // This model has its first corner bent already, and the bits are in its own directions, so
    // that corner is left alone.
    const int hasAlready = type == TopDisplay::kHillInnerCorner ? kFirstCorner : 0;
    for (int corner = 0; corner < 4 && inner; ++corner) {
        if ((bends & ~hasAlready) >> corner & 1) mesh = WithBend(mesh, WithoutInnerWalls(inner->Data()), corner);
    }
    return std::make_shared<Mesh>(std::move(mesh));
}

}  // namespace fg
