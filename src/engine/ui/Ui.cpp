/*
 * Keeps the lists of screen and world canvases, passes queued input to touch targets and the
 * edited field, and draws the interface. HandleInput empties the queue, offers each event to the
 * Take for its type and puts back what isn't taken, so that the scene can still read it. A left
 * press becomes a Finger, which Move may turn from a press into a drag and which Lift ends with a
 * release and perhaps a tap. Callbacks may destroy targets or change these lists, so targets are
 * held by Ref and tested again after a call. Update animates first and lays out afterwards; Draw
 * doesn't call LayOut itself.
 */
#include "engine/ui/Ui.h"

#include "engine/frame/Clock.h"
#include "engine/graphics/DrawState.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Window.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/WorldCanvas.h"
#include "engine/ui/text/GlyphAtlas.h"
#include "engine/ui/widget/InputField.h"

namespace engine {
namespace {

/// What a fingertip covers on a phone, in units of a canvas.
constexpr float kFingertip = 122;

// The search begins at the parent, so the result is never the target itself and a loop that climbs
// with it comes to an end at the root.
TouchTarget* Above(const TouchTarget& target) {
    const Node* above = target.GetNode().Parent();
    return above ? above->GetAbove<TouchTarget>() : nullptr;
}

/// Null when the touch isn't meant to stop anything.
TouchTarget* StopBelow(TouchTarget* touched) {
    while (touched && !touched->Stop()) touched = Above(*touched);
    return touched;
}

}  // namespace

// The drawing for world canvases is made once here and refilled at each Draw.
Ui::Ui()
    : atlas_(std::make_unique<GlyphAtlas>()),
      shader_(std::make_unique<Shader>("Ui")),
      inWorld_(std::make_unique<UiDrawing>()) {
    // Without a window the size from the header stays, so that layouts and touches still have a
    // screen to work with.
    if (Window::Exists()) screenSize_ = Window::Get().Size();
}

// Defined here because the header only declares GlyphAtlas, Shader and UiDrawing, and a unique_ptr
// needs the whole type to delete it.
Ui::~Ui() = default;

// --- The screen

Rect Ui::SafeArea() const {
    Vec2 size = Vec2(screenSize_) - margins_.low - margins_.high;
    return {margins_.low.x, margins_.low.y, size.x, size.y};
}

// A size below one pixel is raised to one, so 0x0 becomes 1x1. The new values are stored before
// anybody is told, and the canvases hear of them before the listeners of onScreenChanged do.
void Ui::SetScreen(IVec2 size, Insets margins) {
    size = glm::max(size, IVec2(1));
    if (size == screenSize_ && margins == margins_) return;
    screenSize_ = size;
    margins_ = margins;
    for (Canvas* canvas : canvases_) canvas->OnScreenChanged();
    onScreenChanged();
}

// The list doesn't own the canvas: it must be removed before it dies, or the next loop over the
// list meets a dangling pointer.
void Ui::Add(Canvas& canvas) {
    canvases_.push_back(&canvas);
    SortCanvases();
}

void Ui::Remove(Canvas& canvas) {
    std::erase(canvases_, &canvas);
}

void Ui::Add(WorldCanvas& canvas) {
    worldCanvases_.push_back(&canvas);
}

void Ui::Remove(WorldCanvas& canvas) {
    std::erase(worldCanvases_, &canvas);
}

void Ui::SortCanvases() {
    // Stable, so among canvases of the same order the one added later stays on top.
    std::stable_sort(canvases_.begin(), canvases_.end(),
                     [](const Canvas* a, const Canvas* b) { return a->Order() < b->Order(); });
}

// Looks for the canvas from the other one upwards. If the other isn't in the list, that range is
// empty and the answer is false.
bool Ui::IsAbove(const Canvas* canvas, const Canvas* other) const {
    const auto below = std::ranges::find(canvases_, other);
    return canvas != other && std::find(below, canvases_.end(), canvas) != canvases_.end();
}

void Ui::LayOut() {
    for (Canvas* canvas : canvases_) canvas->LayOut();
}

// The drawings are made before the picture of the atlas is handed to the shader, since making them
// can add glyphs to it.
void Ui::Draw() {
    int generation = atlas_->Generation();
    MakeDrawings();
    if (generation != atlas_->Generation()) {
        // The atlas ran full on the way: what was drawn before refers to glyphs that are gone.
        for (Canvas* canvas : canvases_) canvas->MarkDrawing();
        // Done once more and not in a loop: a second overflow within the same frame isn't caught
        // here.
        MakeDrawings();
    }
    if (!shader_->Use()) return;
    DrawState().Apply();
    shader_->Set("targetSize", Vec2(screenSize_));
    shader_->Set("glyphs", *atlas_->Picture());
    // The world canvases come first, so those of the screen are painted over them.
    inWorld_->Draw(*shader_);
    for (Canvas* canvas : canvases_) canvas->Drawing(*atlas_).Draw(*shader_);
}

void Ui::MakeDrawings() {
    DrawWorldCanvases();
    for (Canvas* canvas : canvases_) canvas->Drawing(*atlas_);
}

/// All in one drawing, made anew each time: they move with the camera.
void Ui::DrawWorldCanvases() {
    inWorld_->Clear();
    seenInWorld_.clear();
    for (WorldCanvas* canvas : worldCanvases_) {
        // A canvas whose Follow says false is left out of this frame.
        if (canvas->Follow()) seenInWorld_.push_back(canvas);
    }
    // The farthest is painted first, so a nearer one covers it.
    std::sort(seenInWorld_.begin(), seenInWorld_.end(),
              [](const WorldCanvas* a, const WorldCanvas* b) { return a->Distance() > b->Distance(); });
    UiPainter painter(*inWorld_, *atlas_, 1);
    for (WorldCanvas* canvas : seenInWorld_) canvas->DrawInto(painter);
}

// --- Touches

Graphic* Ui::FindTopmost(Vec2 pixel, float fingertip) const {
    // From the end, because the list has the lowest canvas first. The test comes before the
    // decrement, so the unsigned index doesn't wrap in the body, even for an empty list.
    for (size_t i = canvases_.size(); i-- > 0;) {
        if (Graphic* found = canvases_[i]->Find(pixel, fingertip)) return found;
    }
    return nullptr;
}

// Searches twice: exactly at the pixel, then with the width of a fingertip. The wider result wins
// if nothing with a target was hit exactly, or if it lies within that target, such as a small
// button on a panel.
Graphic* Ui::Find(Vec2 pixel) const {
    Graphic* exact = FindTopmost(pixel, 0);
    Graphic* near = FindTopmost(pixel, kFingertip);
    const TouchTarget* owner = exact ? TargetOf(*exact) : nullptr;
    if (near == exact || !owner || near->GetNode().IsUnder(owner->GetNode())) return near;
    // What lies behind much of the screen, such as the cover that closes a bar, is no neighbour.
    const Rect place = owner->GetRect().ScreenRect();
    const Vec2 half = Vec2(screenSize_) / 2.0f;
    // On a screen of 1280x720 the halves are 640x360: an owner of 1000x600 gives way to the small
    // thing beside the finger, while one of 200x80 keeps its touch.
    return place.width > half.x && place.height > half.y ? near : exact;
}

TouchTarget* Ui::TargetOf(const Graphic& graphic) {
    return graphic.GetNode().GetAbove<TouchTarget>();
}

void Ui::HandleInput() {
    InputQueue& queue = InputQueue::Get();
    // The queue is empty while this runs. An event that a Take pushes itself, such as the press in
    // TakeAnew, therefore lands ahead of the one being handled, and the scene reads them in the
    // right order.
    for (InputEvent& event : queue.TakeAll()) {
        const bool isTaken = std::visit([this](const auto& one) { return Take(one); }, event);
        // Asked before the event is moved back into the queue. A pointer event of another finger
        // than 0 makes it false.
        if (const auto* pointer = std::get_if<PointerEvent>(&event)) isMouseOnScene_ = !isTaken && pointer->finger == 0;
        if (!isTaken) queue.Push(std::move(event));
    }
}

bool Ui::Take(const PointerEvent& event) {
    if (event.isHover) {
        Graphic* graphic = Find(event.position);
        Hover(graphic ? TargetOf(*graphic) : nullptr);
        return graphic != nullptr;
    }
    if (event.phase == PointerEvent::Phase::Down) return TakeDown(event);

    const auto finger = std::ranges::find(fingers_, event.finger, [](const Finger& one) { return one.touch.finger; });
    if (event.button != PointerEvent::Button::Left) return false;
    // The press of this finger wasn't taken here. Its release over the scene is still remembered,
    // with no target, so that a double tap that began on the scene can be recognised.
    if (finger == fingers_.end()) {
        const bool isOnScene = event.phase == PointerEvent::Phase::Up && !Find(event.position);
        if (isOnScene) lastTap_ = LastTap(nullptr, event.position);
        return false;
    }
    if (event.phase == PointerEvent::Phase::Move) {
        // The second half of a double tap is swallowed until it goes farther than LastTap::Reach;
        // then it counts as a new press from where it began.
        if (finger->isSecondTap && glm::distance(finger->touch.start, event.position) > LastTap::Reach())
            return TakeAnew(event, finger->touch.start);
        Move(*finger, event.position);
    } else {
        // Taken out of the list before Lift runs, because its callbacks may change fingers_ and
        // leave the iterator invalid.
        Finger lifted = std::move(*finger);
        fingers_.erase(finger);
        lifted.touch.position = event.position;
        Lift(std::move(lifted), event.phase == PointerEvent::Phase::Cancelled);
    }
    return true;
}

bool Ui::TakeDown(const PointerEvent& event) {
    if (event.button == PointerEvent::Button::Left) {  // its last touch may have ended where nobody saw it
        // For a finger that isn't known this changes nothing: only an Up renews lastTap_.
        Take(PointerEvent{PointerEvent::Phase::Cancelled, event.finger, event.position});
    }
    Graphic* graphic = Find(event.position);
    TouchTarget* target = graphic ? TargetOf(*graphic) : nullptr;
    const bool isLeft = event.button == PointerEvent::Button::Left;
    // Before anybody hears of the press: a button must see the text as it was left. Who has opened it with a double tap
    // has yet to write.
    if (edited_ && edited_.Get() != target && !(isLeft && lastTap_.Swallows(target, event.position))) {
        Edit(nullptr);
        // The end of the edit may have moved or removed what lies here, so the earlier result
        // can't be used.
        graphic = Find(event.position);
        target = graphic ? TargetOf(*graphic) : nullptr;
    }
    const Touch touch{event.finger, event.position, event.position, {0, 0}};
    if (isLeft && lastTap_.Swallows(target, event.position)) {
        if (lastTap_.HasBroughtUp(target)) lastTap_.GoOn();  // nor is a third one meant for it
        fingers_.push_back({.touch = touch, .isSecondTap = true});
        return true;
    }
    if (!graphic) return false;
    // Other buttons add no Finger and press nothing; they are only kept from the scene, unless the
    // target is clear.
    if (!isLeft) return !target || !target->IsClear();
    const bool isOff = target && !target->IsInteractable();
    if (isOff && target == lastTap_.Target()) lastTap_.GoOn();  // it may be about to leave
    TouchTarget* stopped = StopBelow(target);
    // If no target up the chain stops the touch, an enabled one gets it all the same, and a
    // disabled one leaves nothing pressed. The finger is kept in either case, since Move can still
    // find somebody to drag from what was hit.
    if (stopped || isOff) target = stopped;
    fingers_.push_back({.touch = touch, .pressed = target, .hit = graphic});
    if (target) Guarded("OnPress", [&] { target->OnPress(touch); });
    return true;
}

/// Whoever drags hasn't tapped twice: the finger comes down once more, and now it counts.
bool Ui::TakeAnew(const PointerEvent& event, Vec2 start) {
    // Forgotten first, or TakeDown would swallow the same press again.
    lastTap_ = {};
    const PointerEvent down{PointerEvent::Phase::Down, event.finger, start};
    if (!TakeDown(down)) InputQueue::Get().Push(down);
    return Take(event);
}

float Ui::DragDistance() const {
    constexpr float kPartOfHeight = 0.015f;
    // On a screen 720 pixels high this is 10.8 pixels.
    return kPartOfHeight * static_cast<float>(screenSize_.y);
}

void Ui::Move(Finger& finger, Vec2 position) {
    finger.touch.step = position - finger.touch.position;
    finger.touch.position = position;
    Vec2 way = position - finger.touch.start;
    Touch touch = finger.touch;
    // The one who drags is sought from the graphic that was hit, not from the pressed target. If
    // nobody wants this direction, the press stays and the next move asks again.
    if (!finger.dragged && finger.hit && glm::length(way) >= DragDistance()) {
        TouchTarget* taker = TargetOf(*finger.hit);
        while (taker && !(taker->IsInteractable() && taker->WantsDrag(way))) taker = Above(*taker);
        if (!taker) return;
        Ref<TouchTarget> pressed = finger.pressed;
        finger.dragged = taker;
        finger.pressed = nullptr;
        // The first step is the whole way from the start, so what is dragged catches up with the
        // finger.
        touch.step = way;
        if (pressed.Get() != taker) {
            // The old target is released without a tap, as the drag now belongs to another.
            if (pressed) Guarded("OnRelease", [&] { pressed->OnRelease(touch); });
            Guarded("OnPress", [&] { taker->OnPress(touch); });
        }
    }
    // A callback may have changed the fingers: from here on nothing but `touch` and a local reference.
    Ref<TouchTarget> dragged = finger.dragged;
    if (dragged) Guarded("OnDrag", [&] { dragged->OnDrag(touch); });
}

void Ui::LeaveToScene(const TouchTarget& target) {
    // Fingers that neither press nor drag the target go to the front and stay; the rest leave.
    const auto leaving = std::ranges::partition(
        fingers_, [&](const Finger& one) { return one.pressed.Get() != &target && one.dragged.Get() != &target; });
    // All come down before one moves: two that zoom begin together.
    for (const Finger& one : leaving)
        InputQueue::Get().Push(PointerEvent{PointerEvent::Phase::Down, one.touch.finger, one.touch.start});
    for (const Finger& one : leaving)
        InputQueue::Get().Push(PointerEvent{PointerEvent::Phase::Move, one.touch.finger, one.touch.position});
    // They leave without OnRelease. Their later events find no Finger here and so stay in the
    // queue for the scene.
    fingers_.erase(leaving.begin(), leaving.end());
}

void Ui::Lift(Finger finger, bool isCancelled) {
    // A drag ends here and never becomes a tap.
    if (TouchTarget* dragged = finger.dragged.Get()) {
        Guarded("OnRelease", [&] { dragged->OnRelease(finger.touch); });
        return;
    }
    TouchTarget* pressed = finger.pressed.Get();
    if (!pressed) return;
    Guarded("OnRelease", [&] { pressed->OnRelease(finger.touch); });
    // The Ref is asked again because OnRelease may have destroyed the target, which would leave
    // the plain pointer dangling.
    if (isCancelled || !finger.pressed) return;
    Graphic* graphic = Find(finger.touch.position);
    // It is a tap only if the finger is lifted over the same target; one that slid off has just
    // released it.
    if (graphic && TargetOf(*graphic) == pressed && pressed->IsInteractable()) {
        lastTap_ = LastTap(pressed, finger.touch.position);
        Guarded("OnTap", [&] { pressed->OnTap(finger.touch); });
    }
}

void Ui::Hover(TouchTarget* target) {
    if (hovered_.Get() == target) return;
    Ref<TouchTarget> left = hovered_;
    // Stored before the callbacks, so they see the new state; the second test below is for a
    // target that the first callback destroyed.
    hovered_ = target;
    if (left) Guarded("OnHover", [&] { left->OnHover(false); });
    if (hovered_) Guarded("OnHover", [&] { hovered_->OnHover(true); });
}

// Climbs until a target uses the wheel. If none does, the event is still taken, because a graphic
// covers the scene there; a clear target on the way leaves it to the scene.
bool Ui::Take(const WheelEvent& event) {
    Graphic* graphic = Find(event.position);
    if (!graphic) return false;
    for (TouchTarget* target = TargetOf(*graphic); target;) {
        if (target->IsClear()) return false;
        if (target->OnWheel(event.notches)) break;
        target = Above(*target);
    }
    return true;
}

void Ui::Animate(TouchTarget& target) {
    Ref<TouchTarget> ref(&target);
    // A target that is already in the list isn't added twice, or it would move at double speed.
    if (std::find(animated_.begin(), animated_.end(), ref) == animated_.end()) animated_.push_back(ref);
}

void Ui::Update() {
    float seconds = Clock::Get().RealDelta();
    // By index: callbacks may add others, which begin now.
    for (size_t i = 0; i < animated_.size(); ++i) {
        // A copy, since a callback that adds a target may make the vector move its elements.
        Ref<TouchTarget> target = animated_[i];
        bool goesOn = false;
        if (target) Guarded("Animate", [&] { goesOn = target->Animate(seconds); });
        // Only emptied here and erased after the loop, so that the indices stay valid.
        if (!goesOn) animated_[i] = nullptr;
    }
    std::erase_if(animated_, [](const Ref<TouchTarget>& target) { return !target; });
    LayOut();
}

// --- Keys

void Ui::Edit(InputField* field) {
    if (edited_.Get() == field) return;
    Ref<InputField> left = edited_;
    edited_ = field;
    if (left) Guarded("end of an edit", [&] { left->OnEditEnded(); });
    // OnEditEnded may have begun another edit or destroyed the field; then this one isn't told
    // that it began.
    if (edited_.Get() == field && field) field->OnEditBegan();
}

bool Ui::Take(const KeyEvent& event) {
    // The scene hears of every release, or a key that was held when the edit began would stay down there.
    return edited_ && edited_->OnKey(event) && event.isDown;
}

bool Ui::Take(const TextEvent& event) {
    if (!edited_) return false;
    edited_->OnText(event);
    return true;
}

}  // namespace engine
