/*
 * Puts lists of numbers into a view, moves them by code, finger or wheel, and checks which number
 * stands at which place. The lists made here wrap the templates from client/ui/lists in Numbers,
 * which counts fills and can give each number a height of its own. A test makes a list with Make,
 * hands it entries through Init, scrolls it and reads the outcome with Seen; after SetOffset, a
 * call to AdjustContent or a Wait lets the objects catch up. Entries mostly equal their indices,
 * so the number seen tells the place in the list. The last two tests play random moves from a
 * fixed seed and check where the list comes to rest.
 */
#include "client/ui/lists/AutoSwipeList.h"
#include "client/ui/lists/FadeInList.h"
#include "client/ui/lists/MultiSizeList.h"
#include "client/ui/lists/PageList.h"
#include "engine/text/Label.h"
#include "tests/harness/OwnContent.h"
#include "tests/ui/UiFixture.h"

#include <map>
#include <numeric>
#include <random>

using namespace k7n;
using engine::Node;

namespace k7n {

/// Shows a number; taller ones have heights of their own.
class NumberContent : public LoopContentBase<int>
{
    COMPONENT(NumberContent)
};
REGISTER_COMPONENT(NumberContent, LoopContentBase<int>)

template <class TList>
class Numbers : public TList
{
public:
    using TList::Along;
    using TList::currentLine;
    using TList::Offset;
    using TList::SetOffset;
    using TList::unit;
    // Goes up with each call of ContentSetInfo; a test sets it to 0 and then sees how many objects
    // a move has filled anew.
    int fills = 0;

protected:
    void ContentSetInfo(LoopContentBase<int>& item, const int& number) override
    {
        // Counted before heightOf runs, so a fill that throws is counted too.
        ++fills;
        if (heightOf)
            item.GetNode().SetHeight(heightOf(number));
    }

public:
    // Static, so a test can set it without having a list yet. There is one for each TList, shared
    // by all lists of that type, and it outlives them: a test that sets it puts it back to null,
    // or later lists of the type would take its heights. Null leaves an object's height as it is.
    static inline float (*heightOf)(int) = nullptr;
};

// clang-format off
class PlainList : public Numbers<ContentLoopVertical<int>> { COMPONENT(PlainList) };
class WideList : public Numbers<ContentLoopHorizontal<int>> { COMPONENT(WideList) };
// loopType is made public for EndlessPagesGoRound, which reads what autoSetLoopType has chosen.
class PagesList : public Numbers<PageContentLoopHorizontal<int>> { COMPONENT(PagesList) public: using PageList::loopType; };
class RowsList : public Numbers<PageContentLoopVertical<int>> { COMPONENT(RowsList) };
class StaggeredList : public Numbers<StaggeredPageContentLoopVertical<int>> { COMPONENT(StaggeredList) };
class BannerList : public Numbers<AutoSwipePageContentLoopHorizontal<int>> { COMPONENT(BannerList) };
class FadingList : public Numbers<FadeInContentLoopVertical<int>> { COMPONENT(FadingList) };
class TallList : public Numbers<MultiSizeContentLoopVertical<int>> { COMPONENT(TallList) };
// Init of this list and of LiveList is given an ObservableList, whose changes they then follow;
// the other lists are given a vector.
class LogList : public Numbers<MultiSizeDynamicContentLoopVertical<int>> { COMPONENT(LogList) };
class LiveList : public Numbers<DynamicContentLoopVertical<int>> { COMPONENT(LiveList) };
// Make writes a list's type name as an element into its template, so each list is registered as a
// named class of its own.
REGISTER_COMPONENT(PlainList, Numbers<ContentLoopVertical<int>>)
REGISTER_COMPONENT(WideList, Numbers<ContentLoopHorizontal<int>>)
REGISTER_COMPONENT(PagesList, Numbers<PageContentLoopHorizontal<int>>)
REGISTER_COMPONENT(RowsList, Numbers<PageContentLoopVertical<int>>)
REGISTER_COMPONENT(StaggeredList, Numbers<StaggeredPageContentLoopVertical<int>>)
REGISTER_COMPONENT(BannerList, Numbers<AutoSwipePageContentLoopHorizontal<int>>)
REGISTER_COMPONENT(FadingList, Numbers<FadeInContentLoopVertical<int>>)
REGISTER_COMPONENT(TallList, Numbers<MultiSizeContentLoopVertical<int>>)
REGISTER_COMPONENT(LogList, Numbers<MultiSizeDynamicContentLoopVertical<int>>)
REGISTER_COMPONENT(LiveList, Numbers<DynamicContentLoopVertical<int>>)
// clang-format on

struct Nameless
{
    int number = 0;
};
class NamelessList : public FadeInContentLoopVertical<Nameless>
{
    COMPONENT(NamelessList)
};
// Holds at compile time, with no list made: NamelessList overrides nothing and its entries have no
// operator==, while FadingList, whose entries are ints, is instantiated below.
static_assert(std::is_abstract_v<NamelessList>, "it must say how it knows its entries, or none fades out");

} // namespace k7n

