/*
 * Acts out one hero skill as a short scene in a picture. ShowIn notes the hero and the skill level
 * and calls Begin; Perform makes the skill by its name and leaves the rest to Use. That coroutine
 * sets up the actors, waits for the wind-up, then releases the shot, lets the foes fall and calls
 * the summoned ones. The HeroSkillShow that the skill returns decides which of these steps take
 * place.
 */
#include "dialogs/choice/SkillPreview.h"

#include "data/meta/records/HeroMeta.h"
#include "engine/model/Animator.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Picture.h"
#include "render/FxSpawner.h"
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
    // Both fields are set before Begin, since Perform reads them.
    hero_ = hero;
    level_ = &level;
    Begin(picture, kWidePixels);
}

Routine<> SkillPreview::Perform() {
    // A name without a skill gives an empty scene. Use has only a reference, so the skill is held
    // here until Use is done.
    const auto skill = Kinds<HeroSkill>::Make(level_->skillName);
    if (skill) co_await Use(*skill);
}

Routine<> SkillPreview::Use(const HeroSkill& skill) {
    constexpr float kLongest = 2.6f, kRunSpeed = 20, kUsualPace = 0.9f, kFastPace = 0.3f;
    constexpr Vec3 kBeside{1.8f, 0, -1.25f};
    const Vec3 aim = AimOf(*level_);
    const HeroSkillShow show = skill.Show(*level_, aim);
    // Hero and foes stand on either side of the middle: with an aim of 4.4 he is at -2.2 and they
    // gather around 2.2.
    Node& hero = SetUp(hero_, aim * -0.5f);
    const std::vector<Node*> foes = show.fallAfter > 0 ? SetUpFoes(aim * 0.5f) : std::vector<Node*>();
    Node* tower = show.drivesOn ? &SetUp(show.drivesOn, hero.LocalPosition() + kBeside) : nullptr;
    if (tower) co_await Shoot(*tower, 1, kUsualPace);
    ActorAnimation::Show(MovesOf(hero), static_cast<ActorTrigger>(level_->animationID));
    co_await Seconds(skill.WindUp());

    const Vec3 goal = hero.Position() + show.to;
    const float duration = std::min(level_->duration, kLongest);
    // The shot is released before the run begins, because Release measures its start and end from
    // where the hero stands.
    if (show.shot) Release(show, hero, duration);
    // The time follows from the distance, so 4.4 tiles take 0.22 seconds.
    if (show.runsAlong) Tweens::MoveInWorld(hero, goal, glm::length(show.to) / kRunSpeed);
    co_await Seconds(show.fallAfter);
    for (Node* foe : foes) MovesOf(*foe).Play("Trigger_Dead");
    Summon(show, goal);
    // Nine arrows at 0.3 seconds make 2.7 seconds, which replace the closing wait below. The
    // single arrow before the skill had 0.9, so the faster pace can be seen.
    if (tower) co_return co_await Shoot(*tower, 9, kFastPace);
    // Waits for what is left of the duration, but at least 1.5 seconds: 2.6 with a fall after 0.4
    // leaves 2.2.
    co_await Seconds(std::max(duration - show.fallAfter, 1.5f));
}

std::vector<Node*> SkillPreview::SetUpFoes(Vec3 place) {
    return {&SetUp("Goblin_Skinny", place + Vec3(0, 0, 0.5f), -90),
            &SetUp("Goblin_Warrior", place + Vec3(0.5f, 0, -0.3f), -80),
            &SetUp("Goblin_Skinny", place + Vec3(-0.3f, 0, -0.7f), -100)};
}

void SkillPreview::Release(const HeroSkillShow& show, Node& hero, float duration) {
    // The last column of the part's matrix is its position.
    const Vec3 here = hero.Position(), hand(MovesOf(hero).PlaceOfPart(HeroSkillUse::kHand)[3]);
    BulletSpawnNetSync::ShootLocal({.resName = show.shot,
                                    .start = show.isThrown ? hand : here + show.from,
                                    .end = here + show.to,
                                    .duration = duration,
                                    .hit = {.ext = {level_->extFloats[0]}}});
}

/// At somebody out of the picture.
Routine<> SkillPreview::Shoot(Node& tower, int times, float interval) {
    constexpr Vec3 kTop{0.3f, 1.9f, 0}, kTarget{4, 0.4f, 0};
    for (int i = 0; i < times; ++i) {
        MovesOf(tower).Play("Trigger_Attack");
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
        // The kinds are spread evenly over a circle; four of them stand a quarter turn apart.
        // Without any the loop doesn't run, so nothing is divided by zero.
        const float angle =
            kBegin + 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(kinds.size());
        const Vec3 at = place + Vec3(std::sin(angle), 0, std::cos(angle)) * kAround;
        // SetUp takes places relative to the stage, while the effect below takes the world
        // position.
        SetUp(kinds[i], GetNode().ToLocal(at));
        FxSpawner::SpawnAtPosition(show.summonsEffect, at);
    }
}

}  // namespace fg
