#include "ui/framework/popups/MetaHelpDialog.h"
#include "ui/hud/operate/OperateAction.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"

namespace fg {
namespace {

/// What it is good for.
class InfoAction final : public OperateAction {
    bool IsAvailable(const OSOHost&) const override { return true; }
    void OnClick(OSOHost& host) override { MetaHelpDialog::Show(host.Container().MetaID()); }
};
REGISTER_KIND(OperateAction, InfoAction, "Info");

}  // namespace
}  // namespace fg
