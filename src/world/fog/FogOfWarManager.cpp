#include "world/fog/FogOfWarManager.h"

#include "data/meta/FGCommonUtil.h"
#include "engine/frame/Clock.h"
#include "engine/net/NetSession.h"
#include "engine/render/Renderer.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "world/fog/FowActorStatusProvider.h"
#include "world/fog/FowSightComponent.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOServices.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

constexpr const char* kFowFile = "FOW.init";

}  // namespace

REGISTER_SYSTEM(FogOfWarManager);

struct FogOfWarManager::NetMsg_ClientRequest_InitSync_FOW {};

struct FogOfWarManager::NetMsg_ServerResponse_InitSync_FOW {
    std::string data;  ///< Proto_GamePlay_FOW_SaveData
    template <class Wire>
    void Serialize(Wire& wire) {
        wire(data);
    }
};

FogOfWarManager::FogOfWarManager()
    : objects_(*GameFacade::Find<OSOServices>()),
      sides_(*GameFacade::Find<InfluenceManager>()),
      cells_(objects_.terrain.Grid().Size()),
      picture_(cells_.Size()) {
    if (auto* camera = GameFacade::Find<GameCameraManager>()) camera->SetVeil(*this);
    NetSession& net = objects_.net;
    if (net.IsServer()) {
        Proto_GamePlay_FOW_SaveData saved;
        SaveCoordinator::Get().ReadState(kFowFile, saved);
        Take(saved);
        SaveCoordinator::Get().Keep(kFowFile, this, &FogOfWarManager::ToMessage);
        net.HandleOnServer<NetMsg_ClientRequest_InitSync_FOW>(this, &FogOfWarManager::OnRequest);
    } else {
        // The clouds part when the answer comes; nobody has to wait for it.
        net.HandleOnClient<NetMsg_ServerResponse_InitSync_FOW>(
            this, [this](const NetMsg_ServerResponse_InitSync_FOW& response) {
                Proto_GamePlay_FOW_SaveData known;
                if (ReadMessage(response.data, known, "the host's fog of war")) Take(known);
            });
        net.SendToServer(NetMsg_ClientRequest_InitSync_FOW{});
    }
}

void FogOfWarManager::OnRequest(NetConnection& guest, const NetMsg_ClientRequest_InitSync_FOW&) {
    Proto_GamePlay_FOW_SaveData known = ToMessage();
    objects_.net.SendTo(guest, NetMsg_ServerResponse_InitSync_FOW{WriteMessage(known)});
}

// --- Questions

FowStatus FogOfWarManager::GetTileVisibility(Side side, IVec2 tile) {
    const auto* fog = GameFacade::Find<FogOfWarManager>();
    return fog ? fog->cells_.GetCell(side, tile) : FowStatus::InView;
}

/// Whoever has no side sees all of the game.
FowStatus FogOfWarManager::GetLocalVisibility(IVec2 tile) const {
    const Side own = sides_.SelfSide();
    return own == kNoSide ? FowStatus::InView : cells_.GetCell(own, tile);
}

bool FogOfWarManager::Hides(Vec3 place) const {
    return GetLocalVisibility(FGCommonUtil::CellKey(place)) != FowStatus::InView;
}

bool FogOfWarManager::IsNearLight(Vec3 place) const {
    return cells_.IsNearLight(FGCommonUtil::CellKey(place));
}

// --- Eyes of scripts

void FogOfWarManager::AddMapEye(const std::string& uid, const std::string& seers, IVec2 tile, float range) {
    if (uid.empty() || seers.empty() || !(range > 0)) return;
    Proto_GamePlay_FOW_Eye eye;
    eye.set_uid(uid);
    eye.set_shili(seers);
    eye.set_x(tile.x);
    eye.set_y(tile.y);
    eye.set_range(range);
    eye_(eye);
}

void FogOfWarManager::RemoveMapEye(const std::string& uid) {
    if (!eyes_.contains(uid)) return;
    Proto_GamePlay_FOW_Eye gone;
    gone.set_uid(uid);
    eye_(gone);
}

