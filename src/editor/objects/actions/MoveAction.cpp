#include "core/scene/GameFacade.h"
#include "data/meta/objects/Ruins.h"
#include "editor/objects/EditedObjects.h"
#include "hud/operate/OperateAction.h"
#include "play/construction/BuildModeController.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

/// Puts it in the player's hand again, where its level can be changed too.
class MoveAction final : public OperateAction {
    bool IsAvailable(const OSOHost& host) const override {
        return !Ruins::IsRuin(host.Container().MetaID()) && !GameFacade::Find<EditedObjects>()->FindUpon(host);
    }
    void OnClick(OSOHost& host) override { GameFacade::Find<BuildModeController>()->BeginMove(host); }
};
REGISTER_KIND(OperateAction, MoveAction, "Move");

}  // namespace
}  // namespace fg
