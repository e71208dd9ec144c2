#include "dialogs/help/VideoLinkDialog.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Node.h"
#include "engine/ui/text/Texts.h"
#include "services/FirstTimeFlags.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// A button that offers the film; gone when there is none, or when the player wants no more such offers.
class HUDVideoButton final : public Component {
  public:
    void OnStart() override {
        GetNode().SetActive(Texts::Get().Has("Link/VideoGuide") &&
                            FirstTimeFlags::IsFirstTime(Introduction::VideoGuide));
        ButtonAt(GetNode(), "").AddListener(this, [this] {
            VideoLinkDialog::Show({this, [this] { GetNode().SetActive(false); }});
        });
    }
};
REGISTER_COMPONENT(HUDVideoButton);

}  // namespace fg
