/*
 * Offers the flag button where FlagRange is above zero, and turns the tile chosen in SetFlagBar
 * into a SetFlag request.
 */
#include "core/scene/GameFacade.h"
#include "hud/operate/OperateAction.h"
#include "hud/operate/SetFlagBar.h"
#include "play/construction/FlagRange.h"
#include "play/deeds/Deed.h"
#include "play/deeds/SetFlag.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

/// Lets the player choose where its soldiers stand.
class FlagRangeAction final : public OperateAction {
    bool IsAvailable(const OSOHost& host) const override { return FlagRange::Of(host) > 0; }
    void OnClick(OSOHost& host) override {
        // OperateBar has closed itself before this runs, since KeepsBarOpen stays false. The tile
        // comes later, so the callback keeps the building's id.
        SetFlagBar::Open(host, {&host, [building = host.Container().UniqueID()](IVec2 tile) {
                                    Deeds::Ask(SetFlag{.building = building, .tile = tile});
                                }});
    }
};
REGISTER_KIND(OperateAction, FlagRangeAction, "Flag");

}  // namespace
}  // namespace fg
