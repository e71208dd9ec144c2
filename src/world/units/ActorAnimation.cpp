#include "world/units/ActorAnimation.h"

#include "engine/base/StringHash.h"
#include "engine/frame/Clock.h"
#include "engine/model/Animator.h"
#include "engine/objects/ComponentType.h"

namespace fg {
namespace {

/// The clips that show it, best first: not every model has all of them.
std::vector<std::string_view> ClipsOf(ActorTrigger trigger) {
    switch (trigger) {
        case ActorTrigger::Attack:
        case ActorTrigger::AttackAgain:
            return {"Trigger_Attack"};
        case ActorTrigger::Cooldown:
            return {"Trigger_Cooldown", "Trigger_Idle"};
        case ActorTrigger::Rise:
            return {"Trigger_Rise"};
        case ActorTrigger::Move:
            return {"Trigger_Move"};
        case ActorTrigger::Dead:
            return {"Trigger_Dead"};
        case ActorTrigger::Skill:
        case ActorTrigger::SkillAgain:
            return {"Trigger_Skill_1", "Trigger_Attack"};
        case ActorTrigger::Skill2:
            return {"Trigger_Skill_2", "Trigger_Attack"};
        case ActorTrigger::Skill3:
            return {"Trigger_Skill_3", "Trigger_Attack"};
        default:
            return {"Trigger_Idle"};
    }
}

}  // namespace

void ActorAnimation::OnCreate() {
    std::vector<Animator*> animators;
    GetNode().Collect(animators);
    if (animators.empty()) return;
    animator_ = animators[0];
    animator_->clipEvents.Add(this, &ActorAnimation::OnClipEvent);
}

void ActorAnimation::OnStartClient() {
    OnTrigger(0, triggerID_);
    OnSpeed(1, speed_);
}

void ActorAnimation::Play(ActorTrigger trigger) {
    waiting_.clear();
    ++clips_;
    if (trigger == Playing() && trigger == ActorTrigger::Attack) trigger = ActorTrigger::AttackAgain;
    if (trigger == Playing() && trigger == ActorTrigger::Skill) trigger = ActorTrigger::SkillAgain;
    triggerID_ = static_cast<int32_t>(trigger);
}

float ActorAnimation::LengthOf(ActorTrigger trigger) const {
    for (std::string_view clip : ClipsOf(trigger)) {
        const float length = animator_ ? animator_->ClipLength(clip) : 0;
        if (length > 0) return length;
    }
    return 0;
}

Mat4 ActorAnimation::TransformOf(std::string_view part) const {
    return animator_ ? animator_->PlaceOfPart(part) : GetNode().WorldMatrix();
}

void ActorAnimation::SetSpeed(float speed) {
    speed_ = speed;
}

void ActorAnimation::Await(std::string_view clipEvent, float limit, Callback<> done) {
    waiting_.push_back({StringHash(clipEvent), Clock::Get().Now() + limit, std::move(done)});
}

void ActorAnimation::OnUpdate() {
    if (waiting_.empty()) return;
    const double now = Clock::Get().Now();
    Finish([now](const Waiting& waiting) { return waiting.until <= now; });
}

void ActorAnimation::OnClipEvent(const ClipEvent& event) {
    Finish([&](const Waiting& waiting) { return waiting.event == event.id; });
    clipEvents(event);
}

/// Whom it calls may wait for the next one, or start another clip: only those that wait now have their turn.
template <class Test>
void ActorAnimation::Finish(Test isDue) {
    const uint32_t clip = clips_;
    size_t i = 0;
    for (size_t left = waiting_.size(); left > 0 && clips_ == clip; --left) {
        if (!isDue(waiting_[i])) {
            ++i;
            continue;
        }
        const Callback<> done = std::move(waiting_[i].done);
        waiting_.erase(waiting_.begin() + static_cast<std::ptrdiff_t>(i));
        done();
    }
}

void ActorAnimation::OnTrigger(int32_t, int32_t now) {
    const auto trigger = static_cast<ActorTrigger>(now);
    if (animator_ && Show(*animator_, trigger) && animator_->Playing()->isLooping) animator_->SkipTo(OwnPart());
    played(trigger);
}

/// Of a clip that loops: those who begin together, as in a loaded game, needn't keep step.
float ActorAnimation::OwnPart() const {
    constexpr Vec3 kApart{0.618f, 0, 0.414f};
    const float place = glm::dot(GetNode().Position(), kApart);
    return place - std::floor(place);
}

bool ActorAnimation::Show(Animator& animator, ActorTrigger trigger) {
    return std::ranges::any_of(ClipsOf(trigger), [&](std::string_view clip) { return animator.Play(clip); });
}

void ActorAnimation::OnSpeed(float, float now) {
    if (animator_) animator_->SetSpeed(now);
}
REGISTER_COMPONENT(ActorAnimation);

}  // namespace fg
