#pragma once
#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/ui/layout/Affine.h"

namespace engine {

class Canvas;
class Graphic;
class LayoutGroup;
class UiClip;

/// What a rectangle asks of a group that lays it out, along one axis.
struct SpaceNeed {
    float min = 0;
    float preferred = 0;
    float grow = 0;  ///< its share of what is left over
};

/// The place of a node on its canvas: a rectangle that hangs on anchors in its parent's rectangle. Lengths are units of
/// the canvas, y goes up. The node's own position, rotation and scale move what is drawn (and touched) around the pivot
/// without a new layout, which is what animations want.
///
/// In templates its fields stand in the node's own line, and that line makes the component:
///
///     OkBtn use=ui/Button anchor=bottom at=(0, 40) size=(240, 96)
///
/// `anchor` is center, top, bottom-left, ..., fill, fill-top, fill-bottom, fill-left, fill-right (these names set the
/// pivot too), a point (x, y) or (left, bottom, right, top). `inset` is the distance from the anchors, one number or
/// (left, bottom, right, top). A size may be `auto`, that is as its content asks: size=(300, auto).
class UiRect final : public Component {
  public:
    static void DescribeFields(Fields& fields);

    // As designed
    Vec2 AnchorMin() const { return design_.anchorMin; }
    Vec2 AnchorMax() const { return design_.anchorMax; }
    void SetAnchors(Vec2 min, Vec2 max);
    bool SetAnchor(std::string_view text);  ///< as in templates; false for an unknown name
    Vec2 Pivot() const { return design_.pivot; }
    void SetPivot(Vec2 pivot);
    /// Of the pivot, from the same point between the anchors. In a layout group the group decides.
    Vec2 AnchoredPosition() const { return design_.position; }
    void SetAnchoredPosition(Vec2 position);
    void SetAnchoredX(float x) { SetAnchoredPosition({x, design_.position.y}); }
    void SetAnchoredY(float y) { SetAnchoredPosition({design_.position.x, y}); }
    /// What is added to the distance between the anchors; the size itself when they are one point.
    Vec2 SizeDelta() const { return design_.size; }
    void SetSizeDelta(Vec2 size);
    void SetInset(float left, float bottom, float right, float top);
    void SetAutoSize(bool width, bool height);
    Vec2 MinSize() const { return design_.minSize; }
    void SetMinSize(Vec2 size);

    /// 0 to 1, of everything in it.
    float Alpha() const { return design_.alpha; }
    void SetAlpha(float alpha);

    // As laid out; these bring the layout up to date first
    Vec2 Size();
    Vec2 Corner();            ///< its bottom left one, in the parent's rectangle
    void SetSize(Vec2 size);  ///< whatever the anchors are
    void SetWidth(float width) { SetSize({width, Size().y}); }
    void SetHeight(float height) { SetSize({Size().x, height}); }
    /// In pixels of the screen, upright.
    Rect ScreenRect();
    /// From points of this rectangle, counted from its bottom left corner, to pixels of the screen.
    Affine ToScreen();
    Vec2 FromScreen(Vec2 pixel) { return ToScreen().Inverse() * pixel; }

    /// Null outside a canvas.
    Canvas* GetCanvas() const;

    // For what is part of the rectangle: its graphics and its group
    void MarkLayout();     ///< what it asks for may have changed
    void MarkDrawing();    ///< only its looks have
    void MarkStructure();  ///< children or components came or went

    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged() override;
    void OnMoved() override;

    // For layout groups and canvases, during a layout
    const std::vector<UiRect*>& LaidOutChildren() const { return children_; }
    bool IsFree() const { return design_.isFree; }
    const SpaceNeed& Need(int axis) const { return needs_[axis]; }
    float SizeAlong(int axis) const { return size_[axis]; }
    void Place(int axis, float offset, float size);

  private:
    friend class Canvas;
    friend class RectField;

    struct Design {
        bool isFree = false;  ///< groups leave it alone
        bool isAuto[2] = {false, false};
        Vec2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f};
        Vec2 position{0}, size{100};
        Vec2 minSize{0};
        float grow = 0;
        float alpha = 1;
    };

    UiRect* FindParent() const;
    void RefreshStructure();
    void Measure(int axis);
    void Arrange(int axis);
    void PlaceByAnchors(int axis);
    Affine LocalAffine();
    void LayOutCanvas();

    // First what groups read of hundreds of rectangles in a row
    SpaceNeed needs_[2];
    Vec2 offset_{0};  ///< of its bottom left corner from its parent's
    Vec2 size_{0};
    bool isStale_[2] = {true, true};  ///< then its ancestors are stale too
    bool isStructureStale_ = true;
    bool isMoved_ = true;
    Design design_;

    // The tree as of the last layout
    UiRect* parent_ = nullptr;
    Canvas* canvas_ = nullptr;  ///< when it is the canvas's own rectangle
    std::vector<UiRect*> children_;
    std::vector<Graphic*> graphics_;
    LayoutGroup* group_ = nullptr;
    UiClip* clip_ = nullptr;
    Affine turn_;  ///< what the node's own rotation and scale do; the origin is its position
};

/// Base of everything that belongs to a rectangle. Makes the rectangle when the node has none.
class UiComponent : public Component {
  public:
    void OnCreate() override { GetRect(); }
    void OnEnable() override { GetRect().MarkStructure(); }
    void OnDisable() override { GetRect().MarkStructure(); }

    UiRect& GetRect() const;

  private:
    mutable UiRect* rect_ = nullptr;
};

/// Cuts off what its children draw, and takes their touches, outside its rectangle.
class UiClip : public UiComponent {
  public:
    static void DescribeFields(Fields& fields);
    float radius = 0;  ///< of the corners
};

}  // namespace engine
