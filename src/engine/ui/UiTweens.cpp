#include "engine/ui/UiTweens.h"

#include "engine/ui/Graphic.h"

namespace engine {

Tween SlideX(UiRect& rect, float anchoredX, float seconds) {
    return Tweens::Value(
        rect, [&rect] { return rect.AnchoredPosition().x; }, [&rect](float x) { rect.SetAnchoredX(x); }, anchoredX,
        seconds);
}

Tween SlideY(UiRect& rect, float anchoredY, float seconds) {
    return Tweens::Value(
        rect, [&rect] { return rect.AnchoredPosition().y; }, [&rect](float y) { rect.SetAnchoredY(y); }, anchoredY,
        seconds);
}

Tween Fade(UiRect& rect, float alpha, float seconds) {
    return Tweens::Value(
        rect, [&rect] { return rect.Alpha(); }, [&rect](float a) { rect.SetAlpha(a); }, alpha, seconds);
}

Tween Fade(Graphic& graphic, float alpha, float seconds) {
    return Tweens::Value(
        graphic, [&graphic] { return graphic.GetColor().a; },
        [&graphic](float a) { graphic.SetColor(graphic.GetColor().WithAlpha(a)); }, alpha, seconds);
}

}  // namespace engine
