/*
 * Declares the stage that plays a skill for a picture: ShowIn takes what is to be shown, and
 * Perform plays it.
 */
#pragma once
#include "dialogs/help/PreviewStage.h"

namespace fg {

class HeroSkill;
class HeroSkillLevelMeta;
struct HeroSkillShow;

/// A hero uses his skill on some goblins.
class SkillPreview final : public PreviewStage {
  public:
    void ShowIn(Picture& picture, const std::string& hero, const HeroSkillLevelMeta& level);

  private:
    Routine<> Perform() override;
    Routine<> Use(const HeroSkill& skill);
    std::vector<Node*> SetUpFoes(Vec3 place);
    void Release(const HeroSkillShow& show, Node& hero, float duration);
    Routine<> Shoot(Node& tower, int times, float interval);
    void Summon(const HeroSkillShow& show, Vec3 place);

    std::string hero_;
    // Not owned: the record given to ShowIn must outlive its use here. Null before the first
    // ShowIn.
    const HeroSkillLevelMeta* level_ = nullptr;
};

}  // namespace fg
