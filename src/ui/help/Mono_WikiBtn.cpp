#include "engine/objects/ComponentType.h"
#include "ui/help/WikiDialog.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// A button that opens a page of help, such as linkType=Lan_Tutorial.
class Mono_WikiBtn final : public Component {
  public:
    static void DescribeFields(Fields& fields) { fields.Add("linkType", &Mono_WikiBtn::linkType_); }

    void OnStart() override {
        ButtonAt(GetNode(), "").AddListener(this, [this] { ShowWebPage(linkType_); });
    }

  private:
    std::string linkType_;
};
REGISTER_COMPONENT(Mono_WikiBtn);

}  // namespace fg
