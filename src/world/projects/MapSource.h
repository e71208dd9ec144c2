#pragma once
#include <string>
#include <vector>

#include "world/map/MapGenerator.h"

namespace fg {

/// A map as people write it; assets/maps/SingleMap_Defence_Lv1_v1.txt explains the words.
struct MapSource {
    struct Thing {
        std::string metaID;
        enum class Place { Home, Portals, Knolls, Tiles } at = Place::Home;  ///< one at each
        IVec2 from{0}, to{0};  ///< Tiles: as many in a row as there is room for
        int yaw = 0;           ///< Tiles: 0, 90, 180 or 270
    };
    struct Faction {
        std::string id;
        std::vector<Thing> things;
    };

    std::string id;
    std::string title, about;
    MapPlan plan;
    int version = 1;
    bool isLevel = false;
    std::vector<Faction> factions;

    /// The file's name is the id. Throws OutlineError for whatever it doesn't understand.
    static MapSource Read(const std::string& asset);
    /// What a player's new map begins with, without id and title: assets/editor/NewMap_*.txt.
    static MapSource ForPlayer(const MapPlan& plan);
};

}  // namespace fg
