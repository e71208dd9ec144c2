/*
 * Anchors a rectangle to the safe area of the screen, again at every screen change while enabled.
 */
#include "ui/screen/FitRectTransformToSafeArea.h"

#include "engine/ui/Ui.h"

namespace fg {

REGISTER_COMPONENT(FitRectTransformToSafeArea);

void FitRectTransformToSafeArea::OnEnable() {
    UiComponent::OnEnable();
    Ui::Get().onScreenChanged.Add(this, &FitRectTransformToSafeArea::Fit);
    Fit();
}

void FitRectTransformToSafeArea::OnDisable() {
    UiComponent::OnDisable();
    Ui::Get().onScreenChanged.Remove(this, &FitRectTransformToSafeArea::Fit);
}

void FitRectTransformToSafeArea::Fit() {
    Rect safe = Ui::Get().SafeArea();
    Vec2 screen(Ui::Get().ScreenSize());
    // Anchors are fractions of the parent, so pixels are divided by the screen size. With 120 of
    // 2400 pixels cut off at the left, they run from 0.05 to 1.
    GetRect().SetAnchors(Vec2(safe.x, safe.y) / screen, Vec2(safe.x + safe.width, safe.y + safe.height) / screen);
}

}  // namespace fg