namespace {

// Gives the numbers from 0 to count - 1, so each entry is also its own index: Count(3) is 0, 1, 2
// and Count(0) is empty.
std::vector<int> Count(int count)
{
    // count must not be negative, for the cast would turn -1 into the largest size_t.
    std::vector<int> numbers(static_cast<std::size_t>(count));
    std::iota(numbers.begin(), numbers.end(), 0);
    return numbers;
}

/// Lists in a view of 1000 x 1000, with objects of 180 x 180 and gaps of 20.
class Lists : public engine::UiTest
{
protected:
    // Writes a template named after the type and instantiates it on the canvas. The attributes go
    // into the list's element as they are, so they must be valid XML, quotes included. A second
    // call for the same type writes the same file again, with its own attributes. Dots and Dot
    // stand in every template, but only the banner tests name them in their attributes.
    template <class T>
    T& Make(const std::string& attributes)
    {
        const std::string type(T::StaticTypeName);
        content.Write("templates/" + type + ".xml",
                      "<template><node name=\"List\" size=\"1000 1000\"><TouchArea/><ExtendedScrollRect "
                      "content=\"Content\"/><" +
                          type +
                          " scroll=\"List\" contentsParent=\"Content\" contentBasePrefab=\"Item\" "
                          "horizontalSpace=\"20\" verticalSpace=\"20\" " +
                          attributes +
                          "/><node name=\"Content\"/><node name=\"Dots\"><node name=\"First\"/></node>"
                          "<node name=\"Dot\" active=\"false\"><Image/></node>"
                          "<node name=\"Item\" size=\"180 180\" active=\"false\"><NumberContent/></node>"
                          "</node></template>");
        Node* node = engine::Instantiate(type, canvas);
        return *node->Get<T>();
    }

    /// Fingers, code and new entries in any order.
    template <class TList>
    void DoAnything(TList& list, std::mt19937& random)
    {
        // Gives 0 to limit - 1; a limit of 0 would divide by zero. The standard fixes the numbers
        // mt19937 yields for a seed, and a plain remainder keeps them the same with every library,
        // which the standard distributions don't promise.
        const auto upTo = [&random](int limit) {
            return static_cast<int>(random() % static_cast<unsigned>(limit));
        };
        const Vec2 from{800, 450};
        // From -350 to 349 each way, so a drag may go along the list, across it or nearly nowhere.
        // It is drawn even when the case below doesn't use it.
        const Vec2 way{static_cast<float>(upTo(700) - 350), static_cast<float>(upTo(700) - 350)};
        // Cases 3, 4 and 5 all fall to the default, so half of the moves are drags. Pages run from
        // -2 to 9 and the new entries from none to 13, so a page asked for may well not exist.
        switch (upTo(6)) {
        case 0:
            list.ChangePage(upTo(12) - 2, upTo(2) == 0).Forget();
            break;
        case 1:
            list.RefreshInfoList(Count(upTo(14)));
            break;
        case 2:
            list.GetNode().SetActive(false);
            Wait(0.1);
            list.GetNode().SetActive(true);
            break;
        default:
            Drag(from, from + way, 1 + upTo(20));
        }
        // At most 0.55 seconds, and sometimes none, so the next move can come while the last one
        // still runs.
        Wait(0.05 * upTo(12));
    }

    /// What the player sees, from the list's start on: each number with its place in the view.
    template <class TList>
    static std::map<float, int> Seen(const TList& list)
    {
        // Sorted by place, so begin() is the first in view and rbegin() the last. Objects side by
        // side in one line share a key, and the one that comes last in Contents() stays.
        std::map<float, int> seen;
        for (const Ref<LoopContent>& item : list.Contents()) {
            // The distance from the view's start to the object's middle. An object reaches 90 to
            // each side, so it is in view between -90 and 1090, and one that just touches the edge
            // doesn't count. At offset 0 with units of 200 the middles are 90, 290, 490, 690 and
            // 890; the sixth, at 1090, is left out.
            const float at = list.Along(*item) - list.Offset();
            if (item->GetNode().IsActiveSelf() && at > -90 && at < 1090)
                seen[at] = static_cast<const NumberContent&>(*item).info;
        }
        return seen;
    }

