#pragma once
#include <string_view>
#include <vector>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/net/NetComponent.h"
#include "engine/net/Synced.h"
#include "engine/objects/Callback.h"

namespace engine {
class Animator;
struct ClipEvent;
}  // namespace engine

namespace fg {

/// What an actor's model shows, by the numbers that peers know.
enum class ActorTrigger : int32_t {
    None = 0,
    Attack = 21,
    Cooldown = 22,
    Move = 33,
    Idle = 34,
    Dead = 35,
    Skill = 36,
    Skill2 = 37,
    Skill3 = 38,
    TowerIdle = 50,
    Rise = 51,         ///< out of the ground
    AttackAgain = 60,  ///< the same clips once more: a number only counts when it differs from the last one
    SkillAgain = 61
};

/// The one synchronised animation of towers, units, heroes, trains and clones. Stands on the root of their templates.
///
///     animation.Play(ActorTrigger::Attack);
///     animation.Await("Attack_Trigger", 1.0f, {this, &Bow::Shoot});
class ActorAnimation final : public NetComponent {
  public:
    /// The clip that shows it, on a model that is nobody's; false when it has none.
    static bool Show(Animator& animator, ActorTrigger trigger);

    // On the peer that decides for the object
    /// On all peers. Attack and Skill begin anew each time; all else that plays already goes on.
    void Play(ActorTrigger trigger);
    void SetSpeed(float speed);  ///< 1 is as it was made; cold slows it down

    ActorTrigger Playing() const { return static_cast<ActorTrigger>(triggerID_.Get()); }

    /// Calls `done` once when the clip that plays now says so, at the latest after `limit` seconds of game time, as a
    /// model may lack the clip or its event. Play drops those that still wait.
    void Await(std::string_view clipEvent, float limit, Callback<> done);

    /// Each event of each clip, on every peer: for muzzle flashes, sounds and steps.
    Event<const ClipEvent&> clipEvents;
    /// Something else plays now, on every peer: for what is seen and heard all the time it does.
    Event<ActorTrigger> played;

    /// Of the clip that shows it, in seconds at speed 1; 0 when the model has none.
    float LengthOf(ActorTrigger trigger) const;
    /// Where a part of the model is now, in the world; the object's own place when it has no such part.
    Vec3 PlaceOf(std::string_view part) const { return Vec3(TransformOf(part)[3]); }
    /// The same, with how it is turned.
    Mat4 TransformOf(std::string_view part) const;

    void OnCreate() override;
    void OnStartClient() override;
    void OnUpdate() override;

  private:
    struct Waiting {
        int32_t event = 0;
        double until = 0;  ///< game time
        Callback<> done;
    };

    void OnTrigger(int32_t before, int32_t now);
    float OwnPart() const;
    void OnSpeed(float before, float now);
    void OnClipEvent(const ClipEvent& event);
    template <class Test>
    void Finish(Test isDue);

    Synced<int32_t> triggerID_{this, &ActorAnimation::OnTrigger};
    Synced<float> speed_{this, 1.0f, &ActorAnimation::OnSpeed};
    Animator* animator_ = nullptr;
    std::vector<Waiting> waiting_;
    uint32_t clips_ = 0;  ///< that were played, on the peer that decides for the object
};

}  // namespace fg
