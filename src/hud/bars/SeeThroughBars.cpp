#include "core/scene/GameFacade.h"
#include "core/util/FGScreenUtil.h"
#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"
#include "engine/ui/layout/UiRect.h"
#include "play/construction/BuildModeController.h"
#include "ui/widget/Widgets.h"
#include "world/combat/DamageTarget.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {

/// Bars that lie over a fight turn pale until it is over, so that they hide no attack; nor what is being placed.
class SeeThroughBars final : public Component {
  public:
    void OnStart() override {
        for (const char* path :
             {"EconomyBar", "EventBarGroup", "TopRightBar/MiniMap", "TopRightBar/Clock", "TopRightBar/BtnGroup",
              "TopRightBar/Btn_Setting", "HeroBar/Portrait", "HeroBar/Skill_Slot_0", "HeroBar/Skill_Slot_1",
              "HeroBar/Skill_Slot_2", "BuildBtnGroup"})
            bars_.push_back({&Widget<UiRect>(GetNode(), path)});
    }

    void OnUpdate() override {
        constexpr double kInterval = 0.3;  // real seconds
        if (const double now = Clock::Get().RealNow(); now >= nextLook_) {
            nextLook_ = now + kInterval;
            LookBelow();
        }
        for (const Bar& bar : bars_) Fade(bar);
    }

  private:
    struct Bar {
        UiRect* rect;
        bool isInTheWay = false;
    };

    void LookBelow() {
        constexpr float kBody = 0.03f;  // of the screen's height, around it
        const std::vector<Vec2> places = FindWhatMatters();
        const float reach = kBody * static_cast<float>(FGScreenUtil::GetScreenHeight());
        for (Bar& bar : bars_) {
            const Rect own = bar.rect->ScreenRect();
            const Rect around{own.x - reach, own.y - reach, own.width + 2 * reach, own.height + 2 * reach};
            bar.isInTheWay = std::ranges::any_of(places, [&](Vec2 place) { return around.Contains(place); });
        }
    }

    /// Where somebody has just been hurt, and the open plan; in pixels.
    static std::vector<Vec2> FindWhatMatters() {
        constexpr double kLately = 1.5;  // seconds of game time
        constexpr float kBreast = 0.6f;
        std::vector<Vec2> places;
        const Camera* camera = Camera::Main();
        const auto* objects = GameFacade::Find<OSOServices>();
        if (!camera || !objects) return places;
        for (const OSOHost* host : objects->hosts.All()) {
            const DamageTarget* target = host->Target();
            if (target && Clock::Get().Now() - target->LastHurt() < kLately)
                places.emplace_back(camera->ToScreen(host->Root().Position() + Vec3(0, kBreast, 0)));
        }
        const auto* building = GameFacade::Find<BuildModeController>();
        if (building && building->OpenPlan() && building->OpenPlan()->root)
            places.emplace_back(camera->ToScreen(building->OpenPlan()->root->Position()));
        return places;
    }

    static void Fade(const Bar& bar) {
        constexpr float kPale = 0.6f, kFadesPerSecond = 3;
        const float wanted = bar.isInTheWay ? kPale : 1, now = bar.rect->Alpha();
        if (now != wanted) bar.rect->SetAlpha(MoveTowards(now, wanted, kFadesPerSecond * Clock::Get().RealDelta()));
    }

    std::vector<Bar> bars_;
    double nextLook_ = 0;
};
REGISTER_COMPONENT(SeeThroughBars);

}  // namespace fg
