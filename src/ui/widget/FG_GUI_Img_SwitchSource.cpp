/*
 * Puts one of the configured sprites on the node's picture. The search by name only finds an index
 * and passes it on, so the range is checked in one place.
 */
#include "ui/widget/FG_GUI_Img_SwitchSource.h"

#include "engine/ui/Picture.h"

namespace fg {

void FG_GUI_Img_SwitchSource::DescribeFields(Fields& fields) {
    fields.Add("sources", &FG_GUI_Img_SwitchSource::sourceList_);
}
REGISTER_COMPONENT(FG_GUI_Img_SwitchSource);

void FG_GUI_Img_SwitchSource::SwitchSource_ByIndex(int index) {
    if (index < 0 || index >= static_cast<int>(sourceList_.size())) return;
    GetNode().GetOrAdd<Picture>().SetSprite(sourceList_[static_cast<size_t>(index)]);
}

void FG_GUI_Img_SwitchSource::SwitchSource_ByName(std::string_view name) {
    // Empty entries are passed over but still count for the index.
    auto found = std::find_if(sourceList_.begin(), sourceList_.end(),
                              [&](const SpritePtr& sprite) { return sprite && sprite->name == name; });
    // -1 fails the range check, so the picture stays.
    SwitchSource_ByIndex(found == sourceList_.end() ? -1 : static_cast<int>(found - sourceList_.begin()));
}

}  // namespace fg
