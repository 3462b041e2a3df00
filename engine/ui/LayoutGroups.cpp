/*
 * Measures a node's children and places them in a line or a grid, one axis at a time. Measure
 * tells how much room an axis wants, padding included; Arrange shares out the room the node really
 * has, finds with StartOf where to begin and writes to the children through Place. Both gather the
 * children afresh, so no list is kept between passes. The horizontal pass has to come first,
 * because a grid's rows can depend on the final width.
 */
#include "engine/ui/Layout.h"

#include <algorithm>
#include <cmath>

namespace engine {

REGISTER_COMPONENT(HorizontalLayoutGroup)
REGISTER_COMPONENT(VerticalLayoutGroup)
REGISTER_COMPONENT(GridLayoutGroup)

namespace {

float SizeOn(const Node& node, bool isVertical)
{
    const Vec2 size = node.Size();
    return isVertical ? size.y : size.x;
}

float ScaleOn(const Node& node, bool isVertical)
{
    return std::abs(isVertical ? node.Scale().y : node.Scale().x);
}

} // namespace

// What all groups share

void LayoutGroup::SetPadding(float left, float top, float right, float bottom)
{
    Set(paddingLeft, left);
    Set(paddingTop, top);
    Set(paddingRight, right);
    Set(paddingBottom, bottom);
}

void LayoutGroup::SetAlignment(ChildAlignment value)
{
    Set(alignment, value);
}

std::vector<Node*> LayoutGroup::LaidOutChildren() const
{
    std::vector<Node*> children;
    for (const auto& child : GetNode().Children()) {
        const auto* element = child->Get<LayoutElement>();
        if (child->IsActiveSelf() && !(element && element->IgnoresLayout()))
            children.push_back(child.Get());
    }
    return children;
}

float LayoutGroup::Padding(bool isVertical) const
{
    return isVertical ? paddingTop + paddingBottom : paddingLeft + paddingRight;
}

// Gives 0, 0.5 or 1 for start, middle or end, provided that ChildAlignment counts row by row,
// three to a row: 5 is 5 / 3 = 1 vertically, so 0.5, and 5 % 3 = 2 horizontally, so 1.
float LayoutGroup::AlignmentOn(bool isVertical) const
{
    const int place = static_cast<int>(alignment);
    return static_cast<float>(isVertical ? place / 3 : place % 3) / 2;
}

// `needed` leaves out the padding. A node 100 wide, padded by 10 on either side, has 40 to spare
// around 40; centred, that starts at 10 + 20 = 30. If the spare room is negative, a centred block
// sticks out on both sides.
float LayoutGroup::StartOf(bool isVertical, float needed) const
{
    const float spare = SizeOn(GetNode(), isVertical) - Padding(isVertical) - needed;
    return PaddingBefore(isVertical) + spare * AlignmentOn(isVertical);
}

/// Lays a child so that it begins there, and gives it a size if there is one.
void LayoutGroup::Place(Node& child, bool isVertical, float from, const float* size)
{
    Vec2 min = child.AnchorMin();
    Vec2 max = child.AnchorMax();
    // Read before the anchors close up on one edge and written back after that, or a stretched
    // child would lose its size.
    Vec2 own = child.Size();
    (isVertical ? min.y : min.x) = (isVertical ? max.y : max.x) = isVertical ? 1 : 0;
    if (size)
        (isVertical ? own.y : own.x) = *size;
    child.SetAnchors(min, max);
    if (isVertical)
        child.SetHeight(own.y);
    else
        child.SetWidth(own.x);
    // `from` counts from the left or upper edge, and the position is the pivot's: from 10, height
    // 40, scale 1 and pivot 0.5 give y = -10 - 40 * 0.5 = -30.
    Vec2 position = child.AnchoredPosition();
    if (isVertical)
        position.y = -from - own.y * ScaleOn(child, true) * (1 - child.Pivot().y);
    else
        position.x = from + own.x * ScaleOn(child, false) * child.Pivot().x;
    child.SetAnchoredPosition(position);
}

// Lines

void LineLayoutGroup::SetControl(bool width, bool height)
{
    Set(controlWidth, width);
    Set(controlHeight, height);
}

void LineLayoutGroup::SetExpand(bool width, bool height)
{
    Set(expandWidth, width);
    Set(expandHeight, height);
}

// An uncontrolled child counts with the size it has. If MeasureNode has no answer, only expanding
// takes control. Scale stays apart, since sizes are written unscaled but take up room scaled.
LineLayoutGroup::Cell LineLayoutGroup::MeasureChild(const Node& child, bool isVertical) const
{
    const bool expands = isVertical ? expandHeight : expandWidth;
    const float present = SizeOn(child, isVertical);
    Cell cell{{present, present, 0}, false, ScaleOn(child, isVertical)};
    if (isVertical ? controlHeight : controlWidth) {
        const auto wanted = MeasureNode(child, isVertical);
        cell.isControlled = wanted || expands;
        if (cell.isControlled)
            cell.size = wanted.value_or(LayoutSize());
    }
    if (expands)
        cell.size.flexible = std::max(cell.size.flexible, 1.0F);
    return cell;
}

// Sizes add up along the line, and the largest counts across it: children 30 and 50 wide, spacing
// 10 and padding 5 + 5 need 100 in a row, 60 in a column.
LayoutSize LineLayoutGroup::Measure(bool isVertical) const
{
    const float padding = Padding(isVertical);
    LayoutSize total;
    int count = 0;
    for (const Node* child : LaidOutChildren()) {
        const auto [size, isControlled, scale] = MeasureChild(*child, isVertical);
        if (isVertical == isColumn) {
            const float gap = count++ > 0 ? spacing : 0;
            total.min += size.min * scale + gap;
            total.preferred += size.preferred * scale + gap;
            total.flexible += size.flexible;
        } else {
            total.min = std::max(total.min, size.min * scale);
            total.preferred = std::max(total.preferred, size.preferred * scale);
            total.flexible = std::max(total.flexible, size.flexible);
        }
    }
    total.min += padding;
    total.preferred = std::max(total.preferred + padding, total.min);
    return total;
}

void LineLayoutGroup::Arrange(bool isVertical)
{
    auto children = LaidOutChildren();
    if (reverse)
        std::ranges::reverse(children);
    if (isVertical == isColumn)
        ArrangeAlong(children);
    else
        ArrangeAcross(children);
}

void LineLayoutGroup::ArrangeAlong(const std::vector<Node*>& children)
{
    // Totals contain the padding, so they compare with the whole size. A minimum of 100 and a
    // preferred 200 in a room of 150 give a squeeze of 0.5, and a child between 20 and 60 gets 40.
    // Spare room goes to flexible children by weight: 60 over a total of 3 adds 20 for each 1.
    const LayoutSize total = Measure(isColumn);
    const float room = SizeOn(GetNode(), isColumn);
    const float spare = room - total.preferred;
    // Too little room squeezes all alike, from what they like to what they need.
    const float squeeze = total.preferred > total.min
                              ? std::clamp((room - total.min) / (total.preferred - total.min), 0.0F, 1.0F)
                              : 1;
    const float share = spare > 0 && total.flexible > 0 ? spare / total.flexible : 0;
    // Alignment counts only where room is left that no child takes. StartOf subtracts the padding
    // itself, so the total goes in without it.
    float at = share > 0 || spare <= 0 ? PaddingBefore(isColumn)
                                       : StartOf(isColumn, total.preferred - Padding(isColumn));
    for (Node* child : children) {
        const auto [wanted, isControlled, scale] = MeasureChild(*child, isColumn);
        const float cell = Lerp(wanted.min, wanted.preferred, squeeze) + wanted.flexible * share;
        // A child that keeps its size is aligned inside its cell: 40 in a cell of 100, centred at
        // scale 1, begins 30 after the cell does.
        if (isControlled)
            Place(*child, isColumn, at, &cell);
        else
            Place(*child, isColumn, at + (cell - SizeOn(*child, isColumn)) * scale * AlignmentOn(isColumn));
        at += cell * scale + spacing;
    }
}

void LineLayoutGroup::ArrangeAcross(const std::vector<Node*>& children)
{
    const bool isVertical = !isColumn;
    const float room = SizeOn(GetNode(), isVertical) - Padding(isVertical);
    for (Node* child : children) {
        const auto [wanted, isControlled, scale] = MeasureChild(*child, isVertical);
        const float most = wanted.flexible > 0 ? room : wanted.preferred;
        // The minimum wins over the room: a preferred 60 gives 60 in 100 and 50 in 50, but a
        // minimum of 20 stays 20 in 10.
        const float size = isControlled ? std::max(wanted.min, std::min(room, most)) : wanted.preferred;
        Place(*child, isVertical, StartOf(isVertical, size * scale), isControlled ? &size : nullptr);
    }
}

// Grids

GridLayoutGroup::Counts GridLayoutGroup::Count(int children, Vec2 room) const
{
    // A line has one gap fewer than cells, so the room gets one more: 320 with cells of 100 and
    // gaps of 10 fits 330 / 110 = 3. The 0.001 keeps rounding from losing a cell that just fits.
    const auto fitting = [](float space, float cell, float gap) {
        return std::max(1,
                        static_cast<int>(std::floor((space + gap + 0.001F) / std::max(cell + gap, 0.001F))));
    };
    // Rounds up: 7 children at 3 each make (7 + 2) / 3 = 3 lines, and no children make 0.
    const auto lines = [children](int each) { return (children + each - 1) / std::max(each, 1); };
    if (columns > 0)
        return {columns, lines(columns)};
    if (rows > 0)
        return {lines(rows), rows};
    if (startAxis == Axis::Horizontal) {
        const int fit = fitting(room.x - Padding(false), cellSize.x, spacing.x);
        return {fit, lines(fit)};
    }
    const int fit = fitting(room.y - Padding(true), cellSize.y, spacing.y);
    return {lines(fit), fit};
}

LayoutSize GridLayoutGroup::Measure(bool isVertical) const
{
    const int children = static_cast<int>(LaidOutChildren().size());
    const Counts counts = Count(children, GetNode().Size());
    const auto length = [&](int cells) {
        const float cell = isVertical ? cellSize.y : cellSize.x;
        const float gap = isVertical ? spacing.y : spacing.x;
        return Padding(isVertical) + (cells > 0 ? static_cast<float>(cells) * (cell + gap) - gap : 0);
    };
    if (isVertical)
        return {length(counts.rows), length(counts.rows), 0};
    // Without a fixed number of columns, it can be as narrow as one, and likes to be square.
    if (columns > 0 || rows > 0)
        return {length(counts.columns), length(counts.columns), 0};
    const int square = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(children))));
    return {length(std::min(children, 1)), length(square), 0};
}