    OwnContent content;
};

} // namespace

TEST_F(Lists, ShowWhatIsInViewWhereverTheyAre)
{
    auto& list = Make<PlainList>("horizontalContentCount=\"2\" topSpace=\"30\"");
    list.Init(Count(101));
    // Six lines of two: the open span from -90 to 1090 is 1180 long and never holds more than six
    // middles that are 200 apart.
    EXPECT_EQ(list.Contents().size(), 12U);
    // Small steps, long jumps, a way back and a place before the start, each reached from the one
    // before, so objects are reused in both directions.
    for (const float offset : {0.0F, 450.0F, 3000.0F, 2990.0F, 9300.0F, 100.0F, -50.0F}) {
        list.SetOffset(offset);
        list.AdjustContent();
        for (int number = 0; number < 101; ++number) {
            const float at = 30 + 90 + 200 * static_cast<float>(number / 2) - offset;
            const bool isInView = at > -90 && at < 1090;
            const auto shown = std::ranges::count_if(list.Contents(), [&](const Ref<LoopContent>& item) {
                return item->GetNode().IsActiveSelf() && item->Entry() == number &&
                       std::abs(list.Along(*item) - offset - at) < 0.01F;
            });
            // Exactly one: an entry shown by two objects is as wrong as one that is not shown.
            if (isInView)
                ASSERT_EQ(shown, 1) << number << " at " << offset;
        }
    }
}

TEST_F(Lists, FillOnlyTheLinesThatComeIn)
{
    auto& list = Make<PlainList>("");
    list.Init(Count(50));
    list.fills = 0;
    list.SetOffset(450);
    list.AdjustContent();
    EXPECT_EQ(list.fills, 2);
    list.SetOffset(3000);
    list.AdjustContent();
    // At 3000 none of the old lines is left in view, so all six objects are filled again. The
    // second AdjustContent at the same offset must fill nothing.
    EXPECT_EQ(list.fills, 2 + 6);
    list.AdjustContent();
    EXPECT_EQ(list.fills, 2 + 6);
}

TEST_F(Lists, AnEntryThatCantBeShownHidesNoOther)
{
    const auto check = [this](auto& list) {
        // The throw comes out of ContentSetInfo, in the middle of a fill. Entry 3 would stand at
        // 690, so that place stays empty while 4 keeps its own at 890.
        list.heightOf = [](int number) {
            return number == 3 ? throw std::runtime_error("expected in this test") : 180.0F;
        };
        list.Init({});
        list.RefreshInfoList(Count(10));
        Wait(1);
        list.heightOf = nullptr;
        const std::map<float, int> seen{{90, 0}, {290, 1}, {490, 2}, {890, 4}};
        EXPECT_EQ(Seen(list), seen);
        for (const Ref<LoopContent>& item : list.Contents()) {
            const auto* group = item->GetNode().template Get<engine::CanvasGroup>();
            // No object in use may be left half faded because the fill of another one failed.
            EXPECT_TRUE(!group || group->Alpha() == 1 || !item->GetNode().IsActiveSelf());
        }
        // With heightOf back at null entry 3 can be shown again, and all five places are taken.
        list.RefreshInfoList(Count(10));
        EXPECT_EQ(Seen(list).size(), 5U);
    };
    check(Make<FadingList>(""));
    check(Make<TallList>(""));
}

TEST_F(Lists, FollowAWindowThatGrows)
{
    const auto grow = [this](auto& list) {
        list.Init(Count(40));
        list.SetOffset(1000);
        Wait(0.1);
        list.GetNode().SetSize({1600, 1600});
        Wait(0.1);
        float sum = 0;
        int shown = 0;
        for (const Ref<LoopContent>& item : list.Contents()) {
            const float at = list.Along(*item) - list.Offset();
            if (!item->GetNode().IsActiveSelf() || at <= -90 || at >= 1690)
                continue;
            sum += item->GetPos().x;
            ++shown;
        }
        EXPECT_EQ(shown, 2 * 8);
        EXPECT_FLOAT_EQ(sum / static_cast<float>(shown), 800) << "its columns stand in the middle";
    };
    grow(Make<PlainList>("horizontalContentCount=\"2\""));
    grow(Make<TallList>("horizontalContentCount=\"2\""));
    grow(Make<FadingList>("horizontalContentCount=\"2\""));
}

