#pragma once

#include "engine/scene/Node.h"

#include <optional>
#include <vector>

namespace engine {

/// How large something wants to be along one axis.
struct LayoutSize
{
    float min = 0;
    float preferred = 0;
    float flexible = 0; ///< Its share of the space that is left over.
};

/// What layout groups ask a component about its node. Labels answer by themselves.
class ILayoutElement
{
public:
    virtual ~ILayoutElement() = default;
    virtual LayoutSize Measure(bool isVertical) const = 0;
    virtual bool IgnoresLayout() const { return false; }
};

/// Sets sizes and places: its own node's, or its children's.
class ILayoutController
{
public:
    virtual ~ILayoutController() = default;
    /// Whether it places the children of its node.
    virtual bool IsGroup() const = 0;
    virtual void Arrange(bool isVertical) = 0;
};

/// Everything about layout happens once a frame, just before it is drawn. Who needs the result earlier asks
/// for it here: lays out a node with all that belongs to it.
void RebuildLayout(Node& node);
/// Lays out whatever still waits for it.
void UpdateLayouts();
/// Something about the node's wanted size, or that of its children, has changed.
void MarkLayout(Node& node);

/// How large a node wants to be, as all its components together say; nothing if none of them has a say.
std::optional<LayoutSize> MeasureNode(const Node& node, bool isVertical);

/// Overrides what a node wants; -1 leaves it as it is.
class LayoutElement : public Component
{
    COMPONENT(LayoutElement, Component, ignoreLayout, minWidth, minHeight, preferredWidth, preferredHeight,
              flexibleWidth, flexibleHeight)

public:
    bool IgnoresLayout() const { return ignoreLayout; }
    void SetIgnoreLayout(bool value);
    void SetMinSize(Vec2 value);
    void SetPreferredSize(Vec2 value);
    void SetFlexibleSize(Vec2 value);
    /// Gives whether it has a say on this axis.
    bool Override(LayoutSize& size, bool isVertical) const;

protected:
    void OnEnable() override { MarkLayout(GetNode()); }
    void OnDisable() override { MarkLayout(GetNode()); }

private:
    bool ignoreLayout = false;
    float minWidth = -1;
    float minHeight = -1;
    float preferredWidth = -1;
    float preferredHeight = -1;
    float flexibleWidth = -1;
    float flexibleHeight = -1;
};

/// The places of a group's children while there is room to spare.
enum class ChildAlignment
{
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};

/// Places the children of its node. Inactive ones, and those that ignore layout, don't count.
class LayoutGroup : public Component, public ILayoutElement, public ILayoutController
{
    COMPONENT_BASE(LayoutGroup, Component, paddingLeft, paddingTop, paddingRight, paddingBottom, alignment)

public:
    void SetPadding(float left, float top, float right, float bottom);
    ChildAlignment Alignment() const { return alignment; }
    void SetAlignment(ChildAlignment value);
    bool IsGroup() const override { return true; }

protected:
    void OnEnable() override { MarkLayout(GetNode()); }
    void OnDisable() override { MarkLayout(GetNode()); }
    void OnRectChanged() override { MarkLayout(GetNode()); }
    void OnChildrenChanged() override { MarkLayout(GetNode()); }
    void OnContentChanged() override { MarkLayout(GetNode()); }

    std::vector<Node*> LaidOutChildren() const;
    float PaddingBefore(bool isVertical) const { return isVertical ? paddingTop : paddingLeft; }
    float Padding(bool isVertical) const;
    /// 0 for the start of an axis, 1 for its end.
    float AlignmentOn(bool isVertical) const;
    /// Where things that take `needed` begin, from the left or upper edge.
    float StartOf(bool isVertical, float needed) const;
    static void Place(Node& child, bool isVertical, float from, const float* size = nullptr);

    template <class T>
    void Set(T& field, const T& value)
    {
        if (field == value)
            return;
        field = value;
        MarkLayout(GetNode());
    }

private:
    float paddingLeft = 0;
    float paddingTop = 0;
    float paddingRight = 0;
    float paddingBottom = 0;
    ChildAlignment alignment = ChildAlignment::UpperLeft;
};

/// Children one after another. `controlWidth` gives them the widths they want, `expandWidth` shares out what
/// is left over.
class LineLayoutGroup : public LayoutGroup
{
    COMPONENT_BASE(LineLayoutGroup, LayoutGroup, spacing, reverse, controlWidth, controlHeight, expandWidth,
                   expandHeight)

public:
    float Spacing() const { return spacing; }
    void SetSpacing(float value) { Set(spacing, value); }
    bool IsReversed() const { return reverse; }
    void SetReverse(bool value) { Set(reverse, value); }
    void SetControl(bool width, bool height);
    void SetExpand(bool width, bool height);

