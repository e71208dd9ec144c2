/*
 * Keeps the visible terrain of a map up to date, chunk by chunk. The Mark methods only collect
 * changed rectangles and flag the chunks they concern; the next Tick refreshes everything at once.
 * Refresh brings the ground picture up to date first and then rebuilds flagged chunks, because
 * plants are placed by the shore distance read from it. Where things stand, how they are turned
 * and how large they are comes from CellChance of the tile and a number for each purpose, not from
 * a running random state, so that a rebuild doesn't shuffle them.
 */
#include "world/terrain/TerrainChunkManager.h"

#include <glm/gtc/matrix_transform.hpp>

#include "core/FGLog.h"
#include "data/meta/FGCommonUtil.h"
#include "engine/model/Models.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "render/MeshCombiner.h"
#include "render/NoisePicture.h"
#include "world/map/Noise.h"
#include "world/objects/OSOHost.h"

namespace fg {
namespace {

constexpr float kTurnsOfNature = 70;  // degrees by which trees and rocks differ from the right angles that are stored
constexpr float kStepAside = 0.17f;   // tiles
constexpr float kSizesOfNature = 0.3f;

// Plants are too small to be seen from far above.
constexpr float kPlantsWholeUntil = 16, kPlantsGoneFrom = 26;  // sizes of the camera

// What lies on a tile: varieties of its display type.
constexpr int kNothingHere = -1, kTufts = 3, kFlowers = 3, kPebbles = kTufts + kFlowers, kShoreThings = 2;
constexpr float kBeachInland = 0.9f;  // tiles

int WashedAshore(IVec2 tile) {
    // One chance decides whether something lies here, another one what: 0.7 * 2 is cut to variety
    // 1.
    return CellChance(tile, 5) < 0.1f ? static_cast<int>(CellChance(tile, 6) * kShoreThings) : kNothingHere;
}

int GrownAt(IVec2 tile) {
    // Flowers of one kind stand together, in places.
    float lushness = SmoothNoise(Vec2(tile) * 0.21f, 11), chance = CellChance(tile, 5);
    if (lushness > 0.66f && chance < 0.55f) {
        // Adds to the tufts' varieties, so flowers are 3 to 5. A noise of 0.5 gives 4.485, cut to
        // 4, and 4 % 3 = 1 makes variety 4. The slow noise changes little between neighbours,
        // which keeps a kind together.
        return kTufts + static_cast<int>(SmoothNoise(Vec2(tile) * 0.07f, 12) * 2.99f * kFlowers) % kFlowers;
    }
    if (chance > 0.98f) return kPebbles;
    // Tufts grow denser where it is lush: a lushness of 0.5 lets chances below 0.21 through. In
    // the places for flowers this adds nothing while the noise stays within 1, as chances below
    // 0.55 have returned already and the limit here is at most 0.36.
    return chance < 0.06f + 0.3f * lushness ? static_cast<int>(CellChance(tile, 6) * kTufts) : kNothingHere;
}

/// What whoever plays here doesn't see leaves no traces.
bool IsCovered(const TileInfo& tile) {
    return tile.buildingOccupant && tile.buildingOccupant->IsShown();
}

constexpr float kWaterPlantsFrom = 1.2f, kWaterPlantsTo = 2.6f;  // tiles from the shore

std::shared_ptr<Material> LoadMaterial(const std::string& name, const GroundMap& ground) {
    std::shared_ptr<Material> shared = Material::Load(name);
    // A copy, because the ground picture and its place belong to one map and would otherwise be
    // set for whoever else uses the shared material. If loading gives none, an empty one takes its
    // place.
    std::shared_ptr<Material> own = shared ? shared->Copy() : std::make_shared<Material>();
    own->Set("groundMap", std::shared_ptr<const Texture>(ground.Picture()));
    own->Set("groundPlace", ground.Place());
    own->Set("noise", NoisePicture());
    return own;
}

std::string PrefixOf(MapMode mode) {
    if (mode == MapMode::TD) return "TD_";
    // Other modes are reported but still get a look, so the map can be shown.
    if (mode != MapMode::Defence)
        FGLog::LogError("a map of mode {} looks like one of mode Defence", static_cast<int>(mode));
    return "Defence_";
}

}  // namespace

TerrainChunkManager::TerrainChunkManager(MapTileGrid& grid, const TerrainLook& look, Node& root)
    : grid_(grid),
      look_(look),
      root_(root),
      prefix_(PrefixOf(look.mode)),
      hills_(prefix_),
      ground_(grid),
      floors_(grid, ground_) {
    material_ = LoadMaterial(prefix_ + "Ground", ground_);
    waterMaterial_ = LoadMaterial(prefix_ + "Sea", ground_);
    AddWater();
    // Rounded up, so that tiles left over at the far sides get a chunk of their own, which
    // AddChunk clips to the map.
    IVec2 count = (grid.Size() + kChunkSize - 1) / kChunkSize;
    for (int x = 0; x < count.x; ++x) {
        for (int y = 0; y < count.y; ++y) AddChunk({x, y});
    }
    GridRect all{0, 0, grid.Size().x, grid.Size().y};
    // The first Refresh thereby fills the whole shore, including the sea around the map, and
    // builds each chunk.
    MarkGroundDirty(all.Grow(GroundMap::kMargin));
    MarkTopDirty(all);
}

TerrainChunkManager::~TerrainChunkManager() = default;

void TerrainChunkManager::AddWater() {
    auto& water = Node::Make("WaterQuad", &root_).Add<MeshRenderer>();
    water.SetCastsShadow(false);
    water.SetMaterial(waterMaterial_);
    water.SetMesh(std::make_shared<Mesh>(floors_.BuildWater()));
}

void TerrainChunkManager::AddChunk(IVec2 index) {
    Chunk& chunk = chunks_.emplace_back();
    chunk.tiles = GridRect{index.x * kChunkSize, index.y * kChunkSize, kChunkSize, kChunkSize}.ClipTo(grid_.Size());
    Node& node = Node::Make(fmt::format("Chunk {} {}", index.x, index.y), &root_);
    chunk.floor = std::make_shared<Mesh>();
    chunk.floorRenderer = &Node::Make("FloorPlane", &node).Add<MeshRenderer>();
    chunk.floorRenderer->SetCastsShadow(false);
    chunk.floorRenderer->SetMaterial(material_);
    chunk.floorRenderer->SetMesh(chunk.floor);
    if (look_.isInstanced) {
        chunk.pieces = std::make_unique<InstancedMeshBatchBuilder>(material_);
    } else {
        chunk.pieces = std::make_unique<MeshCombiner>(node, material_);
    }
    // Instanced whatever the look says, as Tick sets through Show how much of them is seen.
    chunk.plants = std::make_unique<InstancedMeshBatchBuilder>(material_, false);
}

template <class Mark>
void TerrainChunkManager::MarkChunks(const GridRect& tiles, Mark mark) {
    for (Chunk& chunk : chunks_) {
        const GridRect& own = chunk.tiles;
        // Rectangles that merely share a side are apart, so callers grow theirs first when
        // neighbours are concerned.
        bool isApart = tiles.x >= own.x + own.width || tiles.y >= own.y + own.height ||
                       tiles.x + tiles.width <= own.x || tiles.y + tiles.height <= own.y;
        if (!isApart) mark(chunk);
    }
    // Set even if no chunk was met: a change in the sea around the map still has to reach the
    // ground picture.
    isDirty_ = true;
}

void TerrainChunkManager::MarkGroundDirty(const GridRect& tiles) {
    changedGround_ = changedGround_.Unite(tiles);
    // Floors and hills also depend on ground outside their chunk: beaches reach over its side, and
    // the bends of a hill follow from the blocks around. Without growing the rectangle, chunks
    // next to a change would keep their old shape.
    MarkChunks(tiles.Grow(FloorPlaneBuilder::kBeachTiles), [](Chunk& chunk) { chunk.isFloorDirty = true; });
    MarkChunks(tiles.Grow(MapBlockGrid::kBlock), [](Chunk& chunk) { chunk.isTopDirty = true; });
}

void TerrainChunkManager::MarkTopDirty(const GridRect& tiles) {
    // Remembered for the shade of trees, which Refresh paints anew for this rectangle.
    changedTop_ = changedTop_.Unite(tiles);
    MarkChunks(tiles.Grow(MapBlockGrid::kBlock), [](Chunk& chunk) { chunk.isTopDirty = true; });
}

void TerrainChunkManager::MarkBuildingsDirty() {
    for (Chunk& chunk : chunks_) {
        uint64_t covered = HashCoveredTiles(chunk.tiles);
        // Stores the new hash and compares the old one in the same step. Chunks where no tile
        // changed in what matters to plants or bare ground are passed over, so this can be called
        // after any change of buildings without rebuilding the whole map.
        if (std::exchange(chunk.coveredTiles, covered) == covered) continue;
        chunk.arePlantsDirty = isDirty_ = true;
        changedBareGround_ = changedBareGround_.Unite(chunk.tiles);
    }
}

void TerrainChunkManager::SetPlantShare(float share) {
    // The same share again costs nothing; only a new one has the plants collected anew.
    if (std::exchange(plantShare_, share) == share) return;
    for (Chunk& chunk : chunks_) chunk.arePlantsDirty = true;
    isDirty_ = true;
}

uint64_t TerrainChunkManager::HashCoveredTiles(const GridRect& tiles) {
    uint64_t hash = 0;
    grid_.ForEachTileInRect(tiles, [&](const TileInfo& tile) {
        // Each tile adds 1 to 4: 2 if plants can't grow there, 1 if it is bare, and 1 in any case.
        // A blocked and bare tile adds 4. The multiplication makes the order of tiles count, so
        // that a building moved by one tile changes the hash; overflow simply wraps.
        hash = hash * 0x9E3779B97F4A7C15u + 2 * !IsFreeForPlants(tile) + IsBare(tile) + 1;
    });
    return hash;
}

bool TerrainChunkManager::IsFreeForPlants(const TileInfo& tile) {
    const bool isOpen = tile.IsWater() || tile.IsHill() || tile.IsOpenLand();
    return isOpen && !IsCovered(tile) && !tile.foundationOccupant && !tile.HasTrainTrack() && !tile.IsHaveWaterTrap() &&
           !tile.IsTrodden();
}

bool TerrainChunkManager::IsBesideCliff(const TileInfo& tile) const {
    for (int x = -1; x <= 1; ++x) {
        for (int y = -1; y <= 1; ++y) {
            const TileInfo* beside = grid_.TryGetTile(tile.index + IVec2(x, y));
            // The edge of the map counts as a cliff too. The tile itself is among the nine, so one
            // that is no hill always gives true.
            if (!beside || !beside->IsHill()) return true;
        }
    }
    return false;
}

bool TerrainChunkManager::IsBare(const TileInfo& tile) const {
    if (tile.IsTrodden() || tile.HasTrainTrack()) return true;
    if (!tile.IsLand() || !IsCovered(tile)) return false;
    // Without the callback each shown building on land leaves bare ground. The occupant can't be
    // null here, as IsCovered has just tested it.
    return !leavesBareGround || leavesBareGround(*tile.buildingOccupant);
}

void TerrainChunkManager::RefreshBarrenGround() {
    // Paints the whole map at once and doesn't wait for Tick; no Mark method leads here, so it has
    // to be called when the zones have changed.
    ground_.UpdateCover(GroundMap::kBarren, {0, 0, grid_.Size().x, grid_.Size().y},
                        [](const TileInfo& tile) { return tile.inNoBuildZone && tile.IsLand() && !tile.IsHill(); });
}

void TerrainChunkManager::Tick() {
    if (isDirty_) Refresh();
    const Camera* camera = Camera::Main();
    float size = camera ? camera->Size() : 0;
    // All plants up to a size of 16, half at 21 and none from 26 on. Without a camera the size is
    // 0, which shows them all.
    float plants = glm::clamp((kPlantsGoneFrom - size) / (kPlantsGoneFrom - kPlantsWholeUntil), 0.0f, 1.0f);
    for (Chunk& chunk : chunks_) {
        chunk.pieces->Tick();
        chunk.plants->Show(plants);
    }
}

void TerrainChunkManager::Refresh() {
    isDirty_ = false;
    // Must come before the next call, which empties `changedGround_`; with an empty rectangle
    // UpdateShore would return without doing anything.
    ground_.UpdateShore(changedGround_);
    // New ground can also change what is bare, so both rectangles are painted together, and each
    // is emptied for the next round.
    ground_.UpdateCover(GroundMap::kBare,
                        std::exchange(changedGround_, {}).Unite(std::exchange(changedBareGround_, {})),
                        [this](const TileInfo& tile) { return IsBare(tile); });
    ground_.UpdateCover(GroundMap::kTreeShade, std::exchange(changedTop_, {}),
                        [](const TileInfo& tile) { return tile.IsTree(); });
    for (Chunk& chunk : chunks_) RefreshChunk(chunk);
}

void TerrainChunkManager::RefreshChunk(Chunk& chunk) {
    bool isChanged = chunk.isFloorDirty || chunk.isTopDirty;
    if (chunk.isFloorDirty) chunk.floor->SetData(floors_.Build(chunk.tiles));
    if (chunk.isTopDirty) chunk.pieces->Refresh(CollectPieces(chunk.tiles));
    // Plants follow the shore and the hills as well, so a new floor or top renews them even if no
    // building has changed.
    if (chunk.arePlantsDirty || isChanged) chunk.plants->Refresh(CollectPlants(chunk.tiles));
    chunk.isFloorDirty = chunk.isTopDirty = chunk.arePlantsDirty = false;
    // Adds 1 or 0. Chunks where just the plants were renewed aren't counted.
    rebuilds_ += isChanged;
}

const std::shared_ptr<Mesh>& TerrainChunkManager::GetBlockMesh(int type, int variety, const std::string& prefix) {
    std::string name = fmt::format("{}Terrain_Block_{}_{}", prefix, type, variety);
    // The entry is made before the search, so that a model which isn't found stays in the cache as
    // null and isn't searched for each time; AddPiece skips it.
    auto [place, isNew] = meshCache_.try_emplace(name);
    if (!isNew) return place->second;
    place->second = Models::Get().FindMesh(name);
    return place->second;
}

void TerrainChunkManager::AddPiece(std::vector<StillPiece>& pieces, const std::shared_ptr<Mesh>& mesh, Vec3 position,
                                   float yaw, float scale) const {
    // Keeps missing models and meshes without triangles away from the builders.
    if (!mesh || mesh->Data().indices.empty()) return;
    // Read from the right: the mesh is scaled, then turned about its own origin and only then
    // moved to its place.
    Mat4 place = glm::translate(Mat4(1), position) * glm::mat4_cast(FromEuler({0, yaw, 0}));
    pieces.push_back({mesh, glm::scale(place, Vec3(scale))});
}

std::vector<StillPiece> TerrainChunkManager::CollectPieces(const GridRect& tiles) {
    std::vector<StillPiece> pieces;
    MapBlockGrid blocks(grid_);
    // Hills go by blocks, each with one mesh around the block's centre, while trees and rocks
    // below go by single tiles.
    blocks.ForEachBlockInRect(tiles, [&](IVec2 block, const TileInfo& first) {
        Vec3 centre = FGCommonUtil::CellCentreScaled(block);
        const TileLayer& top = first.top;
        if (first.IsHill())
            AddPiece(pieces, hills_.Get(blocks, block, top), centre, static_cast<float>(top.displayRotation));
    });
    grid_.ForEachTileInRect(tiles, [&](const TileInfo& tile) {
        if (tile.top.displayType == TopDisplay::kTree || tile.top.displayType == TopDisplay::kRock)
            AddStanding(pieces, tile);
    });
    return pieces;
}

void TerrainChunkManager::AddStanding(std::vector<StillPiece>& pieces, const TileInfo& tile) {
    // With chances from 0 to 1 this moves a thing by at most 0.17 tiles either way, turns it by up
    // to 35 degrees from its stored rotation and gives it a scale of 0.85 to 1.15.
    float aside = CellChance(tile.index, 1) - 0.5f, ahead = CellChance(tile.index, 2) - 0.5f;
    float yaw = static_cast<float>(tile.top.displayRotation) + (CellChance(tile.index, 3) - 0.5f) * kTurnsOfNature;
    float scale = 1 + (CellChance(tile.index, 4) - 0.5f) * kSizesOfNature;
    Vec3 centre = FGCommonUtil::CellCentre(tile.index) + Vec3(aside, 0, ahead) * (2 * kStepAside);
    AddPiece(pieces, GetBlockMesh(tile.top.displayType, tile.top.displayVariety, ""), centre, yaw, scale);
}

std::vector<StillPiece> TerrainChunkManager::CollectPlants(const GridRect& tiles) {
    std::vector<StillPiece> plants;
    grid_.ForEachTileInRect(tiles, [&](const TileInfo& tile) {
        // Water has its own plants, added by block further down. On hills only tiles with hill on
        // every side are used, so that nothing hangs over a cliff.
        if (tile.IsWater() || !IsFreeForPlants(tile) || (tile.IsHill() && IsBesideCliff(tile))) return;
        // The chance of a tile stays the same, so a larger share only adds plants to those already
        // there, and a smaller one takes some away without moving the others.
        if (CellChance(tile.index, 13) >= plantShare_) return;
        // Land is negative, so this holds for tiles whose middle is less than 0.9 tiles from the
        // shore: -0.5 is beach, -2 is meadow. Hills never count as beach, however near the water
        // is.
        bool isBeach = !tile.IsHill() && ground_.ShoreDistance(Vec2(tile.index) + 0.5f) > -kBeachInland;
        int variety = isBeach ? WashedAshore(tile.index) : GrownAt(tile.index);
        if (variety == kNothingHere) return;
        Vec3 aside(CellChance(tile.index, 7) - 0.5f, 0, CellChance(tile.index, 8) - 0.5f);
        // Plants on a hill have to be lifted to its top, as the centre of a cell doesn't know of
        // it.
        const Vec3 up(0, tile.IsHill() ? kHillHeight : 0, 0);
        const auto& mesh = GetBlockMesh(isBeach ? BottomDisplay::kShore : BottomDisplay::kMeadow, variety, prefix_);
        AddPiece(plants, mesh, FGCommonUtil::CellCentre(tile.index) + aside * 0.7f + up,
                 CellChance(tile.index, 9) * 360, 0.8f + 0.5f * CellChance(tile.index, 10));
    });
    AddWaterPlants(plants, tiles);
    return plants;
}

/// Near the shore, one group for each block.
void TerrainChunkManager::AddWaterPlants(std::vector<StillPiece>& plants, const GridRect& tiles) {
    MapBlockGrid(grid_).ForEachBlockInRect(tiles, [&](IVec2 block, const TileInfo& first) {
        Vec3 centre = FGCommonUtil::CellCentreScaled(block);
        const float shore = ground_.ShoreDistance({centre.x, centre.z});
        // Neither right at the beach nor far out: 1.2 to 2.6 tiles from the shore, measured at the
        // block's centre.
        if (!first.IsWater() || shore < kWaterPlantsFrom || shore > kWaterPlantsTo) return;
        if (CellChance(block, 13) >= plantShare_) return;
        bool isFree = true;
        // The group spreads over the whole block, so a single tile that is taken, by a building or
        // a water trap for instance, keeps it away.
        grid_.ForEachTileInRect({first.index.x, first.index.y, MapBlockGrid::kBlock, MapBlockGrid::kBlock},
                                [&](const TileInfo& tile) { isFree = isFree && IsFreeForPlants(tile); });
        if (!isFree) return;
        // Set only now, since the shore was looked up by x and z alone.
        centre.y = FloorPlaneBuilder::kWaterHeight;
        const TileLayer& bottom = first.bottom;
        AddPiece(plants, GetBlockMesh(bottom.displayType, bottom.displayVariety, prefix_), centre,
                 static_cast<float>(bottom.displayRotation));
    });
}

}  // namespace fg
