#include "core/scene/GameFacade.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "play/session/GameTimeTicker.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"
#include "world/influence/GamePlayers.h"

namespace fg {

/// Lets a player who plays alone stop the game's time and start it again.
class PlaySpeedButtons final : public Component {
  public:
    void OnStart() override {
        GetNode().SetActive(GamePlayers::IsAlone());
        ButtonAt(GetNode(), "Btn_NowPlay").AddListener(this, [] {
            GameFacade::Find<GameTimeTicker>()->SetPaused(PauseReason::Button);
        });
        ButtonAt(GetNode(), "Btn_NowPause").AddListener(this, [] { GameFacade::Find<GameTimeTicker>()->ClearPause(); });
    }

    void OnUpdate() override {
        const bool isRunning = Clock::Get().TimeScale() == 1;
        NodeAt(GetNode(), "Btn_NowPlay").SetActive(isRunning);
        NodeAt(GetNode(), "Btn_NowPause").SetActive(!isRunning);
    }
};
REGISTER_COMPONENT(PlaySpeedButtons);

}  // namespace fg
