#include "play/heroes/HeroAttackTargetSelect.h"

#include "core/FGCommonUtil.h"
#include "core/GameSoundManager.h"
#include "core/scene/GameFacade.h"
#include "core/scene/SceneFlowState.h"
#include "play/deeds/CommandHero.h"
#include "play/deeds/Deed.h"
#include "play/heroes/HeroNetControl.h"
#include "render/FxSpawner.h"
#include "world/combat/TargetQuery.h"
#include "world/map/TerrainService.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"

namespace fg {
namespace {

/// Where it meets the ground, which lies at height 0.
Vec3 GroundPoint(const Ray& ray) {
    return ray.direction.y == 0 ? ray.origin : ray.origin - ray.direction * (ray.origin.y / ray.direction.y);
}

}  // namespace

bool HeroAttackTargetSelect::CanCommandHero() {
    const auto* heroes = HeroNetControl::Current();
    return SceneFlowState::Get().notifyFlags.IsAllClear() && heroes && heroes->SelfHero();
}

void HeroAttackTargetSelect::OnTapRay(const Ray& ray) {
    if (!CanCommandHero()) return;
    const Vec3 point = GroundPoint(ray);
    const TileInfo* tile = GameFacade::Find<TerrainService>()->Grid().TryGetTile(FGCommonUtil::CellKey(point));
    if (!tile) return;
    GameSoundManager::Get().PlaySound("Audio_UI_ClickToMove");

    const OSOHost& hero = *HeroNetControl::Current()->SelfHero();
    if (const DamageTarget* enemy = TargetQuery::UnderRay(ray, {.influence = hero.Container().ShiLi_Int()})) {
        FxSpawner::SpawnAtPosition("effects/HeroAttackAim", enemy->Position());
        return Deeds::Ask(CommandHero{.place = enemy->Position(), .targetUniqueID = enemy->UniqueID()});
    }
    if (!tile->IsLand() || tile->IsHill() || tile->IsTree()) return;
    FxSpawner::SpawnAtPosition("effects/HeroMoveAim", point);
    Deeds::Ask(CommandHero{.place = point});
}

}  // namespace fg
