/*
 * Lays out small groups of boxes and compares where the children end up, written as text measured
 * from the group's upper left corner. A change to a group or child takes effect in the next frame,
 * so the helper that reads the places runs one first; a rebuild can also be asked for at once.
 * Rows, columns, grids, size fitters, aspect ratios and labels are covered, with sizes chosen so
 * that the sums can be checked by hand.
 */
#include "engine/ui/Layout.h"

#include "engine/text/Label.h"
#include "tests/ui/UiFixture.h"

using namespace engine;

namespace {

/// A group of 400 x 100 whose children are 50 x 20 and 100 x 40.
struct LayoutTest : UiTest
{
    template <class T>
    T* AddGroup(Rect place = {100, 100, 400, 100})
    {
        Node* node = AddBox(canvas, "Group", place);
        T* group = node->AddComponent<T>();
        // Both children start at 7,7, a place no check expects, so a group that failed to move
        // them would be noticed.
        AddBox(node, "A", {7, 7, 50, 20});
        AddBox(node, "B", {7, 7, 100, 40});
        return group;
    }
    /// "x,y,w,h" from the group's upper left corner.
    static std::string PlaceOf(const Node& group, int child)
    {
        const Node& node = *group.Children()[static_cast<std::size_t>(child)];
        const Rect own = node.LocalRect();
        const Rect all = group.LocalRect();
        const Vec2 at = node.LocalPosition();
        const auto text = [](float value) { return std::to_string(static_cast<int>(std::lround(value))); };
        // Local y grows upward from the parent's pivot, so the distance from the top is the
        // parent's upper edge minus the child's. Rounding keeps small float errors out of the
        // text.
        return text(at.x + own.x - all.x) + "," + text(all.Top() - at.y - own.Top()) + "," + text(own.width) +
               "," + text(own.height);
    }
    std::string Places(const Component* group)
    {
        loop.Frame();
        const Node& node = group->GetNode();
        return PlaceOf(node, 0) + " " + PlaceOf(node, 1);
    }
};

} // namespace

TEST_F(LayoutTest, ARowPlacesItsChildren)
{
    auto* row = AddGroup<HorizontalLayoutGroup>();
    EXPECT_EQ(Places(row), "0,0,50,20 50,0,100,40");
    row->SetSpacing(-10);
    row->SetPadding(5, 6, 7, 8);
    // The second child starts at 5 + 50 - 10 = 45; the negative spacing lets the two overlap.
    EXPECT_EQ(Places(row), "5,6,50,20 45,6,100,40");
    row->SetAlignment(ChildAlignment::MiddleRight);
    // Both take 50 - 10 + 100 = 140, so with 7 kept free on the right they start at 400 - 7 - 140
    // = 253. In height, 100 - 6 - 8 = 86 is left, and the first stands at 6 + (86 - 20) / 2 = 39.
    EXPECT_EQ(Places(row), "253,39,50,20 293,29,100,40");
    row->SetReverse(true);
    EXPECT_EQ(Places(row), "343,39,50,20 253,29,100,40");
    row->SetReverse(false);
    row->SetPadding(0, 0, 0, 0);
    row->SetSpacing(0);
    row->SetExpand(true, false);
    // The 250 left over give each child 125 more room. The cells are 175 and 225 wide, and each
    // child stands at the right of its own: 175 - 50 = 125 and 400 - 100 = 300.
    EXPECT_EQ(Places(row), "125,40,50,20 300,30,100,40") << "the space left over is shared, the sizes stay";
    row->SetControl(true, true);
    // Now the group sets the widths. Neither child wants a width of its own, so the 400 are split
    // evenly; heights stay because they aren't expanded.
    EXPECT_EQ(Places(row), "0,40,200,20 200,30,200,40");
    row->SetExpand(false, false);
    EXPECT_EQ(Places(row), "0,40,200,20 200,30,200,40") << "who wants nothing keeps its size";
}

TEST_F(LayoutTest, WantedSizesAreGivenOrSqueezed)
{
    auto* column = AddGroup<VerticalLayoutGroup>({0, 0, 100, 100});
    column->SetControl(true, true);
    auto* a = column->GetNode().Find("A")->AddComponent<LayoutElement>();
    auto* b = column->GetNode().Find("B")->AddComponent<LayoutElement>();
    a->SetPreferredSize({40, 30});
    b->SetPreferredSize({200, 20});
    // The second wants a width of 200 but gets no more than the column's 100.
    EXPECT_EQ(Places(column), "0,0,40,30 0,30,100,20");
    b->SetFlexibleSize({0, 1});
    // After 30 + 20 the remaining 50 go to the only flexible child.
    EXPECT_EQ(Places(column), "0,0,40,30 0,30,100,70");
    a->SetPreferredSize({40, 100});
    a->SetMinSize({0, 50});
    b->SetPreferredSize({40, 100});
    // The minimums take 50 of the 100, and the wishes beyond them add up to 50 + 100 = 150. Each
    // gets a third of its wish: 50 + 16.7 and 0 + 33.3.
    EXPECT_EQ(Places(column), "0,0,40,67 0,67,40,33") << "all give up the same part of what they don't need";
    a->SetIgnoreLayout(true);
    // The ignored child keeps its last place and size, and the other gets the whole height.
    EXPECT_EQ(Places(column), "0,0,40,67 0,0,40,100");
}

