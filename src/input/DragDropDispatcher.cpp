/*
 * Follows the pan of one finger and passes its start, moves and end to the handler that Begin
 * chose. current_ holds that handler until the drag ends; while it is null, moves and the end go
 * nowhere. FindHandler weighs the handlers on colliders under the starting point against the
 * registered ones.
 */
#include "input/DragDropDispatcher.h"

#include "engine/frame/Clock.h"
#include "engine/objects/Node.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {
namespace {

/// Another finger steers the view: what lies below this one moves on, and isn't meant.
bool IsJoystickRecent() {
    constexpr double kRecent = 0.02;  // seconds before this frame
    const Clock& clock = Clock::Get();
    // Adds the length of the frame, so that input doesn't look old merely because a frame was
    // long: at 0.03 seconds a frame, all younger than 0.05 counts.
    return SceneFlowState::Exists() &&
           clock.Now() - SceneFlowState::Get().notifyFlags.lastJoystickInputTime < clock.Delta() + kRecent;
}

}  // namespace

DragDropDispatcher::DragDropDispatcher() {
    pan_.onUpdated.Add(this, [this](Gesture&) { OnPan(); });
    Gestures::Get().Add(pan_);
}

void DragDropDispatcher::RemoveHandler(IDragDropHandler& handler) {
    // Also sweeps out references whose handlers are gone.
    std::erase_if(handlers_, [&](const auto& one) { return !one || one == &handler; });
    if (current_ == &handler) current_ = nullptr;
}

void DragDropDispatcher::OnPan() {
    switch (pan_.Now()) {
        case Gesture::State::Began:
            Begin();
            Move();
            break;
        case Gesture::State::Executing:
            Move();
            break;
        case Gesture::State::Ended:
            End();
            break;
        case Gesture::State::Possible:
            break;
    }
}

void DragDropDispatcher::Begin() {
    // Only the start is filled in here. Handlers can't rely on the current positions in
    // IsCanResponseDragDrop or OnDragDropStart; the Move that follows at once supplies them.
    drag_ = {.startScreenPos = pan_.Start(), .startGroundPos = PointerRayData::ScreenToGround(pan_.Start())};
    // A handler is chosen only here, so a drag that begins during joystick input stays without one
    // to its end.
    current_ = IsJoystickRecent() ? nullptr : FindHandler();
    if (current_) current_->OnDragDropStart(drag_);
}

void DragDropDispatcher::Move() {
    if (!current_ || IsJoystickRecent()) return;
    drag_.currentScreenPos = pan_.Focus();
    drag_.currentGroundPos = PointerRayData::ScreenToGround(pan_.Focus());
    current_->OnDragDropMove(drag_);
}

void DragDropDispatcher::End() {
    // Clears current_ before the call, so a handler that removes itself in OnDragDropEnd finds the
    // drag already over.
    if (Ref<IDragDropHandler> handler = std::exchange(current_, nullptr)) handler->OnDragDropEnd(drag_);
}

IDragDropHandler* DragDropDispatcher::FindHandler() const {
    // What is left of fingers that zoomed or turned moves the view on, and means nothing else.
    const auto isFor = [this, isLeftOver = Gestures::Get().WereMany()](const IDragDropHandler& handler) {
        return handler.IsCanResponseDragDrop(drag_) && (!isLeftOver || handler.DragDropPRI() < 0);
    };
    IDragDropHandler* best = nullptr;
    HitList hits;
    if (const Camera* camera = Camera::Main()) {
        Ray ray = camera->RayThrough(drag_.startScreenPos);
        Physics::Get().RaycastAll(ray, Physics::kUnlimited, Layers::kAll, hits);
    }
    for (const Hit& hit : hits) {
        auto* handler = hit.collider->GetNode().Get<IDragDropHandler>();
        // An equal priority doesn't replace the best so far, so the earlier hit wins a tie.
        if (!handler || (best && handler->DragDropPRI() <= best->DragDropPRI())) continue;
        if (isFor(*handler)) best = handler;
    }
    for (const Ref<IDragDropHandler>& handler : handlers_) {
        // Here an equal priority does replace it: with a collider and two registered handlers all
        // at 0, the one registered last gets the drag.
        if (!handler || (best && handler->DragDropPRI() < best->DragDropPRI())) continue;
        if (isFor(*handler)) best = handler.Get();
    }
    return best;
}

}  // namespace fg
