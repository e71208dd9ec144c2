/*
 * Removes the tapped object from the map through EditedObjects, without asking first.
 */
#include "core/scene/GameFacade.h"
#include "editor/brushes/EditHistory.h"
#include "editor/objects/EditedObjects.h"
#include "hud/operate/OperateAction.h"

namespace fg {
namespace {

/// At once: it can be undone.
class RemoveAction final : public OperateAction {
    bool IsAvailable(const OSOHost&) const override { return true; }
    void OnClick(OSOHost& host) override {
        // Begun before the removal, so that the removal belongs to this step of the history.
        GameFacade::Find<EditHistory>()->Begin();
        GameFacade::Find<EditedObjects>()->Remove(host);
    }
};
REGISTER_KIND(OperateAction, RemoveAction, "Remove");

}  // namespace
}  // namespace fg
