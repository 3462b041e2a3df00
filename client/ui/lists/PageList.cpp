/*
 * Keeps a list resting on whole pages, where page n belongs to the scroll offset unit * n.
 * OnContentMoved() turns the offset into the shown page, then has the objects adjusted around it.
 * Drags and the wheel come in through callbacks bound in Build() and lead to ChangePage(), after a
 * drag often by way of AdjustToCenter(), which first waits until the list is slow enough. Two
 * flags keep these apart: isMoving admits one page change at a time, and isNewDrag ends a wait
 * that another drag has overtaken.
 */
#include "client/ui/lists/PageList.h"

#include "engine/anim/Tween.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace k7n {

COMPONENT_FIELDS(PageList, LoopList, loopType, autoSetLoopType, canChangePageAndDrag, moveEase,
                 threshold_end_restricted, standardTime, toCenter, toCenterThresholdSpeed, stepMove, dragTime)
COMPONENT_FIELDS(BasicPageList, PageList)
COMPONENT_FIELDS(StaggeredPageList, PageList, scaleCurve, changeScalePivot_X, paddingAtShownContent)
COMPONENT_FIELDS(AutoResizePageList, PageList, scaling, spacing, duration)

namespace {

using MovementType = engine::ScrollView::MovementType;

/// Whether a drag led towards the later pages.
bool IsForward(LoopList::Axis axis, Vec2 vec)
{
    // A horizontal drag without any x counts as forward, too.
    return axis == LoopList::Axis::Vertical ? vec.y < 0 : vec.x >= 0;
}

} // namespace

// Where pages are: each in the middle of the view when the list rests on it.

float PageList::StartSpace() const
{
    return (ViewLength() - (axis == Axis::Vertical ? prefabHeight : prefabWidth)) / 2;
}

float PageList::EndSpace() const
{
    return 0;
}

float PageList::ContentLength() const
{
    // Only the steps between pages can be scrolled. A view of 600, a unit of 420 and 5 pages give
    // 2280, which leaves 1680 to scroll: exactly the offset of page 4.
    return ViewLength() + unit * static_cast<float>(std::max(LineCount() - 1, 0));
}

int PageList::FirstLine() const
{
    // With a view of 600 and a unit of 420, 90 is seen on either side of the page's slot. At
    // offset 0 this gives line -1, which an endless list does show there; others clamp it to 0.
    const auto line = static_cast<int>(std::floor((Offset() - (ViewLength() - unit) / 2) / unit));
    return IsEndless() ? line : std::clamp(line, 0, LastFirstLine());
}

int PageList::PageToIndex(int page) const
{
    const int count = EntryCount();
    // The remainder keeps the sign of the page, hence the second step: with 5 entries, page -1
    // gives -1, then 4.
    return count > 0 ? (page % count + count) % count : page;
}

int PageList::FindNearestPage(int index) const
{
    const int count = EntryCount();
    if (count == 0)
        return 0;
    if (!IsEndless())
        return index;
    // Integer division would round towards 0. With 10 entries and current line -3 the round must
    // be -1, which makes entry 8 page -2.
    const auto round =
        static_cast<int>(std::floor(static_cast<float>(currentLine) / static_cast<float>(count)));
    const int page = index + round * count;
    return page >= currentLine && page < currentLine + lines ? page : page + count;
}

// Building.

ExtendedScrollRect& PageList::Scroller() const
{
    return static_cast<ExtendedScrollRect&>(*scroll);
}

void PageList::Build()
{
    // Scroller() casts without a check, so another kind of scroll view has to be refused before
    // its first use.
    if (!dynamic_cast<ExtendedScrollRect*>(scroll.Get()))
        throw std::invalid_argument("the paged list \"" + GetNode().Name() +
                                    "\" needs an ExtendedScrollRect");
    LoopList::Build();
    Scroller().SetOnBeginDragAction(Bind(this, &PageList::CheckAllowToScroll));
    Scroller().SetOnEndDragAction(Bind(this, &PageList::AdjustPage));
    if (toCenter || stepMove)
        Scroller().SetOnWheelAction(Bind(this, &PageList::TurnByWheel));
}

void PageList::ChooseLoopType()
{
    // Replaces the type set in the scene. With objects for 5 lines of one column, 6 entries make
    // the list endless and 5 do not.
    if (autoSetLoopType)
        loopType = EntryCount() > lines * columns ? LoopType::Infinite : LoopType::None;
    scroll->movementType = IsEndless()                                     ? MovementType::Unrestricted
                           : scroll->movementType == MovementType::Clamped ? MovementType::Clamped
                                                                           : MovementType::Elastic;
}

void PageList::RefreshScrollContents()
{
    // Has to come first, since the layout asks IsEndless().
    ChooseLoopType();
    LoopList::RefreshScrollContents();
}

// Following the content.

int PageList::Reachable(int page) const
{
    return IsEndless() ? page : std::clamp(page, 0, std::max(LineCount() - 1, 0));
}

void PageList::SetShownPage(int page)
{
    page = Reachable(page);
    // The new page is stored before the call, so OnChangePage() already reads it from ShownPage().
    if (std::exchange(shownPage, page) != page)
        OnChangePage();
}

