/*
 * Fills the dialog in which the player looks through the heroes and takes one. The hero on show is
 * a pointer into the config table, or to an empty placeholder when there is nobody to choose.
 * Refresh draws the list, the portrait, the stage and the texts from it, and for a known hero the
 * numbers and skills too. A tapped cell moves the pointer through SelectHero, while the skill tabs
 * lead only to ShowSkill. The account hears of nothing before Confirm, so leaving by the close
 * button keeps the stored hero.
 */
#include "dialogs/choice/HeroChoiceDialog.h"

#include <fmt/format.h>

#include "data/meta/MetaI18N.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "dialogs/choice/HeroStage.h"
#include "dialogs/choice/SkillPreview.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "services/AccountStore.h"
#include "ui/dialog/DropInTransitions.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/FGScrollList.h"
#include "ui/widget/FGToggleGroup.h"
#include "ui/widget/IconSpriteResolver.h"

namespace fg {
namespace {

// The template needs a tab for each of these, Skill_0 to Skill_2.
constexpr int kSkills = 3;

/// A hero's face in the list.
class HeroIconCell final : public ListCell {
  public:
    HeroIconCell(const HeroMeta& hero, HeroChoiceDialog& dialog)
        : ListCell("choice/HeroIcon"), hero_(hero), dialog_(dialog) {
        root_.SetName(hero.metaID);
        Widget<Picture>(root_, "Icon").SetSprite(IconSpriteResolver::GetSmallIcon(hero.metaID));
        ButtonAt(root_, "").AddListener(this, [this] { dialog_.SelectHero(hero_); });
    }

    // This compares addresses, not ids. It works because the cells and the dialog both point to
    // entries of the same table; a copied HeroMeta would never be marked.
    void Refresh() override { NodeAt(root_, "Select").SetActive(&dialog_.Hero() == &hero_); }

