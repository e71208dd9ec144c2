#include "play/rules/WavePositionPlanner.h"

#include "core/scene/GameFacade.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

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
    for (const Aim& aim : aims_) {
        const InfluenceData* enemy = sides.Find(aim.influenceID);
        if (!enemy || (enemy->isPlayerCanJoin && !sides.IsPlayed(sides.SideOf(aim.influenceID)))) continue;
        marches.push_back({.from = start->position,
                           .to = aim.position,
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