TEST_F(Lists, TakeAsManyColumnsAsThereIsRoomFor)
{
    auto& list = Make<PlainList>("horizontalContentCount=\"0\"");
    list.Init(Count(40));
    // n columns need 180 * n + 20 * (n - 1), with no gap after the last: five fit into 980 but not
    // into 979, and eight need 1580. At 100 not even one fits, yet there is still one column.
    for (const auto& [width, columns] :
         {std::pair{1000, 5}, {979, 4}, {1600, 8}, {500, 2}, {100, 1}, {980, 5}}) {
        list.GetNode().SetSize({static_cast<float>(width), 1000});
        Wait(0.1);
        const std::map<float, int> seen = Seen(list); // The last one of each line.
        ASSERT_EQ(seen.size(), 5U) << width;
        EXPECT_EQ(seen.begin()->second, columns - 1) << width;
        // Five lines are in view. With 5 columns the last number is 24; with 8 columns the five
        // lines hold all 40 entries and end with 39.
        EXPECT_EQ(seen.rbegin()->second, std::min(5 * columns, 40) - 1) << width;
    }
}

TEST_F(Lists, FewEntriesStandStill)
{
    auto& list = Make<WideList>("shouldCenteringOnLessContent=\"true\"");
    list.Init({});
    EXPECT_TRUE(Seen(list).empty());
    list.RefreshInfoList(Count(2));
    EXPECT_FALSE(list.Scroll().horizontal);
    // Two entries take 2 * 200 = 400, the gap after the last one included. That leaves 300 on each
    // side, so the middles are 300 + 90 = 390 and 590.
    EXPECT_EQ(Seen(list), (std::map<float, int>{{390, 0}, {590, 1}}));
    list.RefreshInfoList(Count(9));
    EXPECT_TRUE(list.Scroll().horizontal);
    list.SetSpecifiedInfo(8);
    EXPECT_EQ(Seen(list).rbegin()->second, 8);
    // There is no entry 77, and the list stays where it was.
    list.SetSpecifiedInfo(77);
    EXPECT_EQ(Seen(list).rbegin()->second, 8);
}

TEST_F(Lists, APanelEndsWithItsListAndGrowsAgain)
{
    content.Write("templates/fittingPanel.xml",
                  R"(<template><node size="1000 1000"><FittingPanel lists="List"/>
                     <node name="List" top="100" bottom="50"><TouchArea/><ExtendedScrollRect content="Content"/>
                     <PlainList scroll="List" contentsParent="Content" contentBasePrefab="Item" verticalSpace="20"/>
                     <node name="Content"/><node name="Item" size="180 180" active="false"><NumberContent/></node>
                     </node></node></template>)");
    Node* panel = engine::Instantiate("fittingPanel", canvas);
    auto& list = *panel->GetInChildren<PlainList>();
    list.Init({});
    const auto heightWith = [&](int entries) {
        list.RefreshInfoList(Count(entries));
        Wait(0.1);
        return panel->Size().y;
    };
    EXPECT_FLOAT_EQ(heightWith(0), 1000) << "words stand there instead";
    // The list is inset by 100 + 50, and each entry adds 180 + 20. Two entries make 550, while
    // thirty would make 6150 and stop at the panel's own 1000. The calls build on each other: the
    // panel shrinks, grows and shrinks again.
    EXPECT_FLOAT_EQ(heightWith(2), 150 + 2 * 200);
    EXPECT_FLOAT_EQ(heightWith(30), 1000);
    EXPECT_GE(list.Shown<NumberContent>().size(), 5U) << "of which the larger view has room for more";
    EXPECT_FLOAT_EQ(heightWith(1), 150 + 200);
}

TEST_F(Lists, PagesSettleUnderAFinger)
{
    auto& list = Make<PagesList>("toCenter=\"true\"");
    list.Init(Count(10));
    Wait(0.1);
    EXPECT_FLOAT_EQ(Seen(list).begin()->first, 500) << "the first page stands in the middle";
    Drag({900, 450}, {600, 450}, 20);
    Wait(2);
    EXPECT_GE(list.ShownPage(), 1);
    EXPECT_FLOAT_EQ(list.Offset(), 200 * static_cast<float>(list.ShownPage()));
    EXPECT_FALSE(list.IsMoving());

    list.ChangePage(7).Forget();
    // Comes while the move to page 7 is under way and is dropped, not queued.
    list.ChangePage(2).Forget();
    Wait(0.5);
    EXPECT_EQ(list.ShownPage(), 7) << "one move at a time";
}

