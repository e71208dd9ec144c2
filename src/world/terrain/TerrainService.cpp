#include "world/terrain/TerrainService.h"

#include "core/FGLog.h"
#include "core/LocalizedErrors.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "core/scene/MapMode.h"
#include "data/meta/FGCommonUtil.h"
#include "engine/net/NetSession.h"
#include "engine/objects/Node.h"
#include "net/HostWait.h"
#include "proto_game_core.pb.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "ui/scene/SceneStartError.h"
#include "world/map/MapProtoConverter.h"
#include "world/terrain/MapPhysicsBlocks.h"

namespace fg {
namespace {

[[noreturn]] void Fail(const std::string& reason, const std::string& code) {
    FGLog::LogError("{}: {}", code, reason);
    throw SceneStartError(LocalizedErrors::System(code));
}

}  // namespace

/// A client that enters asks for all tiles.
struct TerrainService::MapRequest {};

struct TerrainService::MapAnswer {
    std::string terrain;  ///< Proto_Terrain_SaveData
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(terrain);
    }
};

/// The server's tiles that changed.
struct TerrainService::MapEdit {
    std::string terrain;
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(terrain);
    }
};

TerrainService::TerrainService(TerrainSettings settings, Node& root, NetSession& net)
    : settings_(std::move(settings)), root_(root), net_(net) {}

TerrainService::~TerrainService() = default;

bool TerrainService::IsServer() const {
    return net_.IsServer() || !net_.IsClient();
}

Routine<> TerrainService::Build() {
    if (IsServer()) {
        Load();
        co_await NextFrame();
    } else {
        co_await FetchFromServer();
    }
    Show();
    if (settings_.isPlayed) co_await MapPhysicsBlocks::Build(grid_, root_);
}

void TerrainService::Show() {
    chunks_ = std::make_unique<TerrainChunkManager>(grid_, settings_.look, root_);
    const auto onGround = [this](const GridRect& tiles) {
        edited_ = edited_.Unite(tiles);
        chunks_->MarkGroundDirty(tiles);
    };
    const auto onTop = [this](const GridRect& tiles) {
        edited_ = edited_.Unite(tiles);
        chunks_->MarkTopDirty(tiles);
    };
    rules_ = std::make_unique<TileRuleGroup>(grid_, TileRuleGroup::Listener{onGround, onTop});
    rules_->RunAll();
    edited_ = {};
    FGNotifyCenter& notify = FarrowgateFacade::NOTIFY();
    notify.AddListener(Notices::kTilesTaken, this, [this] { chunks_->MarkBuildingsDirty(); });
    notify.AddListener(Notices::kBarrenGroundMoved, this, &TerrainService::FindBarrenGround);
    if (IsServer()) net_.HandleOnServer<MapRequest>(this, &TerrainService::SendMap);
}

/// All who forbid building around them mark their tiles anew.
void TerrainService::FindBarrenGround() {
    grid_.ForEachTile([](TileInfo& tile) { tile.inNoBuildZone = false; });
    FarrowgateFacade::NOTIFY().Broadcast(Notices::kMarkBarrenGround);
    chunks_->RefreshBarrenGround();
}

float TerrainService::GroundHeightAt(Vec3 position) {
    constexpr float kAboveGround = 0.01f;
    constexpr float kFoundation = 0.12f;  // as its model is

    auto* terrain = GameFacade::Find<TerrainService>();
    const TileInfo* tile = terrain ? terrain->Grid().TryGetTile(FGCommonUtil::CellKey(position)) : nullptr;
    float height = kAboveGround;
    if (tile && tile->IsHill()) height += kHillHeight;
    if (tile && tile->foundationOccupant && CurrentMapMode() == MapMode::TD) height += kFoundation;
    return height;
}

void TerrainService::Tick() {
    if (chunks_) chunks_->Tick();
}

void TerrainService::Load() {
    Proto_Terrain_SaveData saved;
    if (settings_.isStored) {
        constexpr const char* kFile = "Terrain.init";
        // The scene doesn't begin, so nobody builds on a map that isn't theirs.
        if (SaveCoordinator::Get().ReadState(kFile, saved) == StoredState::Unreadable)
            Fail("the map's land can't be read", "Error_91920");
        SaveCoordinator::Get().Keep(kFile, this, &TerrainService::ToMessage);
    }
    if (saved.tilelist().empty()) return grid_.FillWithLand(settings_.size);
    MapProtoConverter::LoadFromProto(saved, settings_.size, grid_);
    for (int x = 0; x < grid_.Size().x; ++x) {
        for (int y = 0; y < grid_.Size().y; ++y) {
            if (!grid_.TryGetTile(x, y)) grid_.Add({x, y})->bottom.logicType = BottomLogic::kLand;
        }
    }
}

Proto_Terrain_SaveData TerrainService::ToMessage() {
    return MapProtoConverter::SaveToProto(grid_);
}

Routine<> TerrainService::FetchFromServer() {
    Answer<bool> isReadable;
    // Read as it comes: the next message may be an edit of it.
    net_.HandleOnClient<MapAnswer>(this, [this, isReadable](const MapAnswer& message) {
        Proto_Terrain_SaveData saved;
        bool isRead = ReadMessage(message.terrain, saved, "the host's map");
        if (isRead) MapProtoConverter::LoadFromProto(saved, settings_.size, grid_);
        isReadable.Give(isRead);
    });
    net_.HandleOnClient<MapEdit>(this, &TerrainService::TakeEdit);
    net_.SendToServer(MapRequest{});
    for (HostWait wait(net_); !isReadable.IsGiven(); wait.Check()) co_await NextFrame();
    const bool isRead = co_await isReadable;
    if (!isRead) Fail("the host's map can't be read", "Error_91921");
}

void TerrainService::SendMap(NetConnection& connection, const MapRequest&) {
    Proto_Terrain_SaveData saved = MapProtoConverter::SaveToProto(grid_);
    net_.SendTo(connection, MapAnswer{WriteMessage(saved)});
}

void TerrainService::ApplyEdits() {
    if (!rules_) return;
    rules_->RunAll();
    GridRect edited = std::exchange(edited_, {});
    if (!edited.IsEmpty() && net_.IsServer() && net_.HasRemoteClients()) SendEdit(edited);
}

void TerrainService::SendEdit(const GridRect& tiles) {
    Proto_Terrain_SaveData changed = MapProtoConverter::SaveToProto(grid_, tiles);
    net_.SendToAll(MapEdit{WriteMessage(changed)});
}

void TerrainService::TakeEdit(const MapEdit& edit) {
    Proto_Terrain_SaveData changed;
    if (!ReadMessage(edit.terrain, changed, "the host's edit of the map")) return;
    GridRect tiles = MapProtoConverter::UpdateFromProto(changed, grid_);
    if (!chunks_) return;
    chunks_->MarkGroundDirty(tiles);
    chunks_->MarkTopDirty(tiles);
}

}  // namespace fg
