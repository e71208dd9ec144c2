/*
 * Sorts the taps of the engine's button into clicks, double clicks and taps that don't count.
 * Adding a listener connects OnTap to that button, creating it if the node has none. OnTap
 * measures each tap against the last tap and the last click, asks CheckDoubleClick, and then calls
 * the listeners and plays the sound.
 */
#include "ui/widget/FGButton.h"

#include "core/GameSoundManager.h"
#include "engine/base/Words.h"
#include "engine/frame/Clock.h"
#include "engine/ui/LastTap.h"
#include "engine/ui/widget/Button.h"

namespace fg {
namespace {

constexpr double kTremble = 0.02;      // taps that are closer don't count
constexpr double kClickGap = 0.1;      // two clicks are at least so far apart
constexpr double kDoubleClick = 0.25;  // further apart they are two clicks

}  // namespace

void PlayClickSound(const std::string& name) {
    if (!name.empty() && GameSoundManager::Exists()) GameSoundManager::Get().PlaySound(name);
}

bool ReadValue(std::string_view text, DoubleTap& out) {
    using enum DoubleTap;
    return ReadWord(text, out, {{"twice", Twice}, {"once", Once}, {"series", Series}});
}

void FGButton::DescribeFields(Fields& fields) {
    fields.Add("doubleTap", &FGButton::doubleTap);
    fields.Add("sound", &FGButton::sound);
}
REGISTER_COMPONENT(FGButton);

Button& FGButton::Bind() {
    auto& button = GetNode().GetOrAdd<Button>();
    // Connected once however many listeners come, or one tap would run OnTap several times.
    if (!std::exchange(isBound_, true)) SetUp([&] { button.onClick.Add(this, &FGButton::OnTap); });
    return button;
}

void FGButton::AddListener(Callback<> listener) {
    Bind();
    onClick_.Add(std::move(listener));
}

void FGButton::AddListener_DoubleClick(Callback<> listener) {
    Bind();
    onDoubleClick_.Add(std::move(listener));
}

bool FGButton::Interactable() const {
    auto* button = GetNode().Get<Button>();
    return button && button->IsInteractable();
}

void FGButton::SetInteractable(bool interactable) {
    Bind().SetInteractable(interactable);
}

void FGButton::OnTap() {
    const double now = Clock::Get().RealNow();
    const double gap = doubleTap == DoubleTap::Twice ? kClickGap : LastTap::kDoubleTapSeconds;
    // Uses lastTapTime_ before CheckDoubleClick overwrites it with this tap.
    series_ = now - lastTapTime_ <= gap ? series_ + 1 : 1;
    // In a series the second quick tap is dropped, but from the third on each passes, however
    // close to the last click.
    const bool isTooSoon = now - lastClickTime_ <= gap && !(doubleTap == DoubleTap::Series && series_ > 2);
    // CheckDoubleClick stands first because it also records the tap; behind isTooSoon it would be
    // skipped for just the taps it has to count.
    if (CheckDoubleClick(now) || isTooSoon) return;
    lastClickTime_ = now;
    onClick_();
    PlayClickSound(sound);
}

bool FGButton::CheckDoubleClick(double now) {
    double gap = now - lastTapTime_;
    if (gap <= kTremble) return false;
    lastTapTime_ = now;
    tapCount_ = gap < kDoubleClick ? tapCount_ + 1 : 1;
    if (tapCount_ < 2) return false;
    // Taps at 0, 0.2 and 0.4 seconds make one double click, and the third begins a new count.
    tapCount_ = 0;
    // Asked before the listeners run, since they may change the list. With nobody listening the
    // tap goes on as a possible click.
    bool isWanted = !onDoubleClick_.IsEmpty();
    onDoubleClick_();
    return isWanted;
}

}  // namespace fg
