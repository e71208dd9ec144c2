#pragma once
#include <string>
#include <vector>

#include "world/heroes/skills/HeroSkill.h"

namespace fg {

/// Units that a hero's skill calls to his side, each announced by an effect.
struct Summons {
    const char* herald = "";  ///< see Mono_BornUnitAgent_Basic
    int count = 1;
    std::vector<std::string> kinds;  ///< one of these each time
    std::vector<std::string> buffs;  ///< that they begin with
    std::string tag;                 ///< by which the game finds them again
    bool followsHero = false;        ///< else they stay where they are, and all look the same way
    bool standsOnPlace = false;      ///< or as near to it as there is room; else anywhere around
    float delay = 0;                 ///< seconds until the first one

    /// One after the other on free ground around the place, also when the hero falls meanwhile.
    void Call(const HeroSkillUse& use, Vec3 place) const;
};

}  // namespace fg
