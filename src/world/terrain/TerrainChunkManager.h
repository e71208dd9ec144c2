#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/scene/MapMode.h"
#include "engine/objects/Ref.h"
#include "render/InstancedMeshBatchBuilder.h"
#include "world/terrain/FloorPlaneBuilder.h"
#include "world/terrain/GroundMap.h"
#include "world/terrain/HillMeshes.h"

namespace engine {
class Material;
class MeshRenderer;
class Node;
}  // namespace engine

namespace fg {

struct TerrainLook {
    MapMode mode = MapMode::Defence;
    bool isInstanced = true;  ///< copies of each piece in one draw call; else each chunk is baked into a mesh
};

/// Shows the map in square chunks. A change costs the chunks that it touches, once a frame, however many there are.
class TerrainChunkManager {
  public:
    /// Large enough for few draw calls, small enough to be rebuilt while somebody paints.
    static constexpr int kChunkSize = 24;

    /// All is shown below `root`, from the next Tick on.
    TerrainChunkManager(MapTileGrid& grid, const TerrainLook& look, Node& root);
    ~TerrainChunkManager();

    // What has to be looked at again
    void MarkGroundDirty(const GridRect& tiles);
    void MarkTopDirty(const GridRect& tiles);
    /// When buildings or tracks may stand elsewhere: plants make room, and the ground shows it.
    void MarkBuildingsDirty();
    /// So much of what could grow or lie about is there, from 0 to 1.
    void SetPlantShare(float share);
    /// Tints the tiles on which nobody may build.
    void RefreshBarrenGround();

    /// The earth is bare on roads, below tracks and below buildings, but not where this says no: below units.
    static inline std::function<bool(const OSOHost&)> leavesBareGround;

    /// Every frame.
    void Tick();
    /// Rebuilds all that is marked.
    void Refresh();

    GroundMap& Ground() { return ground_; }
    /// So many chunks were rebuilt since the start.
    int CountRebuilds() const { return rebuilds_; }

    /// `{Defence_|TD_}Terrain_Block_{type}_{variety}`; null when there is none.
    const std::shared_ptr<Mesh>& GetBlockMesh(int type, int variety, const std::string& prefix);
    const std::string& GetMeshPrefix() const { return prefix_; }

  private:
    struct Chunk {
        GridRect tiles;
        std::shared_ptr<Mesh> floor;
        Ref<MeshRenderer> floorRenderer;
        std::unique_ptr<ITerrainChunkRenderer> pieces;
        std::unique_ptr<InstancedMeshBatchBuilder> plants;
        uint64_t coveredTiles = 0;  ///< changes when buildings come and go
        bool isFloorDirty = true;
        bool isTopDirty = true;
        bool arePlantsDirty = true;
    };

    void AddChunk(IVec2 index);
    void AddWater();
    template <class Mark>
    void MarkChunks(const GridRect& tiles, Mark mark);
    static bool IsFreeForPlants(const TileInfo& tile);
    bool IsBesideCliff(const TileInfo& tile) const;
    bool IsBare(const TileInfo& tile) const;
    uint64_t HashCoveredTiles(const GridRect& tiles);
    void RefreshChunk(Chunk& chunk);
    std::vector<StillPiece> CollectPieces(const GridRect& tiles);
    std::vector<StillPiece> CollectPlants(const GridRect& tiles);
    void AddWaterPlants(std::vector<StillPiece>& plants, const GridRect& tiles);
    void AddPiece(std::vector<StillPiece>& pieces, const std::shared_ptr<Mesh>& mesh, Vec3 position, float yaw,
                  float scale = 1) const;
    void AddStanding(std::vector<StillPiece>& pieces, const TileInfo& tile);

    MapTileGrid& grid_;
    TerrainLook look_;
    Node& root_;
    std::string prefix_;
    HillMeshes hills_;
    GroundMap ground_;
    FloorPlaneBuilder floors_;
    std::shared_ptr<Material> material_, waterMaterial_;
    std::map<std::string, std::shared_ptr<Mesh>> meshCache_;
    std::vector<Chunk> chunks_;
    GridRect changedGround_, changedTop_, changedBareGround_;  // since the ground map was painted
    float plantShare_ = 1;
    bool isDirty_ = true;
    int rebuilds_ = 0;
};

}  // namespace fg
