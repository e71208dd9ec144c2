/*
 * Scales a tree of rectangles to the screen, lays it out, draws it and finds what lies under a
 * touch. Drawing and search both lay out first, then walk down from the root and hand on a Place
 * that gathers transform, clip and alpha. Drawing takes a rectangle's graphics and then its
 * children; the search goes the other way round, so that its first hit is what was drawn last. The
 * finished drawing is kept until a layout or MarkDrawing makes it stale.
 */
#include "engine/ui/Canvas.h"

#include "engine/base/Words.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Ui.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/text/GlyphAtlas.h"
#include "engine/ui/widget/TouchTarget.h"

namespace engine {

/// What a rectangle hands down to its children.
struct Canvas::Place {
    Affine affine;
    Rect clip;
    float clipRadius = 0;
    float alpha = 1;

    Place Inside(UiRect& rect) const {
        Place inner = *this;
        inner.affine = affine * rect.LocalAffine();
        inner.alpha *= rect.design_.alpha;
        return inner;
    }
    void Clip(const UiRect& rect) {
        if (!rect.clip_) return;
        Rect own = affine.Around({0, 0, rect.size_.x, rect.size_.y});
        Rect both = Intersect(clip, own);
        // The radius is in units, so the length of a transformed unit step turns it into pixels; a
        // corner takes half the shorter side at most.
        float radius = std::min(rect.clip_->radius * glm::length(affine.y), std::min(own.width, own.height) / 2);
        // Rounded corners count only where the rectangle isn't cut by another one.
        clipRadius = both.width == own.width && both.height == own.height ? radius : 0;
        clip = both;
    }
};

bool ReadValue(std::string_view text, Canvas::Match& out) {
    using enum Canvas::Match;
    return ReadWord(text, out, {{"auto", Auto}, {"width", Width}, {"height", Height}});
}

void Canvas::DescribeFields(Fields& fields) {
    fields.Add("order", &Canvas::order_);
    fields.Add("reference", &Canvas::reference_);
    fields.Add("match", &Canvas::match_);
}
REGISTER_COMPONENT(Canvas);

void Canvas::SetOrder(int order) {
    order_ = order;
    if (IsRunning()) Ui::Get().SortCanvases();
}

void Canvas::SetScaling(Vec2 referenceSize, Match match) {
    reference_ = glm::max(referenceSize, Vec2(1));
    match_ = match;
    GetRect().MarkLayout();
}

// On a screen of 2560 x 1080 pixels the default reference gives zooms of 1.33 and 1. Auto takes
// the 1, and RootSize comes to 2560 x 1080 units, so the reference still fits in both directions.
float Canvas::ScaleFactor() const {
    Vec2 zoom = Vec2(Ui::Get().ScreenSize()) / reference_;
    if (match_ == Match::Width) return zoom.x;
    if (match_ == Match::Height) return zoom.y;
    return std::min(zoom.x, zoom.y);
}

Rect Canvas::PixelRect() const {
    Vec2 size(Ui::Get().ScreenSize());
    return {0, 0, size.x, size.y};
}

Affine Canvas::ToScreen() const {
    float scale = ScaleFactor();
    return {{scale, 0}, {0, scale}, {0, 0}};
}

void Canvas::OnCreate() {
    GetRect().canvas_ = this;
}

void Canvas::OnEnable() {
    UiComponent::OnEnable();
    Ui::Get().Add(*this);
}

void Canvas::OnDisable() {
    Ui::Get().Remove(*this);
}

Vec2 Canvas::RootSize() const {
    return Vec2(Ui::Get().ScreenSize()) / ScaleFactor();
}

void Canvas::LayOut() {
    UiRect& rect = GetRect();
    if (!rect.isStale_[0] && !rect.isStale_[1]) return;
    // Width goes first, because what a graphic needs in height may depend on it.
    for (int axis = 0; axis < 2; ++axis) {
        rect.Measure(axis);
        rect.Place(axis, 0, RootSize()[axis]);
        rect.Arrange(axis);
    }
    isDrawingStale_ = true;
}

Graphic* Canvas::Find(Vec2 pixel, float fingertip) {
    LayOut();
    return FindIn(GetRect(), {ToScreen(), PixelRect()}, pixel, fingertip);
}

/// Nothing reaches out of the cells of a group, which makes long lists cheap.
bool Canvas::IsCell(const UiRect& rect) {
    return rect.parent_ && rect.parent_->group_ && !rect.design_.isFree;
}

/// Last drawn, first touched.
Graphic* Canvas::FindIn(UiRect& rect, const Place& outer, Vec2 pixel, float fingertip) {
    // The place given for the root already holds ToScreen, so the root's own local transform isn't
    // applied on top.
    Place place = &rect == &GetRect() ? outer : outer.Inside(rect);
    Vec2 point = place.affine.Inverse() * pixel;
    const auto isWithin = [&](Vec2 margin) {
        const Vec2 size = rect.size_ + 2.0f * margin;
        return Rect{-margin.x, -margin.y, size.x, size.y}.Contains(point);
    };
    // Half a fingertip is as far as even a target without any size reaches, so a cell further away
    // is left out with all below it.
    if (!isWithin(Vec2(fingertip / 2)) && IsCell(rect)) return nullptr;
    Place inner = place;
    inner.Clip(rect);
    if (inner.clip.Contains(pixel)) {
        for (size_t i = rect.children_.size(); i-- > 0;) {
            if (Graphic* found = FindIn(*rect.children_[i], inner, pixel, fingertip)) return found;
        }
    }
    // A target of 40 x 100 units with a fingertip of 60 lacks 20 in width, so it is reached from
    // up to 10 units to its left and right, but not from above or below.
    const Vec2 missing = glm::max(Vec2(0), (Vec2(fingertip) - rect.size_) / 2.0f);
    const bool isInside = isWithin(Vec2(0));
    const bool isBeside = !isInside && isWithin(missing) && rect.GetNode().Get<TouchTarget>();
    if (!place.clip.Contains(pixel) || (!isInside && !isBeside)) return nullptr;
    for (size_t i = rect.graphics_.size(); i-- > 0;) {
        Graphic* graphic = rect.graphics_[i];
        // Beside the rectangle its shape isn't asked, as Contains expects a point inside.
        if (graphic->IsTouchable() && (isBeside || graphic->Contains(point, rect.size_))) return graphic;
    }
    return nullptr;
}

UiDrawing& Canvas::Drawing(GlyphAtlas& atlas) {
    LayOut();
    if (!isDrawingStale_) return drawing_;
    // Cleared before drawing, so that a MarkDrawing that comes meanwhile isn't lost.
    isDrawingStale_ = false;
    drawing_.Clear();
    UiPainter painter(drawing_, atlas, ScaleFactor());
    DrawInto(painter);
    return drawing_;
}

void Canvas::DrawInto(UiPainter& painter) {
    LayOut();
    DrawRect(GetRect(), {.affine = ToScreen(), .clip = PixelRect(), .alpha = GetRect().Alpha()}, painter);
}

void Canvas::DrawRect(UiRect& rect, const Place& outer, UiPainter& painter) {
    Place place = &rect == &GetRect() ? outer : outer.Inside(rect);
    if (place.alpha <= 0) return;
    Rect whole{0, 0, rect.size_.x, rect.size_.y};
    painter.affine = place.affine;
    painter.clip = place.clip;
    painter.clipRadius = place.clipRadius;
    painter.alpha = place.alpha;
    bool isHidden = painter.IsHidden(whole);
    // A hidden rectangle that isn't a cell still goes on to its children, which may stick out of
    // it into view.
    if (isHidden && IsCell(rect)) return;
    for (Graphic* graphic : rect.graphics_) {
        if (!isHidden) Guarded("Draw", [&] { graphic->Draw(painter, rect.size_); });
    }
    place.Clip(rect);
    for (UiRect* child : rect.children_) DrawRect(*child, place, painter);
}

}  // namespace engine
