#include "engine/objects/ComponentType.h"
#include "ui/scene/SceneSwitcher.h"
#include "ui/screen/ScreenTweens.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// A screen that the main menu leads to: a bar with the way back, and what the screen is for in "Group_Btn".
class OutGameScreen final : public Component {
  public:
    void OnStart() override {
        panels_ = std::make_unique<PanelShowHideTween>(GetNode());
        ButtonAt(GetNode(), "Safe/Group_Top/Btn_Back").AddListener(this, [this] {
            panels_->PlayHide({this, [] { SceneSwitcher::Get().GoToWelcome(); }});
        });
    }

  private:
    std::unique_ptr<PanelShowHideTween> panels_;
};
REGISTER_COMPONENT(OutGameScreen);

}  // namespace fg
