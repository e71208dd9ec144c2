#include "world/heroes/skills/Summons.h"

#include "core/FGToolUtil.h"
#include "data/meta/FGCommonUtil.h"
#include "engine/base/Random.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/units/minds/Minds.h"
#include "world/units/skills/FreeCells.h"

namespace fg {

void Summons::Call(const HeroSkillUse& use, Vec3 place) const {
    constexpr int kBefore = 2, kBehind = 3;  // cells on each side of the place
    constexpr float kAside = 0.3f, kGap = 0.1f;
    Random& random = Random::Get();
    OSOServices& objects = use.hero.Services();
    Unit_AI_Target master;
    if (followsHero) master.SetHero(use.hero.Container().Code_CustomTag());
    const IVec2 middle = FGCommonUtil::CellKey(place);
    std::vector<IVec2> cells = FreeCellsIn(middle - kBefore, middle + kBehind);
    if (standsOnPlace && !cells.empty()) {
        const auto distance = [&](IVec2 cell) { return glm::distance(FGCommonUtil::CellCentre(cell), place); };
        cells = {*std::ranges::min_element(cells, {}, distance)};
    }
    for (int i = 0; i < count && !kinds.empty(); ++i) {
        Vec3 at = cells.empty() ? place : FGCommonUtil::CellCentre(FGToolUtil::RandomItem(cells));
        at += Vec3{random.Range(-kAside, kAside), 0, random.Range(-kAside, kAside)};
        const MindType mind = followsHero ? MindType::Accompanying : MindType::Standing;
        objects.arrivals.Expect({.unit = {.position = at,
                                          .rotationY = followsHero ? random.Range(0, 360) : 0,
                                          .metaID = FGToolUtil::RandomItem(kinds),
                                          .shili = use.hero.Container().ShiLi_String(),
                                          .ext = {.isHaveData = true,
                                                  .carryBuffList = buffs,
                                                  .csharpCustomTag = tag,
                                                  .unitAIStrategy = mind,
                                                  .rawAnAInfo = use.LevelsOfCalled()}},
                                 .seconds = delay + kGap * static_cast<float>(i),
                                 .herald = herald,
                                 .master = master});
    }
}

}  // namespace fg
