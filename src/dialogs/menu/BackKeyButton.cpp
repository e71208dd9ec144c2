#include "engine/frame/Clock.h"
#include "engine/input/Actions.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widget/Button.h"
#include "ui/dialog/FGDialogManager.h"

namespace fg {

/// On the button that leads out of a screen: the back key taps it, as long as a finger could.
class BackKeyButton final : public Component {
  public:
    void OnStart() override {
        keys_.Find("Screen", "Back")->onStarted.Add(this, [this](Vec2) { OnBack(); });
    }
    static void DescribeFields(Fields& fields) { fields.Add("deafFor", &BackKeyButton::deafFor_); }

  private:
    void OnBack() {
        auto* button = GetNode().Get<Button>();
        bool isMeant = !FGDialogManager::Get().HasOpenDialog() && Clock::Get().SinceSceneLoad() >= deafFor_;
        if (isMeant && button && IsInReach()) button->onClick();
    }

    /// Neither out of the screen nor below anything.
    bool IsInReach() const {
        const Rect place = GetNode().Get<UiRect>()->ScreenRect();
        const Graphic* hit = Ui::Get().Find({place.x + place.width / 2, place.y + place.height / 2});
        return IsRunning() && hit && hit->GetNode().IsUnder(GetNode());
    }

    /// Seconds after the scene has come, so that a key which was meant for the last screen doesn't leave this one too.
    float deafFor_ = 1.5f;
    ActionMaps keys_{"Screen\n    Back\n        Key Escape\n", "BackKeyButton"};
};
REGISTER_COMPONENT(BackKeyButton);

}  // namespace fg
