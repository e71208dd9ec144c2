#include "data/meta/FGCommonUtil.h"
#include "data/meta/records/HeroMeta.h"
#include "world/heroes/skills/HeroSkill.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {

/// A tower beside him, out of nothing but bad temper.
class HeroSkill_BuildTower final : public HeroSkill {
    HeroSkillShow Show(const HeroSkillLevelMeta& level, Vec3) const override {
        return {
            .summons = {level.extStrings[0]}, .summonsEffect = "effects/Dust", .summonsSound = "Audio_Building_Finish"};
    }
    float Hold(const HeroSkillUse&) const override { return 1.7f; }
    const char* Refusal(const OSOHost& hero) const override { return FindBuildSpot(hero) ? nullptr : "Hero/NoRoom"; }

    void Release(const HeroSkillUse& use) const override {
        const std::optional<IVec2> spot = FindBuildSpot(use.hero);
        if (!spot) return;  // somebody was faster
        use.hero.Services().facade.SpawnOnServer(
            {.position = FGCommonUtil::CellCentre(*spot),
             .metaID = use.level.extStrings[0],
             .shili = use.hero.Container().ShiLi_String(),
             .ext = {
                 .isHaveData = true, .carryBuffList = {use.level.extStrings[1]}, .rawAnAInfo = use.LevelsOfCalled()}});
    }

    /// The first of those around him, from above on, that has a second row and column free too.
    static std::optional<IVec2> FindBuildSpot(const OSOHost& hero) {
        constexpr IVec2 kAround[] = {{-1, 1}, {0, 1}, {1, 1}, {-1, 0}, {1, 0}, {-1, -1}, {0, -1}, {1, -1}, {0, 0}};
        const IVec2 here = FGCommonUtil::CellKey(hero.Root().Position());
        const MapTileGrid& grid = hero.Services().terrain.Grid();
        const auto isFree = [&](IVec2 cell) {
            const TileInfo* tile = grid.TryGetTile(cell);
            return tile && tile->IsOpenLand() && !tile->buildingOccupant && !tile->HasTrainTrack();
        };
        for (IVec2 way : kAround) {
            const IVec2 cell = here + way;
            if (isFree(cell) && isFree(cell + IVec2(1, 0)) && isFree(cell + IVec2(0, 1)) && isFree(cell + IVec2(1, 1)))
                return cell;
        }
        return std::nullopt;
    }
};
REGISTER_KIND(HeroSkill, HeroSkill_BuildTower, "HeroSkill_BuildTower");

}  // namespace fg
