#include "data/meta/records/HeroMeta.h"
#include "world/heroes/skills/Summons.h"

namespace fg {

/// Her shadows stand around her and shoot too.
class HeroSkill_CloneArcher final : public HeroSkill {
    void Release(const HeroSkillUse& use) const override {
        Summons{.agentTemplate = "NetSync_BornUnit_CloneArcher",
                .count = static_cast<int>(std::ceil(use.level.extFloats[0])),
                .kinds = {use.level.extStrings[0]},
                .buffs = {use.level.extStrings[1]}}
            .Call(use, use.Start());
    }
};
REGISTER_KIND(HeroSkill, HeroSkill_CloneArcher, "HeroSkill_CloneArcher");

}  // namespace fg
