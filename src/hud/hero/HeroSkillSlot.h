#pragma once
#include "core/Common.h"
#include "engine/objects/ComponentType.h"
#include "play/deeds/LearnHeroSkill.h"

namespace fg {

struct HeroVo;

/// The button of one of the hero's skills, and the one with which it grows.
class HeroSkillSlot final : public Component {
  public:
    void Bind(int slot);
    /// Every frame. `isBusy`: he is at one of his skills, and the others have to wait.
    void Refresh(const HeroVo& hero, float now, bool isBusy);

  private:
    /// And tells what it does.
    void Learn();

    int slot_ = 0;
    LearnHeroSkill next_;
    std::string icon_;
    int shownSeconds_ = -1;
};

}  // namespace fg
