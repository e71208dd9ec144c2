#pragma once
#include "engine/ui/layout/Insets.h"
#include "engine/ui/layout/UiRect.h"

namespace engine {

/// Places the children of its rectangle, apart from those that are `free`.
class LayoutGroup : public UiComponent {
  public:
    virtual SpaceNeed Measure(UiRect& rect, int axis) = 0;
    virtual void Arrange(UiRect& rect, int axis) = 0;

    /// Call MarkLayout of the rectangle after changing these while it is shown.
    Insets padding;
    Alignment align{{0, 1}};
};

/// Children one after the other. Those that `grow` share what is left over; when there is too little room, those of
/// automatic size give way. `stretch` gives all of them the whole breadth.
class LineLayout : public LayoutGroup {
  public:
    SpaceNeed Measure(UiRect& rect, int axis) override;
    void Arrange(UiRect& rect, int axis) override;

    float gap = 0;
    bool stretch = false;

  protected:
    explicit LineLayout(int along) : along_(along) {}

  private:
    int along_;  // the axis
};

class RowLayout final : public LineLayout {  ///< from left to right
  public:
    RowLayout() : LineLayout(0) { align.at = {0, 0.5f}; }
    static void DescribeFields(Fields& fields);
};

class ColumnLayout final : public LineLayout {  ///< from top to bottom
  public:
    ColumnLayout() : LineLayout(1) {}
    static void DescribeFields(Fields& fields);
};

/// Cells of one size, row by row from the top left. Without `columns` as many as fit; then cells may be stretched over
/// the whole width.
class GridLayout final : public LayoutGroup {
  public:
    static void DescribeFields(Fields& fields);
    SpaceNeed Measure(UiRect& rect, int axis) override;
    void Arrange(UiRect& rect, int axis) override;

    Vec2 cell{100};
    Vec2 gap{0};
    int columns = 0;
    bool stretch = false;

  private:
    int ColumnCount(const UiRect& rect) const;
};

}  // namespace engine
