#pragma once
#include "engine/ui/Sprite.h"
#include "services/maps/MapProjectRecord.h"

namespace fg {

/// What lists show of a map: its picture, as large as it is ever seen there. Null when it has none.
SpritePtr ReadMapPicture(const MapProjectRecord& project);

}  // namespace fg
