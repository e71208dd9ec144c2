#include "world/combat/buffs/Buff.h"

namespace fg {

/// For whoever a hero or a curse has called.
class Buff_Countdown_Dead final : public CountdownBuff {};
REGISTER_KIND(Buff, Buff_Countdown_Dead, "Countdown_Dead");

}  // namespace fg
