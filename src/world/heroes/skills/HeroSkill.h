#pragma once
#include <string>
#include <vector>

#include "core/Kinds.h"
#include "data/schema/AnAInfo.h"
#include "engine/base/Math.h"
#include "world/combat/HitInfo.h"

namespace fg {

class HeroSkillLevelMeta;
class OSOHost;

/// One time that a hero uses a skill.
struct HeroSkillUse {
    static constexpr const char* kHand = "ShootPH";

    OSOHost& hero;
    const HeroSkillLevelMeta& level;
    Vec3 place{0};  ///< at which it was aimed, within its reach; where he stands for those that aren't aimed

    Vec3 Start() const;  ///< where he stands now
    Vec3 Hand() const;   ///< from which he throws: the part kHand of his model, if it has one; else Start
    /// From him, with all that the tables say of the skill; what of it is damage is up to the skill.
    HitInfo MakeHit() const;
    /// In the endless game: whoever he calls or builds fights as well as he does.
    Struct_AnA_Info LevelsOfCalled() const;
    /// Lets something fly or last on all peers; see assets/templates/projectiles/.
    void Shoot(const char* shot, Vec3 from, Vec3 to, const HitInfo& hit) const;
};

/// What is seen of a skill in the choice of heroes, where nobody is hurt. He stands at 0; places are those of the
/// world.
struct HeroSkillShow {
    const char* shot = nullptr;          ///< its projectile; null for none
    Vec3 from{0}, to{0};                 ///< where that flies
    bool isThrown = false;               ///< from his hand, not from `from`
    bool runsAlong = false;              ///< with the projectile
    float fallAfter = 0;                 ///< seconds until his enemies fall; 0 when it isn't against them
    const char* drivesOn = nullptr;      ///< a tower that stands beside him, and then shoots faster
    std::vector<std::string> summons{};  ///< who then stand beside him
    const char* summonsEffect = "effects/Magic";
    const char* summonsSound = "Audio_Shot_Magic";
};

/// What a hero can do beside his usual attack. Those that have a range in the design tables wait for a tap on the
/// ground. Each kind is one .cpp here, with what flies or lasts if nobody else uses that, and is registered by the name
/// that the design tables use:
///
///     /// Makes it rain.
///     class Rain final : public HeroSkill {
///         HeroSkillShow Show(const HeroSkillLevelMeta&, Vec3 place) const override {
///             return {.shot = "Rain", .from = place, .to = place};
///         }
///         void Release(const HeroSkillUse& use) const override {
///             use.Shoot("Rain", use.place, use.place, use.MakeHit());
///         }
///     };
///     REGISTER_KIND(HeroSkill, Rain, "HeroSkill_Rain");
class HeroSkill {
  public:
    virtual ~HeroSkill() = default;

    /// `place` is where it is aimed, or where he stands.
    virtual HeroSkillShow Show(const HeroSkillLevelMeta& level, Vec3 place) const = 0;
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
