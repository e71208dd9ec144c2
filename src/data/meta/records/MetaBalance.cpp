#include "data/meta/records/MetaBalance.h"

#include <fmt/format.h>

#include "engine/base/Outline.h"

namespace fg {
namespace {

class Scales {
  public:
    Scales(const MetaTableSet& tables, std::string_view rules)
        : tables_(tables), rules_(ParseOutline(rules, kBalanceRules)) {}

    std::vector<BalanceFigure> Weigh() {
        float spent = 0;
        for (const BuildItemMeta& build : tables_.buildItems) {
            spent = Price(build) + (build.level > 1 ? spent : 0);
            if (build.buildType == BuildType::Tower) WeighTower(build, spent);
            if (build.buildType == BuildType::Trap && build.damage)
                Note(build, "trapDamage", Damage(build) / spent * 100);
            if (build.buildType == BuildType::Barrack) WeighBarracks(build, spent);
        }
        for (const EconomyBuildMeta& build : tables_.economyBuilds) WeighEconomy(build);
        for (const UnitMeta& unit : tables_.units) WeighUnit(unit);
        WeighHeroes();
        return std::move(figures_);
    }

  private:
    const OutlineItem& Section(std::string_view word) const {
        for (const OutlineItem& item : rules_) {
            if (item.word == word) return item;
        }
        throw OutlineError(fmt::format("{}: '{}' is missing", kBalanceRules, word));
    }

    static float Number(const OutlineItem* item, std::string_view name, std::optional<float> otherwise = {}) {
        const std::string* text = item ? item->FindField(name) : nullptr;
        float value = 0;
        if (!text && otherwise) return *otherwise;
        if (!text || !ReadValue(*text, value))
            throw OutlineError(fmt::format("{}: no number {}=", kBalanceRules, name));
        return value;
    }

    void Note(const MetaRecord& record, const char* name, float value) {
        const OutlineItem* bound = Section("Bounds").FindChild(name);
        if (!bound) throw OutlineError(fmt::format("{}: no bound '{}'", kBalanceRules, name));
        figures_.push_back({record.metaID, name, value, Number(bound, "from"), Number(bound, "to")});
    }

    template <class Build>
    float Price(const Build& build) const {
        const OutlineItem& worth = Section("Worth");
        return build.costGold + build.costWood * Number(&worth, "wood") + build.costStone * Number(&worth, "stone") +
               build.costIron * Number(&worth, "iron");
    }

    /// A second, on all that it meets.
    float Damage(const BuildItemMeta& build) const {
        const OutlineItem* attack = Section("Attacks").FindChild(build.buildTag);
        const float hits = Number(attack, "targets", 1) * Number(attack, "times", 1);
        return build.damage * hits * Number(attack, "worth", 1) / (build.cooldown + build.attackDuration);
    }

    void WeighTower(const BuildItemMeta& tower, float spent) {
        const float secondsInRange = 2 * tower.attackRange / Number(&Section("Passer"), "speed");
        Note(tower, "towerDamage", Damage(tower) * secondsInRange / spent * 100);
        if (tower.level > 1) Note(tower, "levelGrowth", Damage(tower) / damageBefore_);
        damageBefore_ = Damage(tower);
    }

    void WeighBarracks(const BuildItemMeta& barracks, float spent) {
        for (const UnitMeta& unit : tables_.units) {
            if (unit.metaID != barracks.summonUnitMetaID) continue;
            const float strength = std::sqrt(unit.maxBlood * unit.damage / unit.cooldown);
            const float worth = Number(Section("Attacks").FindChild(barracks.buildTag), "worth", 1);
            Note(barracks, "barracksArmy", barracks.summonUnitNum * strength * worth / spent * 100);
        }
    }

    void WeighEconomy(const EconomyBuildMeta& build) {
        const OutlineItem& worth = Section("Worth");
        const float income = build.maintainGold + build.maintainWood * Number(&worth, "wood") +
                             build.maintainStone * Number(&worth, "stone") +
                             build.maintainIron * Number(&worth, "iron");
        const float given = std::max(0, build.population) * Number(&worth, "people") +
                            std::max(0, build.power) * Number(&worth, "power");
        const float price = Price(build) - given;
        if (income > 0 && price > 0) Note(build, "payback", price / income);
    }

    void WeighUnit(const UnitMeta& unit) {
        const float seconds = unit.maxBlood / Number(&Section("Passer"), "damage");
        Note(unit, unit.isBoss ? "bossKillTime" : "killTime", seconds);
        if (!unit.isBoss && unit.damage) Note(unit, "reward", 100.0f * unit.goldDeadReward / unit.maxBlood);
    }

    void WeighHeroes() {
        const auto strength = [](const HeroLevelMeta& level) {
            return std::sqrt(level.maxHP * level.damage / level.cooldown);
        };
        for (size_t i = 1; i < tables_.heroLevels.size(); ++i) {
            const HeroLevelMeta& level = tables_.heroLevels[i];
            if (level.level > 1) Note(level, "heroGrowth", strength(level) / strength(tables_.heroLevels[i - 1]));
        }
    }

    const MetaTableSet& tables_;
    std::vector<OutlineItem> rules_;
    std::vector<BalanceFigure> figures_;
    float damageBefore_ = 0;
};

}  // namespace

std::vector<BalanceFigure> WeighTables(const MetaTableSet& tables, std::string_view rules) {
    return Scales(tables, rules).Weigh();
}

}  // namespace fg