TEST_F(Lists, AFlickCoastsAndSettles)
{
    auto& list = Make<PagesList>("toCenter=\"true\" toCenterThresholdSpeed=\"5\"");
    list.Init(Count(24));
    Wait(0.1);
    Drag({900, 450}, {720, 450}, 6);
    Wait(3);
    // The finger goes only 180, less than one unit of 200, so page 3 or beyond is reached by
    // coasting alone.
    EXPECT_GE(list.ShownPage(), 3);
    EXPECT_FLOAT_EQ(list.Offset(), 200 * static_cast<float>(list.ShownPage()));
}

TEST_F(Lists, StepsTurnOnePage)
{
    auto& list = Make<RowsList>("stepMove=\"true\"");
    list.Init(Count(10));
    // Both ways are shorter than a unit of 200, and yet each turns exactly one page. The drag back
    // by 60 below then goes from page 2 to page 1.
    for (const float way : {30.0F, 150.0F}) {
        const int before = list.ShownPage();
        Drag({800, 400}, {800, 400 + way}, 10);
        Wait(1);
        EXPECT_EQ(list.ShownPage(), before + 1) << way;
    }
    Drag({800, 400}, {800, 340}, 10);
    Wait(1);
    EXPECT_EQ(list.ShownPage(), 1);

    // Page 9 is the last of ten, at offset 9 * 200 = 1800. The finger pulls 30 beyond it, and the
    // list may not run further than that at any moment on its way back.
    list.ChangePage(9).Forget();
    Wait(0.5);
    Drag({800, 400}, {800, 430}, 10);
    for (int i = 0; i < 30; ++i) {
        Wait(0.02);
        ASSERT_LE(list.Offset(), 1800 + 30) << "there is nothing to turn to";
    }
}

TEST_F(Lists, TheWheelTurnsPages)
{
    auto& list = Make<RowsList>("toCenter=\"true\"");
    list.Init(Count(3));
    Wait(0.1);
    // Only the direction of the turn counts, not its size: -0.2 goes on by a page like -1, and 3
    // goes back by just one. The second -1 finds the list on its last page and leaves it there.
    for (const auto& [turn, page] : {std::pair(-1.0F, 1), {-0.2F, 2}, {-1.0F, 2}, {3.0F, 1}}) {
        input->PointerScroll({800, 450}, {0, turn});
        Wait(0.5);
        EXPECT_EQ(list.ShownPage(), page);
        EXPECT_FLOAT_EQ(list.Offset(), 200 * static_cast<float>(page));
    }
}

TEST_F(Lists, ATouchStopsAListThatCoasts)
{
    content.Write("templates/flicked.xml",
                  "<template><loopList size=\"1000 1000\"><PlainList/><node name=\"ContentBasePrefab\" "
                  "size=\"180 180\" active=\"false\"><NumberContent/></node></loopList></template>");
    auto& list = *engine::Instantiate("flicked", canvas)->Get<PlainList>();
    list.Init(Count(100));
    Drag({800, 300}, {800, 700}, 4);
    const float start = list.Offset();
    Wait(0.1);
    // The list must really be coasting here, or standing still after the touch would prove
    // nothing.
    ASSERT_GT(list.Offset(), start + 50);
    Press({800, 450});
    const float touched = list.Offset();
    Wait(0.2);
    EXPECT_FLOAT_EQ(list.Offset(), touched);
    Release({800, 450});
}

TEST_F(Lists, EndlessPagesGoRound)
{
    auto& list = Make<PagesList>("autoSetLoopType=\"true\"");
    list.Init(Count(6));
    EXPECT_EQ(list.loopType, LoopType::None);
    list.RefreshInfoList(Count(7));
    EXPECT_EQ(list.loopType, LoopType::Infinite);
    // Page 0 stands in the middle, and the pages before it wrap round: -1 is entry 6 and -2 is
    // entry 5.
    EXPECT_EQ(Seen(list), (std::map<float, int>{{100, 5}, {300, 6}, {500, 0}, {700, 1}, {900, 2}}));
    list.ChangePage(-3).Forget();
    Wait(0.5);
    // Pages may be negative and are not brought back into range; PageToIndex does that, here -3 +
    // 7 = 4. From page -3 the nearest one that shows entry 5 is -2, not 5.
    EXPECT_EQ(list.PageToIndex(list.ShownPage()), 4);
    EXPECT_EQ(Seen(list)[500], 4);
    EXPECT_EQ(list.FindNearestPage(5), -2);
}

