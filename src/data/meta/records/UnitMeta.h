#pragma once
#include "data/meta/records/MetaRecord.h"

namespace fg {

/// What walks or flies and fights, bosses included. Fields that end in TD count on tower-defence maps in place of those
/// without it, those with AnA while attack and defence levels can be bought.
class UnitMeta final : public MetaRecord,
                       public IBuildSizeMeta,
                       public IOSOTypeMeta,
                       public IMetaAlias,
                       public IEditorPaletteMeta {
  public:
    float fowRange = 0;
    int sortOrder = 0;
    std::string aliasID1, aliasID2;
    int maxBlood = 0, maxBloodTD = 0, maxBloodAnA = 0, maxBloodAnATD = 0;

    // For whoever kills it
    int expDeadReward = 0, goldDeadReward = 0, honorDeadReward = 0;

    enum class PhysicType { Pushable, Steady, Unmovable };
    float physicWeight = 0;
    PhysicType physicType = PhysicType::Pushable;

    int buildSize = 0;
    float cooldown = 0;
    std::string attackRangeText;  ///< "5" or "3-6"
    float viewRange = 0;
    float moveSpeed = 0, moveSpeedTD = 0;
    int damage = 0, damageAnA = 0;
    bool isUndead = false, isFlyUnit = false, isBoss = false;
    Enum_AttackType attack = Enum_AttackType::None;
    int rvoLayer = 0;
    std::string carryBuff;
    bool isCanAttackFlyUnit = false;

    // For waves that a script buys by score; 0 keeps it out of them
    int luaGenUnityValue = 0;
    int luaGenUnitType = 0;

    int editorTabDefence = 0, editorTabOther = 0;
    AttackKind attackType = AttackKind::None;
    ArmourKind defenceType = ArmourKind::None;

    void Serialize(MetaPropertyReader& reader) override;

    /// From the nearest to the farthest.
    std::pair<float, float> AttackRange() const;

    IVec2 BuildSize() const override { return IVec2(buildSize); }
    Struct_OSO_Type OSOType() const override;
    const std::string& AliasID1() const override { return aliasID1; }
    const std::string& AliasID2() const override { return aliasID2; }
    int SortOrder() const override { return sortOrder; }
    int EditorTabDefence() const override { return editorTabDefence; }
    int EditorTabOther() const override { return editorTabOther; }
};

/// What runs on rails.
class TrainUnitMeta final : public MetaRecord, public IOSOTypeMeta, public IMetaAlias {
  public:
    std::string aliasID1, aliasID2;
    int maxBlood = 0, maxBloodTD = 0;
    int expDeadReward = 0, goldDeadReward = 0;
    float moveSpeed = 0;
    float fowRange = 0;
    int damage = 0;
    bool isEnterStation = false;

    void Serialize(MetaPropertyReader& reader) override;

    Struct_OSO_Type OSOType() const override;
    const std::string& AliasID1() const override { return aliasID1; }
    const std::string& AliasID2() const override { return aliasID2; }
};

}  // namespace fg
