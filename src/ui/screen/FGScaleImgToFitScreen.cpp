/*
 * Enlarges a picture, keeping its shape, until it covers the screen, and fits it anew at every
 * screen change while enabled.
 */
#include "ui/screen/FGScaleImgToFitScreen.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Ui.h"

namespace fg {

void FGScaleImgToFitScreen::DescribeFields(Fields& fields) {
    fields.Add("designSize", &FGScaleImgToFitScreen::defaultSize_);
}
REGISTER_COMPONENT(FGScaleImgToFitScreen);

void FGScaleImgToFitScreen::OnEnable() {
    UiComponent::OnEnable();
    Ui::Get().onScreenChanged.Add(this, &FGScaleImgToFitScreen::Fit);
    Fit();
}

void FGScaleImgToFitScreen::OnDisable() {
    UiComponent::OnDisable();
    Ui::Get().onScreenChanged.Remove(this, &FGScaleImgToFitScreen::Fit);
}

void FGScaleImgToFitScreen::Fit() {
    Canvas* canvas = GetRect().GetCanvas();
    if (!canvas) return;
    // Dividing by the scale factor turns pixels into canvas units. At factor 1, a 2400 × 1080
    // screen gives zooms of 1.25 and 1; the larger wins, so the picture becomes 2400 × 1350.
    Vec2 zoom = Vec2(Ui::Get().ScreenSize()) / canvas->ScaleFactor() / defaultSize_;
    GetRect().SetSizeDelta(defaultSize_ * std::max({1.0f, zoom.x, zoom.y}));
}

}  // namespace fg
