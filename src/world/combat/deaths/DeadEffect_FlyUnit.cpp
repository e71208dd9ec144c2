/*
 * Lets the model of a dead flyer fall to the ground and then decides by the tile below what
 * follows. Play starts the fall, Land is called at its end and either shows the remains or lets
 * the model sink in water. Each way ends with the `finished` callback, since the caller waits for
 * it.
 */
#include "data/meta/FGCommonUtil.h"
#include "engine/tween/Tween.h"
#include "render/FxSpawner.h"
#include "world/combat/DeathEffect.h"
#include "world/combat/deaths/Remains.h"
#include "world/objects/Ability.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"
#include "world/units/ActorAnimation.h"

namespace fg {

/// Falls out of the sky: bursts on land, goes down in water.
class DeadEffect_FlyUnit final : public Ability, public IDeathEffect {
  public:
    struct Settings {
        float fallDownSpeed = 10;  ///< tiles a second
        std::string sound;         ///< instead of that of its kind
        std::string pieces = "effects/Pieces", explosion = "effects/Explosion";
    };
    static void DescribeFields(SettingsOf<DeadEffect_FlyUnit>& fields) {
        fields.Add("fallDownSpeed", &Settings::fallDownSpeed);
        fields.Add("sound", &Settings::sound);
        fields.Add("pieces", &Settings::pieces);
        fields.Add("explosion", &Settings::explosion);
    }
    explicit DeadEffect_FlyUnit(const Settings& settings) : settings_(settings) {}

    void Play(DeadReason, Callback<> finished) override {
        PlayDeathSound(Host(), settings_.sound);
        auto* animation = Root().Get<ActorAnimation>();
        if (animation && Container().IsMasterClient()) animation->Play(ActorTrigger::Dead);
        model_ = Root().Find("Model");
        // Nothing to move, or a speed that can't be divided by: it is over at once.
        if (!model_ || settings_.fallDownSpeed <= 0) return finished();
        finished_ = std::move(finished);
        start_ = model_->LocalPosition();
        FallTo(0).SetEase(Ease::InQuad).OnDone(this, &DeadEffect_FlyUnit::Land);
    }

    void OnEnd() override {
        // The fall moved only the model inside the object; without this it would stay on the
        // ground or under water.
        if (model_) model_->SetLocalPosition(start_);
    }

  private:
    Tween FallTo(float height) {
        // The time follows from the way: from 5 down to 0 at speed 10 takes 0.5 seconds, from 0 to
        // -20 takes 2. A model that is already lower gets 0 instead of a negative time.
        const float way = model_->LocalPosition().y - height;
        return Tweens::MoveAxis(*model_, 1, height, std::max(way, 0.0f) / settings_.fallDownSpeed);
    }

    void Land() {
        constexpr float kUnderWater = 20;
        // The root hasn't moved during the fall, so this is still the place where it died.
        const Vec3 place = Root().Position();
        const TileInfo* tile = Services().terrain.Grid().TryGetTile(FGCommonUtil::CellKey(place));
        if (tile && !tile->IsLand()) {
            FxSpawner::Splash(place);
            FallTo(-kUnderWater).OnDone(finished_);
            return;
        }
        // Outside the grid there is no tile: nothing is shown, but it still finishes.
        if (tile) {
            ShowRemains(Host(), settings_.pieces);
            ShowRemains(Host(), settings_.explosion);
        }
        finished_();
    }

    const Settings settings_;
    Callback<> finished_;
    Node* model_ = nullptr;  ///< once it has died
    Vec3 start_{0};
};
REGISTER_ABILITY(DeadEffect_FlyUnit);

}  // namespace fg
