/*
 * Turns the answers of a callback into a flat, coloured mesh on the layer of the FowTexture.
 * Marking dirty only sets a flag, so many changes in one frame cost a single rebuild at the next
 * Tick. That rebuild asks the callback about each tile again, lets levels sink around the explored
 * ones and gives new data to the Mesh which the renderer already holds, so the node needs no
 * further care.
 */
#include "world/terrain/FowExploredMeshBuilder.h"

#include "engine/objects/ComponentType.h"
#include "engine/objects/Layers.h"
#include "engine/objects/Node.h"
#include "engine/render/MeshRenderer.h"
#include "render/FowTexture.h"
#include "world/map/GridRegionSearch.h"

namespace fg {
namespace {

constexpr uint8_t kExplored = 4;
constexpr float kHeight = -1;  // out of the way of all that stands on the ground

}  // namespace

FowExploredMeshBuilder::FowExploredMeshBuilder(Node& parent, IVec2 mapSize, std::function<bool(IVec2 tile)> isExplored)
    : size_(mapSize), isExplored_(std::move(isExplored)), mesh_(std::make_shared<Mesh>()) {
    Node& node = Node::Make("FOW Explored Static", &parent);
    node.SetPosition({0, kHeight, 0});
    node.SetLayer(Layers::Index(FowTexture::kLayer));
    MeshRenderer& renderer = node.Add<MeshRenderer>();
    renderer.SetMaterial(Material::Load("FowExplored"));
    renderer.SetMesh(mesh_);
    renderer.SetCastsShadow(false);
}

void FowExploredMeshBuilder::Tick() {
    if (!isDirty_) return;
    isDirty_ = false;
    FindLevels();
    Rebuild();
}

void FowExploredMeshBuilder::FindLevels() {
    levels_.clear();
    for (int y = 0; y < size_.y; ++y) {
        for (int x = 0; x < size_.x; ++x) levels_.push_back(isExplored_({x, y}) ? kExplored : 0);
    }
    // Goes downwards because each pass starts from the tiles of the level above: 4 gives 3 to its
    // neighbours, these give 2, and those 1, so the fade is three tiles wide.
    for (uint8_t level = kExplored - 1; level > 0; --level) SpreadLevel(level);
}

/// To all tiles without one that touch the next higher level.
void FowExploredMeshBuilder::SpreadLevel(uint8_t level) {
    for (int y = 0; y < size_.y; ++y) {
        for (int x = 0; x < size_.x; ++x) {
            if (LevelAt({x, y}) != level + 1) continue;
            GridRect around = GridRect{x, y, 1, 1}.Grow(1).ClipTo(size_);
            for (int i = 0; i < around.width * around.height; ++i) {
                uint8_t& neighbour = LevelAt(around.Min() + IVec2(i % around.width, i / around.width));
                // Only zeros are filled, so a tile keeps the highest level that reached it.
                if (neighbour == 0) neighbour = level;
            }
        }
    }
}

void FowExploredMeshBuilder::Rebuild() {
    std::vector<GridRect> rects;
    for (uint8_t level = 1; level <= kExplored; ++level) {
        // Searched level by level, so that no rectangle mixes levels and its first tile can speak
        // for the whole.
        auto found = GridRegionSearch::Search(IVec2(0), size_ - 1, [&](IVec2 at) { return LevelAt(at) == level; });
        rects.insert(rects.end(), found.begin(), found.end());
    }
    MeshData ground = GridRegionSearch::MakeGround(rects);
    const size_t corners = 4;
    for (size_t i = 0; i < ground.vertices.size(); ++i) {
        // Relies on four vertices for each rectangle, in the order of `rects`: vertex 9 belongs to
        // rectangle 2, and level 3 gives it a red of 0.75.
        float share = static_cast<float>(LevelAt(rects[i / corners].Min())) / kExplored;
        ground.vertices[i].color = {share, 0, 0, 1};
    }
    mesh_->SetData(std::move(ground));
}

}  // namespace fg
