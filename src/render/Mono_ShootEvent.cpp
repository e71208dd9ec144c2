#include <random>

#include "engine/base/StringHash.h"
#include "engine/frame/Clock.h"
#include "engine/model/Animator.h"
#include "engine/model/Clip.h"
#include "engine/objects/ComponentType.h"

namespace fg {

/// Lets the model of its node tremble from a "Tremble" of its clips to the next "Stand", or until another clip plays:
///
///     Clip Dead length=1 triggers=[Trigger_Dead]
///         Event Tremble at=0.4
///         Event Stand at=0.95
class Mono_ShootEvent final : public Component {
  public:
    void OnCreate() override {
        animator_ = GetNode().Get<Animator>();
        if (animator_) animator_->clipEvents.Add(this, &Mono_ShootEvent::OnClipEvent);
    }
    void OnDisable() override { Stand(); }

    void OnUpdate() override {
        if (!clip_ || Clock::Get().Delta() == 0) return;
        if (animator_->Playing() != clip_) return Stand();
        std::uniform_real_distribution<float> aside(-jitter_, jitter_);
        MoveTo(place_ + Vec2(aside(random_), aside(random_)));
    }
    static void DescribeFields(Fields& fields) { fields.Add("jitter", &Mono_ShootEvent::jitter_); }

  private:
    void OnClipEvent(const ClipEvent& event) {
        static const int32_t kTremble = StringHash("Tremble"), kStand = StringHash("Stand");
        if (event.id != kTremble && event.id != kStand) return;
        Stand();
        if (event.id == kStand) return;
        const Vec3 place = GetNode().LocalPosition();
        place_ = {place.x, place.z};
        clip_ = animator_->Playing();
    }
    void Stand() {
        if (std::exchange(clip_, nullptr)) MoveTo(place_);
    }
    /// Others may lift or sink it meanwhile.
    void MoveTo(Vec2 place) { GetNode().SetLocalPosition({place.x, GetNode().LocalPosition().y, place.y}); }

    float jitter_ = 0.05f;  ///< tiles to each side
    Part<Animator> animator_;
    const Clip* clip_ = nullptr;  ///< in which it trembles
    Vec2 place_{0};               ///< where it stands then

    static inline std::minstd_rand random_;  // what is only seen must not change what happens
};
REGISTER_COMPONENT(Mono_ShootEvent);

}  // namespace fg