void PageList::AdjustContent()
{
    if (!JumpToOtherEnd())
        LoopList::AdjustContent();
}

bool PageList::JumpToOtherEnd()
{
    // During a move the offset may still lie beyond the end, and would start the jump again.
    if (loopType != LoopType::Restricted || isMoving)
        return false;
    const int last = std::max(LineCount() - 1, 0);
    // With a unit of 420, 5 pages and a threshold of 100, an offset below -100 leads to page 4 and
    // one above 1780 to page 0.
    const bool isBefore = Offset() < -threshold_end_restricted;
    const bool isBehind = Offset() > unit * static_cast<float>(last) + threshold_end_restricted;
    if (isBefore || isBehind)
        ChangePage(isBefore ? last : 0).Forget();
    return isBefore || isBehind;
}

void PageList::Place(LoopContent& item)
{
    LoopList::Place(item);
    AdjustOneContent(item);
}

void PageList::OnContentMoved()
{
    // Rounds to the nearest page, below 0 as well: 1.5 units give page 2, -0.6 units page -1. It
    // comes before the adjusting, which goes by the shown page.
    SetShownPage(static_cast<int>(std::floor(Offset() / unit + 0.5F)));
    AdjustALLContent();
}

void PageList::AdjustALLContent()
{
    for (const Ref<LoopContent>& item : contents)
        AdjustOneContent(*item);
}

// Moving.

Task<> PageList::ChangePage(int pageNum, bool immediately)
{
    // A request during a move is dropped, not kept for later.
    if (isMoving)
        co_return;
    if (scroll->movementType == MovementType::Clamped)
        pageNum = std::clamp(pageNum, 0, std::max(LineCount() - 1, 0));
    isMoving = true;
    // Runs however the coroutine ends, so a broken-off move doesn't block the next. It also runs
    // after OnChangePageFinished(): a page change requested directly in there is still refused.
    const engine::Finally release([this] { isMoving = false; });
    if (!canChangePageAndDrag)
        Scroller().CancelDrag();
    Scroller().StopMovement(); // Else it coasts against the move.
    const float target = unit * static_cast<float>(pageNum);
    if (immediately) {
        co_await engine::NextFrame(DestroyToken());
        SetOffset(target);
    } else {
        co_await engine::Tweens::To<float>([this] { return Offset(); },
                                           [this](const float& value) { SetOffset(value); }, target,
                                           standardTime / 1000)
            .SetEase(moveEase)
            .SetTarget(this)
            .Wait(DestroyToken());
    }
    if (!Scroller().IsDragging())
        Scroller().StopMovement();
    AdjustContent();
    co_await engine::NextFrame(DestroyToken());
    OnChangePageFinished();
}

void PageList::CheckAllowToScroll()
{
    // PageAfterStep() compares with this page when the drag ends.
    scrollBeginPage = shownPage;
    isNewDrag = true;
    if (isMoving && !canChangePageAndDrag) {
        Scroller().CancelDrag();
        Scroller().ClearEventData();
    }
}

int PageList::PageAfterStep(Vec2 vec) const
{
    // A drag from page 2 that has already reached 3 stays on 3. One that ends while 2 is still
    // shown goes on to 3 or back to 1.
    if (shownPage != scrollBeginPage)
        return shownPage;
    return Reachable(shownPage + (IsForward(axis, vec) ? 1 : -1));
}

void PageList::TurnByWheel(float way)
{
    const int next = Reachable(shownPage + (way > 0 ? 1 : -1));
    if (next != shownPage)
        ChangePage(next).Forget();
}

void PageList::AdjustPage(Vec2 vec, float /*deltaTime*/)
{
    // A drag without a direction settles instead, as IsForward() would still choose a side for it.
    if (stepMove && vec != Vec2())
        ChangePage(PageAfterStep(vec)).Forget();
    else
        AdjustToCenter().Forget();
}

void BasicPageList::AdjustPage(Vec2 vec, float deltaTime)
{
    if (stepMove && deltaTime < dragTime)
        ChangePage(PageAfterStep(vec)).Forget();
    else
        AdjustToCenter().Forget();
}

Task<> PageList::AdjustToCenter()
{
    // Cleared before the wait, so that a set flag afterwards can only come from a drag begun
    // meanwhile.
    isNewDrag = false;
    if (!toCenter || !Scroller().EventData())
        co_return;
    constexpr int frames = 5;
    float before = 0;
    do {
        before = Offset();
        co_await engine::DelayFrames(frames, DestroyToken());
        // The threshold counts per frame: at 20, the wait ends once five frames have moved the
        // list by less than 100.
        if (isNewDrag)
            co_return;
    } while (std::abs(Offset() - before) >= toCenterThresholdSpeed * frames);
    if (Scroller().EventData())
        ChangePage(shownPage).Forget();
}

// Objects of different sizes.

float StaggeredPageList::ScaleAt(float along) const
{
    if (scaleCurve.IsEmpty())
        return 1;
    // Places outside the view take the curve's value at the nearer end.
    return scaleCurve(std::clamp((along - Offset()) / ViewLength(), 0.0F, 1.0F));
}

