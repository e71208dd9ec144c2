#pragma once
#include "data/meta/tables/BuildTagCache.h"
#include "data/meta/tables/MetaTableSet.h"

namespace fg {

/// The bosses that a script may call in: those that go along the paths on the ground.
class GroundBossPool {
  public:
    void Build(const std::vector<UnitMeta>& units);
    /// Each as likely as the others; empty when there are none.
    std::string GetRandomBossID() const;
    const std::vector<const UnitMeta*>& Bosses() const { return bosses_; }

  private:
    std::vector<const UnitMeta*> bosses_;
};

class HeroLevelIndex {
  public:
    void Build(const std::vector<HeroLevelMeta>& levels);
    /// The level that all this experience makes, the highest one beyond its limit. Null, and logged, for an unknown
    /// hero.
    const HeroLevelMeta* GetByExp(const std::string& heroMetaID, int exp) const;
    /// From 1; the highest one for what is beyond it.
    const HeroLevelMeta* GetByLevel(const std::string& heroMetaID, int level) const;

  private:
    std::unordered_map<std::string, std::vector<const HeroLevelMeta*>> byHero_;  // each rises by level
};

/// What is left of a hit: by the kind of attack and the kind of armour.
class AttackTypeTable {
  public:
    static constexpr int kKinds = 6;

    /// Rows: normal, piercing, siege, magic, chaos, hero. An unknown kind is logged and left out.
    void Build(const std::vector<DamageFactorMeta>& factors);
    /// 1 for a pair that is in no table.
    float Factor(int row, int column) const;
    float Factor(AttackKind attack, ArmourKind armour) const;

  private:
    float factors_[kKinds][kKinds] = {};
};

/// What is often asked of the tables and not found by an id.
struct MetaDerivedIndexes {
    BuildTagCache buildTags;
    GroundBossPool groundBosses;
    HeroLevelIndex heroLevels;
    AttackTypeTable attackTypes;
};

}  // namespace fg
