#pragma once
#include "core/Common.h"
#include "engine/frame/Routine.h"
#include "engine/objects/ComponentType.h"

namespace engine {
class Animator;
class Picture;
}  // namespace engine

namespace fg {

class HeroSkill;
class HeroSkillLevelMeta;
struct HeroSkillShow;

/// A hero uses his skill on some goblins again and again, for a picture of the interface. His stage is its template,
/// out of everybody's sight.
class SkillPreview final : public Component {
  public:
    /// Only the first time is heard.
    void ShowIn(Picture& picture, const std::string& hero, const HeroSkillLevelMeta& level);

    void OnUpdate() override;
    void OnDisable() override;

  private:
    void LeaveBehind();
    Routine<> Repeat(const HeroSkillLevelMeta& level);
    void Prepare(const HeroSkillLevelMeta& level);
    Routine<> Perform(const HeroSkill& skill, const HeroSkillLevelMeta& level);
    Node& SetUp(const std::string& kind, Vec3 place);
    Routine<> Shoot(Node& tower, int times, float interval);
    void Summon(const HeroSkillShow& show, Vec3 place);

    Node& Hero() const;
    Animator& Moves() const;

    RoutineHandle performance_;
    int place_ = 0;
};

}  // namespace fg