LoopContent* StaggeredPageList::FirstOf(int line) const
{
    const auto isThere = [=](const Ref<LoopContent>& item) {
        return item->Line() == line && item->Entry() >= 0;
    };
    const auto found = std::ranges::find_if(contents, isThere);
    return found == contents.end() ? nullptr : found->Get();
}

float StaggeredPageList::LengthOfLine(int line) const
{
    const LoopContent* item = FirstOf(line);
    const Vec2 size = item ? item->GetNode().Size() : Vec2();
    return axis == Axis::Vertical ? size.y : size.x;
}

void StaggeredPageList::SetLine(int line, float along, float scale)
{
    const float angle = scroll->GetNode().AngleZ() * std::numbers::pi_v<float> / 180;
    for (const Ref<LoopContent>& item : contents) {
        if (item->Line() != line)
            continue;
        item->SetScale(scale);
        Vec2 place = PlaceAt(along, item->Column());
        // With a width of 200, a scale of 1.5 and the pivot at 0, the shift is 50. Half the width
        // grows from 100 to 150, so the left edge stays put.
        if (axis == Axis::Vertical) {
            // The chosen point of its width stays where it is, in a list that is turned, too.
            const float shift = item->GetNode().Size().x * (scale - 1) * (0.5F - changeScalePivot_X);
            place += Vec2{shift * std::cos(angle), -shift * std::sin(angle)};
        }
        item->SetPos(place);
        // A scale of 0 has no inverse, so 0 is passed on.
        SetContentToIgnoreScale(*item, scale > 0 ? 1 / scale : 0);
    }
}

void StaggeredPageList::AdjustALLContent()
{
    const int shown = ShownPage();
    LoopContent* centre = FirstOf(shown);
    if (!centre)
        return;
    if (std::exchange(beforeShownPage, shown) != shown)
        OnChangedShownPage(*centre);

    // On the way to the next page, the shown one moves by half of itself and half of the gap.
    const float space = axis == Axis::Vertical ? verticalSpace : horizontalSpace;
    const float way = Offset() - unit * static_cast<float>(shown);
    const float scale = ScaleAt(CentreOf(shown));
    const float length = LengthOfLine(shown) * scale;
    // With a unit of 420, a gap of 20 and a length of 500, half a unit of scrolling (210) moves
    // the page by 260 in the view: 250 for half of itself and 10 for half of the gap.
    const float along = CentreOf(shown) + way * (1 - (space + length) / unit);
    SetLine(shown, along, scale);

    // The padding is full at rest and gone halfway to the next page: of 30, a quarter of a unit
    // leaves 15.
    const float reach = length / 2 + paddingAtShownContent * std::max(0.0F, 1 - std::abs(way / (unit / 2)));
    Pack(along + reach, 1);
    Pack(along - reach, -1);
}

void StaggeredPageList::Pack(float edge, int direction)
{
    const auto side = static_cast<float>(direction);
    const float space = axis == Axis::Vertical ? verticalSpace : horizontalSpace;
    // Only lines in the pool have objects, so it ends at the pool's edge.
    for (int line = ShownPage() + direction; line >= currentLine && line < currentLine + lines;
         line += direction) {
        edge += side * space;
        const float size = LengthOfLine(line);
        // The scale is read where the unscaled line would have its middle, since the scaled size
        // isn't known yet. From an edge of 120, a size of 200 is read at 220; a scale of 0.5 then
        // puts the middle at 170 and the next edge at 220.
        const float scale = ScaleAt(edge + side * size / 2);
        SetLine(line, edge + side * size * scale / 2, scale);
        edge += side * size * scale;
    }
}

void StaggeredPageList::AdjustPage(Vec2 vec, float deltaTime)
{
    // Those that stand upright stop at once; the others coast.
    if (axis == Axis::Vertical)
        Scroller().StopMovement();
    PageList::AdjustPage(vec, deltaTime);
}

void AutoResizePageList::CheckAllowToScroll()
{
    // Stopped before the reset, or a running growth would write its own value over the 0.
    engine::Tweens::Kill(this);
    spread = 0;
    AdjustALLContent();
    PageList::CheckAllowToScroll();
}

void AutoResizePageList::Spread()
{
    if (spread >= 1)
        return;
    const auto set = [this](const float& value) {
        spread = value;
        AdjustALLContent();
    };
    engine::Tweens::To<float>([this] { return spread; }, set, 1, duration).SetTarget(this);
}

void AutoResizePageList::AdjustOneContent(LoopContent& item)
{
    const int distance = item.Line() - ShownPage();
    item.SetScale(distance == 0 ? std::lerp(1.0F, scaling, spread) : 1);
    // With a unit of 420 and a spacing of 1.2, all lines on a side end up 42 further out. The room
    // isn't added up from line to line.
    const float room = distance == 0 ? 0 : unit * (spacing - 1) / 2 * spread;
    item.SetPos(PlaceAt(CentreOf(item.Line()) + (distance < 0 ? -room : room), item.Column()));
}

} // namespace k7n
