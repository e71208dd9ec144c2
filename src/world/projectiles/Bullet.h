#pragma once
#include <vector>

#include "core/pool/FG_Recyclable_Mono.h"
#include "engine/frame/Clock.h"
#include "world/combat/TargetQuery.h"
#include "world/projectiles/IBullet.h"

namespace engine {
class Fields;
class FlatRenderer;
class ModelView;
class ParticleEmitter;
}  // namespace engine

namespace fg {

/// Base of all projectiles. Its way is made of legs; where it is follows from the leg and the game time that has passed
/// on it, so it flies alike on all peers and at every frame rate. It goes back to the pool at the end of the last leg,
/// whatever has become of whoever shot it.
///
///     class Mono_Bullet_AimTarget final : public Bullet {
///         void Begin() override { Fly(Info().end, Distance() / speed_); }
///         void Arrive() override { Hit(AimedTarget(Reach())); }
class Bullet : public FG_Recyclable_Mono, public IBullet {
  public:
    void Shoot(const BulletInfo& info) final;

    float DamageRange() const { return damageRange_; }  ///< tiles around it, where it hurts everybody; 0 for most
    float Reach() const { return reach_; }              ///< tiles from where it arrives to the edge of whom it hits

    void OnUpdate() final;
    void On_RootGo_FirstInitialize() override;
    static void DescribeFields(Fields& fields);

  protected:
    /// It stands at its start and looks to its end: gives it its first leg. Without one it lands at once.
    virtual void Begin() = 0;
    /// At the end of each leg. Unless this gives it another one, the flight is over.
    virtual void Arrive() = 0;
    /// Every frame of a leg, `part` from 0 to 1, after it was moved.
    virtual void OnFly(float) {}
    /// Where it is at this part of its leg.
    virtual Vec3 PlaceAt(float part) const;

    /// Begins a leg from where it is; `high` is how far above the straight line its middle lies.
    void Fly(Vec3 to, float seconds, float high = 0);
    /// It has met nobody: goes on a bit, and is gone without another Arrive.
    void FlyPast(float speed);
    /// The flight is over here and now.
    void Land();

    const BulletInfo& Info() const { return info_; }
    /// Game time, but on the stage of a preview.
    double Now() const { return Clock::Get().NowIn(timeKind_); }
    Vec3 LegStart() const { return from_; }
    Vec3 LegEnd() const { return to_; }
    /// From its start to its end.
    float Distance() const { return glm::distance(info_.start, info_.end); }

    /// Guests' copies only show what the host decides.
    static bool IsHost();
    /// For a picture: it hurts nobody, and always meets its target.
    bool IsPreview() const;
    // Only on the host does this hurt anybody
    /// Whom it was aimed at, if he still lives and stands within `reach` of it; null when not.
    DamageTarget* AimedTarget(float reach) const;
    void Hit(DamageTarget& target, const HitInfo& hit) const;
    /// Everybody hostile within the radius.
    void HitAround(float radius, const HitInfo& hit) const;

    /// Effect, pieces and sound, on every peer, where the player looks.
    void ShowImpact(bool isOnGround = false) const;

  private:
    /// They fly to the middle of whom they strike; a building would hide what they do there.
    Vec3 PlaceOfImpact() const;
    /// The leg is over: the next one begins, or it lands.
    void FinishLeg();
    /// Out of the fog it comes as if out of nothing.
    void ShowWhereSeen();

    // Set by its template
    std::string launchSound_;  ///< for those whose shooter makes none
    std::string impact_;       ///< effect at its end
    std::string pieces_;       ///< what it bursts into there
    std::string sound_;        ///< at its end
    float damageRange_ = 0, reach_ = 0.5f;
    float fadeTime_ = 0;  ///< seconds in which its smoke and trail go, after it has landed

    BulletInfo info_;
    Vec3 from_{0}, to_{0};
    float high_ = 0;
    double begunAt_ = 0, endsAt_ = 0;  ///< by Now, of the leg, or of its fading
    TimeKind timeKind_ = TimeKind::Game;
    bool isFlying_ = false;  ///< else it fades
    bool hasMissed_ = false;
    bool isSeen_ = true;
    std::vector<ModelView*> models_;
    std::vector<ParticleEmitter*> emitters_;
    std::vector<FlatRenderer*> trails_;  ///< its smoke too
};

}  // namespace fg
