/*
 * Finds theme sprites for ids of the design tables. Small and portrait icons share one look-up and
 * differ only in the sprite for an unknown id; GetIcon asks the theme directly.
 */
#include "ui/widget/IconSpriteResolver.h"

#include "data/meta/objects/ObjectTemplates.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/ui/Theme.h"

namespace fg {
namespace {

SpritePtr FindPicture(const std::string& metaID, const char* otherwise) {
    if (!ActorConfigTable::Get().TryGet<IOSOTypeMeta>(metaID)) return Theme::Get().FindSprite(otherwise);
    // A model "wolf" gives "model/wolf", or "model/wolf@foe" when the id is of the goblins.
    return Theme::Get().FindSprite("model/" + ModelOfMeta(metaID) + (IsOfGoblins(metaID) ? "@foe" : ""));
}

}  // namespace

SpritePtr IconSpriteResolver::GetSmallIcon(const std::string& metaID) {
    return FindPicture(metaID, "Small_Icon_Empty");
}

SpritePtr IconSpriteResolver::GetPortraitIcon(const std::string& metaID) {
    return FindPicture(metaID, "Portrait_Icon_Empty");
}

SpritePtr IconSpriteResolver::GetIcon(const std::string& metaID) {
    SpritePtr icon = Theme::Get().FindSprite("Icon_" + metaID);
    return icon ? icon : Theme::Get().FindSprite("Small_Icon_Empty");
}

}  // namespace fg
