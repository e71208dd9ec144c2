#pragma once
#include "core/Kinds.h"
#include "engine/base/Math.h"
#include "world/combat/HitInfo.h"

namespace fg {

class HeroSkillLevelMeta;
class OSOHost;

/// One time that a hero uses a skill.
struct HeroSkillUse {
    OSOHost& hero;
    const HeroSkillLevelMeta& level;
    Vec3 place{0};  ///< at which it was aimed, within its reach; where he stands for those that aren't aimed

    Vec3 Start() const;  ///< where he stands now
    /// From him, with all that the tables say of the skill; what of it is damage is up to the skill.
    HitInfo MakeHit() const;
    /// Lets something fly or last on all peers; see assets/templates/projectiles/.
    void Shoot(const char* shot, Vec3 from, Vec3 to, const HitInfo& hit) const;
};

/// What a hero can do beside his usual attack. Each kind is one .cpp here, with what flies or lasts if nobody else uses
/// that, and is registered by the name that the design tables use:
///
///     /// Makes it rain.
///     class Rain final : public HeroSkill {
///         float Reach() const override { return 13; }
///         void Release(const HeroSkillUse& use) const override { use.Shoot("Rain", use.place, use.place,
///         use.MakeHit()); }
///     };
///     REGISTER_KIND(HeroSkill, Rain, "HeroSkill_Rain");
class HeroSkill {
  public:
    virtual ~HeroSkill() = default;

    /// Tiles; 0 for those that need no aim. The others wait for a tap on the ground.
    virtual float Reach() const { return 0; }
    /// The key of the text that says why it can't be used where he stands; else null.
    virtual const char* Refusal(const OSOHost&) const { return nullptr; }

    // On the host of the game
    /// Seconds from the beginning of his clip until it happens.
    virtual float WindUp() const { return 0.4f; }
    virtual void Release(const HeroSkillUse& use) const = 0;
    /// Seconds after that in which he does nothing else.
    virtual float Hold(const HeroSkillUse&) const { return 0.5f; }
};

}  // namespace fg
