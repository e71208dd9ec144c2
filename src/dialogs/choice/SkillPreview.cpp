#include "dialogs/choice/SkillPreview.h"

#include "data/meta/objects/ObjectTemplates.h"
#include "data/meta/records/HeroMeta.h"
#include "dialogs/choice/LivePicture.h"
#include "engine/model/Animator.h"
#include "engine/model/ModelView.h"
#include "engine/objects/Templates.h"
#include "engine/render/Camera.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"
#include "render/FxSpawner.h"
#include "ui/widget/Widgets.h"
#include "world/heroes/skills/HeroSkill.h"
#include "world/projectiles/BulletSpawnNetSync.h"
#include "world/units/ActorAnimation.h"

namespace fg {
namespace {

constexpr IVec2 kWidePixels{1188, 390};
constexpr float kAimed = 4.4f, kNear = 1.8f;  ///< tiles from the hero to the goblins

/// From where he stands to where it goes.
Vec3 AimOf(const HeroSkillLevelMeta& level) {
    return {level.range > 0 ? kAimed : kNear, 0, 0};
}

}  // namespace

REGISTER_COMPONENT(SkillPreview);

void SkillPreview::ShowIn(Picture& picture, const std::string& hero, const HeroSkillLevelMeta& level) {
    performance_.Stop();
    ShowLive(Widget<Camera>(GetNode(), "Eye/Camera"), picture, kWidePixels);
    LeaveBehind();
    auto& model = Widget<ModelView>(Hero(), "");
    model.SetModel(ModelOfMeta(hero));
    if (const Color* team = Theme::Get().FindColor("team")) model.SetTeamColor(*team);
    performance_ = StartRoutine(this, Repeat(level));
}

/// What still flies or burns there belongs to the skill before.
void SkillPreview::LeaveBehind() {
    constexpr int kPlaces = 8;
    constexpr float kOutOfView = 60;
    const int before = std::exchange(place_, (place_ + 1) % kPlaces);
    GetNode().SetLocalPosition(GetNode().LocalPosition() +
                               Vec3(0, 0, static_cast<float>(place_ - before) * kOutOfView));
}

Routine<> SkillPreview::Repeat(const HeroSkillLevelMeta& level) {
    constexpr float kPause = 1.2f;
    const auto skill = Kinds<HeroSkill>::Make(level.skillName);
    if (!skill) co_return;
    FxSpawner::stage = &GetNode();
    for (FxSpawner::isStageSilent = false;; FxSpawner::isStageSilent = true) {
        Prepare(level);
        co_await Perform(*skill, level);
        co_await Seconds(kPause);
    }
}

void SkillPreview::Prepare(const HeroSkillLevelMeta& level) {
    const Vec3 aim = AimOf(level);
    Hero().SetLocalPosition(aim * -0.5f);
    NodeAt(GetNode(), "Foes").SetLocalPosition(aim * 0.5f);
    for (Node* foe : NodeAt(GetNode(), "Foes").Children()) Widget<Animator>(*foe, "").Play("Idle");
    Node& summoned = NodeAt(GetNode(), "Summoned");
    while (!summoned.Children().empty()) summoned.Children().back()->DestroyNow();
}

Routine<> SkillPreview::Perform(const HeroSkill& skill, const HeroSkillLevelMeta& level) {
    constexpr float kLongest = 2.6f, kRunSpeed = 20, kUsualPace = 0.9f, kFastPace = 0.3f;
    constexpr Vec3 kBeside{1.8f, 0, -1.25f};
    const HeroSkillShow show = skill.Show(level, AimOf(level));
    NodeAt(GetNode(), "Foes").SetActive(show.fallAfter > 0);
    Node* tower = show.drivesOn ? &SetUp(show.drivesOn, Hero().Position() + kBeside) : nullptr;
    if (tower) co_await Shoot(*tower, 1, kUsualPace);
    ActorAnimation::Show(Moves(), static_cast<ActorTrigger>(level.animationID));
    co_await Seconds(skill.WindUp());

    const Vec3 here = Hero().Position(), goal = here + show.to;
    const float duration = std::min(level.duration, kLongest);
    if (show.shot)
        BulletSpawnNetSync::ShootLocal(
            {.resName = show.shot,
             .start = show.isThrown ? Vec3(Moves().PlaceOfPart(HeroSkillUse::kHand)[3]) : here + show.from,
             .end = goal,
             .duration = duration,
             .hit = {.ext = {level.extFloats[0]}}});
    if (show.runsAlong) Tweens::MoveInWorld(Hero(), goal, glm::length(show.to) / kRunSpeed);
    co_await Seconds(show.fallAfter);
    if (show.fallAfter > 0) {
        for (Node* foe : NodeAt(GetNode(), "Foes").Children()) Widget<Animator>(*foe, "").Play("Trigger_Dead");
    }
    Summon(show, goal);
    if (tower) co_return co_await Shoot(*tower, 9, kFastPace);
    co_await Seconds(std::max(duration - show.fallAfter, 1.5f));
}

Node& SkillPreview::SetUp(const std::string& kind, Vec3 place) {
    Node& actor = *Instantiate("choice/SkillActor", &NodeAt(GetNode(), "Summoned"));
    actor.SetPosition(place);
    auto& model = Widget<ModelView>(actor, "");
    model.SetModel(ModelOfMeta(kind));
    if (const Color* team = Theme::Get().FindColor("team")) model.SetTeamColor(*team);
    return actor;
}

/// At somebody out of the picture.
Routine<> SkillPreview::Shoot(Node& tower, int times, float interval) {
    constexpr Vec3 kTop{0.3f, 1.9f, 0}, kTarget{4, 0.4f, 0};
    for (int i = 0; i < times; ++i) {
        Widget<Animator>(tower, "").Play("Trigger_Attack");
        BulletSpawnNetSync::ShootLocal(
            {.resName = "Arrow", .start = tower.Position() + kTop, .end = tower.Position() + kTarget});
        co_await Seconds(interval);
    }
}

/// Around the place.
void SkillPreview::Summon(const HeroSkillShow& show, Vec3 place) {
    constexpr float kAround = 1.3f, kBegin = 2.2f;
    const std::vector<std::string>& kinds = show.summons;
    if (!kinds.empty()) FxSpawner::PlaySoundAt(show.summonsSound, place);
    for (size_t i = 0; i < kinds.size(); ++i) {
        const float angle =
            kBegin + 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(kinds.size());
        const Vec3 at = place + Vec3(std::sin(angle), 0, std::cos(angle)) * kAround;
        SetUp(kinds[i], at);
        FxSpawner::SpawnAtPosition(show.summonsEffect, at);
    }
}

void SkillPreview::OnUpdate() {
    if (Moves().IsFinished()) Moves().Play("Idle");
}

void SkillPreview::OnDisable() {
    FxSpawner::stage = nullptr;
}

Node& SkillPreview::Hero() const {
    return NodeAt(GetNode(), "Hero");
}

Animator& SkillPreview::Moves() const {
    return Widget<Animator>(Hero(), "");
}

}  // namespace fg
