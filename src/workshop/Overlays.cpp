#include "workshop/Overlays.h"

#include <set>

#include "app/ObjectCommands.h"
#include "core/TypeName.h"
#include "data/meta/FGCommonUtil.h"
#include "engine/drive/Drive.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Templates.h"
#include "engine/ui/text/Text.h"
#include "ui/widget/Widgets.h"
#include "workshop/DebugDraw.h"
#include "workshop/Debug_Box.h"
#include "world/combat/DeathEffect.h"
#include "world/combat/OSO_CP_AttackProperty.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/projectiles/Bullet.h"
#include "world/terrain/TerrainService.h"
#include "world/units/OSO_CP_UnitAI.h"
#include "world/units/Unit_AI_ShareData.h"
#include "world/units/minds/UnitAIBehaviour.h"

namespace fg {
namespace {

/// In red how far everybody strikes and shoots, and where a shot would hurt everybody; in blue how far they see; in
/// yellow how near a shot must come to whom it was aimed at, and where somebody's death does harm.
class RangeCircles final : public Component {
  public:
    void OnLateUpdate() override {
        for (OSOHost* host : DrivenObjects().hosts.All()) {
            if (!host->IsDead()) Surround(*host);
        }
        std::vector<Bullet*> shots;
        for (const Node* root : Scenes::Get().Roots()) root->Collect(shots, true);
        for (const Bullet* shot : shots) {
            const Vec3 place = shot->GetNode().Position();
            shot->DamageRange() > 0 ? Draw(place, shot->DamageRange(), kStrikes) : Draw(place, shot->Reach(), kHarms);
        }
    }

  private:
    static constexpr Color kStrikes{1, 0.35f, 0.2f, 0.9f}, kSees{0.3f, 0.8f, 1, 0.5f}, kHarms{1, 0.85f, 0.2f, 0.9f};

    static void Surround(OSOHost& host) {
        const auto* attack = host.TryGetComponent<OSO_CP_AttackProperty>();
        if (!attack) return;
        const Vec3 middle = host.Root().Position() + Vec3(0, 0.1f, 0);
        Draw(middle, attack->AttackRange(), kStrikes);
        Draw(middle, attack->ViewRange(), kSees);
        host.ForEachComponent<IDeathEffect>(
            [&](const IDeathEffect& death) { Draw(middle, death.HarmRange(), kHarms); });
    }
    static void Draw(Vec3 middle, float radius, const Color& color) {
        if (radius > 0) DebugDraw::DrawCircle(middle, radius, color);
    }
};

/// A green box over each tile on which rafts drift.
class ChannelBoxes final : public Component {
  public:
    void OnLateUpdate() override {
        static constexpr Color kGreen{0, 1, 0, 1};
        DrivenObjects().terrain.Grid().ForEachTile([](const TileInfo& tile) {
            constexpr float kHeight = 1;
            if (!tile.IsHaveWaterTrap()) return;
            DebugDraw::DrawBox(FGCommonUtil::CellCentre(tile.index, kHeight), Vec3(1), Debug_Box::kLevel, kGreen,
                               false);
        });
    }
};

/// What a unit does now, over its head, and what it is after: a box there and a line to it.
class MindSign final : public Component {
  public:
    void Begin(OSOHost& unit) { unit_ = &unit; }

    void OnLateUpdate() override {
        constexpr Vec3 kOverHead{0, 3, 0};
        if (!unit_ || unit_->IsDead()) return GetNode().Destroy();
        const UnitAIBehaviour* now = unit_->GetComponent<OSO_CP_UnitAI>()->Current();
        GetNode().SetPosition(unit_->Root().Position() + kOverHead);
        GetNode().Get<Text>()->SetText(now ? NameOf(*now) : "NONE");
        for (const auto& [slot, target] : unit_->GetComponent<Unit_AI_ShareData>()->Targets()) {
            if (target.IsValid()) DrawWayTo(target);
        }
    }

  private:
    /// "GetAcross" for fg::AIBehaviour_GetAcross
    static std::string NameOf(const UnitAIBehaviour& behaviour) {
        const std::string name = TypeName(typeid(behaviour));
        return name.substr(name.find_last_of(":_") + 1);
    }

    void DrawWayTo(const Unit_AI_Target& target) const {
        constexpr Color kPlace{1, 1, 1, 0.6f}, kEnemy{1, 0.35f, 0.2f, 0.9f};
        const Color& color = target.Attackable() ? kEnemy : kPlace;
        DebugDraw::DrawBox(target.GetPosition(), {1, 5, 1}, Debug_Box::kLevel, color, false);
        DebugDraw::DrawLine(unit_->Root().Position(), target.GetPosition(), color);
    }

    Ref<OSOHost> unit_;
};

/// Gives every unit its sign. As the host: nobody else knows what they think.
class MindSigns final : public Component {
  public:
    void OnUpdate() override {
        for (OSOHost* host : DrivenObjects().hosts.All()) {
            if (!host->TryGetComponent<OSO_CP_UnitAI>() || !known_.insert(host->Container().UniqueID()).second)
                continue;
            if (Node* sign = Instantiate("ui/WorldText", &GetNode())) sign->Add<MindSign>().Begin(*host);
        }
    }

  private:
    std::set<uint32_t> known_;
};

template <class Overlay>
Routine<> Show(Drive::Words words) {
    static Ref<Node> shown;
    DrivenObjects();  // throws when there is no game to lay it over
    const bool isWanted = !words.empty() && words[0] == "on";
    if (shown && !isWanted) shown->Destroy();
    if (shown || !isWanted) co_return;
    shown = &Node::Make("Overlay");
    shown->Add<Overlay>();
}

}  // namespace

void AddOverlayCommands() {
    Drive::Get().AddCommand("ranges on|off", Show<RangeCircles>);
    Drive::Get().AddCommand("channels on|off", Show<ChannelBoxes>);
    Drive::Get().AddCommand("minds on|off", Show<MindSigns>);
}

}  // namespace fg
