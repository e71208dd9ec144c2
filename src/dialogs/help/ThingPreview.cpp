#include "data/meta/objects/ObjectTemplates.h"
#include "data/meta/records/BuildItemMeta.h"
#include "data/meta/records/UnitMeta.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "dialogs/help/PreviewStage.h"
#include "engine/base/StringHash.h"
#include "engine/model/Animator.h"
#include "engine/model/ModelView.h"
#include "engine/objects/Templates.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Theme.h"
#include "render/FxSpawner.h"
#include "ui/help/MetaHelpDialog.h"
#include "ui/widget/Widgets.h"
#include "world/objects/Ability.h"
#include "world/projectiles/BulletSpawnNetSync.h"
#include "world/units/ActorAnimation.h"

namespace fg {
namespace {

/// Nothing when its template doesn't say how it attacks.
std::optional<AttackShow> AttackOf(const std::string& metaID) {
    const Node* original = Templates::Get().Find(metaID);
    if (!original) return std::nullopt;
    for (const Component* component : original->Components()) {
        const auto* ability = dynamic_cast<const AbilityMaker*>(component);
        std::optional<AttackShow> show = ability ? ability->Show() : std::nullopt;
        if (show) return show;
    }
    return std::nullopt;
}

/// Seconds from the beginning of its blow until that lands.
float WindUpOf(const Animator& moves) {
    constexpr float kUsual = 0.3f;
    static const int32_t kTrigger = StringHash("Attack_Trigger");
    const Clip* clip = moves.Playing();
    if (!clip) return kUsual;
    const auto trigger = std::ranges::find(clip->events, kTrigger, &ClipEvent::id);
    return trigger == clip->events.end() ? kUsual : trigger->time;
}

std::vector<ParticleEmitter*> JetOf(const Node& actor, const std::string& jet) {
    std::vector<ParticleEmitter*> emitters;
    const Node* node = jet.empty() ? nullptr : actor.Find(jet);
    if (node) node->Collect(emitters);
    return emitters;
}

}  // namespace

/// What a thing is good for: a tower shoots, a barrack sends soldiers, a trap strikes, a unit walks and fights.
/// Anything else turns slowly.
class ThingPreview final : public PreviewStage, public IMetaPreview {
  public:
    void ShowIn(Picture& picture, const std::string& metaID) override {
        metaID_ = metaID;
        attack_ = AttackOf(metaID);
        Begin(picture, kPixels);
    }

  private:
    static constexpr IVec2 kPixels{1248, 495};

    Routine<> Perform() override {
        const ActorConfigTable& tables = ActorConfigTable::Get();
        const auto* type = tables.TryGet<IOSOTypeMeta>(metaID_);
        const Struct_OSO_Type kind = type ? type->OSOType() : Struct_OSO_Type();
        const bool isTrain = kind.unitInfo.unitType == Enum_UnitType::Train;
        if (kind.category == Struct_OSO_Type::Category::Unit) return isTrain ? TurnSlowly() : Fight();
        const auto* build = tables.TryGet<BuildItemMeta>(metaID_);
        switch (build ? kind.buildInfo.type : BuildType::None) {
            case BuildType::Barrack:
                return SendOut(build->summonUnitMetaID, build->summonUnitNum);
            case BuildType::Trap:
                return attack_ ? Strike() : TurnSlowly();
            case BuildType::Tower:
            case BuildType::Summon:
                return attack_ ? Shoot() : TurnSlowly();
            default:
                return TurnSlowly();
        }
    }

    Routine<> TurnSlowly() {
        constexpr float kOnce = 18;    // seconds
        constexpr float kFront = 160;  // degrees, and then turns it past the viewer
        Node& thing = SetUp(metaID_, Vec3(0), 0);
        // What it is good for, where its looks don't tell
        const std::string* picture =
            Theme::Get().FindModel("Img_Tutorial_" + ActorConfigTable::Get().BuildTagOf(metaID_));
        if (picture) Widget<ModelView>(thing, "Model").SetModel(*picture);
        thing.SetLocalEuler({0, kFront - NodeAt(thing, "Model").LocalEuler().y, 0});
        const Vec3 half = BoundsOf(thing).HalfSize();
        const float reach = std::hypot(half.x, half.z);
        LookAt(thing, -reach, reach);
        Tweens::Turn(thing, Vec3(0, 1, 0), 360, kOnce).InRealTime().Repeat(Tween::kEndless);
        while (true) co_await RealSeconds(kOnce);
    }

