/*
 * Places, moves, turns, ruins and removes objects, and gives EditHistory an action that reverts
 * each change. Moving and ruining replace the object: Take stores and removes it, Put creates it
 * anew from a changed copy of that record. The actions remember unique IDs instead of pointers,
 * because a host may have been replaced by the time they run. They must run in reverse order, as
 * the new object has to be gone before the former one returns with the same IDs.
 */
#include "editor/objects/EditedObjects.h"

#include <ranges>

#include "core/scene/GameFacade.h"
#include "data/meta/objects/ObjectTemplates.h"
#include "data/meta/objects/Properties.h"
#include "data/meta/objects/Ruins.h"
#include "data/meta/objects/ShareBBTableReader.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "editor/brushes/EditHistory.h"
#include "play/construction/BuildDragContext.h"
#include "play/construction/FlagRange.h"
#include "proto_game_core.pb.h"
#include "world/influence/InfluenceManager.h"
#include "world/map/BuildFootprint.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

Vec3 PlaceOf(const PlacementSpot& spot) {
    const IVec2 size = ActorConfigTable::Get().Get<IBuildSizeMeta>(spot.metaID)->BuildSize();
    const Vec3 place = FGCommonUtil::FootprintCentreFromCell(size, spot.position, spot.yaw);
    // The height is that of the ground at the spot's cell, not at the centre of the footprint.
    return {place.x, TerrainService::GroundHeightAt(spot.position), place.z};
}

// Overwrites just what the plan decides; a moved object keeps its IDs and the rest of its saved
// state.
void Apply(const PlacementSpot& spot, Proto_OSO_SaveData_EachObject& thing) {
    const Vec3 place = PlaceOf(spot);
    thing.set_metaid(spot.metaID);
    thing.set_teamid(spot.influenceID);
    thing.set_rotationy(spot.yaw);
    thing.set_posx(place.x);
    thing.set_posy(place.y);
    thing.set_posz(place.z);
}

}  // namespace

/// An object as it is saved, with its own properties.
struct EditedObjects::Stored {
    Proto_OSO_SaveData_EachObject object;
    std::vector<Proto_ShareBB_EachRecord> properties;

    Stored() = default;
    // `object` is declared before `properties` and filled first, as its instance ID is the key to
    // the object's own properties. Many objects may have no such table, then the list stays empty.
    explicit Stored(OSOHost& thing) : object(thing.CreateSaveRecord()) {
        const auto* own = thing.Services().properties.instanceTables.TryGet(object.instanceid());
        if (own) own->ForEach([&](ShareBB_Value& value) { properties.push_back(ShareBBTableReader::ToRecord(value)); });
    }
};

std::string EditedObjects::UsualSide(const std::string& metaID) const {
    const bool isGoblins = IsOfGoblins(metaID);
    for (const OSOHost* thing : objects_.hosts.All() | std::views::reverse) {
        if (IsOfGoblins(thing->Container().MetaID()) == isGoblins) return thing->Container().ShiLi_String();
    }
    const auto& sides = *GameFacade::Find<InfluenceManager>();
    // Alignment 1 is looked up for goblins and 0 for the others. If no side has it, the first of
    // all serves, so there must be at least one.
    const InfluenceData* side = sides.FindByAlignment(isGoblins ? 1 : 0);
    return side ? side->id : sides.All().front().id;
}

void EditedObjects::Place(const BuildPlan& plan) {
    OSOHost* moved = plan.spot.moved.Get();
    // The former object goes before the new one is made, since both have the same IDs. `moved`
    // must not be used after this.
    const std::shared_ptr<Stored> former = moved ? Take(*moved) : nullptr;
    // A copy, because `former` must stay as it was for undoing.
    Stored wanted = former ? *former : Stored();
    Apply(plan.spot, wanted.object);
    ClearGround(plan.spot);
    OSOHost* placed = Put(wanted, former);
    if (!placed) return;
    if (former) {
        const Vec3 from(former->object.posx(), 0, former->object.posz());
        KeepFlagInReach(*placed, FGCommonUtil::CellKey(placed->Root().Position()) - FGCommonUtil::CellKey(from));
        // Comes after Put, so that a castle which moved only a little still counts as standing
        // beside the start.
        FreeHeroesOf(*former);
    }
    SetFirstFlag(*placed);
}

