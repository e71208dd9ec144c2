/*
 * Slides rectangles between their resting place at y 0 and a place above the screen. Bind looks up
 * the paths once, and PlayOpen and PlayClose move those targets that still exist. Both first kill
 * the running slides, so a closing starts from wherever the opening had got to.
 */
#include "ui/dialog/DropInTransitions.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/UiTweens.h"
#include "ui/widget/Widgets.h"

namespace fg {
namespace {

constexpr float kSlideSeconds = 0.65f;
constexpr float kLeastHeight = 1080;

/// On narrow screens the canvas is higher than its design.
float HeightAbove(UiRect& rect) {
    Canvas* canvas = rect.GetCanvas();
    return canvas ? std::max(kLeastHeight, canvas->GetRect().Size().y) : kLeastHeight;
}

}  // namespace

void DropInTransition::Bind(UiRect& core) {
    for (const std::string& path : paths_) targets_.push_back(&Widget<UiRect>(core.GetNode(), path));
}

void DropInTransition::EndMoves() {
    for (Tween& move : moves_) move.Kill();
    moves_.clear();
}

void DropInTransition::PlayOpen() {
    EndMoves();
    for (Ref<UiRect>& target : targets_) {
        if (!target) continue;
        // Set at once and not after the delay, so that it waits out of sight.
        target->SetAnchoredPosition({0, HeightAbove(*target)});
        moves_.push_back(SlideY(*target, 0, kSlideSeconds).SetEase(Ease::OutBack).Delay(openDelay_).InRealTime());
    }
}

void DropInTransition::PlayClose(Callback<> onDone) {
    EndMoves();
    for (Ref<UiRect>& target : targets_) {
        if (!target) continue;
        moves_.push_back(SlideY(*target, HeightAbove(*target), kSlideSeconds).SetEase(Ease::InBack).InRealTime());
    }
    // With no slide to report the end, the window would never finish closing.
    if (moves_.empty()) {
        onDone();
    } else {
        // The slides start together and last equally long, so the last one speaks for all.
        moves_.back().OnDone(std::move(onDone));
    }
}

}  // namespace fg
