#pragma once
#include "data/meta/records/MetaRecord.h"

namespace fg {

class HeroMeta final : public MetaRecord, public IOSOTypeMeta {
  public:
    bool hideSkillInfo = false;  ///< the choice of heroes shows nothing of its skills
    std::string skill1, skill2, skill3;
    float moveSpeed = 0;
    float attackRange = 0;

    void Serialize(MetaPropertyReader& reader) override;

    /// 0 to 2; another index is logged and gives the first.
    const std::string& GetSkillName(int index) const;
    Struct_OSO_Type OSOType() const override;
};

/// What a hero is worth at one level.
class HeroLevelMeta final : public MetaRecord {
  public:
    std::string heroMetaID;
    int level = 0;
    int expLimit = 0;  ///< the most experience that still belongs to this level
    int maxHP = 0;
    int hpRegen = 0;  ///< life at each step of regeneration
    int damage = 0;
    float cooldown = 0;
    float reviveTime = 0;

    void Serialize(MetaPropertyReader& reader) override;
};

/// One level of a hero's skill. What the free values mean is the skill's own affair.
class HeroSkillLevelMeta final : public MetaRecord {
  public:
    std::string skillName;
    int level = 0;
    int minHeroLevel = 0;
    int animationID = 0;
    float cd = 0;
    float range = 0;
    float duration = 0;
    float extFloats[3] = {};
    std::string extStrings[4];

    void Serialize(MetaPropertyReader& reader) override;
};

}  // namespace fg
