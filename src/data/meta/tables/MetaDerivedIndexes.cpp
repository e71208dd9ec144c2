/*
 * Makes small lookups from the design tables: ground bosses, hero levels in rising order and a
 * grid of damage factors. Each Build runs over its list once, and the queries then only read.
 * Bosses and hero levels are kept as pointers into the lists passed to Build, so those must stay
 * where they are.
 */
#include "data/meta/tables/MetaDerivedIndexes.h"

#include "core/FGLog.h"
#include "core/FGToolUtil.h"

namespace fg {
namespace {
// The position of a name is its row in factors_, and kRowOf below counts on this order.
constexpr std::string_view kAttackRows[AttackTypeTable::kKinds] = {"normal", "piercing", "siege",
                                                                   "magic",  "chaos",    "hero"};
}

void GroundBossPool::Build(const std::vector<UnitMeta>& units) {
    for (const UnitMeta& unit : units) {
        if (unit.isBoss && unit.OSOType().unitInfo.IsUseGroundNav()) bosses_.push_back(&unit);
    }
}

std::string GroundBossPool::GetRandomBossID() const {
    const UnitMeta* boss = FGToolUtil::RandomItem(bosses_);
    return boss ? boss->metaID : "";
}

void HeroLevelIndex::Build(const std::vector<HeroLevelMeta>& levels) {
    for (const HeroLevelMeta& level : levels) byHero_[level.heroMetaID].push_back(&level);
    for (auto& [hero, list] : byHero_) std::ranges::stable_sort(list, {}, &HeroLevelMeta::level);
}

const HeroLevelMeta* HeroLevelIndex::GetByExp(const std::string& heroMetaID, int exp) const {
    auto found = byHero_.find(heroMetaID);
    if (found == byHero_.end()) {
        FGLog::LogError("Error_70193: {}", heroMetaID);
        return nullptr;
    }
    // Needs limits that rise with the level. With limits 100 and 250, 100 still gives the first
    // level, 101 the second, and 300 falls through to the last.
    for (const HeroLevelMeta* level : found->second) {
        if (level->expLimit >= exp) return level;
    }
    return found->second.back();
}

const HeroLevelMeta* HeroLevelIndex::GetByLevel(const std::string& heroMetaID, int level) const {
    auto found = byHero_.find(heroMetaID);
    if (found == byHero_.end() || level < 1) return nullptr;
    // A hero's list has at least one entry, as Build makes it only to add to it. Of 5 levels,
    // level 1 takes index 0, and level 9 is cut to 5 and takes index 4.
    return found->second[std::min(static_cast<size_t>(level), found->second.size()) - 1];
}

void AttackTypeTable::Build(const std::vector<DamageFactorMeta>& factors) {
    for (const DamageFactorMeta& row : factors) {
        auto found = std::find(std::begin(kAttackRows), std::end(kAttackRows), row.attackKind);
        if (found == std::end(kAttackRows)) {
            FGLog::LogError("Error_84123: {}", row.attackKind);
        } else {
            // Rows may come in any order; a later one of the same kind replaces the earlier.
            std::copy(std::begin(row.factors), std::end(row.factors), factors_[found - std::begin(kAttackRows)]);
        }
    }
}

float AttackTypeTable::Factor(int row, int column) const {
    const bool isKnown = row >= 0 && row < kKinds && column >= 0 && column < kKinds;
    return isKnown ? factors_[row][column] : 1;
}

float AttackTypeTable::Factor(AttackKind attack, ArmourKind armour) const {
    // Attack kinds are numbered in another order than the rows: element is 1 but takes row 3,
    // magic. Columns count from Undead, so an armour below it gets a negative column and the
    // factor 1.
    static constexpr int kRowOf[] = {0, 3, 2, 1, 4, 5};  // none, element, gun, punch, chaos, hero
    const auto kind = static_cast<size_t>(attack);
    return Factor(kind < std::size(kRowOf) ? kRowOf[kind] : 0,
                  static_cast<int>(armour) - static_cast<int>(ArmourKind::Undead));
}

}  // namespace fg
