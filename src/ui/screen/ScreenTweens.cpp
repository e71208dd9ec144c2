/*
 * Slides the parts of three screens in and out vertically. Each constructor looks up its parts and
 * calls PlayShow, which hides the moving ones, waits, then activates them off their places and
 * slides them home. PlayHide slides parts out and reports through its callback, which is where the
 * caller can go on.
 */
#include "ui/screen/ScreenTweens.h"

#include "engine/ui/UiTweens.h"
#include "ui/dialog/HUDPanelDialog.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

constexpr float kPause = 0.25f;  // so that the screen can be seen before something comes
constexpr float kSlide = 0.75f;
constexpr float kAbove = 1080;

// The target is y 0, so a part must have been put elsewhere first, as the step before it in each
// sequence does. OutBack runs a little past the target and comes back.
Tween Enter(UiRect& rect, float seconds = kSlide) {
    return SlideY(rect, 0, seconds).SetEase(Ease::OutBack);
}

Tween Leave(UiRect& rect, float to) {
    return SlideY(rect, to, kSlide).SetEase(Ease::InBack);
}

}  // namespace

// --- PairedSlideTween

namespace {

constexpr float kAboveColumns = 1200;

}  // namespace

PairedSlideTween::PairedSlideTween(Node& root)
    : left_(Widget<UiRect>(root, "Left/Wrap")), right_(Widget<UiRect>(root, "Right/Wrap")) {
    PlayShow();
}

void PairedSlideTween::PlayShow() {
    Ref<HUDPanelDialog> block = HUDPanelDialog::Open();
    // Inactive during the pause; otherwise the columns would stand at their places first and then
    // jump up to slide in.
    for (UiRect* column : {&left_, &right_}) column->GetNode().SetActive(false);
    Sequence sequence(this);
    sequence.Wait(kPause)
        .Call(this,
              [this] {
                  for (UiRect* column : {&left_, &right_}) {
                      column->SetAnchoredPosition({0, kAboveColumns});
                      column->GetNode().SetActive(true);
                  }
              })
        .Append(Enter(left_))
        .Join(Enter(right_));
    // The lambda keeps the dialog that was opened before the pause, so that it closes only after
    // both columns have arrived.
    sequence.OnDone(this, [block] {
        if (block) block->Close();
    });
}

void PairedSlideTween::PlayHide(Callback<> onDone) {
    Ref<HUDPanelDialog> block = HUDPanelDialog::Open();
    Sequence sequence(this);
    // The columns leave together, so `onDone` comes 0.25 + 0.75 + 0.25 = 1.25 seconds after the
    // call.
    sequence.Wait(kPause).Append(Leave(left_, kAboveColumns)).Join(Leave(right_, kAboveColumns)).Wait(kPause);
    sequence.OnDone(this, [block, onDone] {
        if (block) block->Close();
        onDone();
    });
}

// --- MainMenuPanelTween

namespace {

constexpr float kBelow = -500;
constexpr float kBottomSlide = 0.7f;

}  // namespace

MainMenuPanelTween::MainMenuPanelTween(Node& root)
    : rightGroup_(Widget<UiRect>(root, "Group_Right/Wrap")),
      bottomBar_(Widget<UiRect>(root, "Group_Bottom/Safe/Wrap")),
      bottomStatic_(NodeAt(root, "Group_Bottom/Safe/Static")),
      logo_(NodeAt(root, "Logo")),
      bottomShownPosition_(bottomBar_.AnchoredPosition()) {
    // The bar's place has been read by now, and must be: PlaceForShow moves the bar to y -500. The
    // member is declared after bottomBar_, which it is read from, because members are initialised
    // in the order of their declaration.
    PlayShow();
}

void MainMenuPanelTween::PlaceForShow() {
    rightGroup_.GetNode().SetActive(true);
    rightGroup_.SetAnchoredPosition({0, kAbove});
    bottomBar_.GetNode().SetActive(true);
    bottomBar_.SetAnchoredPosition({bottomShownPosition_.x, kBelow});
}

void MainMenuPanelTween::PlayShow() {
    // Lets PlayHide work again after an earlier one.
    isLeaving_ = false;
    bottomStatic_.SetActive(true);
    logo_.SetActive(true);
    rightGroup_.GetNode().SetActive(false);
    bottomBar_.GetNode().SetActive(false);
    // The bar follows the buttons instead of joining them: 0.25 + 0.75 + 0.7 = 1.7 seconds in all.
    Sequence sequence(this);
    sequence.Wait(kPause)
        .Call(this, &MainMenuPanelTween::PlaceForShow)
        .Append(Enter(rightGroup_))
        .Append(SlideY(bottomBar_, bottomShownPosition_.y, kBottomSlide));
}

void MainMenuPanelTween::PlayHide(Callback<> onDone) {
    // Tests and sets the flag in one step. The callback of a second call is dropped, so the caller
    // goes on only once.
    if (std::exchange(isLeaving_, true)) return;
    Sequence sequence(this);
    sequence.Append(Leave(rightGroup_, kAbove)).Join(Leave(bottomBar_, kBelow));
    // What stands still stays until the moving parts are out, and goes before the caller hears of
    // it.
    sequence.OnDone(this, [this, onDone] {
        bottomStatic_.SetActive(false);
        logo_.SetActive(false);
        onDone();
    });
}

// --- PanelShowHideTween

namespace {

constexpr float kAboveTop = 500;

}  // namespace

PanelShowHideTween::PanelShowHideTween(Node& root)
    : buttonGroup_(Widget<UiRect>(root, "Group_Btn")), topGroup_(Widget<UiRect>(root, "Safe/Group_Top")) {
    PlayShow();
}

void PanelShowHideTween::PlaceForShow() {
    topGroup_.GetNode().SetActive(true);
    topGroup_.SetAnchoredPosition({0, kAboveTop});
    buttonGroup_.GetNode().SetActive(true);
    buttonGroup_.SetAnchoredPosition({0, kAbove});
}

void PanelShowHideTween::PlayShow() {
    buttonGroup_.GetNode().SetActive(false);
    topGroup_.GetNode().SetActive(false);
    Sequence sequence(this);
    sequence.Wait(kPause)
        .Call(this, &PanelShowHideTween::PlaceForShow)
        .Append(Enter(buttonGroup_))
        .Join(SlideY(topGroup_, 0, 1));
}

void PanelShowHideTween::PlayHide(Callback<> onDone) {
    // The bar's active state serves as the mark of leaving. The bar goes at once and only the
    // buttons slide, so their tween alone carries the callback.
    if (!topGroup_.GetNode().IsActiveSelf()) return;
    topGroup_.GetNode().SetActive(false);
    Leave(buttonGroup_, kAbove).OnDone(std::move(onDone));
}

}  // namespace fg