    LayoutSize Measure(bool isVertical) const override;
    void Arrange(bool isVertical) override;

protected:
    explicit LineLayoutGroup(bool isColumn) : isColumn(isColumn) {}

private:
    struct Cell
    {
        LayoutSize size;
        bool isControlled = false; ///< The child gets the cell's size, instead of a place in it.
        float scale = 1;
    };
    Cell MeasureChild(const Node& child, bool isVertical) const;
    void ArrangeAlong(const std::vector<Node*>& children);
    void ArrangeAcross(const std::vector<Node*>& children);

    bool isColumn;
    float spacing = 0;
    bool reverse = false;
    bool controlWidth = false;
    bool controlHeight = false;
    bool expandWidth = false;
    bool expandHeight = false;
};

class HorizontalLayoutGroup : public LineLayoutGroup
{
    COMPONENT(HorizontalLayoutGroup, LineLayoutGroup)

public:
    HorizontalLayoutGroup() : LineLayoutGroup(false) {}
};

class VerticalLayoutGroup : public LineLayoutGroup
{
    COMPONENT(VerticalLayoutGroup, LineLayoutGroup)

public:
    VerticalLayoutGroup() : LineLayoutGroup(true) {}
};

/// Children of one size in rows and columns.
class GridLayoutGroup : public LayoutGroup
{
    COMPONENT(GridLayoutGroup, LayoutGroup, cellSize, spacing, startCorner, startAxis, columns, rows)

public:
    enum class Corner
    {
        UpperLeft,
        UpperRight,
        LowerLeft,
        LowerRight
    };
    enum class Axis
    {
        Horizontal,
        Vertical
    };

    Corner StartCorner() const { return startCorner; }
    void SetStartCorner(Corner value) { Set(startCorner, value); }
    void SetCellSize(Vec2 value) { Set(cellSize, value); }
    void SetSpacing(Vec2 value) { Set(spacing, value); }
    /// 0: as many as there is room for.
    void SetColumns(int count) { Set(columns, count); }

    LayoutSize Measure(bool isVertical) const override;
    void Arrange(bool isVertical) override;

private:
    struct Counts
    {
        int columns;
        int rows;
    };
    Counts Count(int children, Vec2 room) const;

    Vec2 cellSize{100, 100};
    Vec2 spacing;
    Corner startCorner = Corner::UpperLeft;
    Axis startAxis = Axis::Horizontal;
    int columns = 0;
    int rows = 0;
};

/// Makes its node as large as what it holds wants to be.
class ContentSizeFitter : public Component, public ILayoutController
{
    COMPONENT(ContentSizeFitter, Component, horizontalFit, verticalFit)

public:
    enum class FitMode
    {
        Unconstrained,
        MinSize,
        PreferredSize
    };
    void SetFit(FitMode horizontal, FitMode vertical);
    bool IsGroup() const override { return false; }
    void Arrange(bool isVertical) override;

protected:
    void OnEnable() override { MarkLayout(GetNode()); }
    void OnRectChanged() override { MarkLayout(GetNode()); }
    void OnChildrenChanged() override { MarkLayout(GetNode()); }
    void OnContentChanged() override { MarkLayout(GetNode()); }

private:
    FitMode horizontalFit = FitMode::Unconstrained;
    FitMode verticalFit = FitMode::Unconstrained;
};

/// Keeps the proportions of its node.
class AspectRatioFitter : public Component, public ILayoutController
{
    COMPONENT(AspectRatioFitter, Component, mode, ratio)

public:
    enum class Mode
    {
        None,
        WidthControlsHeight,
        HeightControlsWidth,
        FitInParent,
        EnvelopeParent
    };
    void SetRatio(Mode how, float widthByHeight);
    bool IsGroup() const override { return false; }
    void Arrange(bool isVertical) override;

protected:
    void OnEnable() override { MarkLayout(GetNode()); }
    void OnRectChanged() override { MarkLayout(GetNode()); }

private:
    Mode mode = Mode::None;
    float ratio = 1; ///< Width by height.
};

} // namespace engine
