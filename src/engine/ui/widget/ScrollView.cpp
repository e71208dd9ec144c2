#include "engine/ui/widget/ScrollView.h"

#include "engine/frame/Clock.h"
#include "engine/objects/Node.h"

namespace engine {
namespace {

constexpr float kGlide = 3.5f;       // how fast gliding slows: the part that is lost in a second, as a logarithm
constexpr float kReturn = 14;        // the same for the way back from beyond an end
constexpr float kResistance = 0.4f;  // how much of a finger's way counts beyond an end
constexpr float kWheelSpeed = 480;
constexpr float kStandstill = 5;
constexpr float kReadable = 400;  // faster contents can't be read, nor hit on purpose

}  // namespace

void ScrollView::DescribeFields(Fields& fields) {
    fields.Add("horizontal", &ScrollView::isHorizontal_);
    fields.Add("vertical", &ScrollView::isVertical_);
    fields.Add("bar", &ScrollView::bar_);
}
REGISTER_COMPONENT(ScrollView);

void ScrollView::OnCreate() {
    TouchTarget::OnCreate();
    Node* content = GetNode().Find("Viewport/Content");
    if (!content) {
        Log::Error("{}: a scroll view needs a child Viewport/Content", GetNode().Path());
        SetEnabled(false);
        return;
    }
    content_ = &content->GetOrAdd<UiRect>();
    viewport_ = &content->Parent()->GetOrAdd<UiRect>();
}

void ScrollView::OnEnable() {
    TouchTarget::OnEnable();
    isHeld_ = false;
    velocity_ = Vec2(0);
}

bool ScrollView::WantsDrag(Vec2 way) const {
    return content_ && (std::abs(way.x) > std::abs(way.y) ? isHorizontal_ : isVertical_);
}

bool ScrollView::Stop() {
    return glm::length(std::exchange(velocity_, Vec2(0))) > kReadable;
}

void ScrollView::OnPress(const Touch&) {
    isHeld_ = true;
    velocity_ = heldMove_ = Vec2(0);
}

void ScrollView::OnDrag(const Touch& touch) {
    Vec2 way = touch.step / glm::length(viewport_->ToScreen().y);
    Vec2 beyond = Beyond();
    for (int axis = 0; axis < 2; ++axis) {
        if (!Moves(axis)) way[axis] = 0;
        if (way[axis] * beyond[axis] > 0) way[axis] *= kResistance;
    }
    heldMove_ += way;
    MoveBy(way);
}

void ScrollView::OnRelease(const Touch&) {
    isHeld_ = false;
}

bool ScrollView::OnWheel(float notches) {
    if (!content_ || (!isVertical_ && !isHorizontal_)) return false;
    const float speed = notches * kWheelSpeed;
    velocity_ += isVertical_ ? Vec2(0, -speed) : Vec2(speed, 0);
    return true;
}

void ScrollView::OnLateUpdate() {
    float seconds = Clock::Get().RealDelta();
    if (seconds <= 0) return;
    if (isHeld_) {
        velocity_ = glm::mix(velocity_, heldMove_ / seconds, std::min(1.0f, seconds * 15));
        heldMove_ = Vec2(0);
        ShowBar();
        return;
    }
    Vec2 beyond = Beyond();
    if (velocity_ == Vec2(0) && beyond == Vec2(0)) {
        ShowBar();
        return;
    }
    Vec2 way(0);
    for (int axis = 0; axis < 2; ++axis) {
        if (beyond[axis] != 0) {
            velocity_[axis] *= std::exp(-kReturn * seconds);
            way[axis] = velocity_[axis] * seconds - beyond[axis] * (1 - std::exp(-kReturn * seconds));
            if (std::abs(beyond[axis]) < 0.5f) way[axis] = -beyond[axis];
        } else {
            way[axis] = velocity_[axis] * seconds;
            velocity_[axis] *= std::exp(-kGlide * seconds);
        }
        if (std::abs(velocity_[axis]) < kStandstill) velocity_[axis] = 0;
    }
    MoveBy(way);
    ShowBar();
}

/// A content that is smaller than the viewport stays at the top left.
Vec2 ScrollView::Beyond() {
    Vec2 corner = content_->Corner(), spare = viewport_->Size() - content_->Size();
    Vec2 low = glm::min(spare, Vec2(0)), high(0);
    if (spare.y > 0) low.y = high.y = spare.y;
    Vec2 beyond = corner - glm::clamp(corner, low, high);
    for (int axis = 0; axis < 2; ++axis) {
        if (!Moves(axis) || std::abs(beyond[axis]) < 0.01f) beyond[axis] = 0;
    }
    return beyond;
}

void ScrollView::MoveBy(Vec2 way) {
    if (way != Vec2(0)) content_->SetAnchoredPosition(content_->AnchoredPosition() + way);
}

Vec2 ScrollView::Position() {
    if (!content_) return {0, 1};
    Vec2 spare = content_->Size() - viewport_->Size(), corner = content_->Corner();
    Vec2 position(0, 1);
    for (int axis = 0; axis < 2; ++axis) {
        if (spare[axis] > 0) position[axis] = std::clamp(-corner[axis] / spare[axis], 0.0f, 1.0f);
    }
    return position;
}

void ScrollView::SetPosition(Vec2 position) {
    if (!content_) return;
    Vec2 spare = content_->Size() - viewport_->Size(), way(0);
    for (int axis = 0; axis < 2; ++axis) {
        if (Moves(axis) && spare[axis] > 0) way[axis] = -position[axis] * spare[axis] - content_->Corner()[axis];
    }
    velocity_ = Vec2(0);
    MoveBy(way);
    MoveBy(-Beyond());
}

void ScrollView::Show(UiRect& rect) {
    if (!content_) return;
    Affine toViewport = viewport_->ToScreen().Inverse() * rect.ToScreen();
    Rect seen = toViewport.Around({0, 0, rect.Size().x, rect.Size().y});
    Vec2 low(seen.x, seen.y), high = low + Vec2(seen.width, seen.height), size = viewport_->Size(), way(0);
    for (int axis = 0; axis < 2; ++axis) {
        if (!Moves(axis)) continue;
        if (high[axis] > size[axis]) way[axis] = size[axis] - high[axis];
        if (low[axis] + way[axis] < 0) way[axis] = -low[axis];
    }
    velocity_ = Vec2(0);
    MoveBy(way);
}

void ScrollView::ShowBar() {
    constexpr float kShortest = 0.06f;  // of what is seen: beside long lists it would be a dot
    if (!bar_) return;
    int axis = isVertical_ ? 1 : 0;
    float whole = content_->Size()[axis], seen = viewport_->Size()[axis];
    bar_->SetAlpha(whole > seen + 1 ? 1 : 0);
    if (whole <= seen) return;
    Vec2 low = bar_->AnchorMin(), high = bar_->AnchorMax();
    const float length = std::max(seen / whole, kShortest);
    low[axis] = std::clamp(-content_->Corner()[axis] / (whole - seen), 0.0f, 1.0f) * (1 - length);
    high[axis] = low[axis] + length;
    if (low != bar_->AnchorMin() || high != bar_->AnchorMax()) bar_->SetAnchors(low, high);
}

}  // namespace engine
