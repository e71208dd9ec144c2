#include "data/meta/records/HeroMeta.h"
#include "world/heroes/skills/Summons.h"

namespace fg {

/// Her shadows stand around her and shoot too.
class HeroSkill_CloneArcher final : public HeroSkill {
    HeroSkillShow Show(const HeroSkillLevelMeta& level, Vec3) const override {
        return {.summons = std::vector(CountOf(level), level.extStrings[0])};
    }
    void Release(const HeroSkillUse& use) const override {
        Summons{.herald = "NetSync_BornUnit_CloneArcher",
                .count = CountOf(use.level),
                .kinds = {use.level.extStrings[0]},
                .buffs = {use.level.extStrings[1]}}
            .Call(use, use.Start());
    }

    static int CountOf(const HeroSkillLevelMeta& level) { return static_cast<int>(std::ceil(level.extFloats[0])); }
};
REGISTER_KIND(HeroSkill, HeroSkill_CloneArcher, "HeroSkill_CloneArcher");

}  // namespace fg