    /// At somebody who comes nearer, from where it can reach him.
    Routine<> Shoot() {
        constexpr float kTower = -2.2f, kFarthest = 4.2f, kTo = 1.8f, kPace = 0.5f, kRest = 0.6f;
        const float from = std::clamp(kTower + Range(), kTo, kFarthest);
        Node& tower = SetUp(metaID_, {kTower, 0, 0});
        for (ParticleEmitter* emitter : JetOf(tower, attack_->jet)) emitter->Stop(), emitter->Clear();
        LookAt(tower, kTower - 1, kFarthest);
        Node& foe = SetUp("Goblin_Warrior", {from, 0, 0}, -90);
        Walk(foe, {kTo, 0, 0}, kPace);
        for (int shots = Blows(); shots > 0; --shots) {
            co_await RealSeconds(kRest);
            co_await Attack(tower, foe);
        }
        Fall(foe);
    }

    /// Under somebody who steps on it.
    Routine<> Strike() {
        constexpr float kFrom = 2.6f;
        Node& trap = SetUp(metaID_, Vec3(0), 0);
        LookAt(trap, -kFrom, kFrom);
        Node& foe = SetUp("Goblin_Warrior", {kFrom, 0, 0}, -90);
        co_await RealSeconds(Walk(foe, Vec3(0), 1.6f));
        co_await Attack(trap, foe);
        if (!attack_->throws) Fall(foe);
    }

    /// Comes, and fights somebody of the other side if it ever fights.
    Routine<> Fight() {
        constexpr float kWay = 2.4f, kFar = 3, kNear = 0.55f, kPace = 1.5f;
        Node& self = SetUp(metaID_, Vec3(0));
        const float half = BoundsOf(self).HalfSize().x;
        const float gap = half + (attack_ && !attack_->shot.empty() ? kFar : kNear);
        self.SetLocalPosition({-gap / 2 - kWay, 0, 0});
        LookAt(self, -gap / 2 - kWay - half, gap / 2 + kNear);
        const int blows = Blows();
        Node* foe = blows > 0 ? &SetUp(IsOfGoblins(metaID_) ? "Infentry_Lv1" : "Goblin_Warrior", {gap / 2, 0, 0}, -90)
                              : nullptr;
        const float goal = foe ? -gap / 2 : gap / 2;
        co_await RealSeconds(Walk(self, {goal, 0, 0}, kPace));
        ActorAnimation::Show(MovesOf(self), ActorTrigger::Idle);
        for (int i = 0; i < blows; ++i) co_await Attack(self, *foe);
        if (foe) Fall(*foe);
    }

    Routine<> SendOut(std::string soldier, int count) {
        constexpr float kHouse = -2.4f, kDeep = 0.8f, kDoor = -0.6f, kFirst = 0.6f, kApart = 1.1f, kPace = 1.7f,
                        kPause = 0.6f;
        Node& house = SetUp(metaID_, {kHouse, 0, kDeep}, 0);
        LookAt(house, kHouse - 1.5f, kFirst + kApart * static_cast<float>(count));
        float longest = 0;
        for (int i = count - 1; i >= 0; --i) {
            Node& one = SetUp(soldier, {kHouse, 0, kDoor});
            longest = Walk(one, {kFirst + kApart * static_cast<float>(i), 0, kDoor}, kPace);
            co_await RealSeconds(kPause);
        }
        co_await RealSeconds(longest);
    }

    /// Sets out; in so many seconds it is there.
    float Walk(Node& actor, Vec3 to, float speed) {
        const float seconds = glm::distance(actor.LocalPosition(), to) / speed;
        ActorAnimation::Show(MovesOf(actor), ActorTrigger::Move);
        Tweens::Move(actor, to, seconds).InRealTime().OnDone(&actor, [&actor] {
            ActorAnimation::Show(MovesOf(actor), ActorTrigger::Idle);
        });
        return seconds;
    }

