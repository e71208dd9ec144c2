#include "core/scene/GameFacade.h"
#include "play/build/FlagRange.h"
#include "ui/hud/operate/OperateAction.h"
#include "ui/hud/operate/SetFlagBar.h"

namespace fg {
namespace {

/// Lets the player choose where its soldiers stand.
class FlagRangeAction final : public OperateAction {
    bool IsAvailable(const OSOHost& host) const override { return FlagRange::Of(host) > 0; }
    void OnClick(OSOHost& host) override { SetFlagBar::Open(host); }
};
REGISTER_KIND(OperateAction, FlagRangeAction, "Flag");

}  // namespace
}  // namespace fg
