#include "engine/input/Gestures.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widget/Button.h"
#include "input/TapRaycastPicker.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {

/// Fills the screen behind an open bar. A tap there closes the bar, and one on something else of the player's own
/// selects that at once. A drag closes it, too, and moves the view.
class TouchBlock final : public Button {
  public:
    static void DescribeFields(Fields& fields) { Button::DescribeFields(fields); }

    void OnTap(const Touch& touch) override {
        Button::OnTap(touch);
        // Bars count as open until they have left the screen, and nothing is selected meanwhile.
        FGNotifyFlags& mode = SceneFlowState::Get().notifyFlags;
        const bool wasOperating = mode.isOperateBarShown, wasBuilding = mode.isBuildBarShown;
        mode.isOperateBarShown = false;
        mode.isBuildBarShown = false;
        TapRaycastPicker::TapObject(touch.position);
        if (wasOperating) mode.isOperateBarShown = true;
        if (wasBuilding) mode.isBuildBarShown = true;
    }

    bool IsClear() const override { return true; }
    bool WantsDrag(Vec2 way) const override {
        return glm::length(way) >= PanGesture::Settings().startInches * Gestures::Get().PixelsPerInch();
    }
    void OnDrag(const Touch& touch) override {
        OnRelease(touch);
        Ui::Get().LeaveToScene(*this);
        Button::OnTap(touch);
    }
};
REGISTER_COMPONENT(TouchBlock);

}  // namespace fg
