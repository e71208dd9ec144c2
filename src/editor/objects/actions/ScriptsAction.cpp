#include "dialogs/scripts/EmbeddedScriptListDialog.h"
#include "hud/operate/OperateAction.h"

namespace fg {
namespace {

/// Which scripts run for it.
class ScriptsAction final : public OperateAction {
    bool IsAvailable(const OSOHost&) const override { return true; }
    void OnClick(OSOHost& host) override { EmbeddedScriptListDialog::Open(host); }
};
REGISTER_KIND(OperateAction, ScriptsAction, "Scripts");

}  // namespace
}  // namespace fg
