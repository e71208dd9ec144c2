#include "app/showcase/ShowcasePage.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Button.h"
#include "ui/framework/ConfirmDialog.h"
#include "ui/framework/FloatingToast.h"

namespace fg {

/// Lets the buttons among the widgets answer as those of the game do.
class WidgetsPage final : public Component {
  public:
    void OnStart() override {
        auto begin = [] { FloatingToast::ShowLocalized("Tour/WaveBegins"); };
        auto remove = [] { ConfirmDialog::ShowLocalized("Tour/DeleteMap"); };
        GetNode().Find("Side/Rows/Buttons/Accent")->Get<Button>()->onClick.Add(this, begin);
        GetNode().Find("Side/Rows/Buttons/Danger")->Get<Button>()->onClick.Add(this, remove);
    }
};
REGISTER_COMPONENT(WidgetsPage);

}  // namespace fg
