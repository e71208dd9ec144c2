/*
 * Adds the action that turns a building. It is offered where the host has an OSO_CP_Turning
 * component, and a click asks for a Turn by unique ID. The bar stays open, so that taps can follow
 * one another.
 */
#include "hud/operate/OperateAction.h"
#include "play/deeds/Deed.h"
#include "play/deeds/Turn.h"
#include "world/objects/OSOHost.h"
#include "world/objects/components/OSO_CP_Turning.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {
namespace {

/// A quarter to the right with each tap.
class RotateAction final : public OperateAction {
    bool IsAvailable(const OSOHost& host) const override { return host.TryGetComponent<OSO_CP_Turning>(); }
    void OnClick(OSOHost& host) override { Deeds::Ask(Turn{.building = host.Container().UniqueID()}); }
    bool KeepsBarOpen() const override { return true; }
};
REGISTER_KIND(OperateAction, RotateAction, "Rotate");

}  // namespace
}  // namespace fg
