#include "core/scene/GameFacade.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/layout/UiRect.h"
#include "hud/operate/SetFlagBar.h"
#include "input/Mono_GameInput_ScreenTap_Agent.h"
#include "play/construction/BuildModeController.h"
#include "script/runtime/LuaEnvSetup.h"
#include "world/objects/OSOHost.h"

namespace fg {

/// On an arrow by which a script points at a place: there is one arrow at a time. While the TaskArrow leads the player,
/// this one is seen only when what they place can't stand where it is, and more are asked for. One that came with a
/// task goes with it.
class GroundArrow final : public UiComponent {
  public:
    void OnEnable() override {
        UiComponent::OnEnable();
        task_ = OpenTask();
        isOfTask_ = static_cast<bool>(task_);
        OnUpdate();  // it mustn't flash up
    }

    void OnUpdate() override {
        TutorialBuildTaskBar* task = OpenTask();
        const bool isOver = isOfTask_ && (!task_ || task != task_.Get());
        const bool isSeen = !isOver && (!task || IsRefused(*task));
        GetRect().SetAlpha(isSeen ? 1 : 0);
        GetNode().Get<Mono_GameInput_ScreenTap_Agent>()->SetEnabled(isSeen);
    }

  private:
    static TutorialBuildTaskBar* OpenTask() {
        const auto* scripts = GameFacade::Find<LuaEnvSetup>();
        return scripts ? scripts->OpenTask() : nullptr;
    }

    static bool IsRefused(const TutorialBuildTaskBar& task) {
        const auto* building = GameFacade::Find<BuildModeController>();
        const BuildDragContext* plan = building ? building->OpenPlan() : nullptr;
        return SetFlagBar::IsRefused() || (plan && !plan->isPlaceable && !task.IsUnderWay());
    }

    Ref<TutorialBuildTaskBar> task_;
    bool isOfTask_ = false;
};
REGISTER_COMPONENT(GroundArrow);

}  // namespace fg
