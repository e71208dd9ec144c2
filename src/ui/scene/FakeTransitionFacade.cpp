/*
 * Darkens the picture, runs one action behind the dark and lets the picture back in. Play creates
 * the cover and hands it the action; after that OnUpdate leads it on, frame by frame.
 */
#include "ui/scene/FakeTransitionFacade.h"

#include "engine/objects/ComponentType.h"
#include "engine/objects/Templates.h"
#include "engine/ui/layout/UiRect.h"
#include "ui/scene/SceneSwitcher.h"

namespace fg {
namespace {

Ref<FakeTransitionFacade> theTransition;

}  // namespace

void FakeTransitionFacade::Play(Callback<> action) {
    if (theTransition) return;
    Node* node = Instantiate("start/Transition");
    // Without the template the action still runs, only with no darkness around it.
    if (!node) return action();
    theTransition = node->Get<FakeTransitionFacade>();
    theTransition->action_ = std::move(action);
}

void FakeTransitionFacade::OnUpdate() {
    ScreenCover::OnUpdate();
    if (!IsClosed()) return;
    // The mark is set before the call, so the action runs only once. If it starts no switch, the
    // opening begins on the next update.
    if (!wasCalled_) {
        wasCalled_ = true;
        Guarded("transition", [this] { action_(); });
    } else if (!SceneSwitcher::Get().IsBusy()) {
        BeginOpening();
    }
}

void FakeTransitionFacade::Place(float shown) {
    GetNode().GetOrAdd<UiRect>().SetAlpha(shown);
}
REGISTER_COMPONENT(FakeTransitionFacade);

}  // namespace fg
