#pragma once
#include "core/pool/Mono_FG_SmoothRecycle_MonoBehaviour.h"
#include "data/blackboard/PropertyKey.h"
#include "engine/base/Math.h"
#include "world/objects/Ability.h"
#include "world/units/IUnitSkill.h"

namespace engine {
struct ClipEvent;
}

namespace fg {

class ActorAnimation;
enum class ActorTrigger : int32_t;
class DamageTarget;
class Unit_AI_ShareData;

/// What a unit can do beside its usual attack: each kind is an ability of templates, and stands in one .cpp here. The
/// design tables say how often and how far; `skill` is its record there, to which a unit with levels adds its own:
///
///     Priest use=objects/Actor
///         + Mono_Unit_Skill_HealingBullet skill=Skill_Priest shot=HealingLight
class Mono_Unit_SkillAgent_Core : public Ability, public IUnitSkill {
  public:
    /// Those of each kind begin with these.
    struct Settings {
        std::string skill;
        bool IsSkillOnlyAfterBeaten = false;  ///< only while others hit the unit
        std::string from;                     ///< the part of its model that does it; empty for all of it
        std::string effect, sound;            ///< seen there and heard when it acts
    };
    template <class Kind>
    static void DescribeFields(SettingsOf<Kind>& fields) {
        fields.Add("skill", &Settings::skill);
        fields.Add("IsSkillOnlyAfterBeaten", &Settings::IsSkillOnlyAfterBeaten);
        fields.Add("from", &Settings::from);
        fields.Add("effect", &Settings::effect);
        fields.Add("sound", &Settings::sound);
    }
    explicit Mono_Unit_SkillAgent_Core(const Settings& settings) : common_(settings), skill_(settings.skill) {}

    // For the unit's mind
    bool CanStart() final;
    void Start() override;
    bool IsFinished() const final { return isFinished_; }
    void End() override;

    void OnBegin(const OSOInitContext& context) override;
    std::string SaveKey() const override { return "s9"; }
    std::string SaveData() const override;

  protected:
    /// There is somebody to use it on; asked at most once a second.
    virtual bool IsCanCast() { return true; }
    void Finish() { isFinished_ = true; }
    /// Where it does it.
    Vec3 Muzzle() const;
    const Settings& Common() const { return common_; }
    static bool IsSkill(ActorTrigger trigger);

    // As the tables have it for this unit
    float Range() const { return range_; }  ///< tiles
    float Duration() const;                 ///< seconds
    float ActionGap() const;                ///< seconds
    float ActionValue() const;
    std::string ActionMetaID() const;

    Unit_AI_ShareData& Unit() const { return *unit_; }  ///< on the peer that decides for the unit
    ActorAnimation& Animation() const { return *animation_; }
    bool IsActive() const { return isActive_; }

  private:
    template <class Value>
    typename Value::Type Read(const PropertyKey<Value>& key) const;
    float LongestCooldown() const;  ///< seconds
    bool IsBeaten() const;

    const Settings common_;
    std::string skill_;  ///< with the unit's level
    Unit_AI_ShareData* unit_ = nullptr;
    ActorAnimation* animation_ = nullptr;
    float range_ = 0;
    double readyAt_ = 0, nextCheckAt_ = 0;  ///< game time
    bool isActive_ = false;
    bool isFinished_ = true;
};

/// A skill that lasts, and acts on its own while the unit stands there. So does its effect, which hangs on the unit and
/// has to be one that doesn't go by itself.
class Mono_Unit_SkillAgent_SustainedAttack : public Mono_Unit_SkillAgent_Core {
  public:
    using Mono_Unit_SkillAgent_Core::Mono_Unit_SkillAgent_Core;

    void OnBegin(const OSOInitContext& context) override;
    void Start() override;
    float TickInterval() const override { return IsActive() ? 0 : kNever; }
    void OnTick() final;
    void OnEnd() override { HideEffect(); }

  protected:
    /// At once, and then after each gap.
    virtual void Act() = 0;

  private:
    void OnPlayed(ActorTrigger trigger);
    void HideEffect();

    Ref<Mono_FG_SmoothRecycle_MonoBehaviour> effect_;
    double endsAt_ = 0, nextActAt_ = 0;  ///< game time
};

/// A skill that its clip paces: it happens at each "Attack_Trigger", and is over when the clip is.
class Mono_Unit_SkillAgent_InstanceAttack : public Mono_Unit_SkillAgent_Core {
  public:
    using Mono_Unit_SkillAgent_Core::Mono_Unit_SkillAgent_Core;

    void OnBegin(const OSOInitContext& context) override;
    void Start() override;

  protected:
    virtual void OnSkillTrigger() = 0;

    /// Turns to the target and shoots at it: a hit of its own with the skill's buff, or only the buff.
    void SendBullet(const std::string& shot, const DamageTarget& target, float duration, bool hurts);

  private:
    void ShowEffect() const;
    void OnClipEvent(const ClipEvent& event);
    void OnClipEnd();

    bool hasActed_ = false;
};

/// A shot at somebody whom its kind chooses.
class Mono_Unit_SkillAgent_AimedShot : public Mono_Unit_SkillAgent_InstanceAttack {
  public:
    struct Settings : Mono_Unit_SkillAgent_Core::Settings {
        std::string shot;  ///< its projectile
    };
    template <class Kind>
    static void DescribeFields(SettingsOf<Kind>& fields) {
        Mono_Unit_SkillAgent_Core::DescribeFields(fields);
        fields.Add("shot", &Settings::shot);
    }
    explicit Mono_Unit_SkillAgent_AimedShot(const Settings& settings)
        : Mono_Unit_SkillAgent_InstanceAttack(settings), shot_(settings.shot) {}

  protected:
    /// Null when there is nobody now.
    virtual DamageTarget* FindTarget() const = 0;
    /// Of what stays where it lands, in seconds.
    virtual float ShotLasts() const { return 0; }
    virtual bool ShotHurts() const { return true; }

  private:
    bool IsCanCast() final;
    void OnSkillTrigger() final;

    const std::string shot_;
    Ref<DamageTarget> target_;
};

}  // namespace fg
