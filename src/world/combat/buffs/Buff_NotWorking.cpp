#include "world/combat/buffs/Buff.h"

namespace fg {

/// A building that stands still.
class Buff_NotWorking final : public Buff {
  protected:
    void Affect(BuffEffectSum& sum) override { sum.stopWorking = true; }
};
REGISTER_KIND(Buff, Buff_NotWorking, "NotWorking");

}  // namespace fg
