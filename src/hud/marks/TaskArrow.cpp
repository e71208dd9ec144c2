#include "core/scene/GameFacade.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"
#include "engine/ui/layout/UiRect.h"
#include "hud/bars/BuildBarPanel.h"
#include "hud/operate/SetFlagBar.h"
#include "play/construction/BuildModeController.h"
#include "script/runtime/LuaEnvSetup.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/screen/TweenEffect_MoveShowHide.h"
#include "ui/widget/Widgets.h"
#include "world/objects/OSOHost.h"

namespace fg {

/// Points at what the player taps next to do what a script has asked for.
class TaskArrow final : public Component {
  public:
    void OnUpdate() override {
        const auto* scripts = GameFacade::Find<LuaEnvSetup>();
        const TutorialBuildTaskBar* task = scripts ? scripts->OpenTask() : nullptr;
        const std::optional<Spot> next = task ? FindNextTap(*task) : std::nullopt;
        auto& arrow = Widget<UiRect>(GetNode(), "Arrow");
        arrow.GetNode().SetActive(next.has_value());
        if (!next) return;
        const Vec2 away = next->isFromLeft ? Vec2(-1, 0) : Vec2(0, 1);
        arrow.SetAnchoredPosition(GetNode().Get<UiRect>()->FromScreen(next->pixel) + away * Distance());
        arrow.GetNode().SetLocalEuler({0, 0, next->isFromLeft ? 90 : 0});
    }

  private:
    using Goal = TutorialBuildTaskBar::Goal;
    struct Spot {
        Vec2 pixel;
        bool isFromLeft = false;  ///< else the arrow comes from above
    };

    static float Distance() {
        constexpr float kNearest = -30, kSwing = 14, kBeats = 5;
        return kNearest + kSwing * (1 + static_cast<float>(std::sin(Clock::Get().RealNow() * kBeats)));
    }

    static Spot Above(Node& thing) {
        const Rect rect = thing.Get<UiRect>()->ScreenRect();
        return {{rect.x + rect.width / 2, rect.y + rect.height}};
    }

    std::optional<Spot> FindNextTap(const TutorialBuildTaskBar& task) const {
        const FGNotifyFlags& mode = SceneFlowState::Get().notifyFlags;
        const TutorialBuildTaskBar::Task& what = task.What();
        const bool isPlaced = what.goal == Goal::Build && task.IsUnderWay();
        if (mode.isTalkBarShown) return {};
        if (what.goal == Goal::LearnSkill) return mode.IsAllClear() ? OfSkillToLearn() : std::nullopt;
        if (SetFlagBar::IsRefused()) return {};
        if (mode.isPickingTile) return Above(NodeAt(GetNode(), "Ok"));
        const bool isBuilding = mode.isInBuildMode || mode.isBuildBarShown;
        if (what.goal == Goal::SetFlag) return isBuilding ? std::nullopt : OnTheWayToTheFlag(what.metaID);
        if (mode.isInBuildMode) return OfOpenPlan(what.metaID, isPlaced);
        if (isPlaced) return {};
        if (mode.isBuildBarShown) return InBuildBar(what.metaID);
        // The button with which building begins; it has gone with the castle.
        Node& build = NodeAt(*GetNode().Parent(), "BuildBtnGroup");
        if (!build.Get<TweenEffect_MoveShowHide>()->IsShow()) return {};
        return Above(build);
    }

    /// To the yes where it can stand, and to the no once there are enough.
    std::optional<Spot> OfOpenPlan(const std::string& metaID, bool isPlaced) const {
        const BuildDragContext* open = GameFacade::Find<BuildModeController>()->OpenPlan();
        if (!open || open->plan.spot.metaID != metaID) return {};
        if (isPlaced) return Above(NodeAt(GetNode(), "Cancel"));
        return open->isPlaceable ? std::optional(Above(NodeAt(GetNode(), "Ok"))) : std::nullopt;
    }

    /// The tab of what is in store lies below the others, at the edge of the window: the arrow has room beside its
    /// name.
    std::optional<Spot> InBuildBar(const std::string& metaID) const {
        Node* next = NodeAt(*GetNode().Parent(), "BuildBar").Get<BuildBarPanel>()->WayTo(metaID);
        if (!next) return {};
        if (next->Name() != "Btn_Storage") return Above(*next);
        const Rect tab = next->Get<UiRect>()->ScreenRect();
        return Spot{{tab.x + tab.width / 4, tab.y + tab.height / 2}, true};
    }

    std::optional<Spot> OfSkillToLearn() const {
        for (int slot = 0; slot < 3; ++slot) {
            Node& plus = NodeAt(*GetNode().Parent(), fmt::format("HeroBar/Skill_Slot_{}/Btn_LevelUp", slot));
            if (plus.IsActive()) return Above(plus);
        }
        return {};
    }

    /// To the flag's button, above the bar, so that its title can be read. The bar of another building has none: then
    /// to the barracks.
    std::optional<Spot> OnTheWayToTheFlag(const std::string& metaID) const {
        constexpr float kRoof = 2.5f;
        Node& bar = NodeAt(*GetNode().Parent(), "OperateBar/OperateBar");
        Node& button = NodeAt(bar, "OperateBtns/Flag");
        if (SceneFlowState::Get().notifyFlags.isOperateBarShown && button.IsActiveSelf())
            return Spot{{Above(button).pixel.x, Above(bar).pixel.y}};
        const OSOHost* building = TutorialBuildTaskBar::FindOwn(metaID);
        if (!building) return {};
        return Spot{Vec2(Camera::Main()->ToScreen(building->Root().Position() + Vec3(0, kRoof, 0)))};
    }
};
REGISTER_COMPONENT(TaskArrow);

}  // namespace fg
