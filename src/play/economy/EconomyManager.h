#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/Common.h"
#include "data/blackboard/PropertyKey.h"
#include "data/blackboard/ShareBB_Value.h"
#include "data/schema/ResourceAmounts.h"
#include "engine/objects/Ref.h"
#include "world/influence/Side.h"

namespace fg {

struct BuildingEconomy;
class OSOHost;
class OSOServices;

/// What each side earns a day and can hold, counted from its buildings and from the trees and rocks that they reach. A
/// manager of every game; nothing of it is stored or sent, as every peer counts for itself.
class EconomyManager : public Trackable {
  public:
    explicit EconomyManager(OSOServices& objects) : objects_(objects) {}

    // Zeros for whom nothing is known
    /// Each day; below 0 it costs. Power and population are what is still free.
    const ResourceAmounts& GetMaintain(Side side) const { return TotalsOf(side).maintain; }
    const ResourceAmounts& GetMax(Side side) const { return TotalsOf(side).most; }
    /// What one more building of this kind costs beyond its price, for those that stand.
    const ResourceAmounts& GetBuildTagExtra(Side side, const std::string& metaID) const;

    /// What this one brings and takes a day, with what it gathers.
    ResourceAmounts GetDailyOf(const OSOHost& building) const;
    /// The gold that a level of this building brings a day where it stands, with the banks around it.
    static float GetDailyGoldOf(const OSOHost& building, const std::string& metaID);
    /// The same of one that isn't built yet.
    static float GetDailyGoldAt(Side side, IVec2 tile, const std::string& metaID, const std::string& instanceID = "");

    /// What it would bring more a day when it was extended, see OSO_CP_EconomyEnhance.
    ResourceAmounts GainOfEnhancing(const OSOHost& building) const;

    /// Counts anew, and tells it as Notices::kEconomyCounted. Walks over the whole land: once a frame at most.
    void Rebuild();
    /// The same where only buildings have come or gone.
    void CountBuildings();

  private:
    struct Totals {
        ResourceAmounts maintain, most;
        std::map<std::string, ResourceAmounts> extras;  ///< by build tag
    };
    /// What one building gets out of the trees and rocks that it reaches.
    struct Gathered {
        ResourceAmounts daily;
        ResourceAmounts gain;  ///< how much more it would be if it was extended, also before it works
    };

    const Totals& TotalsOf(Side side) const;
    BuildingEconomy EconomyOf(const OSOHost& building) const;
    void Count(const OSOHost& building);
    void CountLand();
    float PerTile(const PropertyKey<ShareBB_Float>& key) const;
    const Gathered& GatheredBy(const OSOHost& building) const;

    OSOServices& objects_;
    // By side
    std::vector<Totals> totals_;
    std::vector<ResourceAmounts> fromLand_;
    std::map<std::pair<int, int>, Gathered> gathered_;  ///< by the tile of the gatherer
};

}  // namespace fg
