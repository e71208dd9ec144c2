/*
 * Keeps a list of the colliders in touch with the object's triggers: OnTouch adds or renews an
 * entry, and OnFixedUpdate counts the entries down.
 */
#include "core/components/Mono_CompoundTrigger.h"

#include "engine/objects/ComponentType.h"

namespace fg {

REGISTER_COMPONENT(Mono_CompoundTrigger);

void Mono_CompoundTrigger::OnTouch(Collider& own, Collider& other) {
    constexpr int kStepsToLeave = 1;
    if (!own.IsTrigger() || !IsRunning()) return;
    auto known = std::find_if(contacts_.begin(), contacts_.end(), [&](const Contact& c) { return c.other == &other; });
    if (known != contacts_.end()) {
        known->stepsLeft = kStepsToLeave;
        return;
    }
    contacts_.push_back({&other, kStepsToLeave});
    onEnterCallback(other);
}

/// Runs before the touches of its step are reported.
void Mono_CompoundTrigger::OnFixedUpdate() {
    std::vector<Ref<Collider>> left;
    std::erase_if(contacts_, [&](Contact& contact) {
        // A touch sets 1, the next step counts to 0, and without a new touch the step after
        // reaches -1 and ends the contact.
        if (--contact.stepsLeft >= 0) return false;
        left.push_back(contact.other);
        return true;
    });
    // Told after the list is settled, since a handler that disables this component clears
    // contacts_.
    for (const Ref<Collider>& other : left) {
        if (other) onExitCallback(*other);
    }
}

}  // namespace fg
