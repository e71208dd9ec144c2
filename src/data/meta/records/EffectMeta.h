#pragma once
#include "data/meta/records/MetaRecord.h"

namespace fg {

/// Something that lasts on a unit or a building: fire, cold, healing.
class BuffMeta final : public MetaRecord {
  public:
    std::string buffType;  ///< which of the game's buffs it is
    int pri = 0;           ///< the higher one takes over the values of the lower
    float duration = 0;
    float actionGap = 0;
    float actionValue = 0;
    std::string actionMetaID;

    void Serialize(MetaPropertyReader& reader) override;
};

/// The special attack of a unit.
class SkillMeta final : public MetaRecord {
  public:
    std::string cdText;     ///< "5" or "3-6" seconds
    std::string rangeText;  ///< the same in tiles
    float duration = 0;
    float actionGap = 0;
    float actionValue = 0;
    std::string actionMetaID;

    void Serialize(MetaPropertyReader& reader) override;

    std::pair<float, float> CooldownRange() const { return RangeFromText(cdText); }
    std::pair<float, float> Range() const { return RangeFromText(rangeText); }

  private:
    std::pair<float, float> RangeFromText(const std::string& text) const;
};

/// What an attack of one kind does to the six kinds of armour.
class DamageFactorMeta final : public MetaRecord {
  public:
    std::string attackKind;
    float factors[6] = {};

    void Serialize(MetaPropertyReader& reader) override;
};

}  // namespace fg
