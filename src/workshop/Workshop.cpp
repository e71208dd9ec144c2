/*
 * Adds commands to Drive that print or change what goes on in a running battle or the editor. The
 * four defined here are coroutines that read a tile from their first words and throw a DriveError
 * when the place, battle or editor they need isn't there. Inspect, ShowAlert and ShowTargets
 * finish in one go, while Pull carries on from frame to frame. The overlays are registered along
 * with them.
 */
#include "workshop/Workshop.h"

#include <nlohmann/json.hpp>

#include "app/ObjectCommands.h"
#include "core/scene/GameFacade.h"
#include "core/util/FGRandomHexId.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/objects/Properties.h"
#include "editor/pick/MapTilePickTool.h"
#include "engine/drive/Drive.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "play/session/ComingWaves.h"
#include "workshop/DebugDraw.h"
#include "workshop/Mono_NavCp_DebugInfo.h"
#include "workshop/Overlays.h"
#include "workshop/targets/EventTargetListDialog.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/combat/OSO_CP_Blood.h"
#include "world/fog/FogOfWarManager.h"
#include "world/influence/GamePlayers.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"
#include "world/time/GameClock.h"
#include "world/units/PhysicMove_Cp.h"

namespace fg {
namespace {

using Words = Drive::Words;

// Collects one object's facts as JSON. Blood is left out for objects without that component.
nlohmann::json Describe(const OSOHost& host) {
    nlohmann::json told{{"kind", host.Container().MetaID()}, {"side", host.Container().ShiLi_String()}};
    if (const auto* blood = host.TryGetComponent<OSO_CP_Blood>()) {
        told["MaxBlood"] = blood->MaxBlood();
        told["NowBlood"] = blood->NowBlood();
    }
    // Makes keys such as "Raw_AnA_AttackLevel" and "Final_AnA_AttackLevel", so both sets fit into
    // one object.
    const auto tellLevels = [&told](const std::string& which, const Struct_AnA_Info& levels) {
        told[which + "_AnA_AttackLevel"] = levels.attackLevel;
        told[which + "_AnA_DefenceLevel"] = levels.defenceLevel;
        told[which + "_AnA_ExtraBlood"] = levels.extraBlood;
    };
    tellLevels("Raw", OSO_CP_AnAInfo::RawOf(host));
    tellLevels("Final", OSO_CP_AnAInfo::Of(host));
    // Asking is what starts the measuring: the recorder is added here if need be, its list is
    // still empty then, and NowSpeed is missing from the first answer. Later answers give the last
    // value recorded.
    const std::vector<float>& speeds = host.Root().GetOrAdd<Mono_NavCp_DebugInfo>().NowSpeed();
    if (!speeds.empty()) told["NowSpeed"] = speeds.back();
    return told;
}

/// Prints what is known of a tile and of all who stand there. From then on it also measures how fast they walk.
Routine<> Inspect(Words words) {
    const IVec2 tile = TileNamed(words, 0);
    const TileInfo* info = DrivenObjects().terrain.Grid().TryGetTile(tile);
    if (!info) throw DriveError("that isn't on the map");
    // Indexed by FowStatus, so the order must follow that of its values.
    constexpr const char* kFog[] = {"black", "gray", "in view"};
    const auto* fog = GameFacade::Find<FogOfWarManager>();
    // Without a fog manager the tile counts as in view.
    const FowStatus seen = fog ? fog->GetLocalVisibility(tile) : FowStatus::InView;
    nlohmann::json told{{"TileIndex", {tile.x, tile.y}},
                        {"IsHaveWaterTrap", info->IsHaveWaterTrap()},
                        {"fog", kFog[static_cast<size_t>(seen)]}};
    for (const OSOHost* host : DrivenObjects().hosts.All()) {
        const bool isThere = FGCommonUtil::CellKey(host->Root().Position()) == tile;
        // The tile's occupant is listed even if its root stands over another tile. "things"
        // becomes an array with the first entry and is missing when nobody is there.
        if (isThere || host == info->buildingOccupant.Get()) told["things"].push_back(Describe(*host));
    }
    std::printf("%s\n", told.dump().c_str());
    // Output to a pipe is buffered and would otherwise reach its reader late.
    std::fflush(stdout);
    co_return;
}

/// As if a wave came that way in five seconds.
Routine<> ShowAlert(Words words) {
    constexpr float kSeconds = 5;
    auto* waves = ComingWaves::Current();
    if (!waves) throw DriveError("there is no battle here");
    const std::string uid = FGRandomHexId::NewId();
    // The id is both the key and a field of the entry. Words 0 and 1 name the tile it comes from,
    // 2 and 3 the one it goes to; begun at game time 60, it ends at 65.
    waves->all.Set(uid, {.uid = uid,
                         .shiLi = GamePlayers::Self().influenceID,
                         .fromPos = FGCommonUtil::CellCentre(TileNamed(words, 0)),
                         .toPos = FGCommonUtil::CellCentre(TileNamed(words, 2)),
                         .endGameTime = GameClock::Now() + kSeconds});
    co_return;
}

// A tile off the map and one without a building end in the same error, so callers needn't test the
// result.
OSOHost& BuildingNamed(const Words& words) {
    const TileInfo* tile = DrivenObjects().terrain.Grid().TryGetTile(TileNamed(words, 0));
    OSOHost* host = tile ? tile->buildingOccupant.Get() : nullptr;
    if (!host) throw DriveError("nothing stands there");
    return *host;
}

/// The building drags all units to itself, in tiles a second. As the host.
Routine<> Pull(Words words) {
    constexpr Color kGreen{0, 1, 0, 1};
    // Held by a Ref because the building may be gone when the loop resumes in a later frame.
    const Ref<OSOHost> puller = &BuildingNamed(words);
    const float speed = Drive::Number(words, 2);
    // The end is fixed once at the start; the units are gathered anew in each frame, so newcomers
    // are pulled too.
    for (const double end = Clock::Get().Now() + Drive::Number(words, 3); Clock::Get().Now() < end;) {
        if (!puller || puller->IsDead()) co_return;
        for (OSOHost* host : DrivenObjects().hosts.All()) {
            auto* body = host->IsDead() ? nullptr : host->TryGetComponent<PhysicMove_Cp>();
            if (!body) continue;
            const Vec3 from = host->Root().Position(), to = puller->Root().Position();
            // Height is left out, so the speed counts along the ground: at speed 2, a building 3
            // tiles off in x and 4 in z pulls with (1.2, 0, 1.6).
            body->Pull(SafeNormalize({to.x - from.x, 0, to.z - from.z}) * speed, *puller);
            DebugDraw::DrawLine(from, to, kGreen);
        }
        co_await NextFrame();
    }
}

/// In the world editor.
Routine<> ShowTargets(Words words) {
    static const PropertyKey<BBValue_StringList> kTargets{"EventTargetList"};
    if (!GameFacade::Find<MapTilePickTool>()) throw DriveError("there is no editor here");
    OSOHost* host = &BuildingNamed(words);
    // Shared with the callback, because this coroutine ends while the dialog is still open. The
    // list starts empty when the property isn't set, and the callback writes it to the host's own
    // properties.
    const auto targets =
        std::make_shared<std::vector<std::string>>(host->Property(kTargets).value_or(std::vector<std::string>()));
    EventTargetListDialog::Show(
        *targets, {host, [host, targets] { host->OwnProperties().GetOrCreate(kTargets).SetValue(*targets); }});
    co_return;
}

}  // namespace

void AddWorkshopCommands() {
    AddOverlayCommands();
    Drive::Get().AddCommand("inspect X Z", Inspect);
    Drive::Get().AddCommand("alert FROM_X FROM_Z TO_X TO_Z", ShowAlert);
    Drive::Get().AddCommand("pull X Z SPEED SECONDS", Pull);
    Drive::Get().AddCommand("targets X Z  (in the editor)", ShowTargets);
}

}  // namespace fg
