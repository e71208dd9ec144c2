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
/// this one is seen only when what they place can't stand where it is, and more are asked for.
class GroundArrow final : public UiComponent {
  public:
    void OnEnable() override {
        UiComponent::OnEnable();
        OnUpdate();  // it mustn't flash up
    }

    void OnUpdate() override {
        const auto* scripts = GameFacade::Find<LuaEnvSetup>();
        const auto* building = GameFacade::Find<BuildModeController>();
        const BuildDragContext* plan = building ? building->OpenPlan() : nullptr;
        const TutorialBuildTaskBar* task = scripts ? scripts->OpenTask() : nullptr;
        const bool isNeeded = !task || SetFlagBar::IsRefused() || (plan && !plan->isPlaceable && !task->IsUnderWay());
        GetRect().SetAlpha(isNeeded ? 1 : 0);
        GetNode().Get<Mono_GameInput_ScreenTap_Agent>()->SetEnabled(isNeeded);
    }
};
REGISTER_COMPONENT(GroundArrow);

}  // namespace fg
