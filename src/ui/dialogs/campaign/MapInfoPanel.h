#pragma once
#include "core/Common.h"

namespace engine {
class Node;
}

namespace fg {

struct MapProjectRecord;

/// Picture, name and description of a map, on a node made from "campaign/MapInfo".
class MapInfoPanel {
  public:
    static void Show(Node& panel, const MapProjectRecord& map);
};

}  // namespace fg
