/*
 * Looks for hostile units round its owner after each gap and passes another buff on to them by way
 * of a hit. The value is the radius, and `uses` names the buff that is passed on. Unlike most
 * kinds it is saved with all its numbers, and Load puts them back through Add.
 */
#include "engine/objects/Node.h"
#include "proto_game_core.pb.h"
#include "world/combat/TargetQuery.h"
#include "world/combat/buffs/Buff.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/time/GameClock.h"

namespace fg {

/// An aura: gives another buff to every hostile unit that comes near, the undead excepted.
class Buff_CurseAround final : public Buff {
  public:
    void AddAgain(const OSOHost& source, BuffValues values) override {
        // At equal or higher priority everything is replaced, the priority too, and Add makes it
        // act at once again. A weaker one changes nothing, not even the end.
        if (values.priority >= Values().priority) Add(source, std::move(values));
    }

    /// A unit that came with it would not get it again.
    bool Save(Proto_OSO_CP_Save_Buff_Each& record) const override {
        record.set_finishtime(GameClock::Now() + SecondsLeft());
        record.set_ext_float1(Values().value);
        record.set_ext_float2(Values().gap);
        record.set_ext_float3(static_cast<float>(Values().priority));
        record.set_ext_string1(Values().uses);
        return true;
    }
    void Load(const Proto_OSO_CP_Save_Buff_Each& record) override {
        Add(Owner(), {.value = record.ext_float1(),
                      .gap = record.ext_float2(),
                      .duration = record.finishtime() - GameClock::Now(),
                      .priority = static_cast<int>(record.ext_float3()),
                      .uses = record.ext_string1()});
    }

  protected:
    void Adapt(BuffValues& values, const OSOHost&) const override {
        constexpr float kForGood = 1e9f;
        values.value = std::nearbyint(values.value);
        // With 0 the end would be now, and Tick acts only before the end. 1e9 seconds are more
        // than 30 years.
        if (values.duration <= 0) values.duration = kForGood;
    }

    void Act(BuffEffectSum&) override {
        const Mono_OSO_Container_Core& owner = Owner().Container();
        TargetList targets;
        TargetQuery::InCircle(Owner().Root().Position(), Values().value,
                              {.side = owner.ShiLi_Side(), .undead = false, .unitsOnly = true}, targets);
        // The hit names the owner as attacker, because BuffManager_Cp::OnBeaten looks him up by
        // this ID and reads the buff's numbers from him. If he is gone by then, nobody gets the
        // buff.
        TargetQuery::HitAll(targets, {.attackerUniqueID = owner.UniqueID(),
                                      .attackerInfluenceID = owner.ShiLi_String(),
                                      .carryBuffMetaID = Values().uses});
    }
};
REGISTER_KIND(Buff, Buff_CurseAround, "CurseAround");

}  // namespace fg
