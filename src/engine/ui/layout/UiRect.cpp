/*
 * Turns anchors, sizes and insets as designed into an offset and size for each rectangle, and into
 * the transform that takes its points to the screen. Design changes that need a new layout mark
 * the rectangle and its ancestors stale; readers such as Size first have the canvas lay out. Each
 * axis takes two passes: Measure gathers needs from the children up, Arrange hands out places from
 * the top down. Widths have to be arranged before heights are measured.
 */
#include "engine/ui/layout/UiRect.h"

#include "engine/base/Outline.h"
#include "engine/objects/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace engine {
namespace {

struct NamedAnchor {
    std::string_view name;
    Vec2 min, max;
};

// The pivot of each lies in the middle between its anchors, so that `at` counts from the edge that the name says.
constexpr NamedAnchor kNamedAnchors[] = {
    {"center", {0.5f, 0.5f}, {0.5f, 0.5f}}, {"left", {0, 0.5f}, {0, 0.5f}},
    {"right", {1, 0.5f}, {1, 0.5f}},        {"top", {0.5f, 1}, {0.5f, 1}},
    {"bottom", {0.5f, 0}, {0.5f, 0}},       {"top-left", {0, 1}, {0, 1}},
    {"top-right", {1, 1}, {1, 1}},          {"bottom-left", {0, 0}, {0, 0}},
    {"bottom-right", {1, 0}, {1, 0}},       {"fill", {0, 0}, {1, 1}},
    {"fill-left", {0, 0}, {0, 1}},          {"fill-right", {1, 0}, {1, 1}},
    {"fill-top", {0, 1}, {1, 1}},           {"fill-bottom", {0, 0}, {1, 0}},
    {"fill-middle", {0, 0.5f}, {1, 0.5f}},  {"fill-center", {0.5f, 0}, {0.5f, 1}},
};

// Text that isn't a list stands for both axes: "120" gives (120, 120), "auto" makes both
// automatic. An automatic axis keeps the number it had in size.
bool ReadSize(std::string_view text, Vec2& size, bool (&isAuto)[2]) {
    std::vector<std::string> parts;
    if (!SplitList(text, parts)) parts = {std::string(text), std::string(text)};
    if (parts.size() != 2) return false;
    for (int i = 0; i < 2; ++i) {
        isAuto[i] = parts[i] == "auto";
        if (!isAuto[i] && !ReadValue(parts[i], size[i])) return false;
    }
    return true;
}

// Two values are mirrored to the opposite sides: (8, 4) becomes left 8, bottom 4, right 8, top 4.
bool ReadEdges(std::string_view text, Vec4& edges) {
    Vec2 sides;
    if (!ReadValue(text, sides)) return ReadValue(text, edges);
    edges = {sides.x, sides.y, sides.x, sides.y};
    return true;
}

}  // namespace

/// One of the values that a UiRect is designed with; copying any of them copies the whole design.
class RectField final : public FieldType {
  public:
    using Reader = bool (*)(UiRect& rect, std::string_view text);
    RectField(std::string_view name, Reader reader) : FieldType(name), reader_(reader) {}

    bool Read(Component& component, std::string_view text) const override {
        return reader_(static_cast<UiRect&>(component), text);
    }
    void Copy(const Component& from, Component& to) const override {
        static_cast<UiRect&>(to).design_ = static_cast<const UiRect&>(from).design_;
    }

    static void AddAll(Fields& fields) {
        const auto add = [&](std::string_view name, Reader reader) {
            fields.all.push_back(std::make_unique<RectField>(name, reader));
        };
        add("anchor", [](UiRect& rect, std::string_view text) { return rect.SetAnchor(text); });
        add("pivot", [](UiRect& rect, std::string_view text) { return ReadValue(text, rect.design_.pivot); });
        add("at", [](UiRect& rect, std::string_view text) { return ReadValue(text, rect.design_.position); });
        add("size",
            [](UiRect& rect, std::string_view text) { return ReadSize(text, rect.design_.size, rect.design_.isAuto); });
        add("minSize", [](UiRect& rect, std::string_view text) { return ReadValue(text, rect.design_.minSize); });
        // Size and position are worked out from the anchors and pivot held at this moment, so
        // those have to be read first.
        add("inset", [](UiRect& rect, std::string_view text) {
            Vec4 edges;
            if (!ReadEdges(text, edges)) return false;
            rect.SetInset(edges.x, edges.y, edges.z, edges.w);
            return true;
        });
        add("grow", [](UiRect& rect, std::string_view text) { return ReadValue(text, rect.design_.grow); });
        add("alpha", [](UiRect& rect, std::string_view text) { return ReadValue(text, rect.design_.alpha); });
        add("free", [](UiRect& rect, std::string_view text) { return ReadValue(text, rect.design_.isFree); });
    }