TEST_F(Lists, StaggeredObjectsStandSideBySide)
{
    auto& list = Make<StaggeredList>("scaleCurve=\"0: 0.5; 0.5: 1; 1: 0.5\"");
    list.Init(Count(20));
    for (const int page : {0, 9, 19}) {
        list.ChangePage(page).Forget();
        Wait(0.5);
        const auto seen = Seen(list);
        ASSERT_TRUE(seen.contains(500));
        EXPECT_EQ(seen.at(500), page);
        const LoopContent* before = nullptr;
        auto items = list.Contents();
        std::ranges::sort(items, {}, [&](const auto& item) { return list.Along(*item); });
        for (const auto& item : items) {
            if (!item->GetNode().IsActiveSelf())
                continue;
            if (before) {
                // From the end of one object to the start of the next. Sizes change with the scale
                // curve, from 1 in the middle to 0.5 at the ends, so the middles are not evenly
                // spaced but the gaps must stay at 20.
                const float gap = list.Along(*item) - item->GetContentSize().y / 2 - list.Along(*before) -
                                  before->GetContentSize().y / 2;
                EXPECT_NEAR(gap, 20, 0.01);
            }
            before = item.Get();
        }
    }
}

TEST_F(Lists, BannersTurnByThemselvesWhileTheyAreThere)
{
    auto& list = Make<BannerList>("isAutoLoop=\"true\" autoSwipeTime=\"2\" pageContentPrefab=\"Dot\" "
                                  "pageContentParent=\"Dots\" pageHideCount=\"1\"");
    list.Init(Count(3));
    // The node First, which the template puts there, and one dot for each of the three entries.
    EXPECT_EQ(list.GetNode().Find("Dots")->Children().size(), 4U);
    // From page 0 on, one turn in each 2.3 seconds, and after the last page the first one again.
    for (const int page : {1, 2, 0}) {
        Wait(2.3);
        EXPECT_EQ(list.ShownPage(), page);
    }
    list.GetNode().SetActive(false);
    // Long enough for two turns, but a hidden banner makes none and is still on page 0 when it
    // comes back.
    Wait(5);
    list.GetNode().SetActive(true);
    EXPECT_EQ(list.ShownPage(), 0);
    list.OnReStart();
    Wait(2.3);
    EXPECT_EQ(list.ShownPage(), 1);
}

TEST_F(Lists, ABannerThatTurnsLeavesOtherDragsAlone)
{
    auto& banner = Make<BannerList>("isAutoLoop=\"true\" autoSwipeTime=\"1\" pageContentPrefab=\"Dot\" "
                                    "pageContentParent=\"Dots\"");
    auto& list = Make<PlainList>("");
    banner.GetNode().SetAnchoredPosition({-500, 0});
    list.GetNode().SetAnchoredPosition({500, 0});
    banner.Init(Count(3));
    list.Init(Count(30));
    Drag({300, 450}, {350, 450});
    Press({1300, 200});
    // The drag on the list begins before the banner turns, and the finger stays down throughout.
    Move({1300, 300});
    const int page = banner.ShownPage();
    Wait(1.5);
    // The banner must have turned during the drag, or the check that follows would show nothing.
    ASSERT_NE(banner.ShownPage(), page);
    const float before = list.Offset();
    Move({1300, 400});
    EXPECT_FLOAT_EQ(list.Offset(), before + 100);
    Release({1300, 400});
}

TEST_F(Lists, FadeInOneAfterAnother)
{
    auto& list = Make<FadingList>("");
    const auto alpha = [&](std::size_t i) { return list.Contents()[i]->Get<engine::CanvasGroup>()->Alpha(); };
    list.Init(Count(5));
    EXPECT_EQ(alpha(0), 0);
    list.FadeIn().Forget();
    // Ten frames at 60 a second: the first entry is well on its way, and the fifth has not begun.
    Wait(10.0 / 60);
    EXPECT_GT(alpha(0), 0.2F);
    EXPECT_EQ(alpha(4), 0);
    list.FadeIn().Forget();
    EXPECT_EQ(alpha(0), 0) << "it begins anew";
    Wait(1);
    for (std::size_t i = 0; i < 5; ++i)
        EXPECT_EQ(alpha(i), 1);
    list.RefreshInfoList(Count(5));
    list.GetNode().SetActive(false);
    EXPECT_EQ(alpha(4), 1);
}

