#include "engine/tween/Tween.h"
#include "world/combat/DeathEffect.h"
#include "world/combat/deaths/Remains.h"
#include "world/objects/Ability.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/ActorAnimation.h"

namespace fg {

/// Falls, lies there for a while and sinks into the ground. Only the living stand on a disc of their faction's colour.
class DeadEffect_SinkToGround final : public Ability, public IDeathEffect {
  public:
    struct Settings {
        float deadAnimationPlayTime = 3;  ///< seconds
        float depth = 2;                  ///< tiles that it sinks, one a second
        std::string sound;                ///< instead of that of its kind
    };
    static void DescribeFields(SettingsOf<DeadEffect_SinkToGround>& fields) {
        fields.Add("deadAnimationPlayTime", &Settings::deadAnimationPlayTime);
        fields.Add("depth", &Settings::depth);
        fields.Add("sound", &Settings::sound);
    }
    explicit DeadEffect_SinkToGround(const Settings& settings) : settings_(settings) {}

    void Play(DeadReason, Callback<> finished) override {
        auto* animation = Root().Get<ActorAnimation>();
        if (animation && Container().IsMasterClient()) animation->Play(ActorTrigger::Dead);
        PlayDeathSound(Host(), settings_.sound);
        model_ = Root().Find("Model");
        if (!model_) return finished();
        start_ = model_->LocalPosition();
        ShowFooting(false);
        Tweens::MoveAxis(*model_, 1, start_.y - settings_.depth, settings_.depth)
            .Delay(settings_.deadAnimationPlayTime)
            .OnDone(std::move(finished));
    }

    void OnEnd() override {
        if (!model_) return;
        model_->SetLocalPosition(start_);
        ShowFooting(true);
    }

  private:
    void ShowFooting(bool isShown) {
        if (Node* footing = model_->Find("Footing")) footing->SetActive(isShown);
    }

    const Settings settings_;
    Node* model_ = nullptr;  ///< once it has died
    Vec3 start_{0};
};
REGISTER_ABILITY(DeadEffect_SinkToGround);

}  // namespace fg