  private:
    Reader reader_;
};

void UiRect::DescribeFields(Fields& fields) {
    RectField::AddAll(fields);
}
REGISTER_COMPONENT(UiRect);
[[maybe_unused]] static const bool isWrittenOnNodes = ComponentType::ShareFields(ComponentType::Of<UiRect>());

// --- As designed

void UiRect::SetAnchors(Vec2 min, Vec2 max) {
    design_.anchorMin = min;
    design_.anchorMax = max;
    MarkLayout();
}

// Numbers leave pivot and size as they are, names don't: "fill-top" has anchors (0, 1) and (1, 1),
// so the pivot becomes (0.5, 1) and the width delta 0, while the height stays.
bool UiRect::SetAnchor(std::string_view text) {
    for (const NamedAnchor& known : kNamedAnchors) {
        if (known.name != text) continue;
        design_.pivot = (known.min + known.max) * 0.5f;
        for (int i = 0; i < 2; ++i) {
            // Between separate anchors the size is added to their distance, so the default of 100
            // would stick out of the parent.
            if (known.min[i] != known.max[i]) design_.size[i] = 0;
        }
        SetAnchors(known.min, known.max);
        return true;
    }
    Vec4 edges;
    if (!ReadEdges(text, edges)) return false;
    SetAnchors({edges.x, edges.y}, {edges.z, edges.w});
    return true;
}

void UiRect::SetPivot(Vec2 pivot) {
    design_.pivot = pivot;
    MarkLayout();
}

void UiRect::SetAnchoredPosition(Vec2 position) {
    if (design_.position == position) return;
    design_.position = position;
    bool isPlacedByGroup = parent_ && parent_->group_ && !design_.isFree;
    // Placing it directly needs a finished layout and a place that depends on the anchors alone.
    // The parent's second flag is enough, since marking a width stale marks the height too.
    if (!parent_ || isStale_[0] || isStale_[1] || parent_->isStale_[1] || isPlacedByGroup) {
        MarkLayout();
        return;
    }
    PlaceByAnchors(0);
    PlaceByAnchors(1);
    MarkDrawing();
}

void UiRect::SetSizeDelta(Vec2 size) {
    if (design_.size == size && !design_.isAuto[0] && !design_.isAuto[1]) return;
    design_.size = size;
    design_.isAuto[0] = design_.isAuto[1] = false;
    MarkLayout();
}

// Works the formula of PlaceByAnchors backwards. With anchors 0 and 1, pivot 0.5, left 10 and
// right 30, the size becomes -40 and the position 5 - 15 = -10; in a parent 200 wide that spans 10
// to 170.
void UiRect::SetInset(float left, float bottom, float right, float top) {
    Vec2 low(left, bottom), high(right, top);
    for (int i = 0; i < 2; ++i) {
        if (design_.anchorMin[i] == design_.anchorMax[i]) continue;
        design_.size[i] = -low[i] - high[i];
        design_.position[i] = low[i] * (1 - design_.pivot[i]) - high[i] * design_.pivot[i];
    }
    MarkLayout();
}

void UiRect::SetAutoSize(bool width, bool height) {
    design_.isAuto[0] = width;
    design_.isAuto[1] = height;
    MarkLayout();
}

void UiRect::SetMinSize(Vec2 size) {
    if (design_.minSize == size) return;
    design_.minSize = size;
    MarkLayout();
}

void UiRect::SetAlpha(float alpha) {
    if (design_.alpha == alpha) return;
    design_.alpha = alpha;
    MarkDrawing();
}

