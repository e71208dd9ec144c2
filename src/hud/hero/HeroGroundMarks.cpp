#include "core/scene/GameFacade.h"
#include "data/meta/records/HeroMeta.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Templates.h"
#include "engine/physics/Collider.h"
#include "engine/render/GroundShape.h"
#include "engine/ui/WorldCanvas.h"
#include "play/heroes/HeroAttackTargetSelect.h"
#include "play/heroes/HeroNetControl.h"
#include "render/SceneLayerRoots.h"
#include "ui/widget/Widgets.h"
#include "world/combat/DamageTarget.h"
#include "world/objects/OSOHost.h"

namespace fg {

/// On the ground: how far the hero's skill reaches that waits for a tap, whom his player sent him to attack, and which
/// hero is the player's own, among friends and soldiers.
class HeroGroundMarks final : public Component {
  public:
    void OnUpdate() override {
        const OSOHost* hero = HeroNetControl::SelfHero();
        const auto& commands = *GameFacade::Find<HeroAttackTargetSelect>();
        const int slot = commands.AimingSlot();
        Show(reach_, "play/RangeDisc", hero && slot >= 0 ? &hero->Root() : nullptr,
             hero && slot >= 0 ? HeroNetControl::SelfHeroVo()->SkillMeta(slot)->range : 0);
        const DamageTarget* target = hero ? commands.AttackTarget() : nullptr;
        if (target && !target->Host().IsShown()) target = nullptr;
        Show(target_, "play/HeroTarget", target ? &target->Root() : nullptr, target ? RadiusAround(*target) : 0);
        Show(own_, "play/OwnHero", hero && WorldCanvas::areSeen ? &hero->Root() : nullptr, kOwnRadius);
    }

  private:
    static constexpr float kOwnRadius = 0.7f;

    /// Under the node; hidden without one.
    static void Show(Ref<Node>& mark, const char* looks, const Node* below, float radius) {
        if (!mark && below) mark = Instantiate(looks, GameFacade::Find<SceneLayerRoots>()->sui.Get());
        if (mark) mark->SetActive(below);
        if (!mark || !below) return;
        auto& shape = Widget<GroundShape>(*mark, "");
        shape.PutBelow(below->Position());
        shape.SetRadius(radius);
    }

    /// It pulses.
    static float RadiusAround(const DamageTarget& target) {
        constexpr float kMargin = 0.35f, kPulse = 0.1f, kBeats = 6;
        const Bounds body = target.GetCollider() ? target.GetCollider()->WorldBounds() : Bounds{};
        const float width = std::max(body.max.x - body.min.x, body.max.z - body.min.z);
        return width / 2 + kMargin + kPulse * static_cast<float>(std::sin(Clock::Get().RealNow() * kBeats));
    }

    Ref<Node> reach_, target_, own_;
};
REGISTER_COMPONENT(HeroGroundMarks);

}  // namespace fg