void GridLayoutGroup::Arrange(bool isVertical)
{
    // Rows depend on the final width, so everything is placed in the second pass; sizes are known in the
    // first.
    const auto children = LaidOutChildren();
    for (Node* child : children)
        child->SetSize(cellSize);
    if (!isVertical)
        return;
    const int count = static_cast<int>(children.size());
    const Counts counts = Count(count, GetNode().Size());
    const bool isAcross = startAxis == Axis::Horizontal;
    const int perLine = std::max(1, isAcross ? counts.columns : counts.rows);
    // Only used cells count for the alignment: 2 children where 5 would fit are centred as 2. A
    // last line that isn't full begins where the others do.
    const int usedColumns = isAcross ? std::min(perLine, count) : (count + perLine - 1) / perLine;
    const int usedRows = isAcross ? (count + perLine - 1) / perLine : std::min(perLine, count);
    const Vec2 step = cellSize + spacing;
    const Vec2 needed{static_cast<float>(usedColumns) * step.x - spacing.x,
                      static_cast<float>(usedRows) * step.y - spacing.y};
    const Vec2 start{StartOf(false, needed.x), StartOf(true, needed.y)};
    const bool fromRight = startCorner == Corner::UpperRight || startCorner == Corner::LowerRight;
    const bool fromBelow = startCorner == Corner::LowerLeft || startCorner == Corner::LowerRight;
    for (int i = 0; i < count; ++i) {
        int column = isAcross ? i % perLine : i / perLine;
        int row = isAcross ? i / perLine : i % perLine;
        // Mirrors within the used cells: at 3 per line, index 5 is column 2 of row 1, and from the
        // right it is column 3 - 1 - 2 = 0.
        if (fromRight)
            column = usedColumns - 1 - column;
        if (fromBelow)
            row = usedRows - 1 - row;
        Place(*children[static_cast<std::size_t>(i)], false, start.x + static_cast<float>(column) * step.x);
        Place(*children[static_cast<std::size_t>(i)], true, start.y + static_cast<float>(row) * step.y);
    }
}

} // namespace engine
