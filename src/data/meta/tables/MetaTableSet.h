#pragma once
#include <nlohmann/json_fwd.hpp>
#include <vector>

#include "data/meta/records/BuildItemMeta.h"
#include "data/meta/records/EconomyBuildMeta.h"
#include "data/meta/records/EffectMeta.h"
#include "data/meta/records/EnvBuildMeta.h"
#include "data/meta/records/GoblinBuildMeta.h"
#include "data/meta/records/HeroMeta.h"
#include "data/meta/records/UnitMeta.h"

namespace fg {

/// All design records, as they are packed.
struct MetaTableSet {
    std::vector<UnitMeta> units;
    std::vector<BuildItemMeta> buildItems;
    std::vector<EconomyBuildMeta> economyBuilds;
    std::vector<TrainUnitMeta> trains;
    std::vector<HeroMeta> heroes;
    std::vector<HeroSkillLevelMeta> heroSkillLevels;
    std::vector<BuffMeta> buffs;
    std::vector<SkillMeta> skills;
    std::vector<EnvBuildMeta> envBuilds;
    std::vector<GoblinBuildMeta> goblinBuilds;
    std::vector<HeroLevelMeta> heroLevels;
    std::vector<DamageFactorMeta> damageFactors;

    /// Calls visit(name, list) for each, in stored order. The names begin the readable tables.
    template <class Visit>
    void ForEachList(Visit&& visit) {
        visit("Units", units);
        visit("Buildings", buildItems);
        visit("EconomyBuildings", economyBuilds);
        visit("Trains", trains);
        visit("Heroes", heroes);
        visit("HeroSkills", heroSkillLevels);
        visit("Buffs", buffs);
        visit("Skills", skills);
        visit("MapBuildings", envBuilds);
        visit("GoblinBuildings", goblinBuilds);
        visit("HeroLevels", heroLevels);
        visit("DamageFactors", damageFactors);
    }

    nlohmann::json ToJson();
    /// Adds to the lists.
    void LoadFromJson(const nlohmann::json& json);
};

}  // namespace fg
