#include "core/scene/GameSystem.h"
#include "data/meta/FGCommonUtil.h"
#include "input/GameCameraManager.h"
#include "play/heroes/HeroNetControl.h"
#include "play/session/ScriptedCamera.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {

/// The player begins where the heroes of their side do, or else at its home base, and is led to their own hero as soon
/// as he is there, unless a script shows something else. Players who must wait until he comes back look where they
/// like.
class FirstView final : public GameSystem {
  public:
    static constexpr Runs kRuns{.turn = TickStep::Heroes};

    void OnAllThere() override {
        const InfluenceData* side = GameFacade::Find<InfluenceManager>()->GetSelfPlayerInfluence();
        if (!side) return;
        const auto& objects = *GameFacade::Find<OSOServices>();
        const std::vector<OSOHost*> homebases = objects.index.GetHomebases(side->id);
        if (objects.terrain.Grid().TryGetTile(side->bornTile)) {
            LookAt(FGCommonUtil::CellCentre(side->bornTile));
        } else if (!homebases.empty()) {
            LookAt(homebases.front()->Container().GetNode().Position());
        }
    }

    void Tick() override {
        const HeroVo* own = hasMetHero_ ? nullptr : HeroNetControl::SelfHeroVo();
        if (!own) return;
        const OSOHost* hero = HeroNetControl::FindOnMap(*own);
        hasMetHero_ = hero || own->isDead;
        if (hero && !GameFacade::Find<ScriptedCamera>()->IsMoving()) LookAt(hero->Root().Position());
    }

  private:
    static void LookAt(Vec3 place) { GameFacade::Find<GameCameraManager>()->SetFocusPosition(place); }

    bool hasMetHero_ = false;
};
REGISTER_SYSTEM(FirstView);

}  // namespace fg
