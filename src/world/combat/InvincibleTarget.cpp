#include "world/combat/DamageTarget.h"
#include "world/objects/Ability.h"

namespace fg {

/// Nothing can hurt it.
class InvincibleTarget final : public Ability {
  public:
    void OnBegin(const OSOInitContext&) override {
        if (DamageTarget* target = Host().Target()) target->SetUntouchable();
    }
};
REGISTER_ABILITY(InvincibleTarget);

}  // namespace fg
