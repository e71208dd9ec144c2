#include "core/Common.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/widget/Button.h"
#include "ui/popups/ConfirmDialog.h"
#include "ui/popups/FloatingToast.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// Lets the buttons among the widgets answer as those of the game do.
class WidgetsPage final : public Component {
  public:
    void OnStart() override {
        auto begin = [] { FloatingToast::ShowLocalized("Tour/WaveBegins"); };
        auto remove = [] { ConfirmDialog::ShowLocalized("Tour/DeleteMap"); };
        Widget<Button>(GetNode(), "Side/Rows/Buttons/Accent").onClick.Add(this, begin);
        Widget<Button>(GetNode(), "Side/Rows/Buttons/Danger").onClick.Add(this, remove);
    }
};
REGISTER_COMPONENT(WidgetsPage);

}  // namespace fg
