#include "core/FGLog.h"
#include "core/pool/FGObjectPool.h"
#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "data/meta/MetaI18N.h"
#include "data/schema/InfluenceData.h"
#include "dialogs/game/TutorialDialog.h"
#include "dialogs/game/VictoryCelebration.h"
#include "engine/frame/Clock.h"
#include "engine/frame/Routine.h"
#include "engine/nav/NavRoute.h"
#include "engine/net/NetSession.h"
#include "engine/objects/ComponentType.h"
#include "engine/tween/Tween.h"
#include "hud/marks/SceneIcons.h"
#include "input/GameCameraManager.h"
#include "ui/dialog/FGDialogManager.h"
#include "ui/dialog/HUDPanelDialog.h"
#include "ui/widget/Widgets.h"
#include "world/fog/FogOfWarManager.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/PathfindingSetup.h"
#include "world/units/ActorAnimation.h"

namespace fg {

/// Runs home to the goblins' portal, begs for his life, and leaves his letter. All players watch him.
class Mono_Tutorial_RockTiny final : public NetComponent, public IHerald {
  public:
    void OnStartClient() override {
        block_ = HUDPanelDialog::Open();
        VictoryCelebration::SetHudAlpha(0);
        TutorialDialog::MakePaper();
        last_ = GetNode().Position();
        goal_ = FindPortal();
        NodeAt(GetNode(), "Model").SetActive(true);
        if (IsServer()) GetNode().Get<ActorAnimation>()->Play(ActorTrigger::Move);
        PathfindingSetup::RequestPath(last_, goal_, false, {this, &Mono_Tutorial_RockTiny::Run});
        StartRoutine(this, Beg());
    }

    void OnStopClient() override {
        if (block_) VictoryCelebration::SetHudAlpha(1);
        EndScene();
    }

    void OnUpdate() override {
        constexpr float kAboveHead = 2;
        if (!block_) return;
        const Vec3 place = GetNode().Position(), way = place - last_;
        if (way.x != 0 || way.z != 0) GetNode().SetYaw(glm::degrees(std::atan2(way.x, way.z)));
        last_ = place;
        if (words_) words_->SetPosition(place + Vec3(0, kAboveHead, 0));
        GoNear(place);
        OpenEye(FGCommonUtil::CellKey(place));
        if (IsAtHome()) NodeAt(GetNode(), "Model").SetActive(false);
    }

  private:
    inline static const std::string kEye = "Mono_Tutorial_RockTiny";

    static std::vector<const InfluenceData*> Watchers() {
        return GameFacade::Find<InfluenceManager>()->ListMatching(InfluenceData::kPlayers);
    }

    static Vec3 FindPortal() {
        for (const OSOHost* host : GameFacade::Find<OSOServices>()->hosts.All()) {
            const Mono_OSO_Container_Core& container = host->Container();
            if (container.MetaID() == "Goblin_Portal" && container.ShiLi_String() == InfluenceData::kBadGuy)
                return host->Root().Position();
        }
        FGLog::LogError("Error_27326");
        return Vec3(0);
    }

    bool IsAtHome() const {
        constexpr float kNear = 1;
        return glm::distance(GetNode().Position(), goal_) < kNear;
    }

    /// He is small, and his tears are smaller.
    static void GoNear(Vec3 place) {
        constexpr float kSize = 3.2f, kNearerInASecond = 3, kAfterHimInASecond = 8;
        auto& camera = *GameFacade::Find<GameCameraManager>();
        const auto part = [](float inASecond) { return std::min(inASecond * Clock::Get().RealDelta(), 1.0f); };
        camera.Watch(glm::mix(camera.FocusPosition(), place, part(kAfterHimInASecond)),
                     glm::mix(camera.GetOrthographicSize(), kSize, part(kNearerInASecond)));
    }

    void Run(const NavPath& path) {
        constexpr float kTilesASecond = 3.5f;
        if (path.points.size() > 1) Tweens::MoveAlong(GetNode(), path.points, path.length / kTilesASecond);
    }

    /// He runs through clouds.
    void OpenEye(IVec2 tile) {
        constexpr float kRange = 6;
        auto* fog = GameFacade::Find<FogOfWarManager>();
        if (!fog || !IsServer() || std::exchange(eyeTile_, tile) == tile) return;
        for (const InfluenceData* side : Watchers()) fog->AddMapEye(kEye + side->id, side->id, tile, kRange);
    }

    void Say(const std::string& text) {
        speech_.Clear();
        constexpr float kSeenFromNear = 0.55f;
        words_ = speech_.AddSign(GetNode().Position(), text);
        if (words_) words_->SetLocalScale(Vec3(kSeenFromNear));
    }

    void EndScene() {
        speech_.Clear();
        if (block_) block_->Close();
        block_ = nullptr;
        auto* fog = GameFacade::Find<FogOfWarManager>();
        if (!fog || !IsServer()) return;
        for (const InfluenceData* side : Watchers()) fog->RemoveMapEye(kEye + side->id);
    }

    Routine<> Beg() {
        const bool hasBegged = IsAtHome();  // in a saved game, or before a guest came
        constexpr float kUntilGuestsHaveSeenAll = 3;
        co_await Seconds(0.2f);
        if (!hasBegged) {
            for (const char* line : {"Tutorial/Beg1", "Tutorial/Beg2", "Tutorial/Beg3", "Tutorial/Beg4"}) {
                Say(MetaI18N::Translate(line));
                co_await Seconds(2);
            }
            speech_.Clear();
            co_await Seconds(1);
        }
        EndScene();
        NodeAt(GetNode(), "Model").SetActive(false);
        TutorialDialog::Open();
        if (!IsServer()) co_return;
        while (FGDialogManager::Get().HasOpenPopup()) co_await NextFrame();
        auto& objects = *GameFacade::Find<OSOServices>();
        objects.arrivals.Bring(GetNode());
        co_await Seconds(kUntilGuestsHaveSeenAll);
        const uint32_t netID = NetId();
        FGObjectPool::Recycle(&GetNode());
        objects.net.Unspawn(netID);
    }

    Ref<HUDPanelDialog> block_;  ///< for as long as he is watched
    Vec3 last_{0}, goal_{0};
    IVec2 eyeTile_{-1};
    SceneIcons speech_;
    Ref<Node> words_;
};
REGISTER_COMPONENT(Mono_Tutorial_RockTiny);

}  // namespace fg