TEST_F(Lists, AnEntryThatGoesLeavesNoGapAndMovesNothingElse)
{
    auto& list = Make<FadingList>("");
    list.Init(Count(30));
    list.SetOffset(1050);
    list.AdjustContent();
    const auto reduce = [&](int gone) {
        auto rest = list.InfoList();
        // Entries are removed by value. The list gets both the shortened entries and the one that
        // goes, and touches are blocked until it has closed the gap.
        std::erase(rest, gone);
        auto done = list.ReduceContentInfo(rest, gone);
        EXPECT_EQ(TouchBlock::Instance().Count(), 1);
        Wait(0.6);
        EXPECT_TRUE(done.IsDone());
        EXPECT_EQ(TouchBlock::Instance().Count(), 0);
    };
    const auto before = Seen(list);
    // Before this, entry 5 stands at 90 + 1000 - 1050 = 40. Once entry 0 is gone its index is 4,
    // so the offset has to go down by 200 to keep it there.
    reduce(0); // Out of sight, above.
    EXPECT_EQ(Seen(list), before);
    reduce(7);
    EXPECT_EQ(Seen(list),
              (std::map<float, int>{{40, 5}, {240, 6}, {440, 8}, {640, 9}, {840, 10}, {1040, 11}}));
    while (!list.InfoList().empty())
        reduce(list.InfoList().front());
    EXPECT_TRUE(Seen(list).empty());
}

