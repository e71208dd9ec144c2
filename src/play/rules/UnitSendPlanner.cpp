#include "play/rules/UnitSendPlanner.h"

#include "core/FGToolUtil.h"
#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "world/combat/DamageTarget.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/TaggedObjects.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

using Condition = bool (*)(const OSOHost& building);

const std::string& BuildTagOf(const OSOHost& building) {
    return ActorConfigTable::Get().BuildTagOf(building.Container().MetaID());
}

bool IsPortal(const OSOHost& building) {
    return BuildTagOf(building) == "Goblin_Portal";
}

bool IsHomebase(const OSOHost& building) {
    return BuildTagOf(building).starts_with("Homebase_");
}

bool IsAnything(const OSOHost&) {
    return true;
}

bool CanBeAttacked(const OSOHost& building) {
    return building.Target() && building.Target()->IsAttackable_Regular();
}

/// What it was given on the map or by a script, or its kind.
bool HasTag(const OSOHost& building, const std::string& tag) {
    return BuildTagOf(building) == tag || TaggedObjects::Has(building, tag);
}

/// By its id, or as people call it.
bool IsCalled(const OSOHost& building, const std::string& name) {
    const std::string& metaID = building.Container().MetaID();
    const auto* called = ActorConfigTable::Get().TryGet<IMetaAlias>(metaID);
    return metaID == name || (called && (called->AliasID1() == name || called->AliasID2() == name));
}

/// In any order, so that no building is the favourite.
std::vector<OSOHost*> BuildingsOf(const std::string& influenceID) {
    std::vector<OSOHost*> buildings;
    for (OSOHost* host : GameFacade::Find<OSOServices>()->hosts.All()) {
        const bool isBuilding = host->Container().Quick_OSO_Type().category == Struct_OSO_Type::Category::Build;
        if (isBuilding && !host->IsDead() && host->Container().ShiLi_String() == influenceID) buildings.push_back(host);
    }
    FGToolUtil::Shuffle(buildings);
    return buildings;
}

/// One of the first sort that there is.
OSOHost* FindFirst(const std::vector<OSOHost*>& buildings, std::initializer_list<Condition> bestFirst) {
    for (Condition isWanted : bestFirst) {
        for (OSOHost* building : buildings) {
            if (isWanted(*building)) return building;
        }
    }
    return nullptr;
}

}  // namespace

UnitSendPlanner::UnitSendPlanner(const SendSettings& settings, OSOHost* sender)
    : settings_(settings), isOfMap_(!sender), sender_(sender) {}

std::optional<UnitSendPlanner::Start> UnitSendPlanner::FindStart(const std::string& influenceID) {
    if (settings_.startPlace == SendSettings::StartPlace::Pos)
        return Start{.position = FGCommonUtil::CellCentre(settings_.startTile)};
    OSOHost* kept = chosen_.Get();
    if (!kept || kept->IsDead() || chosenFor_ != influenceID) {
        chosen_ = Choose(influenceID);
        chosenFor_ = influenceID;
    }
    OSOHost* building = chosen_.Get();
    if (!building) return std::nullopt;
    const auto flag = building->Property(Properties::kSetFlagIndex);
    const Struct_AnA_Info strength = OSO_CP_AnAInfo::RawOf(*building);
    const uint32_t id = building->Container().UniqueID();
    if (flag && flag->z == 1)
        return Start{.position = FGCommonUtil::CellCentre({flag->x, flag->y}), .strength = strength, .uniqueID = id};
    return Start{.position = building->Root().Position(), .strength = strength, .uniqueID = id};
}

OSOHost* UnitSendPlanner::Choose(const std::string& influenceID) const {
    const std::vector<OSOHost*> buildings = BuildingsOf(influenceID);
    if (settings_.startPlace == SendSettings::StartPlace::Tag) {
        for (OSOHost* building : buildings) {
            if (HasTag(*building, settings_.startTag)) return building;
        }
    }
    if (!isOfMap_) return sender_.Get();
    return FindFirst(buildings, {IsPortal, IsHomebase, IsAnything});
}

OSOHost* UnitSendPlanner::FindAim(const std::string& influenceID, const std::string& tag) {
    const std::vector<OSOHost*> buildings = BuildingsOf(influenceID);
    if (!tag.empty()) {
        for (OSOHost* building : buildings) {
            if (IsCalled(*building, tag) || HasTag(*building, tag)) return building;
        }
    }
    return FindFirst(buildings, {IsHomebase, IsPortal, CanBeAttacked});
}

}  // namespace fg