/// Where nobody plays the side: without a flag no soldier would ever leave these barracks.
void EditedObjects::SetFirstFlag(OSOHost& barracks) {
    const auto* sides = GameFacade::Find<InfluenceManager>();
    const InfluenceData* side = sides ? sides->Find(barracks.Container().ShiLi_String()) : nullptr;
    // Objects of all kinds arrive here from Place; a range of 0 sorts out those that can't have a
    // flag.
    if (!side || side->isPlayerCanJoin || FlagRange::Of(barracks) == 0) return;
    // The third number tells whether a flag is set: (x, y, 1) is one, and a missing property
    // counts as (0, 0, 0), none.
    if (barracks.Property(Properties::kSetFlagIndex).value_or(IVec3(0)).z != 0) return;
    const std::vector<FlagRange::Tile> reach = FlagRange::Tiles(barracks);
    const IVec2 first = FlagRange::Nearest(reach, FlagRange::First(barracks));
    if (!FlagRange::Refusal(reach, first)) ChangeFlag(barracks, IVec3(first, 1));
}

/// After barracks were moved: a flag that is too far away now comes along.
void EditedObjects::KeepFlagInReach(OSOHost& barracks, IVec2 way) {
    const IVec3 flag = barracks.Property(Properties::kSetFlagIndex).value_or(IVec3(0));
    if (flag.z == 0) return;
    const std::vector<FlagRange::Tile> reach = FlagRange::Tiles(barracks);
    if (!FlagRange::Refusal(reach, IVec2(flag))) return;
    // Barracks that move from cell (10, 10) to (30, 10) have the way (20, 0), so a flag at (12,
    // 13) goes to (32, 13). If that is refused as well, the flag is taken away.
    const IVec2 along = IVec2(flag) + way;
    ChangeFlag(barracks, FlagRange::Refusal(reach, along) ? IVec3(0) : IVec3(along, 1));
}

/// Removes the trees and rocks on which the object is allowed to stand.
void EditedObjects::ClearGround(const PlacementSpot& spot) {
    std::vector<std::pair<IVec2, TileLayer>> cleared;
    const IVec2 size = ActorConfigTable::Get().Get<IBuildSizeMeta>(spot.metaID)->BuildSize();
    BuildFootprint::ForEachMapTile(objects_.terrain.Grid(), size, spot.position, spot.yaw,
                                   [&](IVec2, IVec2 index, const TileInfo& tile) {
                                       if (tile.IsTree() || tile.IsRock()) cleared.emplace_back(index, tile.top);
                                   });
    if (cleared.empty()) return;
    // Used both for clearing now and for undoing later, so it captures no local variable. The
    // tiles must exist, as they do when their indexes come from the grid itself. ApplyEdits
    // follows once, after all of them are marked.
    const auto change = [this](const auto& tops) {
        for (const auto& [index, top] : tops) {
            objects_.terrain.Grid().TryGetTile(index)->top = top;
            objects_.terrain.Chunks().MarkTopDirty({index.x, index.y, 1, 1});
        }
        objects_.terrain.ApplyEdits();
    };
    // `cleared` holds the former top layers and is copied into the action; `bare` has the same
    // tiles with empty layers.
    history_.Add([change, cleared] { change(cleared); });
    std::vector<std::pair<IVec2, TileLayer>> bare = cleared;
    for (auto& [index, top] : bare) top = {};
    change(bare);
}

/// Undoing this hands on to `former` what the object has been given since, such as marks and scripts.
OSOHost* EditedObjects::Put(const Stored& thing, const std::shared_ptr<Stored>& former) {
    OSOHost* placed = Create(thing);
    if (!placed) return nullptr;
    // `former` is shared with the action that Take has added. This one must run first: it
    // refreshes the properties from the living object, deletes that, and then Take's action
    // creates the former one with them. For a new object `former` is null and only the deletion is
    // left.
    history_.Add([this, former, id = placed->Container().UniqueID()] {
        OSOHost* present = objects_.hosts.GetHost(id);
        if (present && former) former->properties = Stored(*present).properties;
        Delete(id);
    });
    return placed;
}

void EditedObjects::Ruin(OSOHost& building) {
    const std::string metaID = building.Container().MetaID();
    // Set before Replace, so that Take stores it with the other properties and the ruin inherits
    // it; Rebuild reads it there.
    building.OwnProperties().GetOrCreate(Ruins::kRecoverTo).SetValue(metaID);
    Replace(building, Ruins::GetRuinedBuildMetaID(metaID));
}

void EditedObjects::Rebuild(OSOHost& ruin) {
    Replace(ruin, ruin.Property(Ruins::kRecoverTo).value_or(""));
}

// Only the kind changes; the side, the place, the IDs and the properties are carried over.
void EditedObjects::Replace(OSOHost& thing, const std::string& metaID) {
    const std::shared_ptr<Stored> former = Take(thing);
    Stored wanted = *former;
    wanted.object.set_metaid(metaID);
    Put(wanted, former);
}

