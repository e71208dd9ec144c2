#pragma once
#include <string>

#include "core/Kinds.h"
#include "engine/objects/Node.h"

namespace fg {

class OSOHost;

/// Something that a player can do with the selected object. Each is a kind in a file of its own here, and a button of
/// the template play/OperateBar with the kind's name; what map makers can do stands in editor/objects/actions, and in
/// the template editor/OperateBar.
class OperateAction : public Trackable {
  public:
    /// Otherwise there is no button for it.
    virtual bool IsAvailable(const OSOHost& host) const = 0;
    /// The key of the text that says why it can't be done now; null when it can.
    virtual const char* Refusal(const OSOHost&) const { return nullptr; }
    /// What it costs or brings, in a few characters.
    virtual std::string Price(const OSOHost&) const { return ""; }
    /// Every frame, for what else there is on its button.
    virtual void Refresh(Node&, const OSOHost&) {}
    virtual void OnClick(OSOHost& host) = 0;
    /// It is done with one tap after the other.
    virtual bool KeepsBarOpen() const { return false; }
};

}  // namespace fg
