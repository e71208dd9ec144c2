#pragma once
#include <functional>
#include <memory>

#include "engine/frame/Routine.h"
#include "engine/objects/Ref.h"
#include "world/map/MapTileGrid.h"
#include "world/map/TileRuleGroup.h"
#include "world/terrain/TerrainChunkManager.h"

namespace engine {
class NetConnection;
class NetSession;
}  // namespace engine

class Proto_Terrain_SaveData;

namespace fg {

struct TerrainSettings {
    TerrainLook look;
    IVec2 size{60};         ///< as the map project says; a file knows only its tiles
    bool isStored = false;  ///< read and kept with the map or game that is open, see SaveCoordinator
    bool isPlayed = false;  ///< the ground is solid; the editor's isn't
};

/// The map of the running scene. The scene's start creates it and waits for Build before anything else asks for tiles;
/// then it calls Tick every frame. Whoever binds an object to tiles or frees them broadcasts Notices::kTilesTaken at
/// the frame's end, and Notices::kBarrenGroundMoved when it forbids building around it; Notices::kMarkBarrenGround asks
/// these to set TileInfo::inNoBuildZone.
class TerrainService : public Trackable {
  public:
    /// Shown below `root`.
    TerrainService(TerrainSettings settings, Node& root, NetSession& net);
    ~TerrainService() override;

    /// On the server the map comes from its file, on a client from the server. Throws SceneStartError when it can't be
    /// had.
    Routine<> Build();
    /// Every frame.
    void Tick();

    /// Instead of Build, for maps that are made on the spot: shows the tiles as they are in the grid.
    void Show();

    /// Where marks and dragged things lie: a little above the ground of the running scene, with a map or without.
    static float GroundHeightAt(Vec3 position);

    MapTileGrid& Grid() { return grid_; }
    MapBlockGrid& Blocks() { return blocks_; }
    TerrainChunkManager& Chunks() { return *chunks_; }
    const TerrainSettings& Settings() const { return settings_; }

    /// After logic types were changed, and the display types there set to undecided: decides what all looks like, shows
    /// it from the next Tick on, and on the server sends what changed to all players.
    void ApplyEdits();

  private:
    struct MapRequest;
    struct MapAnswer;
    struct MapEdit;

    bool IsServer() const;
    void FindBarrenGround();
    void Load();
    Proto_Terrain_SaveData ToMessage();
    Routine<> FetchFromServer();
    void SendMap(NetConnection& connection, const MapRequest& request);
    void SendEdit(const GridRect& tiles);
    void TakeEdit(const MapEdit& edit);

    TerrainSettings settings_;
    Node& root_;
    NetSession& net_;
    MapTileGrid grid_;
    MapBlockGrid blocks_{grid_};
    std::unique_ptr<TerrainChunkManager> chunks_;
    std::unique_ptr<TileRuleGroup> rules_;
    GridRect edited_;  // since the last ApplyEdits
};

}  // namespace fg
