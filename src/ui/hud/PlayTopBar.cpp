#include "app/flow/SceneSwitcher.h"
#include "engine/objects/ComponentType.h"
#include "ui/framework/dialog/ConfirmDialog.h"
#include "ui/framework/widget/FGButton.h"
#include "ui/framework/widget/Widgets.h"

namespace fg {

/// The way out of a game, and out of the editor.
class PlayTopBar final : public Component {
  public:
    void OnStart() override {
        ButtonAt(GetNode(), "Safe/Btn_Leave").AddListener(this, [this] {
            ConfirmDialog::ShowLocalized(question_, {this, &PlayTopBar::Leave});
        });
    }
    static void DescribeFields(Fields& fields) { fields.Add("question", &PlayTopBar::question_); }

  private:
    void Leave() {
        SceneSwitcher& switcher = SceneSwitcher::Get();
        bool isEditor = SceneFlowState::Get().scene == SceneId::EGM_EDIT;
        isEditor ? switcher.GoToWorkspace() : switcher.ReturnToEntryScene();
    }

    std::string question_ = "Manual/ConfirmLeaveGame";  // a key of the text table
};
REGISTER_COMPONENT(PlayTopBar);

}  // namespace fg
