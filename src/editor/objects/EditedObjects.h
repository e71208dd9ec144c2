#pragma once
#include <memory>
#include <string>

#include "data/blackboard/ShareBB_Value.h"

namespace fg {

class EditHistory;
class OSOHost;
class OSOServices;
struct BuildPlan;
struct PlacementSpot;

/// Changes what stands on the map, so that EditHistory can take it back; the caller begins the step. A manager of the
/// world editor.
class EditedObjects {
  public:
    EditedObjects(OSOServices& objects, EditHistory& history) : objects_(objects), history_(history) {}

    /// Something new, or what the plan moves, as the plan has it now.
    void Place(const BuildPlan& plan);
    /// To the right, by a quarter.
    void Turn(OSOHost& thing);
    /// With what stands upon it.
    void Remove(OSOHost& thing);
    /// Leaves a ruin of it, see Ruins …
    void Ruin(OSOHost& building);
    /// … and makes it whole again.
    void Rebuild(OSOHost& ruin);
    /// Sends the soldiers of these barracks there, once a game begins.
    void SetFlag(OSOHost& barracks, IVec2 tile);
    /// What stands on this foundation; null when that is nothing, or it is something else.
    OSOHost* FindUpon(const OSOHost& foundation) const;

  private:
    struct Stored;

    /// The side of the latest such thing, a goblins' or another one; where there is none, the good or the bad.
    std::string UsualSide(const std::string& metaID) const;
    /// Removes it; as it was.
    std::shared_ptr<Stored> Take(OSOHost& thing);
    OSOHost* Put(const Stored& thing, const std::shared_ptr<Stored>& former);
    void KeepFlagInReach(OSOHost& barracks, IVec2 way);
    void SetFirstFlag(OSOHost& barracks);
    void FreeHeroesOf(const Stored& former);
    void ChangeFlag(OSOHost& barracks, IVec3 place);
    void Replace(OSOHost& thing, const std::string& metaID);
    /// As it was stored, with its ids; for the usual side when its own has gone meanwhile.
    OSOHost* Create(Stored thing);
    void Delete(uint32_t uniqueID);
    void ClearGround(const PlacementSpot& spot);
    static ShareBB_Vector3Int& FlagOf(OSOHost& barracks);

    OSOServices& objects_;
    EditHistory& history_;
};

}  // namespace fg
