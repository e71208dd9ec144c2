/*
 * Lets a tower pick a raider from the Raid above it, turn to him and shoot. The shot isn't fired
 * by OnUpdate: that only starts the attack clip, whose event calls Shoot, and Shoot makes a Shot
 * and hands it muzzle and target. The Shot then flies by itself, following its target, and deals
 * the damage on arrival.
 */
#include "app/showcase/Effects.h"
#include "app/showcase/Raid.h"
#include "engine/frame/Clock.h"
#include "engine/model/Animator.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Templates.h"

namespace fg {

/// Flies to a raider in an arc and hits him.
class Shot final : public Component {
  public:
    // The time is reckoned from where he is now, then the end from where he will be after it. For
    // 7 tiles at speed 14 that is half a second, and it stays fixed during the flight.
    void Begin(Vec3 from, Raider& target) {
        from_ = from;
        target_ = &target;
        seconds_ = glm::distance(from, target.Aim()) / speed_;
        end_ = target.Aim(seconds_);
        GetNode().SetPosition(from);
        GetNode().LookAt(end_);
    }

    void OnUpdate() override {
        age_ += Clock::Get().Delta();
        float progress = std::min(age_ / seconds_, 1.0f);
        // Looks ahead only for the time that is left, so the end meets him on arrival. Once he is
        // dead or gone, the shot flies on to the last end known.
        if (target_ && target_->IsAlive()) end_ = target_->Aim(seconds_ - std::min(age_, seconds_));
        // The last factor is 0 at both ends and 1 half way, so an arc of 0.5 lifts by 0.375 after
        // a quarter of the way.
        Vec3 place = glm::mix(from_, end_, progress) + Vec3(0, arc_ * 4 * progress * (1 - progress), 0);
        // Looks as far ahead as the last step went. This must come before the move, as it needs
        // the old position.
        GetNode().LookAt(place + (place - GetNode().Position()));
        GetNode().SetPosition(place);
        if (progress >= 1) Arrive();
    }

    static void DescribeFields(Fields& fields) {
        fields.Add("speed", &Shot::speed_);
        fields.Add("arc", &Shot::arc_);
        fields.Add("damage", &Shot::damage_);
        fields.Add("hit", &Shot::hit_);
    }

  private:
    void Arrive() {
        if (target_) target_->Hit(damage_);
        if (!hit_.empty()) ShowEffect(hit_, end_);
        GetNode().Destroy();
    }

    float speed_ = 14;  // tiles a second
    float arc_ = 0.5f;  // tiles above the straight line
    int damage_ = 1;
    std::string hit_;

    Vec3 from_{0}, end_{0};
    Ref<Raider> target_;
    float seconds_ = 1;
    float age_ = 0;
};
REGISTER_COMPONENT(Shot);

/// Turns its node to raiders and shoots whenever its clip says so.
class WatchTower final : public Component {
  public:
    void OnStart() override {
        raid_ = GetNode().GetAbove<Raid>();
        animator_ = &GetNode().GetOrAdd<Animator>();
        animator_->clipEvents.Add(this, [this](const ClipEvent& event) {
            if (event.name == "Attack_Trigger") Shoot();
        });
    }

    void OnUpdate() override {
        float seconds = Clock::Get().Delta();
        // Runs on without a target, so a tower that has rested can shoot as soon as it faces
        // someone.
        wait_ -= seconds;
        if (!raid_) return;
        // Stays with one raider until he is dead, gone or out of reach, even if another is farther
        // along.
        if (!target_ || !target_->IsAlive() || !IsNear(*target_))
            target_ = raid_->FindTarget(GetNode().Position(), reach_);
        if (!target_) return;
        Vec3 way = target_->Aim() - GetNode().Position();
        // x comes first because yaw 0 faces along z; a raider straight along x gives 90.
        float yaw = std::atan2(way.x, way.z) / kDegrees;
        float turn = static_cast<float>(WrapDegrees(static_cast<double>(yaw) - GetNode().Yaw() + 180)) - 180;
        float most = kTurnSpeed * seconds;
        // At 60 frames a second that is at most 4 degrees a frame.
        GetNode().SetYaw(GetNode().Yaw() + std::clamp(turn, -most, most));
        if (wait_ > 0 || std::abs(turn) > 8) return;
        wait_ = pause_;
        animator_->Play("Attack");
    }

    static void DescribeFields(Fields& fields) {
        fields.Add("shot", &WatchTower::shot_);
        fields.Add("reach", &WatchTower::reach_);
        fields.Add("pause", &WatchTower::pause_);
    }

  private:
    static constexpr float kTurnSpeed = 240;  // degrees a second

    bool IsNear(const Raider& raider) const {
        return glm::distance(raider.GetNode().Position(), GetNode().Position()) < reach_;
    }

    void Shoot() {
        // The target may have vanished since the clip began; then nothing is shot.
        Node* node = target_ ? Instantiate(shot_) : nullptr;
        if (node) node->Get<Shot>()->Begin(Vec3(animator_->PlaceOfPart("Muzzle")[3]), *target_);
    }

    std::string shot_ = "showcase/Arrow";
    float reach_ = 6;
    float pause_ = 1.2f;  // seconds between two shots
    Raid* raid_ = nullptr;
    Animator* animator_ = nullptr;
    Ref<Raider> target_;
    float wait_ = 0;
};
REGISTER_COMPONENT(WatchTower);

}  // namespace fg
