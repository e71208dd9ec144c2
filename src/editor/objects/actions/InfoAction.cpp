/*
 * Opens the help dialog for the object's MetaID, with the help that is looked up for that same ID.
 * It is offered for every object and changes nothing on it.
 */
#include "hud/operate/OperateAction.h"
#include "ui/help/MetaHelpDialog.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

/// What it is good for.
class InfoAction final : public OperateAction {
    bool IsAvailable(const OSOHost&) const override { return true; }
    void OnClick(OSOHost& host) override {
        const std::string& metaID = host.Container().MetaID();
        MetaHelpDialog::Show(metaID, "", FindObjectHelp(metaID, true));
    }
};
REGISTER_KIND(OperateAction, InfoAction, "Info");

}  // namespace
}  // namespace fg
