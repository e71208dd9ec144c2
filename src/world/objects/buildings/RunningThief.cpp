#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/pool/FGObjectPool.h"
#include "core/scene/GameFacade.h"
#include "engine/model/Animator.h"
#include "engine/model/ModelView.h"
#include "engine/nav/Navigation.h"
#include "engine/tween/Tween.h"
#include "input/GameCameraManager.h"
#include "render/FxSpawner.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/Ability.h"
#include "world/objects/OSOServices.h"
#include "world/objects/components/OSO_CP_Display.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/PathfindingSetup.h"
#include "world/units/ActorAnimation.h"

namespace fg {
namespace {

constexpr const char* kBack = "Torso";  // the part of a model that can carry a sack

/// The first tiles of a way.
std::vector<Vec3> FirstSteps(const std::vector<Vec3>& way, float length) {
    std::vector<Vec3> steps{way.front()};
    for (size_t i = 1; i < way.size() && length > 0; ++i) {
        const float step = glm::distance(way[i - 1], way[i]);
        steps.push_back(glm::mix(way[i - 1], way[i], std::min(length / step, 1.0f)));
        length -= step;
    }
    return steps;
}

}  // namespace

/// Somebody who got into a treasury, on his way home with a sack on his back: a few steps, and he is gone in a cloud of
/// dust. Only a picture: no tower aims at him, and no life depends on him.
class RunningThief final : public Component {
  public:
    void OnCreate() override {
        body_ = GetNode().Find("Model")->Get<Animator>();
        loot_ = GetNode().Find("Loot");
    }

    void Begin(const OSOHost& thief) {
        Dress(thief);
        last_ = GetNode().Position();
        Navigation::Get().RequestPath(last_, HomeOf(thief), PathfindingSetup::kGround, {this, &RunningThief::Run});
    }

    void OnUpdate() override {
        const Vec3 place = GetNode().Position(), way = place - last_;
        if (way.x != 0 || way.z != 0) GetNode().SetYaw(glm::degrees(std::atan2(way.x, way.z)));
        last_ = place;
        const Mat4 back = body_->PlaceOfPart(kBack);
        loot_->SetPosition(Vec3(back[3]));
        loot_->SetRotation(
            glm::quat_cast(glm::mat3(glm::normalize(back[0]), glm::normalize(back[1]), glm::normalize(back[2]))));
        const auto* view = GameFacade::Find<GameCameraManager>();
        if (view && !view->IsShown(place, FxSpawner::kViewSize)) FGObjectPool::Recycle(this);
    }

  private:
    /// A thief whose model has no back for a sack sends his driver.
    void Dress(const OSOHost& thief) {
        const Node& own = *thief.Root().Find("Model");
        auto& looks = *body_->GetNode().Get<ModelView>();
        looks.SetModel(own.Get<ModelView>()->Model());
        const bool canCarry = looks.Data() && looks.Data()->FindPart(kBack) >= 0;
        if (!canCarry) looks.SetModel("Goblin_Skinny");
        body_->GetNode().SetLocalPosition(canCarry ? own.LocalPosition() : Vec3(0));
        body_->GetNode().SetLocalScale(canCarry ? own.LocalScale() : Vec3(1));
        if (looks.Data()) loot_->SetLocalScale(body_->GetNode().LocalScale() * looks.Data()->bounds.max.y);
        const InfluenceData* side = GameFacade::Find<InfluenceManager>()->Find(thief.Container().ShiLi_String());
        if (side) looks.SetTeamColor(side->color);
        ActorAnimation::Show(*body_, ActorTrigger::Move);
    }

    /// The nearest portal of his side, else just back.
    static Vec3 HomeOf(const OSOHost& thief) {
        const Vec3 place = thief.Root().Position();
        const auto portals = thief.Services().portals.GetPortals(thief.Container().ShiLi_String());
        const auto wayTo = [place](const OSOHost* portal) { return glm::distance(portal->Root().Position(), place); };
        const auto nearest = std::ranges::min_element(portals, {}, wayTo);
        constexpr float kBackwards = 6;
        return nearest == portals.end() ? place - thief.Root().Forward() * kBackwards : (*nearest)->Root().Position();
    }

    void Run(const NavPath& path) {
        constexpr float kTiles = 7, kTilesASecond = 3.4f;
        if (path.points.size() < 2) return Vanish();
        Tweens::MoveAlong(GetNode(), FirstSteps(path.points, kTiles), std::min(path.length, kTiles) / kTilesASecond)
            .OnDone(this, &RunningThief::Vanish);
    }

    void Vanish() {
        FxSpawner::SpawnAtPosition("effects/Getaway", GetNode().Position());
        FGObjectPool::Recycle(this);
    }

    Animator* body_ = nullptr;
    Node* loot_ = nullptr;
    Vec3 last_{0};
};
REGISTER_COMPONENT(RunningThief);

/// Of a treasury: who got in doesn't lie there dead, but runs off with what he found.
class ShowsThieves final : public Ability {
  public:
    void OnBegin(const OSOInitContext&) override {
        FarrowgateFacade::NOTIFY().AddListener(Notices::kDied, this, &ShowsThieves::OnDied);
    }

  private:
    void OnDied(const Struct_DeadNotifyInfo& dead) {
        constexpr float kAtTheGate = 5;  // tiles
        const OSOHost* thief = Services().hosts.GetHost(dead.uniqueID);
        if (dead.deadReason != DeadReason::ReachedGoal || !thief) return;
        const Vec3 place = thief->Root().Position();
        if (glm::distance(place, Root().Position()) > kAtTheGate) return;
        if (auto* display = thief->TryGetComponent<OSO_CP_Display>()) display->Set(OSODisplayState::Unseen, true);
        const Node* shown = FxSpawner::SpawnAtPosition("play/Thief", place);
        if (!shown) return;
        shown->Get<RunningThief>()->Begin(*thief);
        FxSpawner::PlaySoundAt("Audio_Thief", place);
    }
};
REGISTER_ABILITY(ShowsThieves);

}  // namespace fg
