#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "data/schema/ResourceAmounts.h"
#include "world/map/MapGenerator.h"

namespace fg {

/// A map as people write it: assets/maps/ID.txt.
struct MapSource {
    struct Thing {
        std::string metaID;
        bool isAtHome = false;  ///< else one stands at every portal
    };
    struct Faction {
        std::string id;
        ResourceAmounts economy;
        std::vector<Thing> things;
    };

    std::string id;
    std::string title, about;
    MapPlan plan;
    int version = 1;
    bool isLevel = false;
    std::vector<Faction> factions;

    /// Throws OutlineError for whatever it doesn't understand.
    static MapSource Read(std::string_view text, const std::string& id);
};

}  // namespace fg
