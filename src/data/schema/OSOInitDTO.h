#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "data/schema/AnAInfo.h"
#include "engine/base/Math.h"

class Proto_OSO_CreateBatch_SaveData;
class Proto_OSO_InitDTO;
class Proto_Struct_AttackOrder;

namespace fg {

/// Whom a unit attacks, and where it goes first. Stored positions lose their height.
struct AttackOrderValue {
    bool isHaveData = false;
    std::string attackShiLi;  ///< faction id
    bool isHaveFirstPRIPos = false;
    engine::Vec3 firstPRIPos{0};

    bool operator==(const AttackOrderValue&) const = default;
    Proto_Struct_AttackOrder ToProto() const;
    static AttackOrderValue FromProto(const Proto_Struct_AttackOrder& message);
};

/// The kinds of minds, by the numbers that saves use.
enum class MindType : int32_t {
    Wild = 0,           ///< fights whom it sees and runs from what hurts it
    Commanded = 1,      ///< does what its player says
    Marching = 9,       ///< goes where its attack order says and fights what is in the way
    Guarding = 11,      ///< stays at its post
    Standing = 12,      ///< never moves
    Accompanying = 13,  ///< stays with its hero
};

/// What the creator of a scene object wants it to start with, beside its kind, faction and place.
struct OSOInitDTO {
    bool isHaveData = false;  ///< false: nothing is wanted; what is stored so reads back as an empty description
    std::vector<std::string> carryBuffList;  ///< meta ids
    std::string luaCustomTag;
    std::string csharpCustomTag;  ///< for the game's own code
    MindType unitAIStrategy = MindType::Wild;
    AttackOrderValue unitAIAttackOrder;
    Struct_AnA_Info rawAnAInfo;
    bool isRecordBatchCount = false;  ///< counts towards the limit of created units while it lives

    bool operator==(const OSOInitDTO&) const = default;
    Proto_OSO_InitDTO ToProto() const;
    static OSOInitDTO FromProto(const Proto_OSO_InitDTO& message);
};

/// A scene object that waits to be created.
struct OSOCreateBatchRecord {
    int createType = 0;  ///< 0 free, 1 the faction pays, 2 successor of a level-up, 3 from the player's storage
    std::string playerUID;
    engine::Vec3 position{0};
    float rotationY = 0;  ///< degrees
    std::string metaID;
    std::string instanceID;  ///< empty: a new one is made
    std::string shili;       ///< faction id
    OSOInitDTO ext;

    bool operator==(const OSOCreateBatchRecord&) const = default;
    Proto_OSO_CreateBatch_SaveData ToProto() const;
    static OSOCreateBatchRecord FromProto(const Proto_OSO_CreateBatch_SaveData& message);
};

}  // namespace fg
