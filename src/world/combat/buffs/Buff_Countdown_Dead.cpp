#include "proto_game_core.pb.h"
#include "world/combat/buffs/Buff.h"
#include "world/objects/OSOHost.h"
#include "world/time/GameClock.h"

namespace fg {

/// How long somebody who was called stays; a save knows it too.
class Buff_Countdown_Dead final : public Buff {
  public:
    bool Save(Proto_OSO_CP_Save_Buff_Each& record) const override {
        record.set_finishtime(static_cast<float>(GameClock::Now()) + SecondsLeft());
        return true;
    }
    void Load(const Proto_OSO_CP_Save_Buff_Each& record) override {
        EndIn(record.finishtime() - static_cast<float>(GameClock::Now()));
    }

  protected:
    void Finish() override { Owner().RequestDead(DeadReason::Beaten); }
};
REGISTER_KIND(Buff, Buff_Countdown_Dead, "Countdown_Dead");

}  // namespace fg
