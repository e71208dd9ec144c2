#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/text/Text.h"
#include "lobby/LanRoomPlayerList.h"
#include "lobby/Mono_LanGameRoom_Player.h"
#include "play/session/LeftGame.h"
#include "ui/scene/SceneFlowState.h"
#include "ui/widget/FGButton.h"
#include "ui/widget/Widgets.h"
#include "world/influence/InfluenceManager.h"

namespace fg {

/// From the room into the game: says what it still waits for, lets the player be ready, and lets the host start.
/// Whoever taps too early is told why.
class LanRoomReadyBar final : public Component {
  public:
    void OnStart() override {
        for (const char* button : {"Btn_Ready", "Btn_NotReady"}) {
            ButtonAt(GetNode(), button).AddListener(this, [] {
                if (auto* self = Room().LocalPlayer()) self->Switch_IsReady();
            });
        }
        ButtonAt(GetNode(), "Btn_Start").AddListener(this, &LanRoomReadyBar::Start);
        NodeAt(GetNode(), "Btn_Start").SetActive(Net::Get().IsServer());
        FarrowgateFacade::NOTIFY().AddListener(Notices::kRoomChanged, this, &LanRoomReadyBar::Refresh);
        Refresh();
    }

  private:
    static constexpr float kNotYet = 0.5f;  // how much of the button is seen

    static const LanRoomPlayerList& Room() { return *GameFacade::Find<LanRoomPlayerList>(); }

    /// When nobody has come it is a game of the player's own, which would replace another such game.
    void Start() {
        auto* self = Room().LocalPlayer();
        if (!self) return;
        const SceneEnterArgs& args = SceneFlowState::Get().enterArgs;
        const Callback<> start{self, &Mono_LanGameRoom_Player::CallToStart};
        const bool isOwn = args.mode == EnterMode::LAN_GAME && Room().Players().size() == 1 && Room().AllReady();
        isOwn ? LeftGame::BeginAnew(*args.mapProject, true, start) : start();
    }

    void Refresh() {
        const auto* self = Room().LocalPlayer();
        const bool isReady = self && self->IsReadyForStartGame();
        NodeAt(GetNode(), "Btn_Ready").SetActive(!isReady);
        NodeAt(GetNode(), "Btn_NotReady").SetActive(isReady);
        Widget<UiRect>(GetNode(), "Btn_Start").SetAlpha(Room().AllReady() ? 1 : kNotYet);
        Widget<Text>(GetNode(), "StatusTF").SetKey(Status());
    }

    static const char* Status() {
        const auto* self = Room().LocalPlayer();
        const auto& sides = GameFacade::Find<InfluenceManager>()->All();
        if (std::ranges::none_of(sides, &InfluenceData::isPlayerCanJoin)) return "Lan/StatusNoSide";
        if (!self || self->ChoiceInfluence().empty()) return "Lan/StatusSide";
        if (!self->IsReadyForStartGame()) return "Lan/StatusReady";
        if (!Room().AllReady()) return "Lan/StatusOthers";
        return Net::Get().IsServer() ? "Lan/StatusStart" : "Lan/StatusHost";
    }
};
REGISTER_COMPONENT(LanRoomReadyBar);

}  // namespace fg
