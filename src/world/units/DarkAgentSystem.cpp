#include "world/units/DarkAgentSystem.h"

#include "data/meta/objects/Properties.h"
#include "engine/frame/Clock.h"
#include "engine/objects/Node.h"
#include "proto_main_game_gameplay.pb.h"
#include "services/maps/saves/SaveCoordinator.h"
#include "world/fog/FogOfWarManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/units/Unit_AI_ShareData.h"

namespace fg {
namespace {

bool IsInTheDark(const OSOHost& unit) {
    const auto* fog = GameFacade::Find<FogOfWarManager>();
    return fog && !fog->IsNearLight(unit.Root().Position());
}

bool IsKeptAwake(OSOHost& unit) {
    bool isKept = false;
    unit.ForEachComponent<IKeepsAwake>([&isKept](const IKeepsAwake& one) { isKept |= one.KeepsAwake(); });
    return isKept;
}

}  // namespace

REGISTER_SYSTEM(DarkAgentSystem);

/// Resting units are saved with all others. Some saves have them in a file of their own: they are created from it here,
/// and the next save empties it, so that they come only once.
DarkAgentSystem::DarkAgentSystem() {
    constexpr const char* kFile = "DarkAgentSystem.init";
    Proto_GamePlay_DarkAgent_SaveRoot saved;
    SaveCoordinator::Get().ReadState(kFile, saved);
    if (saved.list_size() > 0)
        SaveCoordinator::Get().Keep(kFile, this, [](const auto&) { return Proto_GamePlay_DarkAgent_SaveRoot(); });
    for (const auto& agent : saved.list()) {
        OSOHost* unit = GameFacade::Find<OSOServices>()->facade.SpawnOnServer(
            {.position = {agent.posx(), 0, agent.posz()},
             .metaID = agent.metaid(),
             .instanceID = agent.instanceid(),
             .shili = agent.shili(),
             .ext = {.luaCustomTag = agent.luacustomtag(), .csharpCustomTag = agent.nativecustomtag()}});
        if (!unit || agent.customtaglist().empty()) continue;
        unit->OwnProperties()
            .GetOrCreate(Properties::kCustomTags)
            .SetValue({agent.customtaglist().begin(), agent.customtaglist().end()});
    }
}

void DarkAgentSystem::AddAgent(OSOHost& unit) {
    if (unit.IsResting() || unit.IsDead() || !IsInTheDark(unit) || IsKeptAwake(unit)) return;
    agents_.push_back(&unit);
    SetResting(unit, true);
}

void DarkAgentSystem::Tick() {
    constexpr double kInterval = 0.3;
    const double now = Clock::Get().Now();
    if (now < nextLook_) return;
    nextLook_ = now + kInterval;
    std::erase_if(agents_, [this](const Ref<OSOHost>& agent) {
        if (!agent) return true;
        if (IsInTheDark(*agent)) return false;
        SetResting(*agent, false);
        return true;
    });
}

/// Waves don't wait for resting units.
void DarkAgentSystem::SetResting(OSOHost& unit, bool isResting) {
    if (auto* mind = unit.TryGetComponent<Unit_AI_ShareData>()) mind->SetCounted(!isResting);
    isResting ? unit.Rest() : unit.Wake();
}

}  // namespace fg
