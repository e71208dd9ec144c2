#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "data/schema/ResourceAmounts.h"
#include "engine/objects/ComponentType.h"
#include "input/GameCameraManager.h"
#include "ui/hud/marks/Mono_SUI_Icon_TF.h"

namespace fg {
namespace {

struct ShownResource {
    ResourceKind kind;
    const char* icon;
};
constexpr ShownResource kShown[] = {{ResourceKind::Gold, "coin"},      {ResourceKind::Iron, "hexagon"},
                                    {ResourceKind::Life, "heart"},     {ResourceKind::Stone, "terrain"},
                                    {ResourceKind::Wood, "pine-tree"}, {ResourceKind::Honor, "star"}};

}  // namespace

/// "+12" in gold over the place where something died that has earned the player so much.
class KillRewardPopups final : public Component {
  public:
    void OnCreate() override {
        FarrowgateFacade::NOTIFY().AddListener(Notices::kKillPaid, this, &KillRewardPopups::Show);
    }

  private:
    void Show(const ResourceAmounts& reward, Vec3 place) {
        constexpr float kLeastShown = 10, kGap = 0.5f, kViewSize = 2;
        const auto* view = GameFacade::Find<GameCameraManager>();
        if (!view || !view->IsCubeInView(place, kViewSize)) return;
        float delay = 0;
        for (const ShownResource& shown : kShown) {
            const float amount = reward.Get(shown.kind);
            if (amount < kLeastShown) continue;
            Mono_SUI_Icon_TF::FlyUp(place, shown.icon, fmt::format("+{}", static_cast<int>(amount)), delay);
            delay += kGap;
        }
    }
};
REGISTER_COMPONENT(KillRewardPopups);

}  // namespace fg
