/*
 * Gives a spacer its width from the configured value and the safe area. Enabling it subscribes
 * DoRefresh to changes of the screen and runs it once at once; disabling ends the subscription, so
 * a disabled spacer keeps its last width until it is enabled again.
 */
#include "ui/screen/Mono_GUI_SafeArea_PlaceHolder.h"

#include "core/FGLog.h"
#include "engine/base/Words.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Ui.h"

namespace fg {

using Holder = Mono_GUI_SafeArea_PlaceHolder;

bool ReadValue(std::string_view text, Holder::Enum_FitType& out) {
    using enum Holder::Enum_FitType;
    return ReadWord(text, out, {{"safe-area", SafeArea}, {"ignore", Ignore}});
}

bool ReadValue(std::string_view text, Holder::Enum_PlaceType& out) {
    using enum Holder::Enum_PlaceType;
    return ReadWord(text, out, {{"left", Left}, {"right", Right}});
}

void Holder::DescribeFields(Fields& fields) {
    fields.Add("fit", &Holder::fitType_);
    fields.Add("place", &Holder::placeType_);
    fields.Add("width", &Holder::defaultWidth_);
}
REGISTER_COMPONENT(Mono_GUI_SafeArea_PlaceHolder);

void Holder::OnEnable() {
    UiComponent::OnEnable();
    Ui::Get().onScreenChanged.Add(this, &Holder::DoRefresh);
    DoRefresh();
}

void Holder::OnDisable() {
    UiComponent::OnDisable();
    Ui::Get().onScreenChanged.Remove(this, &Holder::DoRefresh);
}

void Holder::DoRefresh() {
    Canvas* canvas = GetRect().GetCanvas();
    if (!canvas) {
        FGLog::LogError("Error_49094: {} stands on no canvas", GetNode().Path());
        return;
    }
    float width = defaultWidth_;
    if (fitType_ == Enum_FitType::SafeArea) {
        Rect safe = Ui::Get().SafeArea();
        float screenWidth = static_cast<float>(Ui::Get().ScreenSize().x);
        // On the right the inset is what remains of the screen: 2400 wide, with a safe area of
        // 2200 from x 100, leaves 2400 - 2200 - 100 = 100.
        width += placeType_ == Enum_PlaceType::Left ? safe.x : screenWidth - safe.width - safe.x;
    }
    // Both parts of the sum are screen pixels, so it is divided only now: at a scale factor of 2,
    // 140 pixels are 70 units.
    width /= canvas->ScaleFactor();
    // The pivot lies on the outer edge, so that a change of width moves the inner edge only.
    GetRect().SetPivot({placeType_ == Enum_PlaceType::Left ? 0 : 1, 0.5f});
    GetRect().SetSizeDelta({width, GetRect().SizeDelta().y});
    GetRect().SetMinSize({width, GetRect().MinSize().y});
}

}  // namespace fg
