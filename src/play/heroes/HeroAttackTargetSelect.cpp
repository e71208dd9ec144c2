#include "play/heroes/HeroAttackTargetSelect.h"

#include "core/FGCommonUtil.h"
#include "core/GameSoundManager.h"
#include "core/scene/GameFacade.h"
#include "core/scene/SceneFlowState.h"
#include "play/deeds/CommandHero.h"
#include "play/deeds/Deed.h"
#include "play/deeds/UseHeroSkill.h"
#include "play/heroes/HeroNetControl.h"
#include "render/FxSpawner.h"
#include "ui/framework/popups/FloatingToast.h"
#include "world/combat/TargetQuery.h"
#include "world/heroes/skills/HeroSkill.h"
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

bool HeroAttackTargetSelect::IsAiming() const {
    return aimingSlot_ != kNone && CanCommandHero();
}

void HeroAttackTargetSelect::OnSkillButton(int slot) {
    const int before = std::exchange(aimingSlot_, kNone);
    const HeroVo* hero = HeroNetControl::Current() ? HeroNetControl::Current()->SelfHeroVo() : nullptr;
    if (!hero || (before == slot && CanCommandHero())) return;
    const UseHeroSkill wish{.slot = slot};
    const auto skill = Kinds<HeroSkill>::Make(hero->SkillName(slot));
    if (const char* refusal = Deeds::Refusal(wish)) {
        FloatingToast::ShowProblem(refusal);
    } else if (skill->Reach() > 0) {
        aimingSlot_ = slot;
    } else {
        Deeds::Ask(wish);
    }
}

void HeroAttackTargetSelect::OnTapRay(const Ray& ray) {
    if (!CanCommandHero()) return;
    const Vec3 point = GroundPoint(ray);
    if (const int slot = std::exchange(aimingSlot_, kNone); slot != kNone) {
        FxSpawner::SpawnAtPosition("effects/HeroAttackAim", point);
        return Deeds::Ask(UseHeroSkill{.slot = slot, .place = point});
    }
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
