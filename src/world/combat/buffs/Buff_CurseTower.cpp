/*
 * Marks its owner as cursed and, when he is killed, orders a new unit in his place for the side
 * that cursed him. OnSource notes that side and its levels beforehand, so the death doesn't depend
 * on the source still being there.
 */
#include "core/FGToolUtil.h"
#include "engine/base/Outline.h"
#include "engine/objects/Node.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/combat/buffs/Buff.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

/// Whoever is killed with it comes back, and fights for whoever has cursed him.
class Buff_CurseTower final : public Buff {
  public:
    bool IsHarmful() const override { return true; }
    void OnOwnerKilled() override;

  protected:
    void Affect(BuffEffectSum& sum) override { sum.topFxFlags |= TopFxFlag::kCurse; }
    // Also called when a curse of higher priority takes over, so the unit goes to whoever's
    // numbers count.
    void OnSource(const OSOHost& source) override {
        influence_ = source.Container().ShiLi_String();
        levels_ = OSO_CP_AnAInfo::RawOf(source);
    }

  private:
    std::string influence_;
    Struct_AnA_Info levels_;
};

void Buff_CurseTower::OnOwnerKilled() {
    std::vector<std::string> units;
    // `uses` lists the possible units without brackets; one of them is chosen at random.
    SplitList("[" + Values().uses + "]", units);
    Owner().Services().arrivals.Expect(
        {.unit = {.position = Owner().Root().Position(),
                  .rotationY = Owner().Root().Yaw(),
                  .metaID = FGToolUtil::RandomItem(units),
                  .shili = influence_,
                  .ext = {.isHaveData = true, .carryBuffList = {"Buff_Countdown_Dead_Curse"}, .rawAnAInfo = levels_}},
         .herald = "NetSync_BornUnit_Curse"});
}
REGISTER_KIND(Buff, Buff_CurseTower, "CurseTower");

}  // namespace fg