/// Scripts and saved games may name any place.
void FogOfWarManager::TakeEye(const Proto_GamePlay_FOW_Eye& eye) {
    if (!(eye.range() > 0) || !objects_.terrain.Grid().TryGetTile({eye.x(), eye.y()}))
        eyes_.erase(eye.uid());
    else if (eyes_.contains(eye.uid()) || eyes_.size() < kMostEyes)
        eyes_[eye.uid()] = eye;
    nextCount_ = 0;
}

// --- The count

void FogOfWarManager::Add(FowSightComponent& sight) {
    sights_.push_back(&sight);
}

void FogOfWarManager::Add(FowActorStatusProvider& status) {
    statuses_.push_back(&status);
}

void FogOfWarManager::Tick() {
    constexpr double kInterval = 0.2;
    const double now = Clock::Get().Now();
    if (now >= nextCount_) {
        nextCount_ = std::max(nextCount_ + kInterval, now);
        Count();
    }
    picture_.Tick();
}

void FogOfWarManager::Count() {
    std::erase_if(sights_, [](const Ref<FowSightComponent>& sight) { return !sight; });
    std::vector<FowViewer> viewers;
    for (const Ref<FowSightComponent>& sight : sights_) {
        const FowViewer viewer = sight->Look();
        if (viewer.range > 0 && sides_.IsPlayed(viewer.side)) viewers.push_back(viewer);
    }
    for (const auto& [uid, eye] : eyes_) {
        for (const InfluenceData* seer : sides_.ListMatching(eye.shili()))
            viewers.push_back({sides_.SideOf(seer->id), {eye.x(), eye.y()}, eye.range()});
    }
    cells_.Count(viewers);

    const bool isHost = objects_.net.IsServer();
    for (Side side = 0; side < sides_.All().size(); ++side) {
        if (isHost ? sides_.IsPlayed(side) : side == sides_.SelfSide()) UpdateSide(side);
    }
    const std::span<const FowStatus> own = cells_.GetLayer(sides_.SelfSide());
    if (!std::ranges::equal(own, localGrid_)) ++localVersion_;
    localGrid_.assign(own.begin(), own.end());
    ShowLight();
    Renderer::Get().SetFeature("Fow Blit", sides_.SelfSide() != kNoSide);

    std::erase_if(statuses_, [](const Ref<FowActorStatusProvider>& status) { return !status; });
    for (size_t i = 0; i < statuses_.size(); ++i) statuses_[i]->Refresh(*this);
}

/// That of eyes is drawn for all players, whoever sees with them.
void FogOfWarManager::ShowLight() {
    std::vector<FowStatus> drawn = localGrid_;
    for (const auto& [uid, eye] : eyes_) GridCellTable::Light(drawn, cells_.Size(), {eye.x(), eye.y()}, eye.range());
    picture_.Show(drawn);
}

void FogOfWarManager::UpdateSide(Side side) {
    std::vector<Side> seers;
    for (Side other = 0; other < sides_.All().size(); ++other) {
        if (sides_.IsAlly(other, side)) seers.push_back(other);
    }
    cells_.Update(side, seers);
}

// --- Saves and guests

Proto_GamePlay_FOW_SaveData FogOfWarManager::ToMessage() {
    Proto_GamePlay_FOW_SaveData saved;
    const IVec2 size = cells_.Size();
    for (Side side = 0; side < sides_.All().size(); ++side) {
        if (!cells_.Knows(side)) continue;
        auto& known = *saved.add_list();
        known.set_shili_hashid(sides_.All()[side].HashID());
        for (IVec2 tile(0); tile.x < size.x; ++tile.x) {
            for (tile.y = 0; tile.y < size.y; ++tile.y) {
                if (cells_.GetCell(side, tile) == FowStatus::Black) continue;
                auto& info = *known.add_infolist();
                info.set_x(tile.x);
                info.set_y(tile.y);
                info.set_isexplored(true);
            }
        }
    }
    for (const auto& [uid, eye] : eyes_) *saved.add_eyelist() = eye;
    return saved;
}

void FogOfWarManager::Take(const Proto_GamePlay_FOW_SaveData& saved) {
    for (const auto& known : saved.list()) {
        const Side side = sides_.SideOf(known.shili_hashid());
        for (const auto& tile : known.infolist()) {
            if (tile.isexplored()) cells_.Explore(side, {tile.x(), tile.y()});
        }
    }
    for (const auto& eye : saved.eyelist()) TakeEye(eye);
}

}  // namespace fg
