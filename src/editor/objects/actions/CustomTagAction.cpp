/*
 * Opens a list dialog with the object's custom tags and writes the edited list back into its own
 * properties.
 */
#include "data/meta/objects/Properties.h"
#include "editor/menu/StringListDialog.h"
#include "hud/operate/OperateAction.h"
#include "world/objects/OSOHost.h"

namespace fg {
namespace {

/// Edits the words by which scripts find the object.
class CustomTagAction final : public OperateAction {
    bool IsAvailable(const OSOHost&) const override { return true; }
    void OnClick(OSOHost& host) override {
        // An object without the property starts with an empty list.
        const auto tags = host.Property(Properties::kCustomTags).value_or(std::vector<std::string>());
        StringListDialog::Show(tags, {&host, [&host](const std::vector<std::string>& written) {
                                          // Replaces the whole list, and creates the property if
                                          // the object has none of its own yet.
                                          host.OwnProperties().GetOrCreate(Properties::kCustomTags).SetValue(written);
                                      }});
    }
};
REGISTER_KIND(OperateAction, CustomTagAction, "CustomTag");

}  // namespace
}  // namespace fg
