#include "hud/hero/HeroSkillSlot.h"

#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/records/HeroMeta.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "play/deeds/Deed.h"
#include "play/heroes/HeroAttackTargetSelect.h"
#include "play/heroes/HeroVo.h"
#include "ui/popups/FloatingToast.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/IconSpriteResolver.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

constexpr int kMostLevels = 4;
constexpr Color kLearned{1, 0.72f, 0.2f, 1}, kToLearn{0, 0, 0, 0.5f};

}  // namespace

void HeroSkillSlot::Bind(int slot) {
    slot_ = slot;
    ButtonAt(GetNode(), "Btn").AddListener(this, [this] {
        GameFacade::Find<HeroAttackTargetSelect>()->OnSkillButton(slot_);
    });
    ButtonAt(GetNode(), "Btn_LevelUp").AddListener(this, &HeroSkillSlot::Learn);
}

void HeroSkillSlot::Learn() {
    Deeds::Ask(next_);
    FloatingToast::Show(fmt::format("<color=accent>{}</color>\n{}", MetaI18N::GetName(icon_), MetaI18N::GetDesc(icon_)),
                        {1, 1, 1, 1});
}

void HeroSkillSlot::Refresh(const HeroVo& hero, float now, bool isBusy) {
    const std::string& name = hero.SkillName(slot_);
    if (name != icon_) Widget<Picture>(GetNode(), "Btn/Icon").SetSprite(IconSpriteResolver::GetIcon(name));
    icon_ = name;

    const HeroVo::Skill& skill = hero.skills[slot_];
    const bool isLearned = skill.level > 0;
    for (int level = 1; level <= kMostLevels; ++level) {
        Node& dot = NodeAt(GetNode(), fmt::format("Dots/Dot_{}", level));
        dot.SetActive(hero.SkillMeta(slot_, level));
        Widget<Picture>(dot, "").SetColor(level <= skill.level ? kLearned : kToLearn);
    }
    next_ = {.slot = slot_, .level = skill.level};
    NodeAt(GetNode(), "Btn_LevelUp").SetActive(!Deeds::Refusal(next_));
    NodeAt(GetNode(), "Cover_Select").SetActive(GameFacade::Find<HeroAttackTargetSelect>()->AimingSlot() == slot_);

    const HeroSkillLevelMeta* meta = hero.SkillMeta(slot_);
    const float left = skill.nextCanUseTime - now;
    NodeAt(GetNode(), "Cover_CD").SetActive(!isLearned || left > 0 || isBusy);
    Widget<Picture>(GetNode(), "Cover_CD").SetFillAmount(meta && left > 0 ? left / meta->cd : 1);
    const int seconds = left > 0 ? static_cast<int>(std::ceil(left)) : 0;
    if (seconds == shownSeconds_) return;
    shownSeconds_ = seconds;
    Widget<Text>(GetNode(), "TF_CD").SetText(seconds > 0 ? std::to_string(seconds) : "");
}
REGISTER_COMPONENT(HeroSkillSlot);

}  // namespace fg
