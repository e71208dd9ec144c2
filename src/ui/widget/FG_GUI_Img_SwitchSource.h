#pragma once
#include "core/Common.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Sprite.h"

namespace fg {

/// Lets the picture on its node show one of several sprites: `sources=(icon/play, icon/pause)` in templates.
class FG_GUI_Img_SwitchSource final : public Component {
  public:
    static void DescribeFields(Fields& fields);

    // One that isn't in the list changes nothing
    void SwitchSource_ByIndex(int index);
    void SwitchSource_ByName(std::string_view name);

  private:
    std::vector<SpritePtr> sourceList_;
};

}  // namespace fg