    /// One blow or shot, until its clip is over.
    Routine<> Attack(Node& actor, Node& foe) {
        constexpr float kAhead = 0.25f;  // whoever comes nearer is there when the shot is
        const AttackShow show = attack_.value_or(AttackShow());
        const Vec3 way = foe.Position() - actor.Position();
        if (Node* deck = actor.Find("Model/Deck")) deck->SetYaw(glm::degrees(std::atan2(way.x, way.z)));
        Animator& moves = MovesOf(actor);
        ActorAnimation::Show(moves, ActorTrigger::Attack);
        const float windUp = WindUpOf(moves), length = moves.Playing() ? moves.Playing()->Length() : windUp;
        co_await RealSeconds(windUp);

        const Vec3 muzzle(moves.PlaceOfPart(show.from)[3]);
        FxSpawner::PlaySoundAt(show.sound, muzzle);
        FxSpawner::SpawnAtTransform(show.flash, moves.PlaceOfPart(show.from));
        FxSpawner::SpawnAtPosition(show.burst, actor.Position());
        if (!show.shot.empty()) Fire(show, muzzle, BoundsOf(foe).Center() - SafeNormalize(way) * kAhead);
        if (show.throws) Throw(foe);
        if (show.isLast) NodeAt(actor, "Model").SetActive(false);
        const std::vector<ParticleEmitter*> jet = JetOf(actor, show.jet);
        for (ParticleEmitter* emitter : jet) emitter->Play();
        co_await RealSeconds(std::max(length - windUp, 0.1f));
        for (ParticleEmitter* emitter : jet) emitter->Stop();
    }

    /// The first at its target, the others all around.
    static void Fire(const AttackShow& show, Vec3 muzzle, Vec3 target) {
        constexpr float kAround = 2.2f, kStep = 2.4f;
        for (int i = 0; i < show.shots; ++i) {
            const float angle = static_cast<float>(i) * kStep;
            const Vec3 aside = i > 0 ? Vec3(std::sin(angle), 0, std::cos(angle)) * kAround : Vec3(0);
            BulletSpawnNetSync::ShootLocal({.resName = show.shot, .start = muzzle, .end = target + aside});
        }
    }

    static void Throw(Node& foe) {
        constexpr float kHigh = 1.5f, kFar = 2.4f, kSeconds = 0.9f;
        const Vec3 from = foe.Position();
        Tweens::MoveAlong(foe, {from, from + Vec3(kFar / 2, kHigh, 0), from + Vec3(kFar, 0, 0)}, kSeconds).InRealTime();
    }

    static void Fall(Node& foe) {
        Tweens::Kill(foe);
        ActorAnimation::Show(MovesOf(foe), ActorTrigger::Dead);
    }

    /// Tiles at which a building strikes.
    float Range() const {
        const auto* build = ActorConfigTable::Get().TryGet<BuildItemMeta>(metaID_);
        return build ? build->attackRange : 0;
    }

    /// After so many somebody falls; 0 for whoever never hurts anybody.
    int Blows() const {
        constexpr int kMost = 3;
        const ActorConfigTable& tables = ActorConfigTable::Get();
        const auto* unit = tables.TryGet<UnitMeta>(metaID_);
        const auto* build = tables.TryGet<BuildItemMeta>(metaID_);
        const int damage = unit ? unit->damage : build ? build->damage : kMost;
        if (attack_ && attack_->isLast) return 1;
        const auto* foe = tables.TryGet<UnitMeta>("Goblin_Warrior");
        return damage > 0 && foe ? std::clamp(foe->maxBlood / damage, 1, kMost) : 0;
    }

    /// So that all of the thing is seen, and what happens between these two places.
    void LookAt(const Node& thing, float left, float right) {
        constexpr float kPitch = 32, kMargin = 1.05f, kSmallest = 1.3f, kFoe = 1.2f;
        constexpr float kAspect = static_cast<float>(kPixels.x) / static_cast<float>(kPixels.y);
        const Bounds bounds = BoundsOf(thing);
        const float height = std::max(bounds.max.y, kFoe), depth = bounds.HalfSize().z;
        const float tall = height / 2 * std::cos(kPitch * kDegrees) + depth * std::sin(kPitch * kDegrees);
        NodeAt(GetNode(), "Eye").SetLocalPosition({(left + right) / 2, height / 2, 0});
        NodeAt(GetNode(), "Eye").SetLocalEuler({kPitch, 0, 0});
        Widget<Camera>(GetNode(), "Eye/Camera")
            .SetSize(std::max({tall * kMargin, (right - left) / 2 / kAspect * kMargin, kSmallest}));
    }

    std::string metaID_;
    std::optional<AttackShow> attack_;
};
REGISTER_COMPONENT(ThingPreview);

}  // namespace fg
