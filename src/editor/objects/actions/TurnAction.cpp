/*
 * Turns an object where it stands, provided that it is square and its properties allow turning in
 * the editor.
 */
#include "core/scene/GameFacade.h"
#include "data/meta/objects/Properties.h"
#include "editor/brushes/EditHistory.h"
#include "editor/objects/EditedObjects.h"
#include "hud/operate/OperateAction.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

/// A quarter to the right with each tap.
class TurnAction final : public OperateAction {
    bool IsAvailable(const OSOHost& host) const override {
        constexpr int kInEditor = 2;
        const IVec2 size = host.Container().BuildSize();
        // The property is a set of bits: 2 and 3 allow it here, 1 doesn't. A 2 by 3 object would
        // cover other tiles after a quarter turn.
        return size.x == size.y && (host.Property(Properties::kIsCanRotate).value_or(0) & kInEditor);
    }
    void OnClick(OSOHost& host) override {
        GameFacade::Find<EditHistory>()->Begin();
        GameFacade::Find<EditedObjects>()->Turn(host);
    }
    // So the player can tap several times in a row.
    bool KeepsBarOpen() const override { return true; }
};
REGISTER_KIND(OperateAction, TurnAction, "Turn");

}  // namespace
}  // namespace fg