TEST_F(LayoutTest, FittersFollowWhatTheyHold)
{
    auto* row = AddGroup<HorizontalLayoutGroup>();
    auto* fitter = row->GetNode().AddComponent<ContentSizeFitter>();
    using Fit = ContentSizeFitter::FitMode;
    fitter->SetFit(Fit::PreferredSize, Fit::PreferredSize);
    row->SetSpacing(10);
    loop.Frame();
    // The widths and the spacing add up, 50 + 10 + 100, while the height is that of the tallest
    // child.
    EXPECT_EQ(row->GetNode().Size(), (Vec2{160, 40}));
    row->GetNode().Find("A")->SetActive(false);
    RebuildLayout(row->GetNode());
    EXPECT_EQ(row->GetNode().Size(), (Vec2{100, 40})) << "at once, when asked";

    // A row of rows: the inner one's new size moves its neighbour in the same frame.
    Node* outer = AddBox(canvas, "Outer", {0, 0, 900, 100});
    outer->AddComponent<HorizontalLayoutGroup>();
    row->GetNode().SetParent(outer);
    AddBox(outer, "Last", {0, 0, 10, 10});
    loop.Frame();
    row->GetNode().Find("A")->SetActive(true);
    loop.Frame();
    // The inner row has to reach its width of 160 before the outer one places the box behind it,
    // all within one frame.
    EXPECT_EQ(PlaceOf(*outer, 1), "160,0,10,10");
}

TEST_F(LayoutTest, PicturesFollowTheirParentsSize)
{
    struct Case
    {
        AspectRatioFitter::Mode mode;
        Vec2 inWide; ///< In 400 x 100.
        Vec2 inHigh; ///< In 100 x 400.
    };
    using enum AspectRatioFitter::Mode;
    // The ratio is width to height. In 400 x 100, covering the frame needs 400 x 200, while
    // fitting inside it allows 200 x 100.
    const Case cases[] = {{EnvelopeParent, {400, 200}, {800, 400}}, {FitInParent, {200, 100}, {100, 50}}};
    for (const auto& [mode, inWide, inHigh] : cases) {
        SCOPED_TRACE(static_cast<int>(mode));
        Node* frame = AddBox(canvas, "Frame", {0, 0, 400, 100});
        Node* picture = frame->AddChild("Picture");
        picture->SetPivot({0.5F, 1});
        picture->AddComponent<AspectRatioFitter>()->SetRatio(mode, 2);
        // The second round comes back from the other shape, so a size left over from before would
        // show.
        for (const int round : {1, 2}) {
            SCOPED_TRACE(round);
            frame->SetSizeDelta({400, 100});
            loop.Frame();
            EXPECT_EQ(picture->Size(), inWide);
            frame->SetSizeDelta({100, 400});
            loop.Frame();
            EXPECT_EQ(picture->Size(), inHigh);
            EXPECT_EQ(picture->LocalPosition(), (Vec2{50, 400})) << "its upper edge is seen";
        }
    }
}

TEST_F(LayoutTest, AGridBreaksItsLines)
{
    auto* grid = AddGroup<GridLayoutGroup>({0, 0, 100, 300});
    grid->SetCellSize({40, 30});
    grid->SetSpacing({5, 6});
    AddBox(&grid->GetNode(), "C", {});
    // Two cells need 40 + 5 + 40 = 85 of the 100 and a third would need 130, so the third child
    // starts a new line at 30 + 6 = 36.
    EXPECT_EQ(Places(grid) + " " + PlaceOf(grid->GetNode(), 2), "0,0,40,30 45,0,40,30 0,36,40,30");
    grid->SetColumns(1);
    EXPECT_EQ(Places(grid), "0,0,40,30 0,36,40,30");
    // True asks for the height: three lines and two gaps make 3 * 30 + 2 * 6 = 102.
    EXPECT_EQ(MeasureNode(grid->GetNode(), true)->preferred, 102);
    grid->SetAlignment(ChildAlignment::LowerRight);
    // The lines end at the bottom, so the first starts at 300 - 102 = 198.
    EXPECT_EQ(Places(grid), "60,198,40,30 60,234,40,30");
}

TEST_F(LayoutTest, ANewTextWidensItsRow)
{
    auto* row = AddGroup<HorizontalLayoutGroup>();
    row->SetControl(true, false);
    Node* text = row->GetNode().Find("A");
    auto* label = text->AddComponent<Label>();
    label->SetWraps(false);
    label->SetText("12");
    loop.Frame();
    const float before = text->Size().x;
    EXPECT_EQ(before, std::ceil(label->PreferredWidth()));
    // Nothing but the text changes here, so the label itself has to make the row lay out again.
    label->SetText("123456");
    loop.Frame();
    EXPECT_GT(text->Size().x, before * 2);
    EXPECT_EQ(PlaceOf(row->GetNode(), 1), std::to_string(std::lround(text->Size().x)) + ",0,100,40");

    // No frame runs from here on: the node is measured directly at the narrow size, before the row
    // could widen it again.
    text->SetSize({20, 10});
    const float oneLine = MeasureNode(*text, true)->preferred;
    EXPECT_EQ(oneLine, std::ceil(label->PreferredSize().y)) << "it doesn't wrap, however narrow its place";
    label->SetWraps(true);
    EXPECT_GT(MeasureNode(*text, true)->preferred, oneLine * 2);
}
