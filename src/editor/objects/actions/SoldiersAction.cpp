/*
 * Lets the map maker pick a tile for the flag of an object's soldiers and stores it through
 * EditedObjects.
 */
#include "core/scene/GameFacade.h"
#include "editor/brushes/EditHistory.h"
#include "editor/objects/EditedObjects.h"
#include "hud/operate/OperateAction.h"
#include "hud/operate/SetFlagBar.h"
#include "play/construction/FlagRange.h"
#include "world/objects/OSOHost.h"

namespace fg {
namespace {

/// Where its soldiers stand when a game begins.
class SoldiersAction final : public OperateAction {
    // An object without a range has nowhere to put a flag.
    bool IsAvailable(const OSOHost& host) const override { return FlagRange::Of(host) > 0; }
    void OnClick(OSOHost& host) override {
        SetFlagBar::Open(host, {&host, [&host](IVec2 tile) {
                                    // The step in the history begins only when a tile is chosen,
                                    // so opening the bar alone doesn't begin one.
                                    GameFacade::Find<EditHistory>()->Begin();
                                    GameFacade::Find<EditedObjects>()->SetFlag(host, tile);
                                }});
    }
};
REGISTER_KIND(OperateAction, SoldiersAction, "Soldiers");

}  // namespace
}  // namespace fg
