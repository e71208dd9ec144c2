#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameFacade.h"
#include "play/rules/WinLoseGoal.h"
#include "world/combat/SideLevels.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

/// Players without a home base have lost, and those who have beaten all other players that were their enemies have won.
class HomebaseLostGoal final : public WinLoseGoal {
  public:
    int Type() const override { return 1; }
    void Begin() override {
        FarrowgateFacade::NOTIFY().AddListener(Notices::kHomebasesChanged, this, &HomebaseLostGoal::JudgeSoon);
        FarrowgateFacade::NOTIFY().AddListener(Notices::kEndlessGameBegins, this, [this] {
            if (!fallen_.empty()) JudgeSoon();
        });
        if (SideLevels::AreActive()) fallen_ = FindPlayed(false);  // in a saved game that goes on
    }

  private:
    /// Not at once, as a new one may be about to take the old one's place.
    void Judge() override {
        const std::vector<std::string> standing = FindPlayed(true), fallen = FindPlayed(false);
        for (const std::string& side : fallen) End(side, false);
        std::vector<std::string> beaten = fallen;
        if (SideLevels::AreActive())  // it follows the victory over those who fell before
            std::erase_if(beaten, [this](const std::string& side) { return std::ranges::count(fallen_, side) > 0; });
        fallen_ = fallen;
        for (const std::string& side : standing) {
            if (HasEnemy(side, beaten) && !HasEnemy(side, standing)) End(side, true);
        }
    }

    static std::vector<std::string> FindPlayed(bool hasHomebase) {
        const auto& sides = *GameFacade::Find<InfluenceManager>();
        std::vector<std::string> found;
        for (const InfluenceData& side : sides.All()) {
            const bool isMeant = GameFacade::Find<OSOServices>()->index.HasHomebase(side.id) == hasHomebase;
            if (isMeant && sides.IsPlayed(sides.SideOf(side.id))) found.push_back(side.id);
        }
        return found;
    }

    /// One that falls is told of when it has fallen, and isn't saved any more.
    bool IsDue() const override {
        const auto* objects = GameFacade::Find<OSOServices>();
        if (WinLoseGoal::IsDue() || !objects) return WinLoseGoal::IsDue();
        return std::ranges::any_of(GameFacade::Find<InfluenceManager>()->All(), [&](const InfluenceData& side) {
            return std::ranges::any_of(objects->index.GetHomebases(side.id),
                                       [](const OSOHost* homebase) { return homebase->IsDead(); });
        });
    }

    bool IsLost(const std::string& side) const override {
        return std::ranges::all_of(GameFacade::Find<OSOServices>()->index.GetHomebases(side), &OSOHost::IsDead);
    }

    static bool HasEnemy(const std::string& side, const std::vector<std::string>& others) {
        const auto& sides = *GameFacade::Find<InfluenceManager>();
        return std::ranges::any_of(others, [&](const std::string& other) { return sides.IsHostile(side, other); });
    }

    std::vector<std::string> fallen_;  ///< perhaps after the victory, while its player still read of it
};
REGISTER_KIND(WinLoseGoal, HomebaseLostGoal, "HomebaseLost");

}  // namespace
}  // namespace fg
