/*
 * Two opposite actions: one turns a building into its ruin, the other turns a ruin back into a
 * building. Each begins a step in the history before it lets EditedObjects make the change.
 */
#include "core/scene/GameFacade.h"
#include "data/meta/objects/Ruins.h"
#include "editor/brushes/EditHistory.h"
#include "editor/objects/EditedObjects.h"
#include "hud/operate/OperateAction.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

/// Only a ruin is left of the building, which can be rebuilt.
class RuinAction final : public OperateAction {
    bool IsAvailable(const OSOHost& host) const override {
        // Buildings for which no ruin is known don't get the button.
        return !Ruins::GetRuinedBuildMetaID(host.Container().MetaID()).empty();
    }
    void OnClick(OSOHost& host) override {
        GameFacade::Find<EditHistory>()->Begin();
        GameFacade::Find<EditedObjects>()->Ruin(host);
    }
};
REGISTER_KIND(OperateAction, RuinAction, "RuinedBuild");

class RebuildAction final : public OperateAction {
    bool IsAvailable(const OSOHost& host) const override {
        // Being a ruin isn't enough: it must also say what it recovers to, and a missing property
        // counts as an empty one.
        return Ruins::IsRuin(host.Container().MetaID()) && !host.Property(Ruins::kRecoverTo).value_or("").empty();
    }
    void OnClick(OSOHost& host) override {
        GameFacade::Find<EditHistory>()->Begin();
        GameFacade::Find<EditedObjects>()->Rebuild(host);
    }
};
REGISTER_KIND(OperateAction, RebuildAction, "Rebuild");

}  // namespace
}  // namespace fg
