#pragma once
#include <string>

#include "engine/base/Math.h"
#include "world/objects/OSOInitContext.h"

class Proto_OSO_SaveData_EachObject;

namespace engine {
class Node;
}

namespace fg {

class Mono_OSO_Container_Core;
class OSOHost;
class OSOServices;
struct Struct_OSO_Type;

/// Creates and removes scene objects, on the server; the other peers get their copies from there.
///
///     facade.SpawnOnServer({.position = place, .metaID = "House_Lv1", .shili = faction});
class OSOFacade {
  public:
    // Why something is created, as OSOCreateBatchRecord::createType
    enum CreateType { kFree = 0, kPaid = 1, kLevelUp = 2, kFromStock = 3 };

    explicit OSOFacade(OSOServices& services) : services_(services) {}

    /// Null, and logged, when it can't stand there or doesn't exist; null for units, too, when no device could move
    /// more. Buildings are placed by the origin cell of their footprint, see FGCommonUtil::FootprintOffset for one that
    /// stands already.
    OSOHost* SpawnOnServer(const OSOCreateBatchRecord& what);
    /// As it was stored, at the same place and with the same ids. Null, and logged, when the record is of no use.
    OSOHost* CreateFromSave(const Proto_OSO_SaveData_EachObject& record, OSOInitMode mode);
    /// At once and without a trace, on all peers. Whoever dies in a fight asks its components first.
    void Remove(OSOHost& host);

    /// Near enough to be counted in tiles; what is no number is nowhere.
    static bool IsSomewhere(Vec3 position, float yaw);
    /// On the ground; buildings with their footprint on whole tiles.
    static Vec3 AdjustSpawnPosition(const std::string& metaID, Vec3 position, float yaw);

    /// From the pool, for guests' copies too. Null, and logged, when there is no such template.
    static Node* Take(const std::string& templateName, Node* parent, Vec3 position, Vec3 euler);

    /// The last one that was given out; saves keep it.
    uint32_t uniqueIDCounter = 0;

  private:
    uint32_t NewUniqueID();
    bool IsAdmitted(const OSOCreateBatchRecord& what) const;
    /// All its tiles are there, and free if it wants them for itself.
    bool HasRoom(const OSOCreateBatchRecord& what, const Struct_OSO_Type& type) const;
    Mono_OSO_Container_Core* TakeContainer(const std::string& metaID, Vec3 position, float yaw);
    OSOHost* Show(Mono_OSO_Container_Core& container);

    OSOServices& services_;
};

}  // namespace fg
