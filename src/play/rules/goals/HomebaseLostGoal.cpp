#include "core/Name.h"
#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "engine/frame/Delays.h"
#include "play/rules/WinLoseGoal.h"
#include "play/session/Mono_GamePlay_GlobalData.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

/// Players without a home base have lost.
class HomebaseLostGoal final : public WinLoseGoal {
  public:
    int Type() const override { return 1; }
    void Begin() override {
        FarrowgateFacade::NOTIFY().AddListener(Notices::kHomebasesChanged, this, &HomebaseLostGoal::CheckSoon);
    }

  private:
    /// A new one may be about to take the old one's place.
    void CheckSoon() {
        constexpr float kPatience = 1;  // seconds
        Delays::Get().Call(kPatience, this, &HomebaseLostGoal::Check);
    }

    void Check() {
        const auto& objects = *GameFacade::Find<OSOServices>();
        for (const InfluenceData& side : GameFacade::Find<InfluenceManager>()->All()) {
            const int32_t hash = Name(side.id).Hash();
            if (Mono_GamePlay_GlobalData::Current()->IsAnyPlayerInShiLi(hash) && !objects.index.HasHomebase(side.id))
                End(side.id, false);
        }
    }
};
REGISTER_KIND(WinLoseGoal, HomebaseLostGoal, "HomebaseLost");

}  // namespace
}  // namespace fg
