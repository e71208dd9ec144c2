#include "play/rules/WavePositionPlanner.h"

#include "core/scene/GameFacade.h"
#include "core/scene/MapMode.h"
#include "engine/nav/Navigation.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/PathfindingSetup.h"

namespace fg {
namespace {

constexpr int kEvil = 1;

template <class Condition>
std::vector<const InfluenceData*> InfluencesWhere(Condition isWanted) {
    std::vector<const InfluenceData*> found;
    for (const InfluenceData& influence : GameFacade::Find<InfluenceManager>()->All()) {
        if (isWanted(influence)) found.push_back(&influence);
    }
    return found;
}

/// All four sides of a treasury are as near to its middle, and whoever heads for the one behind it walks beside the
/// road and its traps long before: the goal lies a little towards the side from which the way comes.
Vec3 OnThisSide(Vec3 treasury, Vec3 from) {
    constexpr float kInFront = 6, kAside = 0.3f;  // tiles
    const NavPath way = Navigation::Get().FindPath(from, treasury, PathfindingSetup::kGround);
    for (auto point = way.points.rbegin(); point != way.points.rend(); ++point) {
        const Vec3 back = *point - treasury;
        if (glm::length(back) < kInFront) continue;
        const bool isAlongX = std::abs(back.x) > std::abs(back.z);
        return treasury + kAside * glm::sign(isAlongX ? Vec3(back.x, 0, 0) : Vec3(0, 0, back.z));
    }
    return treasury;
}

}  // namespace

const InfluenceData* WavePositionPlanner::SenderOf(const SendSettings& settings, OSOHost* host) {
    const auto& influences = *GameFacade::Find<InfluenceManager>();
    if (!settings.belongTag.empty()) return influences.FindByCustomTag(settings.belongTag);
    return host ? influences.Find(host->Container().ShiLi_String()) : influences.FindByAlignment(kEvil);
}

WavePositionPlanner::WavePositionPlanner(const SendSettings& settings, OSOHost* host) : start_(settings, host) {
    const InfluenceData* sender = SenderOf(settings, host);
    if (!sender || !start_.FindStart(sender->id)) return;
    sender_ = sender->id;
    if (settings.aimInfluence == SendSettings::AimInfluence::Assign) {
        AddAims(GameFacade::Find<InfluenceManager>()->ListMatching(settings.aimInfluenceTag), settings.aimTargetTag);
    } else if (settings.aimInfluence == SendSettings::AimInfluence::Alignment) {
        AddAims(InfluencesWhere([&](const auto& other) { return other.alignment == settings.aimAlignment; }),
                settings.aimTargetTag);
    }
    if (!aims_.empty()) return;
    const bool isEvil = sender->alignment == kEvil;
    AddAims(InfluencesWhere([&](const auto& other) { return (other.alignment == kEvil) != isEvil; }),
            settings.aimTargetTag);
}

void WavePositionPlanner::AddAims(const std::vector<const InfluenceData*>& enemies, const std::string& tag) {
    for (const InfluenceData* enemy : enemies) {
        if (!GameFacade::Find<InfluenceManager>()->IsHostile(sender_, enemy->id)) continue;
        OSOHost* aim = UnitSendPlanner::FindAim(enemy->id, tag);
        if (aim) aims_.push_back({enemy->id, aim->Root().Position()});
    }
}

std::vector<OSOCreateBatchQueue::March> WavePositionPlanner::Marches() {
    std::vector<OSOCreateBatchQueue::March> marches;
    const auto start = HasNoPlan() ? std::nullopt : start_.FindStart(sender_);
    if (!start) return marches;
    const auto& sides = *GameFacade::Find<InfluenceManager>();
    const bool isRoad = CurrentMapMode() == MapMode::TD;
    for (const Aim& aim : aims_) {
        const InfluenceData* enemy = sides.Find(aim.influenceID);
        if (!enemy || (enemy->isPlayerCanJoin && !sides.IsPlayed(sides.SideOf(aim.influenceID)))) continue;
        marches.push_back({.from = start->position,
                           .to = isRoad ? OnThisSide(aim.position, start->position) : aim.position,
                           .influenceID = sender_,
                           .attackedInfluenceID = aim.influenceID,
                           .strength = start->strength});
    }
    return marches;
}

uint32_t WavePositionPlanner::Gate() {
    const auto start = HasNoPlan() ? std::nullopt : start_.FindStart(sender_);
    return start ? start->uniqueID : 0;
}

std::string WavePositionPlanner::SaveGate() const {
    const OSOHost* gate = start_.Chosen();
    return gate ? gate->Container().OSO_InstanceID() : "";
}

void WavePositionPlanner::LoadGate(const std::string& instanceID) {
    OSOHost* gate = GameFacade::Find<OSOServices>()->hosts.FindHostByInstanceID(instanceID);
    if (gate) start_.KeepTo(*gate);
}

}  // namespace fg
