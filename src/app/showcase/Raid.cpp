/*
 * Sends raiders along the road of an island and sees each of them through to his end. Raid makes a
 * node below its own, gives it model, animator and Raider, and calls Begin in the same step,
 * because a raider can't walk without his island. From then on he moves himself, and his place
 * follows from the distance walked alone. Raid keeps references only to offer targets; damage
 * comes in through Hit.
 */
#include "app/showcase/Raid.h"

#include "app/showcase/Effects.h"
#include "engine/base/Random.h"
#include "engine/frame/Clock.h"
#include "engine/model/Animator.h"
#include "engine/model/ModelView.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Templates.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Picture.h"
#include "engine/ui/UiTweens.h"

namespace fg {
namespace {

constexpr Color kRaiders{0.78f, 0.25f, 0.3f, 1};
constexpr float kChest = 0.45f;

}  // namespace

void Raider::Begin(const Island& island, float side, float speed) {
    island_ = &island;
    side_ = side;
    speed_ = speed;
}

void Raider::OnUpdate() {
    if (!IsAlive()) return;
    distance_ += speed_ * Clock::Get().Delta();
    Island::RoadPlace place = island_->OnRoad(distance_, side_);
    GetNode().SetPosition(place.position);
    GetNode().SetYaw(place.yaw);
    if (distance_ >= island_->RoadLength()) GetNode().Destroy();
}

// As his speed is constant, the road can be asked for a later distance: at speed 1.3, half a
// second ahead is 0.65 further along.
Vec3 Raider::Aim(float seconds) const {
    return island_->OnRoad(distance_ + speed_ * seconds, side_).position + Vec3(0, kChest, 0);
}

void Raider::Hit(int damage) {
    if (!IsAlive()) return;
    health_ -= damage;
    if (!IsAlive()) return Die();
    // The bar is made at the first wound that he survives, so an unhurt raider shows none.
    if (!lifeBar_) lifeBar_ = Instantiate("showcase/RaiderLife", &GetNode());
    Picture* fill = lifeBar_ ? lifeBar_->Find("Bar/Fill")->Get<Picture>() : nullptr;
    if (fill) fill->SetFillAmount(static_cast<float>(health_) / kHealth);
}

// Runs once, since Hit turns away whoever has no health left. OnUpdate stops moving him too, which
// leaves the node to the tween: 1.6 seconds lying, 0.8 sinking, then gone.
void Raider::Die() {
    constexpr float kLiesFor = 1.6f, kSinksFor = 0.8f;
    if (lifeBar_) lifeBar_->Destroy();
    GetNode().Get<Animator>()->Play("Dead");
    ShowCoins();
    Sequence(this)
        .Wait(kLiesFor)
        .Append(Tweens::MoveAxis(GetNode(), 1, GetNode().LocalPosition().y - 0.5f, kSinksFor))
        .Call(this, [this] { GetNode().Destroy(); });
}

void Raider::ShowCoins() {
    constexpr float kRises = 1.1f, kSeconds = 1.3f;
    Node* coins = ShowEffect("showcase/Coins", Aim() + Vec3(0, 0.4f, 0), kSeconds);
    if (!coins) return;
    Tweens::MoveAxis(*coins, 1, coins->LocalPosition().y + kRises, kSeconds).SetEase(Ease::OutCubic);
    coins->Get<UiRect>()->SetAlpha(1);
    Fade(*coins->Get<UiRect>(), 0, kSeconds).SetEase(Ease::InCubic);
}

void Raid::OnStart() {
    const Island* island = GetNode().Get<Island>();
    // OnUpdate uses the island and draws from models_ without asking again.
    if (!island || models_.empty()) return SetEnabled(false);
}

void Raid::OnUpdate() {
    wait_ -= Clock::Get().Delta();
    if (wait_ > 0) return;
    // A gap of 1.2 gives 0.84 to 1.56 seconds. wait_ begins at 0, so the first raider comes with
    // the first update.
    wait_ = gap_ * Random::Get().Range(0.7f, 1.3f);
    Node& node = Node::Make("Raider" + std::to_string(++sent_), &GetNode());
    auto& view = node.Add<ModelView>();
    view.SetModel(models_[Random::Get().Index(static_cast<int>(models_.size()))]);
    view.SetTeamColor(kRaiders);
    node.Add<Animator>().Play("Move");
    auto& raider = node.Add<Raider>();
    raider.Begin(*GetNode().Get<Island>(), Random::Get().Range(-0.45f, 0.45f), speed_);
    // Erasing keeps the order of sending. With one speed for all, the earliest is the farthest
    // along, so FindTarget may take the first match.
    std::erase_if(raiders_, [](const Ref<Raider>& old) { return !old || !old->IsAlive(); });
    raiders_.push_back(&raider);
}

Raider* Raid::FindTarget(Vec3 place, float reach) const {
    for (const Ref<Raider>& raider : raiders_) {
        if (raider && raider->IsAlive() && glm::distance(raider->GetNode().Position(), place) < reach)
            return raider.Get();
    }
    return nullptr;
}

void Raid::DescribeFields(Fields& fields) {
    fields.Add("models", &Raid::models_);
    fields.Add("gap", &Raid::gap_);
    fields.Add("speed", &Raid::speed_);
}
REGISTER_COMPONENT(Raid);

}  // namespace fg
