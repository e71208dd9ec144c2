#include <sstream>

#include "data/meta/records/HeroMeta.h"
#include "world/heroes/skills/Summons.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

/// Skeletons rise and follow their master; those of before fall apart.
class HeroSkill_SummonSkull final : public HeroSkill {
    HeroSkillShow Show(const HeroSkillLevelMeta& level, Vec3) const override {
        const std::vector<std::string> kinds = KindsIn(level.extStrings[0]);
        HeroSkillShow show{.summonsEffect = "effects/Curse"};
        for (size_t i = 0; !kinds.empty() && i < CountOf(level); ++i) show.summons.push_back(kinds[i % kinds.size()]);
        return show;
    }
    void Release(const HeroSkillUse& use) const override {
        const std::string tag = "SummonSkull_" + use.hero.Container().Code_CustomTag();
        const std::vector<OSOHost*> all = use.hero.Services().hosts.All();
        for (OSOHost* host : all) {
            if (host->Container().Code_CustomTag() == tag) host->RequestDead(DeadReason::Dismissed);
        }
        Summons{.herald = "NetSync_BornUnit_SummonSkull_FollowHero",
                .count = static_cast<int>(CountOf(use.level)),
                .kinds = KindsIn(use.level.extStrings[0]),
                .tag = tag,
                .followsHero = true}
            .Call(use, use.Start());
    }

    static size_t CountOf(const HeroSkillLevelMeta& level) {
        return static_cast<size_t>(std::ceil(std::max(level.extFloats[0], 0.0f)));
    }
    static std::vector<std::string> KindsIn(const std::string& list) {
        std::vector<std::string> kinds;
        std::istringstream rest(list);
        for (std::string kind; std::getline(rest, kind, ',');) kinds.push_back(kind);
        return kinds;
    }
};
REGISTER_KIND(HeroSkill, HeroSkill_SummonSkull, "HeroSkill_SummonSkull");

}  // namespace fg