void EditedObjects::Turn(OSOHost& thing) {
    const float yaw = thing.Root().Yaw();
    // From 270 the sum would be 360, so it starts again at 0.
    thing.Root().SetYaw(yaw + 90 >= 360 ? 0 : yaw + 90);
    history_.Add([this, yaw, id = thing.Container().UniqueID()] {
        if (OSOHost* turned = objects_.hosts.GetHost(id)) turned->Root().SetYaw(yaw);
    });
}

void EditedObjects::Remove(OSOHost& thing) {
    // The stored record is still needed when the object itself has gone, for the place and side of
    // a castle.
    FreeHeroesOf(*Take(thing));
}

/// Heroes who began beside a castle that has gone begin at the home base, wherever that will be.
void EditedObjects::FreeHeroesOf(const Stored& former) {
    const Proto_OSO_SaveData_EachObject& castle = former.object;
    if (!ActorConfigTable::Get().BuildTagOf(castle.metaid()).starts_with("Homebase_")) return;
    auto* sides = GameFacade::Find<InfluenceManager>();
    InfluenceData* side = sides ? sides->Edit(castle.teamid()) : nullptr;
    if (!side || !side->HasBornTile()) return;
    const auto isStart = [start = Vec2(side->bornTile)](float x, float z) {
        constexpr float kBeside = 15;
        return glm::distance(start, Vec2(x, z)) < kBeside;
    };
    const auto isBeside = [&](const OSOHost* other) {
        return isStart(other->Root().Position().x, other->Root().Position().z);
    };
    const bool hasGone = isStart(castle.posx(), castle.posz());
    // Nothing changes unless the castle that has gone was less than 15 from the start and no other
    // home base of the side is. Callers must have removed the castle first, or it would count
    // itself.
    if (!hasGone || std::ranges::any_of(objects_.index.GetHomebases(side->id), isBeside)) return;
    history_.Add([sides, id = side->id, tile = side->bornTile] {
        if (InfluenceData* changed = sides->Edit(id)) changed->bornTile = tile;
    });
    // (-1, -1) stands for no start of their own.
    side->bornTile = IVec2(-1);
}

std::shared_ptr<EditedObjects::Stored> EditedObjects::Take(OSOHost& thing) {
    // What stands upon a foundation is stored first, so undoing in reverse brings back the
    // foundation before it.
    if (OSOHost* upon = FindUpon(thing)) Take(*upon);
    const auto former = std::make_shared<Stored>(thing);
    // Takes its record before the object dies, since that is read from the living host.
    history_.Add([this, former] { Create(*former); });
    thing.RequestDead(DeadReason::Deleted);
    return former;
}

void EditedObjects::SetFlag(OSOHost& barracks, IVec2 tile) {
    ChangeFlag(barracks, {tile.x, tile.y, 1});
}

void EditedObjects::ChangeFlag(OSOHost& barracks, IVec3 place) {
    ShareBB_Vector3Int& flag = FlagOf(barracks);
    // Reads the former value before it is overwritten, and finds the barracks by ID later, as
    // undoing may have created them anew.
    history_.Add([this, former = flag.Value(), id = barracks.Container().UniqueID()] {
        if (OSOHost* changed = objects_.hosts.GetHost(id)) FlagOf(*changed).SetValue(former);
    });
    flag.SetValue(place);
}

ShareBB_Vector3Int& EditedObjects::FlagOf(OSOHost& barracks) {
    return barracks.OwnProperties().GetOrCreate(Properties::kSetFlagIndex);
}

OSOHost* EditedObjects::FindUpon(const OSOHost& foundation) const {
    const TileInfo* tile = objects_.terrain.Grid().TryGetTile(FGCommonUtil::CellKey(foundation.Root().Position()));
    // The comparison makes sure that this object is the foundation there. Without it a building
    // could be found upon itself, and Take would call itself without end.
    return tile && tile->foundationOccupant == &foundation ? tile->buildingOccupant.Get() : nullptr;
}

OSOHost* EditedObjects::Create(Stored thing) {
    Proto_OSO_SaveData_EachObject& object = thing.object;
    const auto* sides = GameFacade::Find<InfluenceManager>();
    // Changes only the parameter, a copy, so the stored record keeps its own side and gets it back
    // if that exists again at a later undo.
    if (sides && !sides->Find(object.teamid())) object.set_teamid(UsualSide(object.metaid()));
    // The properties are restored first, so that the object finds them when it is created.
    for (const Proto_ShareBB_EachRecord& property : thing.properties)
        ShareBBTableReader::ApplyRecord(objects_.properties, property);
    return objects_.facade.CreateFromSave(object, OSOInitMode::EGM_LoadFromSave);
}

void EditedObjects::Delete(uint32_t uniqueID) {
    if (OSOHost* thing = objects_.hosts.GetHost(uniqueID)) thing->RequestDead(DeadReason::Deleted);
}

}  // namespace fg
