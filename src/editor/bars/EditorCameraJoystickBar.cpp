#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "editor/brushes/FGEnumKeyHolder.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/widget/Joystick.h"
#include "input/GameCameraManager.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/screen/TweenEffect_MoveShowHide.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// While the brush is in hand a finger paints, so this stick moves the view.
class EditorCameraJoystickBar final : public Component {
  public:
    void OnStart() override {
        slide_ = &Widget<TweenEffect_MoveShowHide>(GetNode(), "Safe/Target");
        slide_->Initialize();
        Widget<Joystick>(GetNode(), "Safe/Target/Joystick").onMoved.Add(this, &EditorCameraJoystickBar::Look);
        FarrowgateFacade::NOTIFY().AddListener(Notices::kBrushChanged, this, &EditorCameraJoystickBar::Refresh);
        FarrowgateFacade::NOTIFY().AddListener(Notices::kUiModeChanged, this, &EditorCameraJoystickBar::Refresh);
        Refresh();
    }

  private:
    void Refresh() {
        const bool isPainting = GameFacade::Find<FGEnumKeyHolder>()->Mode() == EditorToolMode::Brush;
        const bool isShown = isPainting && SceneFlowState::Get().notifyFlags.IsAllClear();
        isShown ? slide_->Show() : slide_->Hide();
    }

    void Look(Vec2 direction) {
        SceneFlowState::Get().notifyFlags.lastJoystickInputTime = static_cast<float>(Clock::Get().Now());
        constexpr float kSpeed = 1.5f;  // half heights of the picture in a second
        auto& view = *GameFacade::Find<GameCameraManager>();
        const float yaw = view.GetYaw() * kDegrees;
        const Vec3 right(std::cos(yaw), 0, -std::sin(yaw)), forward(std::sin(yaw), 0, std::cos(yaw));
        const float way = kSpeed * view.GetOrthographicSize() * static_cast<float>(Clock::Get().Delta());
        view.SetFocusPosition(view.FocusPosition() + (right * direction.x + forward * direction.y) * way);
    }

    TweenEffect_MoveShowHide* slide_ = nullptr;
};
REGISTER_COMPONENT(EditorCameraJoystickBar);

}  // namespace fg
