#pragma once
#include <string>

#include "core/Common.h"
#include "engine/ui/Sprite.h"

namespace fg {

/// Pictures for buttons and lists, by the ids of the design tables. What has no picture gets an empty one.
class IconSpriteResolver {
  public:
    static SpritePtr GetSmallIcon(const std::string& metaID);
    static SpritePtr GetPortraitIcon(const std::string& metaID);
    /// The symbol of a skill, a buff or whatever else has no model: the theme's sprite "Icon_" and its id.
    static SpritePtr GetIcon(const std::string& metaID);
};

}  // namespace fg