  private:
    const HeroMeta& hero_;
    HeroChoiceDialog& dialog_;
};

/// All but those who only keep the place of a hero that isn't known yet.
std::vector<const HeroMeta*> HeroesToChoose() {
    // The pointers lead into the config table and hold only as long as its entries stay where they
    // are.
    std::vector<const HeroMeta*> heroes;
    for (const HeroMeta& hero : ActorConfigTable::Get().Tables().heroes) {
        if (!hero.hideSkillInfo) heroes.push_back(&hero);
    }
    return heroes;
}

// Tries the account's hero first, then the first one that can be chosen, then a placeholder
// without an id. So hero_ is never null, and an account whose hero is hidden by hideSkillInfo
// opens on another one.
const HeroMeta* ChosenHero() {
    const std::vector<const HeroMeta*> heroes = HeroesToChoose();
    auto chosen = std::find_if(heroes.begin(), heroes.end(),
                               [](auto* hero) { return hero->metaID == AccountStore::Get().HeroMetaId(); });
    if (chosen != heroes.end()) return *chosen;
    static const HeroMeta nobody;
    return heroes.empty() ? &nobody : heroes.front();
}

/// As it is first learned.
const HeroSkillLevelMeta& FirstLevelOf(const std::string& skill) {
    // A reference is returned, so the stand-by for a skill without a first level has to be static.
    static const HeroSkillLevelMeta kNone;
    const std::vector<HeroSkillLevelMeta>& levels = ActorConfigTable::Get().Tables().heroSkillLevels;
    auto first = std::ranges::find_if(
        levels, [&](const HeroSkillLevelMeta& level) { return level.skillName == skill && level.level == 1; });
    return first == levels.end() ? kNone : *first;
}

// The same name serves as a part of the node path and as the button name that the toggle group
// reports, so both must match the template.
std::string SkillNode(int index) {
    return "Skill_" + std::to_string(index);
}

}  // namespace

HeroChoiceDialog::HeroChoiceDialog(Callback<> onClosed)
    : FGDialog("choice/HeroDialog"),
      onClosed_(std::move(onClosed)),
      hero_(ChosenHero()),
      list_(Child<FGScrollList>("Core/Wrap/List")) {
    // Hidden heroes get a cell as well, unlike in HeroesToChoose. They can be looked at under a
    // cover but not taken.
    for (const HeroMeta& hero : ActorConfigTable::Get().Tables().heroes)
        list_.AddCellRender(std::make_unique<HeroIconCell>(hero, *this));
    auto& skills = Child<FGToggleGroup>("Core/Wrap/SkillBar");
    // ShowSkill shows nothing unless a tab is selected, so one is set before the first Refresh.
    // The listener comes after it and can't be called for this first selection.
    skills.SetSelectBtn(SkillNode(0));
    skills.AddOnChangeListener({this, &HeroChoiceDialog::ShowSkill});
    OnClick("Core/Wrap/Info/Icon", [this] { Child<HeroStage>("Stage").Strike(); });
    OnClick("Core/Wrap/CloseBtn", &HeroChoiceDialog::Close);
    OnClick("Core/Wrap/Btn_Choice", &HeroChoiceDialog::Confirm);
    Refresh();
}

void HeroChoiceDialog::Open(Callback<> onClosed) {
    // The constructor is private, which is why make_unique can't be used here.
    FGDialogManager::Get().OpenWindow(std::unique_ptr<FGDialog>(new HeroChoiceDialog(std::move(onClosed))),
                                      {.transition = std::make_unique<DropInWrapTransition>()});
}

void HeroChoiceDialog::SelectHero(const HeroMeta& hero) {
    // A second tap on the same hero stops here, so his stage and skill preview don't start over.
    if (&hero == hero_) return;
    hero_ = &hero;
    Refresh();
}

void HeroChoiceDialog::Refresh() {
    // The placeholder from ChosenHero has no id to look up; the dialog then keeps what its
    // template shows.
    if (hero_->metaID.empty()) return;
    list_.Refresh();
    auto& portrait = Child<Picture>("Core/Wrap/Info/Icon");
    // The still portrait goes in before the stage takes the picture over, so it remains where
    // nothing can be drawn.
    portrait.SetSprite(IconSpriteResolver::GetPortraitIcon(hero_->metaID));
    Child<HeroStage>("Stage").ShowIn(portrait, hero_->metaID);
    Child<Text>("Core/Wrap/Info/TF_Name").SetText(MetaI18N::GetMetaDisplayName(hero_->metaID, false));
    Child<Text>("Core/Wrap/Info/TF_Desc").SetText(MetaI18N::GetDesc(hero_->metaID));
    const bool isKnown = !hero_->hideSkillInfo;
    for (const char* part : {"Info/Numbers", "SkillBar", "SkillInfo"})
        ChildNode(std::string("Core/Wrap/") + part).SetActive(isKnown);
    ChildNode("Core/Wrap/Cover_FakeHero").SetActive(!isKnown);
    Child<FGButton>("Core/Wrap/Btn_Choice").SetInteractable(isKnown);
    // The numbers and skills are hidden by now, so those of the hero shown before may stay in
    // their nodes.
    if (!isKnown) return;
    ShowNumbers();
    ShowSkills();
}

/// What a hero begins with, beside the best of all heroes.
void HeroChoiceDialog::ShowNumbers() {
    const HeroLevelIndex& levels = ActorConfigTable::Get().Derived().heroLevels;
    float mostLife = 0, mostDamage = 0, mostSpeed = 0, mostRange = 0;
    // Heroes are measured at level 1, and hidden ones don't count, so that their values can't
    // shorten the bars of the others.
    for (const HeroMeta* hero : HeroesToChoose()) {
        const HeroLevelMeta* level = levels.GetByLevel(hero->metaID, 1);
        if (!level) continue;
        mostLife = std::max(mostLife, static_cast<float>(level->maxHP));
        mostDamage = std::max(mostDamage, static_cast<float>(level->damage));
        mostSpeed = std::max(mostSpeed, hero->moveSpeed);
        mostRange = std::max(mostRange, hero->attackRange);
    }
    const HeroLevelMeta* level = levels.GetByLevel(hero_->metaID, 1);
    // A hero without an entry for level 1 shows 0 for life and damage; speed and range come from
    // the hero himself.
    ShowNumber("Life", level ? static_cast<float>(level->maxHP) : 0, mostLife);
    ShowNumber("Damage", level ? static_cast<float>(level->damage) : 0, mostDamage);
    ShowNumber("Speed", hero_->moveSpeed, mostSpeed);
    ShowNumber("Range", hero_->attackRange, mostRange);
}

void HeroChoiceDialog::ShowNumber(const std::string& name, float value, float most) {
    const std::string row = "Core/Wrap/Info/Numbers/" + name;
    // With a value of 150 and a best of 200 the bar is filled to 0.75. When nobody has more than
    // 0, the bar stays empty instead of dividing by zero.
    Child<Picture>(row + "/Bar/Fill").SetFillAmount(most > 0 ? value / most : 0);
    // The format drops needless zeros: 4 is shown as "4" and 3.5 as "3.5".
    Child<Text>(row + "/ValueTF").SetText(fmt::format("{:g}", value));
}

void HeroChoiceDialog::ShowSkills() {
    for (int i = 0; i < kSkills; ++i) {
        const std::string tab = "Core/Wrap/SkillBar/" + SkillNode(i);
        const std::string& skill = hero_->GetSkillName(i);
        Child<Picture>(tab + "/Icon").SetSprite(IconSpriteResolver::GetIcon(skill));
        Child<Text>(tab + "/Label").SetText(MetaI18N::GetMetaDisplayName(skill, false));
    }
    // The selected tab outlasts a change of hero, so with Skill_1 open the player goes on to the
    // next hero's skill in that place.
    ShowSkill();
}

void HeroChoiceDialog::ShowSkill() {
    const std::string& selected = Child<FGToggleGroup>("Core/Wrap/SkillBar").SelectBtnName();
    for (int i = 0; i < kSkills; ++i) {
        // Turns the name of the selected button back into an index. At most one pass gets beyond
        // this line.
        if (selected != SkillNode(i)) continue;
        const std::string& skill = hero_->GetSkillName(i);
        // The preview keeps the address of this record, so it must be the one in the table or the
        // static one, not a local copy.
        const HeroSkillLevelMeta& level = FirstLevelOf(skill);
        Child<SkillPreview>("SkillStage").ShowIn(Child<Picture>("Core/Wrap/SkillInfo/Preview"), hero_->metaID, level);
        Child<Text>("Core/Wrap/SkillInfo/TF_Name").SetText(MetaI18N::GetMetaDisplayName(skill, false));
        Child<Text>("Core/Wrap/SkillInfo/TF_Info").SetText(MetaI18N::GetDesc(skill));
        Child<Text>("Core/Wrap/SkillInfo/CooldownTF")
            .SetText(fmt::format("<icon=timer> {:g} {}", level.cd, Texts::Get().Find("Choice/Seconds")));
    }
}

void HeroChoiceDialog::Confirm() {
    // The account is written before Close, because whoever waits for the closing, such as
    // HeroChoicePanel, reads the hero from there. The placeholder is never stored.
    if (!hero_->metaID.empty()) AccountStore::Get().SetHeroMetaId(hero_->metaID);
    Close();
}

}  // namespace fg
