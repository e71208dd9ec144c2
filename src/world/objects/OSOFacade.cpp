#include "world/objects/OSOFacade.h"

#include "core/FGLog.h"
#include "core/pool/FGObjectPool.h"
#include "core/util/FGRandomHexId.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/net/NetSession.h"
#include "proto_game_core.pb.h"
#include "world/map/BuildFootprint.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/Common_BB_TerrainTileInfo_Reference_Occupy.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

bool IsBuilt(const Struct_OSO_Type& type) {
    return type.category == Struct_OSO_Type::Category::Build;
}

}  // namespace

OSOHost* OSOFacade::SpawnOnServer(const OSOCreateBatchRecord& what) {
    if (!services_.net.IsServer() || !IsAdmitted(what)) return nullptr;
    const Vec3 position = AdjustSpawnPosition(what.metaID, what.position, what.rotationY);
    Mono_OSO_Container_Core* container = TakeContainer(what.metaID, position, what.rotationY);
    if (!container) return nullptr;

    OSOIdentity identity{.uniqueID = NewUniqueID(),
                         .influenceID = what.shili,
                         .instanceID = what.instanceID.empty() ? FGRandomHexId::NewId() : what.instanceID,
                         .luaCustomTag = what.ext.luaCustomTag,
                         .codeCustomTag = what.ext.csharpCustomTag};
    const OSOInitMode mode = what.createType == kLevelUp ? OSOInitMode::GamePlay_OSO_LevelUp
                             : services_.IsEdited()      ? OSOInitMode::EGM_First_Create
                                                         : OSOInitMode::GamePlay_First_Create;
    container->BeginOnServer(services_, std::move(identity), {.mode = mode, .isMasterClient = true, .dto = what.ext});
    return Show(*container);
}

/// A map from elsewhere may have used the very last one, and after that they begin anew.
uint32_t OSOFacade::NewUniqueID() {
    do {
        ++uniqueIDCounter;
    } while (uniqueIDCounter == 0 || services_.hosts.GetHost(uniqueIDCounter));
    return uniqueIDCounter;
}

bool OSOFacade::IsAdmitted(const OSOCreateBatchRecord& what) const {
    const auto* meta = ActorConfigTable::Get().TryGet<IOSOTypeMeta>(what.metaID);
    if (!meta || !IsSomewhere(what.position, what.rotationY)) {
        FGLog::LogError("Error_31179: " + what.metaID);
        return false;
    }
    if (what.createType != kFree && what.createType != kLevelUp) {
        FGLog::LogError("Error_71136: {}", what.createType);
        return false;
    }
    const Struct_OSO_Type& type = meta->OSOType();
    if (IsBuilt(type)) return HasRoom(what, type);
    return type.unitInfo.IsHero() || services_.IsEdited() || services_.batches.RoomForUnits() > 0;
}

bool OSOFacade::HasRoom(const OSOCreateBatchRecord& what, const Struct_OSO_Type& type) const {
    const auto* size = ActorConfigTable::Get().Get<IBuildSizeMeta>(what.metaID);
    if (!size) return false;
    const bool wantsTiles =
        Common_BB_TerrainTileInfo_Reference_Occupy::IsNeededBy(type, what.metaID, services_.IsEdited());
    std::string problem;
    BuildFootprint::ForEachCell(services_.terrain.Grid(), size->BuildSize(), what.position, what.rotationY,
                                [&](IVec2, IVec2 index, const TileInfo* tile) {
                                    if (!tile) {
                                        problem = "Error_60269";
                                    } else if (wantsTiles && tile->buildingOccupant) {
                                        problem =
                                            fmt::format("Error_54639 {} -> ({}, {}) occupy by {}", what.metaID, index.x,
                                                        index.y, tile->buildingOccupant->Container().MetaID());
                                    }
                                });
    if (!problem.empty()) FGLog::LogError(problem);
    return problem.empty();
}

OSOHost* OSOFacade::CreateFromSave(const Proto_OSO_SaveData_EachObject& record, OSOInitMode mode) {
    const std::string& metaID = record.metaid();
    const Vec3 position(record.posx(), record.posy(), record.posz());
    if (!ActorConfigTable::Get().TryGet<IOSOTypeMeta>(metaID) || !IsSomewhere(position, record.rotationy())) {
        FGLog::LogError("Error_31179: " + metaID);
        return nullptr;
    }
    Mono_OSO_Container_Core* container = TakeContainer(metaID, position, record.rotationy());
    if (!container) return nullptr;

    const bool isIDFree = record.uniqueid() != 0 && !services_.hosts.GetHost(record.uniqueid());
    OSOIdentity identity{.uniqueID = isIDFree ? record.uniqueid() : NewUniqueID(),
                         .influenceID = record.teamid(),
                         .instanceID = record.instanceid().empty() ? FGRandomHexId::NewId() : record.instanceid(),
                         .luaCustomTag = record.luacustomtag(),
                         .codeCustomTag = record.csharpcustomtag()};
    uniqueIDCounter = std::max(uniqueIDCounter, identity.uniqueID);
    container->BeginOnServer(services_, std::move(identity),
                             {.mode = mode, .isMasterClient = true, .saveData = &record});
    return Show(*container);
}

void OSOFacade::Remove(OSOHost& host) {
    Mono_OSO_Container_Core& container = host.Container();
    if (!services_.net.IsServer()) return FGLog::LogError(container.MetaID() + ": only the server removes objects");
    services_.net.Unspawn(container.NetId());  // with its last changes
    FGObjectPool::Recycle(&container);
}

bool OSOFacade::IsSomewhere(Vec3 position, float yaw) {
    constexpr float kFurthest = 1e6f;
    const Vec3 away = glm::abs(position);
    return away.x < kFurthest && away.y < kFurthest && away.z < kFurthest && std::abs(yaw) < kFurthest;
}

Vec3 OSOFacade::AdjustSpawnPosition(const std::string& metaID, Vec3 position, float yaw) {
    const float height = TerrainService::GroundHeightAt(position);
    const auto* type = ActorConfigTable::Get().TryGet<IOSOTypeMeta>(metaID);
    const auto* size = ActorConfigTable::Get().TryGet<IBuildSizeMeta>(metaID);
    if (type && IsBuilt(type->OSOType()) && size)
        position =
            FGCommonUtil::FootprintCentreFromCell(size->BuildSize(), FGCommonUtil::SnapToCellCentre(position), yaw);
    return {position.x, height, position.z};
}

Node* OSOFacade::Take(const std::string& templateName, Node* parent, Vec3 position, Vec3 euler) {
    return FGObjectPool::Request(templateName, {.parent = parent, .position = position, .euler = euler});
}

Mono_OSO_Container_Core* OSOFacade::TakeContainer(const std::string& metaID, Vec3 position, float yaw) {
    Node* node = Take(metaID, services_.root.Get(), position, {0, yaw, 0});
    auto* container = node ? node->Get<Mono_OSO_Container_Core>() : nullptr;
    if (node && !container) {
        FGLog::LogError("Error_43023: the template of " + metaID + " has no container");
        FGObjectPool::Recycle(node);
    }
    return container;
}

/// Null when it has gone again already.
OSOHost* OSOFacade::Show(Mono_OSO_Container_Core& container) {
    if (!container.Host()) return nullptr;
    services_.net.Spawn(container.GetNode());
    return container.Host();
}

}  // namespace fg