// --- As laid out

Vec2 UiRect::Size() {
    LayOutCanvas();
    return size_;
}

Vec2 UiRect::Corner() {
    LayOutCanvas();
    return offset_;
}

// Takes the distance between the anchors off the wanted size: 160 in a parent of 200 with anchors
// 0 and 1 stores -40. If the parent is resized later, the rectangle stretches with it.
void UiRect::SetSize(Vec2 size) {
    Vec2 between = design_.anchorMax - design_.anchorMin;
    if (between != Vec2(0)) {
        UiRect* parent = parent_ ? parent_ : FindParent();
        between *= parent ? parent->Size() : Vec2(0);
    }
    SetSizeDelta(size - between);
}

// Parents multiply on the left, so a point passes through the innermost rectangle first. The
// topmost rectangle's own LocalAffine is left out; the canvas supplies the last step.
Affine UiRect::ToScreen() {
    LayOutCanvas();
    Affine affine;
    UiRect* top = this;
    for (; !top->canvas_ && top->parent_; top = top->parent_) affine = top->LocalAffine() * affine;
    return top->canvas_ ? top->canvas_->ToScreen() * affine : affine;
}

Rect UiRect::ScreenRect() {
    Affine affine = ToScreen();
    return affine.Around({0, 0, size_.x, size_.y});
}

Canvas* UiRect::GetCanvas() const {
    const UiRect* top = this;
    while (top->parent_ && !top->canvas_) top = top->parent_;
    return top->canvas_ ? top->canvas_ : GetNode().GetAbove<Canvas>();
}

void UiRect::LayOutCanvas() {
    if (Canvas* canvas = GetCanvas()) canvas->LayOut();
}

// --- Staleness

void UiRect::MarkLayout() {
    for (UiRect* rect = this; rect; rect = rect->parent_) {
        if (rect->canvas_) rect->canvas_->MarkDrawing();
        // A stale rectangle has stale ancestors, so the walk can end here. Code that sets the
        // flags must keep to that, or later changes would stop short of the canvas.
        if (rect->isStale_[0] && rect->isStale_[1]) return;
        rect->isStale_[0] = rect->isStale_[1] = true;
    }
}

void UiRect::MarkDrawing() {
    UiRect* top = this;
    while (top->parent_ && !top->canvas_) top = top->parent_;
    if (top->canvas_) top->canvas_->MarkDrawing();
}

void UiRect::MarkStructure() {
    isStructureStale_ = true;
    MarkLayout();
}

UiRect* UiRect::FindParent() const {
    Node* above = GetNode().Parent();
    return above && !canvas_ ? above->GetAbove<UiRect>() : nullptr;
}

void UiRect::OnEnable() {
    parent_ = FindParent();
    if (parent_) parent_->MarkStructure();
}

void UiRect::OnDisable() {
    if (parent_) parent_->MarkStructure();
    parent_ = nullptr;
}

// Leaving comes first, while parent_ still points to the old parent, so that both the old and the
// new one rebuild their lists.
void UiRect::OnParentChanged() {
    OnDisable();
    OnEnable();
}

void UiRect::OnMoved() {
    isMoved_ = true;
    MarkDrawing();
}

// Only running components and active children are listed; with several groups or clips the last
// one counts. A child with a Canvas has no parent rectangle and is skipped.
void UiRect::RefreshStructure() {
    if (!isStructureStale_) return;
    graphics_.clear();
    children_.clear();
    group_ = nullptr;
    clip_ = nullptr;
    for (Component* component : GetNode().Components()) {
        if (!component->IsRunning()) continue;
        if (auto* graphic = dynamic_cast<Graphic*>(component)) {
            graphics_.push_back(graphic);
        } else if (auto* group = dynamic_cast<LayoutGroup*>(component)) {
            group_ = group;
        } else if (auto* clip = dynamic_cast<UiClip*>(component)) {
            clip_ = clip;
        }
    }
    for (Node* child : GetNode().Children()) {
        if (!child->IsActive() || child->Get<Canvas>()) continue;
        UiRect* rect = child->Get<UiRect>();
        if (!rect) {  // a node that only groups others
            rect = &child->Add<UiRect>();
            rect->SetAnchor("fill");
        }
        rect->parent_ = this;
        children_.push_back(rect);
    }
    // Cleared last, so that a mark set on this rectangle while children are being added doesn't
    // outlast the rebuild.
    isStructureStale_ = false;
}

