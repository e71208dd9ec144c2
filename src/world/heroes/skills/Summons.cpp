#include "world/heroes/skills/Summons.h"

#include "data/meta/FGCommonUtil.h"
#include "engine/base/Random.h"
#include "engine/frame/Delays.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/Mono_BornUnitAgent_Basic.h"
#include "world/units/Unit_AI_ShareData.h"
#include "world/units/minds/Minds.h"
#include "world/units/skills/FreeCells.h"

namespace fg {

void Summons::Call(const HeroSkillUse& use, Vec3 place) const {
    constexpr float kAround = 3.5f, kAside = 0.3f, kGap = 0.1f;
    Random& random = Random::Get();
    OSOServices& objects = use.hero.Services();
    const std::string player = use.hero.Container().Code_CustomTag();
    const std::vector<IVec2> cells = FreeCellsAround(place, kAround);
    const float level = use.MakeHit().attackLevel;
    for (int i = 0; i < count && !kinds.empty(); ++i) {
        Vec3 at =
            cells.empty()
                ? place
                : FGCommonUtil::CellCentre(cells[static_cast<size_t>(random.Index(static_cast<int>(cells.size())))]);
        at += Vec3(random.Range(-kAside, kAside), 0, random.Range(-kAside, kAside));
        const MindType mind = followsHero ? MindType::Accompanying : MindType::Standing;
        OSOCreateBatchRecord unit{.position = at,
                                  .rotationY = random.Range(0, 360),
                                  .metaID = kinds[static_cast<size_t>(random.Index(static_cast<int>(kinds.size())))],
                                  .shili = use.hero.Container().ShiLi_String(),
                                  .ext = {.isHaveData = true,
                                          .carryBuffList = buffs,
                                          .csharpCustomTag = tag,
                                          .unitAIStrategy = mind,
                                          .rawAnAInfo = Struct_AnA_Info(0, level, level, 0)}};
        const Callback<OSOHost&> follow(&objects, [player](OSOHost& born) {
            born.GetComponent<Unit_AI_ShareData>()->GetTarget(TargetSlot::Tracked).SetHero(player);
        });
        Delays::Get().Call(
            delay + kGap * static_cast<float>(i), &objects,
            [&objects, unit, agent = agentTemplate, follow = followsHero ? follow : Callback<OSOHost&>()] {
                Mono_BornUnitAgent_Basic::ServerOnly_Start(objects, agent, unit, follow);
            });
    }
}

}  // namespace fg
