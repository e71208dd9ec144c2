/*
 * Moves a panel between the place its template gives it and a hidden coordinate on one axis.
 * Initialize records the shown place; Show and Hide then flip isShow_ and leave the movement to
 * Slide, which ends a running one first.
 */
#include "ui/screen/TweenEffect_MoveShowHide.h"

#include "engine/base/Words.h"
#include "engine/ui/UiTweens.h"

namespace fg {

using Effect = TweenEffect_MoveShowHide;

bool ReadValue(std::string_view text, Effect::ShowHideType& out) {
    using enum Effect::ShowHideType;
    return ReadWord(text, out, {{"x", X_Dir}, {"y", Y_Dir}});
}

void Effect::DescribeFields(Fields& fields) {
    fields.Add("axis", &Effect::type_);
    fields.Add("hidden", &Effect::hidden_);
    fields.Add("startsShown", &Effect::isInitShow_);
    fields.Add("showDelay", &Effect::showDelay_);
    fields.Add("showTime", &Effect::showTime_);
    fields.Add("easeShow", &Effect::easeShow_);
    fields.Add("hideDelay", &Effect::hideDelay_);
    fields.Add("hideTime", &Effect::hideTime_);
    fields.Add("easeHide", &Effect::easeHide_);
}
REGISTER_COMPONENT(TweenEffect_MoveShowHide);

void Effect::Initialize() {
    // Has to be read before the panel is hidden, which overwrites one of the coordinates.
    shownPosition_ = GetRect().AnchoredPosition();
    isShow_ = isInitShow_;
    if (!isInitShow_) HideWithoutAnimation();
}

void Effect::Place(float coordinate) {
    Vec2 place = GetRect().AnchoredPosition();  // who owns it may have moved it along the other way
    place[type_ == ShowHideType::X_Dir ? 0 : 1] = coordinate;
    GetRect().SetAnchoredPosition(place);
}

void Effect::HideWithoutAnimation() {
    // A tween still running would move the panel away from the hidden place again.
    Tweens::Kill(GetRect());
    isShow_ = false;
    Place(hidden_);
}

void Effect::Show(Callback<> onDone) {
    if (isShow_) {
        onDone();
        return;
    }
    // Set before the movement, so that a second Show during it answers at once instead of starting
    // over.
    isShow_ = true;
    Slide(hidden_, ShownCoordinate(), {showDelay_, showTime_, easeShow_}, std::move(onDone));
}

void Effect::Hide(Callback<> onDone) {
    if (!isShow_) return;
    isShow_ = false;
    Slide(ShownCoordinate(), hidden_, {hideDelay_, hideTime_, easeHide_}, std::move(onDone));
}

void Effect::Slide(float from, float to, const Move& move, Callback<> onDone) {
    Tweens::Kill(GetRect());
    // Starts from the full end, wherever an interrupted movement had left the panel, and the panel
    // waits there during the delay.
    Place(from);
    Tween tween =
        type_ == ShowHideType::X_Dir ? SlideX(GetRect(), to, move.seconds) : SlideY(GetRect(), to, move.seconds);
    tween.SetEase(move.ease).Delay(move.delay).InRealTime().OnDone(std::move(onDone));
}

}  // namespace fg
