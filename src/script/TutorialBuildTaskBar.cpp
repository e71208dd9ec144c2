#include "script/TutorialBuildTaskBar.h"

#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "data/meta/MetaI18N.h"
#include "data/meta/objects/OSOPropertyReader.h"
#include "data/meta/objects/Properties.h"
#include "engine/objects/Templates.h"
#include "engine/ui/Picture.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Texts.h"
#include "play/heroes/HeroNetControl.h"
#include "ui/help/MetaHelpDialog.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/IconSpriteResolver.h"
#include "ui/widget/Widgets.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/OSO_CP_BuildState.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

/// In the saved game: how many are built, and how many were asked for.
ShareBB_Vector3Int& ProgressOf(const TutorialBuildTaskBar::Task& task) {
    ShareBB_Table& game = GameFacade::Find<OSOPropertyReader>()->globalTable;
    return game.GetOrCreate(PropertyKey<ShareBB_Vector3Int>("Key_Task_" + task.metaID + "_" + task.answer.function));
}

/// Friends help, also those on another side.
bool IsByPlayers(const OSOHost& building) {
    const auto& sides = *GameFacade::Find<InfluenceManager>();
    const Side side = building.Container().ShiLi_Side();
    return sides.IsPlayed(side) && !sides.IsHostile(sides.SelfSide(), side);
}

}  // namespace

TutorialBuildTaskBar::TutorialBuildTaskBar(Task task) : task_(std::move(task)), panel_(Instantiate("play/TaskBar")) {
    Widget<Picture>(*panel_, "TaskBar/Icon").SetSprite(IconSpriteResolver::GetSmallIcon(task_.metaID));
    ButtonAt(*panel_, "TaskBar/Btn_Help").AddListener(this, [this] { MetaHelpDialog::Show(task_.metaID); });
    FarrowgateFacade::NOTIFY().AddListener(Notices::kBuilt, this, &TutorialBuildTaskBar::OnBuildingFinished);
    FarrowgateFacade::NOTIFY().AddListener(Notices::kEndlessGameBegins, this, [this] { hasNewScripts_ = true; });
    Texts::Get().onLanguageChanged.Add(this, &TutorialBuildTaskBar::RefreshText);
    const IVec3 saved = ProgressOf(task_).Value();
    SetBuilt(saved.y == task_.count ? saved.x : -CountSites());
    RefreshText();
}

TutorialBuildTaskBar::~TutorialBuildTaskBar() {
    if (panel_) panel_->Destroy();
}

bool TutorialBuildTaskBar::IsLike(const Task& other) const {
    return task_.goal == other.goal && task_.metaID == other.metaID && task_.answer.function == other.answer.function;
}

void TutorialBuildTaskBar::SetShown(bool isShown) {
    if (panel_) panel_->SetActive(isShown && !isDone_);
}

void TutorialBuildTaskBar::RefreshText() {
    constexpr std::array kKeys = {"Manual/TutorialTask/Build", "Manual/TutorialTask/SetFlag",
                                  "Manual/TutorialTask/LearnSkill"};
    isBeingBuilt_ = task_.goal == Goal::Build && IsUnderWay();
    std::string text =
        MetaI18N::Translate(isBeingBuilt_ ? "Manual/TutorialTask/UnderWay" : kKeys[static_cast<size_t>(task_.goal)]);
    text = Texts::Fill(std::move(text), "#name#", MetaI18N::GetMetaDisplayName(task_.metaID, false));
    text = Texts::Fill(std::move(text), "#now#", std::to_string(std::max(built_, 0)));
    Widget<Text>(*panel_, "TaskBar/MsgTF").SetText(Texts::Fill(std::move(text), "#max#", std::to_string(task_.count)));
}

bool TutorialBuildTaskBar::IsUnderWay() const {
    return built_ + CountSites() >= task_.count;
}

void TutorialBuildTaskBar::SetBuilt(int built) {
    built_ = built;
    ProgressOf(task_).SetValue(IVec3(built, task_.count, 0));
}

int TutorialBuildTaskBar::CountSites() const {
    return static_cast<int>(std::ranges::count_if(GameFacade::Find<OSOServices>()->hosts.All(), [&](OSOHost* host) {
        if (host->Container().MetaID() != task_.metaID || !IsByPlayers(*host))
            return false;  // the kind first: it is quick
        const auto* site = host->TryGetComponent<OSO_CP_BuildState>();
        return site && site->IsUnderConstruction();
    }));
}

const OSOHost* TutorialBuildTaskBar::FindOwn(const std::string& metaID) {
    const auto& hosts = GameFacade::Find<OSOServices>()->hosts.All();
    const auto found = std::ranges::find_if(hosts, [&](const OSOHost* host) {
        return host->Container().MetaID() == metaID && !host->IsDead() && host->IsOwn();
    });
    return found == hosts.end() ? nullptr : *found;
}

int TutorialBuildTaskBar::SkillPoints() {
    const HeroVo* hero = HeroNetControl::SelfHeroVo();
    return hero ? hero->remainSkillPoint : 0;
}

bool TutorialBuildTaskBar::IsFlagSettled() {
    const OSOHost* barracks = FindOwn(task_.metaID);
    if (!barracks) return hadBarracks_;
    hadBarracks_ = true;
    return barracks->Property(Properties::kSetFlagIndex).value_or(IVec3(0)).z > 0;
}

void TutorialBuildTaskBar::Tick() {
    if (isDone_ || !panel_) return;
    if (std::exchange(hasNewScripts_, false) && !task_.answer.IsAwaited()) return Close();
    if (task_.goal == Goal::Build) {
        if (IsUnderWay() != isBeingBuilt_) RefreshText();
        return;
    }
    if (task_.goal == Goal::SetFlag ? IsFlagSettled() : SkillPoints() == 0) Finish();
}

void TutorialBuildTaskBar::OnBuildingFinished(OSOHost* building) {
    if (isDone_ || !panel_ || task_.goal != Goal::Build) return;
    if (building->Container().MetaID() == task_.metaID && IsByPlayers(*building)) SetBuilt(built_ + 1);
    if (built_ >= task_.count) return Finish();
    RefreshText();
}

void TutorialBuildTaskBar::Close() {
    isDone_ = true;
    ProgressOf(task_).SetValue(IVec3(0));
    SetShown(false);
}

void TutorialBuildTaskBar::Finish() {
    Close();
    task_.answer.Give();
}

}  // namespace fg