// --- The layout: needs from below, then places from above; widths first, because heights depend on them

void UiRect::Measure(int axis) {
    if (!isStale_[axis]) return;
    RefreshStructure();
    for (UiRect* child : children_) child->Measure(axis);

    SpaceNeed need;
    if (!design_.isAuto[axis]) {
        need.min = need.preferred = std::max(0.0f, design_.size[axis]);
    } else if (group_) {
        need = group_->Measure(*this, axis);
    } else {
        for (Graphic* graphic : graphics_) {
            // The height is asked for at the width just arranged; measuring it before Arrange(0)
            // would use an old one.
            SpaceNeed wanted = graphic->Measure(axis, size_.x);
            need.min = std::max(need.min, wanted.min);
            need.preferred = std::max(need.preferred, wanted.preferred);
        }
    }
    need.min = std::max(need.min, design_.minSize[axis]);
    need.preferred = std::max(need.preferred, need.min);
    need.grow = design_.grow;
    needs_[axis] = need;
}

// Its own size has to be settled before. Free children, and all of them where there is no group,
// hang on their anchors.
void UiRect::Arrange(int axis) {
    if (!isStale_[axis]) return;
    if (group_) group_->Arrange(*this, axis);
    for (UiRect* child : children_) {
        if (!group_ || child->design_.isFree) child->PlaceByAnchors(axis);
        child->Arrange(axis);
    }
    isStale_[axis] = false;
}

// In a parent 1000 wide, with anchors and pivot 0.5, position 0 and size 240, the pivot lies at
// 500 and the left edge at 500 - 120 = 380.
void UiRect::PlaceByAnchors(int axis) {
    float whole = parent_->size_[axis];
    float between = (design_.anchorMax[axis] - design_.anchorMin[axis]) * whole;
    float size =
        design_.isAuto[axis] ? needs_[axis].preferred : std::max(between + design_.size[axis], design_.minSize[axis]);
    float pivot = design_.anchorMin[axis] * whole + between * design_.pivot[axis] + design_.position[axis];
    Place(axis, pivot - size * design_.pivot[axis], size);
}

void UiRect::Place(int axis, float offset, float size) {
    offset_[axis] = offset;
    // A new offset moves the contents along without a new layout. A new size makes them stale, and
    // a new width the height too, since heights are measured against it.
    if (size_[axis] == size) return;
    size_[axis] = size;
    isStale_[axis] = true;
    if (axis == 0) isStale_[1] = true;
}

Affine UiRect::LocalAffine() {
    if (isMoved_) {
        const Node& node = GetNode();
        node.WorldMatrix();  // whoever has read it hears of the next move
        glm::mat3 turn = glm::mat3_cast(node.LocalRotation());
        Vec3 scale = node.LocalScale();
        turn_ = {Vec2(turn[0]) * scale.x, Vec2(turn[1]) * scale.y, Vec2(node.LocalPosition())};
        isMoved_ = false;
    }
    Vec2 pivot = design_.pivot * size_;
    Affine affine = turn_;
    // Keeps the pivot in place under rotation and scale. With offset 10, size 100, pivot 0.5 and
    // scale 2 the origin becomes 10 + 50 - 100 = -40, and the pivot lands on 2 * 50 - 40 = 60, as
    // it would unscaled.
    affine.origin += offset_ + pivot - turn_.x * pivot.x - turn_.y * pivot.y;
    return affine;
}

// --- UiComponent

UiRect& UiComponent::GetRect() const {
    if (!rect_) rect_ = &GetNode().GetOrAdd<UiRect>();
    return *rect_;
}

void UiClip::DescribeFields(Fields& fields) {
    fields.Add("radius", &UiClip::radius);
}
REGISTER_COMPONENT(UiClip);

}  // namespace engine
