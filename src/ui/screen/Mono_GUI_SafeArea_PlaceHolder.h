#pragma once
#include "core/Common.h"
#include "engine/base/Outline.h"
#include "engine/ui/layout/UiRect.h"

namespace fg {

/// A spacer at an end of a row that reaches across the screen: as wide as the notch or the rounded corner there, plus
/// `width`, so that what follows in the row can be seen.
class Mono_GUI_SafeArea_PlaceHolder final : public UiComponent {
  public:
    enum class Enum_FitType { SafeArea, Ignore };  ///< Ignore: `width` alone
    enum class Enum_PlaceType { Left, Right };

    static void DescribeFields(Fields& fields);

    void DoRefresh();

    void OnEnable() override;
    void OnDisable() override;

  private:
    Enum_FitType fitType_ = Enum_FitType::SafeArea;
    Enum_PlaceType placeType_ = Enum_PlaceType::Left;
    float defaultWidth_ = 0;  ///< pixels of the screen
};

// Otherwise the declaration below would hide those for other types.
using engine::ReadValue;
bool ReadValue(std::string_view text, Mono_GUI_SafeArea_PlaceHolder::Enum_FitType& out);    ///< safe-area, ignore
bool ReadValue(std::string_view text, Mono_GUI_SafeArea_PlaceHolder::Enum_PlaceType& out);  ///< left, right

}  // namespace fg
