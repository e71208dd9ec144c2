#include "core/scene/GameFacade.h"
#include "dialogs/campaign/CampaignLevelMap.h"
#include "dialogs/campaign/LevelMapTransition.h"
#include "dialogs/campaign/Mono_SingleGame_EachLevel.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Templates.h"
#include "engine/tween/Tween.h"
#include "input/LevelMapCamera.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"

namespace fg {

/// The first time that somebody comes to the campaign: a flight along the road, on which the land rises, and back to
/// where the player begins. A tap ends it.
class Mono_SingleMap_FirstEnter_CG_Root final : public Component {
  public:
    void OnCreate() override {
        ButtonAt(GetNode(), "SkipBtn").AddListener(this, &Mono_SingleMap_FirstEnter_CG_Root::End);
        LevelMapTransition::ShowBoard(kDelayBetween);
        const auto& levels = GameFacade::Find<CampaignLevelMap>()->Levels();
        auto& camera = *GameFacade::Find<LevelMapCamera>();
        start_ = camera.Position();
        const Vec3 end = levels.empty() ? start_ : levels.back()->GetNode().Position();
        Sequence(this)
            .Wait(kLooks)
            .Call(this, [&camera, end] { camera.FlyTo(end, kThere); })
            .Wait(kThere + kLooks)
            .Call(this, &Mono_SingleMap_FirstEnter_CG_Root::End);
    }

  private:
    static constexpr float kDelayBetween = 0.17f;
    static constexpr float kLooks = 1.2f, kThere = 6.5f, kBack = 2;  // seconds

    void End() {
        if (std::exchange(hasEnded_, true)) return;  // somebody taps in its last moment
        GameFacade::Find<LevelMapCamera>()->FlyTo(start_, kBack);
        Instantiate("campaign/Overlay");
        GetNode().Destroy();
    }

    Vec3 start_{0};
    bool hasEnded_ = false;
};
REGISTER_COMPONENT(Mono_SingleMap_FirstEnter_CG_Root);

}  // namespace fg
