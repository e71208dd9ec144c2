#include "engine/ui/layout/LayoutGroup.h"

namespace engine {
namespace {

/// The children that groups place.
template <class Function>
void ForEachCell(const UiRect& rect, Function&& function) {
    for (UiRect* child : rect.LaidOutChildren()) {
        if (!child->IsFree()) function(*child);
    }
}

int CountCells(const UiRect& rect) {
    int count = 0;
    ForEachCell(rect, [&](UiRect&) { ++count; });
    return count;
}

}  // namespace

// --- Rows and columns

SpaceNeed LineLayout::Measure(UiRect& rect, int axis) {
    SpaceNeed sum;
    int count = 0;
    ForEachCell(rect, [&](UiRect& child) {
        const SpaceNeed& need = child.Need(axis);
        ++count;
        if (axis == along_) {
            sum.min += need.min;
            sum.preferred += need.preferred;
        } else {
            sum.min = std::max(sum.min, need.min);
            sum.preferred = std::max(sum.preferred, need.preferred);
        }
    });
    float around = padding.Sum(axis) + (axis == along_ ? gap * static_cast<float>(std::max(0, count - 1)) : 0);
    return {sum.min + around, sum.preferred + around, 0};
}

void LineLayout::Arrange(UiRect& rect, int axis) {
    float room = rect.SizeAlong(axis) - padding.Sum(axis);
    if (axis != along_) {
        ForEachCell(rect, [&](UiRect& child) {
            float size = stretch ? room : std::min(child.Need(axis).preferred, std::max(room, child.Need(axis).min));
            child.Place(axis, padding.low[axis] + (room - size) * align.at[axis], size);
        });
        return;
    }
    float minimum = 0, preferred = 0, grow = 0;
    int count = 0;
    ForEachCell(rect, [&](UiRect& child) {
        minimum += child.Need(axis).min;
        preferred += child.Need(axis).preferred;
        grow += child.Need(axis).grow;
        ++count;
    });
    room -= gap * static_cast<float>(std::max(0, count - 1));
    float spare = room - preferred;
    // The share that each child must give up of what it has beyond its minimum.
    float squeeze = spare < 0 && preferred > minimum ? std::min(1.0f, -spare / (preferred - minimum)) : 0;
    bool isGrowing = spare > 0 && grow > 0;
    float used = isGrowing ? room : preferred - squeeze * (preferred - minimum);
    float lead = (room - used) * (axis == 0 ? align.at.x : 1 - align.at.y);
    ForEachCell(rect, [&](UiRect& child) {
        const SpaceNeed& need = child.Need(axis);
        float size = need.preferred - squeeze * (need.preferred - need.min);
        if (isGrowing) size += spare * need.grow / grow;
        float offset = axis == 0 ? padding.low.x + lead : rect.SizeAlong(1) - padding.high.y - lead - size;
        child.Place(axis, offset, size);
        lead += size + gap;
    });
}

void RowLayout::DescribeFields(Fields& fields) {
    fields.Add("padding", &RowLayout::padding);
    fields.Add("align", &RowLayout::align);
    fields.Add("gap", &RowLayout::gap);
    fields.Add("stretch", &RowLayout::stretch);
}
REGISTER_COMPONENT(RowLayout);

void ColumnLayout::DescribeFields(Fields& fields) {
    fields.Add("padding", &ColumnLayout::padding);
    fields.Add("align", &ColumnLayout::align);
    fields.Add("gap", &ColumnLayout::gap);
    fields.Add("stretch", &ColumnLayout::stretch);
}
REGISTER_COMPONENT(ColumnLayout);

// --- Grids

int GridLayout::ColumnCount(const UiRect& rect) const {
    if (columns > 0) return columns;
    float room = rect.SizeAlong(0) - padding.Sum(0) + gap.x;
    return std::max(1, static_cast<int>((room + 0.01f) / std::max(1.0f, cell.x + gap.x)));
}

SpaceNeed GridLayout::Measure(UiRect& rect, int axis) {
    int count = CountCells(rect);
    if (axis == 0) {
        int across = columns > 0 ? columns : std::max(1, count);
        float width = static_cast<float>(across) * (cell.x + gap.x) - gap.x + padding.Sum(0);
        return {columns > 0 ? width : cell.x + padding.Sum(0), width, 0};
    }
    int across = ColumnCount(rect);
    int rows = (count + across - 1) / across;
    float height = std::max(0.0f, static_cast<float>(rows) * (cell.y + gap.y) - gap.y) + padding.Sum(1);
    return {height, height, 0};
}

void GridLayout::Arrange(UiRect& rect, int axis) {
    int across = ColumnCount(rect);
    int used = std::min(across, std::max(1, CountCells(rect)));
    float room = rect.SizeAlong(0) - padding.Sum(0);
    float width = stretch ? (room + gap.x) / static_cast<float>(across) - gap.x : cell.x;
    float lead = stretch ? 0 : (room - static_cast<float>(used) * (width + gap.x) + gap.x) * align.at.x;
    int index = 0;
    ForEachCell(rect, [&](UiRect& child) {
        auto column = static_cast<float>(index % across), row = static_cast<float>(index / across);
        ++index;
        if (axis == 0) {
            child.Place(0, padding.low.x + lead + column * (width + gap.x), width);
        } else {
            child.Place(1, rect.SizeAlong(1) - padding.high.y - row * (cell.y + gap.y) - cell.y, cell.y);
        }
    });
}

void GridLayout::DescribeFields(Fields& fields) {
    fields.Add("padding", &GridLayout::padding);
    fields.Add("align", &GridLayout::align);
    fields.Add("cell", &GridLayout::cell);
    fields.Add("gap", &GridLayout::gap);
    fields.Add("columns", &GridLayout::columns);
    fields.Add("stretch", &GridLayout::stretch);
}
REGISTER_COMPONENT(GridLayout);

}  // namespace engine
