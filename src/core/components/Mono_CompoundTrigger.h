#pragma once
#include "core/Common.h"
#include "engine/objects/Callback.h"
#include "engine/physics/Contacts.h"

namespace fg {

/// Makes one trigger of all that an object has: whoever touches several of them enters once and leaves once.
class Mono_CompoundTrigger final : public Component, public ContactListener {
  public:
    Event<Collider&> onEnterCallback;
    Event<Collider&> onExitCallback;  ///< after two physics steps without a touch; never for what was destroyed

    void OnTouch(Collider& own, Collider& other) override;
    void OnFixedUpdate() override;
    /// Whoever is still there when it is switched on again enters anew.
    void OnDisable() override { contacts_.clear(); }

  private:
    struct Contact {
        Ref<Collider> other;
        int stepsLeft;
    };
    std::vector<Contact> contacts_;
};

}  // namespace fg
