#pragma once
#include "core/scene/GameSystem.h"
#include "input/GameCameraManager.h"
#include "net/Announced.h"
#include "proto_main_game_gameplay.pb.h"
#include "world/fog/GridCellTable.h"

namespace fg {

class FowActorStatusProvider;
class FowSightComponent;
class InfluenceManager;
class OSOServices;

/// The fog of war of defence maps: a side sees what lies around its people and those of its allies, and knows for good
/// what it has seen. Only sides with players see. Without fog everything is in view:
///
///     if (FogOfWarManager::GetTileVisibility(side, tile) == FowStatus::InView) ...
///
/// The host counts for all of them, a guest for his own side, from the objects and eyes that both have.
class FogOfWarManager final : public GameSystem, public IVeil {
  public:
    static inline bool StaticFogSwitch = false;  ///< on: games that begin from now on have no fog

    static constexpr Runs kRuns{
        .maps = MapMode::Defence, .turn = TickStep::FogOfWar, .isWanted = [] { return !StaticFogSwitch; }};
    FogOfWarManager();

    /// In games on this kind of map.
    static bool IsFogEnabled() { return CurrentMapMode() == kRuns.maps && !StaticFogSwitch; }
    static FowStatus GetTileVisibility(Side side, IVec2 tile);

    // Who plays on this device
    FowStatus GetLocalVisibility(IVec2 tile) const;
    /// All tiles as they know them, row by row. Another LocalVersion says that it has changed.
    const std::vector<FowStatus>& LocalGrid() const { return localGrid_; }
    uint32_t LocalVersion() const { return localVersion_; }
    bool Hides(Vec3 place) const override;

    /// Some player sees the place, or will after a few steps. On the host.
    bool IsNearLight(Vec3 place) const;

    // For scripts, on the host
    static constexpr size_t kMostEyes = 200;  ///< further ones don't open: each is counted anew all the time
    /// From now on those sides see so far around the tile, for which the game needn't go on. One of the same name goes.
    /// `seers` is what InfluenceManager::ListMatching takes.
    void AddMapEye(const std::string& uid, const std::string& seers, IVec2 tile, float range);
    void RemoveMapEye(const std::string& uid);

    void Tick() override;

    // For the components of these names
    void Add(FowSightComponent& sight);
    void Add(FowActorStatusProvider& status);

    /// What is saved with the game, and what a guest learns when he comes: what sides know, and the eyes of scripts.
    Proto_GamePlay_FOW_SaveData ToMessage();
    void Take(const Proto_GamePlay_FOW_SaveData& saved);

  private:
    struct NetMsg_ClientRequest_InitSync_FOW;
    struct NetMsg_ServerResponse_InitSync_FOW;

    void OnRequest(NetConnection& guest, const NetMsg_ClientRequest_InitSync_FOW& request);
    void TakeEye(const Proto_GamePlay_FOW_Eye& eye);
    void Count();
    void UpdateSide(Side side);
    void ShowLight();

    OSOServices& objects_;
    const InfluenceManager& sides_;
    GridCellTable cells_;
    FowTexture picture_;
    Announced<Proto_GamePlay_FOW_Eye> eye_{this, &FogOfWarManager::TakeEye};
    std::map<std::string, Proto_GamePlay_FOW_Eye> eyes_;
    std::vector<Ref<FowSightComponent>> sights_;
    std::vector<Ref<FowActorStatusProvider>> statuses_;
    double nextCount_ = 0;  ///< game time
    std::vector<FowStatus> localGrid_;
    uint32_t localVersion_ = 0;
};

}  // namespace fg
