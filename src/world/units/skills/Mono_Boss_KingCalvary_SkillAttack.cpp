/*
 * Keeps a short trail of the tiles the boss has crossed and raises a unit near one of them. OnTick
 * adds to the trail once a second, also between casts. At the trigger PlaceBehind picks a tile
 * from it, FreeCellsAround looks for room there, and the arrivals service gets the order.
 */
#include "core/FGToolUtil.h"
#include "data/meta/FGCommonUtil.h"
#include "engine/objects/Node.h"
#include "world/combat/OSO_CP_AnAInfo.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/Unit_AI_ShareData.h"
#include "world/units/skills/FreeCells.h"
#include "world/units/skills/Mono_Unit_SkillAgent_Core.h"

namespace fg {

/// Raises a grave stone some way back on the road that he came.
class Mono_Boss_KingCalvary_SkillAttack final : public Mono_Unit_SkillAgent_InstanceAttack {
  public:
    using Mono_Unit_SkillAgent_InstanceAttack::Mono_Unit_SkillAgent_InstanceAttack;

    /// Remembers where he was.
    float TickInterval() const override { return 1; }
    void OnTick() override {
        const IVec2 cell = FGCommonUtil::CellKey(Root().Position());
        // Standing still adds nothing, or ten seconds in one place would push the whole way out of
        // the trail.
        if (!trail_.empty() && trail_.back() == cell) return;
        // The oldest tile goes first, so the trail holds the last ten changes of tile.
        if (trail_.size() == kLongestTrail) trail_.erase(trail_.begin());
        trail_.push_back(cell);
    }

  protected:
    void OnSkillTrigger() override {
        constexpr float kAround = 3;
        const std::vector<IVec2> cells = FreeCellsAround(PlaceBehind(), kAround);
        // With no room around that place no stone rises, and the skill ends as usual.
        if (cells.empty()) return;
        Unit_AI_Target boss;
        // The stone's master is given as a target slot of its own, filled with the boss.
        boss.SetAttackable(Host().Target());
        Services().arrivals.Expect({.unit = {.position = FGCommonUtil::CellCentre(FGToolUtil::RandomItem(cells)),
                                             .rotationY = Random::Get().Range(0, 360),
                                             .metaID = ActionMetaID(),
                                             .shili = Container().ShiLi_String(),
                                             .ext = {.isHaveData = true,
                                                     .unitAIAttackOrder = Unit().attackOrder,
                                                     .rawAnAInfo = OSO_CP_AnAInfo::RawOf(Host())}},
                                    .herald = "NetSync_BornAgent_BornUnit_Special_GraveStone",
                                    .master = boss});
    }

  private:
    static constexpr size_t kLongestTrail = 10;

    /// The nearest of those places that is far enough; his own when there is none.
    Vec3 PlaceBehind() const {
        constexpr float kFarEnough = 6.5f;
        const Vec3 here = Root().Position();
        // Stays the answer when the trail is empty or all of it is too near, as just after his
        // birth.
        Vec3 best(here.x, 0, here.z);
        float nearest = std::numeric_limits<float>::max();
        for (IVec2 cell : trail_) {
            const Vec3 place = FGCommonUtil::CellCentre(cell);
            const float distance = glm::distance(Vec2(place.x, place.z), Vec2(here.x, here.z));
            // Of tiles 5, 7.2 and 9 away it takes the one at 7.2. As the free cell is less than 3
            // tiles from there, the stone then stands more than 3.5 from him.
            if (distance <= kFarEnough || distance >= nearest) continue;
            nearest = distance;
            best = place;
        }
        return best;
    }

    std::vector<IVec2> trail_;
};
REGISTER_ABILITY(Mono_Boss_KingCalvary_SkillAttack);

}  // namespace fg