TEST_F(Lists, LinesAreAsTallAsTheirEntries)
{
    auto& list = Make<TallList>("");
    TallList::heightOf = [](int number) { return number % 2 == 0 ? 80.0F : 380.0F; };
    list.Init(Count(1000));
    list.SetOffset(50'000); // A pair is 500 high.
    list.AdjustContent();
    // A pair takes 80 + 20 + 380 + 20 = 500, so 100 pairs end at 50000 and entry 200 starts the
    // view. Its middle is at 40, and that of 201 at 100 + 190 = 290.
    EXPECT_EQ(Seen(list), (std::map<float, int>{{40, 200}, {290, 201}, {540, 202}, {790, 203}, {1040, 204}}));
    TallList::heightOf = nullptr;
}

TEST_F(Lists, WhatIsFilledWhileHiddenIsMeasuredOnceItIsSeen)
{
    auto& list = Make<TallList>("");
    list.GetNode().SetActive(false);
    list.Init(Count(30));
    TallList::heightOf = [](int) { return 80.0F; }; // Only now there is something to measure.
    list.GetNode().SetActive(true);
    // Each line now takes 80 + 20, so the middles run from 40 to 1040. With the 180 of the
    // template there would be only five.
    EXPECT_EQ(Seen(list).size(), 11U);
    TallList::heightOf = nullptr;
}

TEST_F(Lists, FollowACollectionWhereTheyAre)
{
    engine::ObservableList<int> numbers;
    auto& log = Make<LogList>("");
    // Heights of 80, 180 and 280 in turn, so places can't be had from a single unit.
    LogList::heightOf = [](int number) { return 80.0F + static_cast<float>(number % 3) * 100; };
    log.Init(numbers);
    for (int i = 0; i < 40; ++i)
        numbers.Add(i);
    log.Scroll().SetNormalizedPosition({0, 0});
    log.UpdateContentPosition();
    EXPECT_EQ(Seen(log).rbegin()->second, 39);
    const auto before = Seen(log);
    numbers.Add(40);
    EXPECT_EQ(Seen(log), before);

    log.GetNode().SetActive(false);
    log.fills = 0;
    numbers.Add(41);
    // While the log is hidden it fills no object; entry 41 is shown once the log is back and
    // scrolled to its end.
    EXPECT_EQ(log.fills, 0);
    log.GetNode().SetActive(true);
    log.Scroll().SetNormalizedPosition({0, 0});
    log.UpdateContentPosition();
    EXPECT_EQ(Seen(log).rbegin()->second, 41);
    numbers.Clear();
    EXPECT_TRUE(Seen(log).empty());
    LogList::heightOf = nullptr;

    auto& live = Make<LiveList>("");
    numbers.Set(Count(20));
    live.Init(numbers);
    live.SetOffset(1000);
    live.AdjustContent();
    numbers.RemoveAt(19);
    // At offset 1000 entry 5 is the first in view, at 90, and losing the last entry doesn't change
    // that. An entry put in at the front moves all others on by one while the offset stays, so 4
    // takes its place.
    EXPECT_EQ(Seen(live).begin()->second, 5);
    numbers.Insert(0, 99);
    EXPECT_EQ(Seen(live).begin()->second, 4);
}

TEST_F(Lists, ThatLoseEntriesStillShowTheRest)
{
    engine::ObservableList<int> numbers;
    numbers.Set(Count(40));
    const auto shorten = [&](auto& list) {
        list.Init(numbers);
        for (const int rest : {20, 3}) {
            numbers.Set(Count(40));
            // Close to the end of 40 entries, which is 40 * 200 - 1000 = 7000, and far beyond the
            // end of 20 or 3. The list has to come back by itself until its last entry is in view.
            list.SetOffset(6800);
            list.AdjustContent();
            numbers.Set(Count(rest));
            const auto seen = Seen(list);
            ASSERT_EQ(seen.size(), std::min<std::size_t>(numbers.Items().size(), 5)) << "of " << rest;
            EXPECT_EQ(seen.rbegin()->second, rest - 1);
        }
    };
    shorten(Make<LiveList>(""));
    shorten(Make<LogList>(""));
}

TEST_F(Lists, RestOnAPageWhateverHappened)
{
    const auto play = [this](auto& list) {
        std::mt19937 random(7);
        list.Init(Count(9));
        for (int round = 0; round < 40; ++round) {
            for (int i = 0; i < 6; ++i)
                DoAnything(list, random);
            Wait(4);
            ASSERT_FALSE(list.IsMoving()) << round;
            // unit is the way from one page to the next, so the list rests exactly on the page it
            // names, even with no entries.
            ASSERT_NEAR(list.Offset(), list.unit * static_cast<float>(list.ShownPage()), 0.5F) << round;
            const int count = static_cast<int>(list.InfoList().size());
            const auto seen = Seen(list);
            const auto middle =
                std::ranges::find_if(seen, [](const auto& s) { return std::abs(s.first - 500) < 1; });
            // Something stands in the middle exactly when there are entries. Which one is asked
            // through PageToIndex, since an endless list may rest on a page outside the range of
            // its entries.
            ASSERT_EQ(middle != seen.end(), count > 0) << round;
            if (count > 0)
                ASSERT_EQ(middle->second, list.PageToIndex(list.ShownPage())) << round;
        }
        // The next list, often of the same type, must have the canvas and the fingers to itself.
        list.GetNode().Destroy();
    };
    play(Make<PagesList>("toCenter=\"true\""));
    play(Make<PagesList>("toCenter=\"true\" autoSetLoopType=\"true\""));
    play(Make<PagesList>(
        "stepMove=\"true\" toCenter=\"true\" loopType=\"Restricted\" threshold_end_restricted=\"80\""));
    play(Make<RowsList>("toCenter=\"true\" canChangePageAndDrag=\"true\""));
    play(Make<StaggeredList>("toCenter=\"true\" scaleCurve=\"0: 0.5; 0.5: 1; 1: 0.5\""));
}

TEST_F(Lists, EntriesThatGoInAnyOrderLeaveTheRestInPlace)
{
    auto& list = Make<FadingList>("");
    std::mt19937 random(3);
    const auto upTo = [&random](int limit) {
        return static_cast<int>(random() % static_cast<unsigned>(limit));
    };
    list.Init(Count(30));
    for (int round = 0; round < 60; ++round) {
        for (int i = 0; i < 4; ++i) {
            auto rest = list.InfoList();
            // Drawn in each turn, even if the case below makes no use of it. With no entries left,
            // -1 is asked to go, which matches none.
            const int gone =
                rest.empty() ? -1 : rest[static_cast<std::size_t>(upTo(static_cast<int>(rest.size())))];
            std::erase(rest, gone);
            switch (upTo(5)) {
            case 0:
                list.RefreshInfoList(Count(upTo(30)));
                break;
            case 1:
                Drag({800, 450}, {800, 450 + static_cast<float>(upTo(800) - 400)}, 1 + upTo(9));
                break;
            case 2:
                list.GetNode().SetActive(false);
                list.GetNode().SetActive(true);
                break;
            default:
                // Two cases in five. At most 0.35 seconds follow, so another entry may be told to
                // go, or the list hidden, while this one is still going.
                list.ReduceContentInfo(rest, gone).Forget();
            }
            Wait(0.05 * upTo(8));
        }
        Wait(4);
        // However removals were cut short, each block on touches must have been taken back.
        ASSERT_EQ(TouchBlock::Instance().Count(), 0) << round;
        const auto seen = Seen(list);
        for (std::size_t i = 0; i < list.InfoList().size(); ++i) {
            const float at = 90 + 200 * static_cast<float>(i) - list.Offset();
            // A little narrower than the bounds in Seen, so rounding at the edge can't make an
            // entry count here and not there.
            if (at > -89 && at < 1089)
                ASSERT_TRUE(std::ranges::any_of(seen,
                                                [&](const auto& s) {
                                                    return std::abs(s.first - at) < 0.1F &&
                                                           s.second == list.InfoList()[i];
                                                }))
                    << round << ": " << list.InfoList()[i];
        }
        for (const Ref<LoopContent>& item : list.Contents())
            ASSERT_TRUE(item->Entry() < 0 || item->Get<engine::CanvasGroup>()->Alpha() == 1) << round;
    }
}
