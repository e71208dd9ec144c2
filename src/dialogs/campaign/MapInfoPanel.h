#pragma once
#include "core/Common.h"

namespace engine {
class Node;
}

namespace fg {

struct MapProjectRecord;

/// What a map is like, on a node made from "campaign/MapInfo". An author is named for maps that friends bring along.
class MapInfoPanel {
  public:
    static void Show(Node& panel, const MapProjectRecord& map, const std::string& author = {});
};

}  // namespace fg
