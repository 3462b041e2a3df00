#pragma once

#include "client/ui/ExtendedScrollRect.h"
#include "client/ui/lists/LoopList.h"
#include "engine/anim/Curve.h"

namespace k7n {

enum class LoopType
{
    None,
    Restricted, ///< Pulled far beyond an end, it goes to the other one.
    Infinite    ///< The last page is followed by the first.
};

/// A list that comes to rest on whole pages: a page is a line.
///
/// After a drag it settles on the nearest page, or with `stepMove` on the next one in that direction. The
/// wheel turns pages. It moves in a `<pageList>`.
class PageList : public LoopList
{
    COMPONENT_BASE(PageList)

public:
    /// The page nearest to where the list is; below 0 only where the list is endless.
    int ShownPage() const { return shownPage; }
    bool IsMoving() const { return isMoving; }
    /// Goes to a page. While it moves, it takes no further request.
    virtual Task<> ChangePage(int pageNum, bool immediately = false);
    /// The entry that a page shows, on an endless list too.
    int PageToIndex(int page) const;
    /// The page that brings an entry into view on the shortest way.
    int FindNearestPage(int index) const;

protected:
    using LoopList::LoopList;

    // What screens may listen to.
    virtual void OnChangePage() {}
    virtual void OnChangePageFinished() {}
    /// After an object was placed, and whenever the content has moved.
    virtual void AdjustOneContent(LoopContent& /*item*/) {}
    virtual void AdjustALLContent();

    virtual void CheckAllowToScroll();
    /// `vec` leads from the drag's end to its start.
    virtual void AdjustPage(Vec2 vec, float deltaTime);
    Task<> AdjustToCenter();

    /// The page that a step leads to: one further, or the one that the drag has reached already.
    int PageAfterStep(Vec2 vec) const;
    void Build() override;
    void RefreshScrollContents() override;
    ExtendedScrollRect& Scroller() const;
    float CentreOf(int page) const
    {
        return LineStart(page) + (axis == Axis::Vertical ? prefabHeight : prefabWidth) / 2;
    }

    float StartSpace() const override;
    float EndSpace() const override;
    float ContentLength() const override;
    int FirstLine() const override;
    bool IsEndless() const override { return loopType == LoopType::Infinite && EntryCount() > 0; }
    bool CanScroll(float) const override { return true; }
    void Place(LoopContent& item) override;
    void OnContentMoved() override;
    void AdjustContent() override;

    LoopType loopType = LoopType::None;
    bool autoSetLoopType = false; ///< Endless as soon as there are more entries than objects.
    bool canChangePageAndDrag = false;
    engine::Ease moveEase = engine::Ease::Default;
    float threshold_end_restricted = 0;
    float standardTime = 200; ///< Of a move, in milliseconds.
    bool toCenter = false;
    float toCenterThresholdSpeed = 20;
    bool stepMove = false;
    float dragTime = 0; ///< Longer drags are no flicks, where that is asked.

private:
    void ChooseLoopType();
    /// The page, or the last one there is in that direction.
    int Reachable(int page) const;
    void TurnByWheel(float way);
    void SetShownPage(int page);
    bool JumpToOtherEnd();

    int shownPage = 0;
    int scrollBeginPage = 0;
    bool isMoving = false;
    bool isNewDrag = false;
};

/// Pages that lie against the start of the view instead of its middle.
class BasicPageList : public PageList
{
    COMPONENT_BASE(BasicPageList)

protected:
    using PageList::PageList;
    void AdjustPage(Vec2 vec, float deltaTime) override;
    int PoolLines() const override { return PageList::PoolLines() + 1; }
    float StartSpace() const override { return LoopList::StartSpace(); }
    float EndSpace() const override { return LoopList::EndSpace(); }
    float ContentLength() const override { return LoopList::ContentLength(); }
    int FirstLine() const override { return LoopList::FirstLine(); }
    bool IsEndless() const override { return false; }
};

/// Its objects grow and shrink with their place in the view, and stand side by side all the same, around that
/// of the shown page.
class StaggeredPageList : public PageList
{
    COMPONENT_BASE(StaggeredPageList)

protected:
    using PageList::PageList;

    /// The shown entry is another one now.
    virtual void OnChangedShownPage(LoopContent& /*item*/) {}
    /// For parts of an object that keep their size: the inverse of its scale.
    virtual void SetContentToIgnoreScale(LoopContent& /*item*/, float /*scale*/) {}
    void AdjustALLContent() override;
    void AdjustPage(Vec2 vec, float deltaTime) override;

    engine::Curve scaleCurve; ///< By the place in the view, 0 to 1. None: always 1.
    float changeScalePivot_X = 0.5F;
    float paddingAtShownContent = 0; ///< More room around the shown page, when the list rests on it.

private:
    float ScaleAt(float along) const;
    LoopContent* FirstOf(int line) const;
    float LengthOfLine(int line) const;
    void SetLine(int line, float along, float scale);
    /// Lays the lines on one side of the shown one against each other, from `edge` on.
    void Pack(float edge, int direction);

    int beforeShownPage = 0;
};

/// The shown page grows when the list rests, and its neighbours make room.
class AutoResizePageList : public PageList
{
    COMPONENT_BASE(AutoResizePageList)

protected:
    using PageList::PageList;
    void CheckAllowToScroll() override;
    void OnChangePageFinished() override { Spread(); }
    void AdjustOneContent(LoopContent& item) override;

    float scaling = 1;
    float spacing = 1; ///< Of pages, when they have made room.
    float duration = 0.1F;

private:
    void Spread();

    float spread = 0; ///< How far it is done.
};

template <class T>
using PageContentLoopHorizontal = AxisList<EntryList<T, PageList>, LoopList::Axis::Horizontal>;

template <class T>
using PageContentLoopVertical = AxisList<EntryList<T, PageList>, LoopList::Axis::Vertical>;

template <class T>
using BasicPageContentLoopVertical = AxisList<EntryList<T, BasicPageList>, LoopList::Axis::Vertical>;

template <class T>
using StaggeredPageContentLoopHorizontal =
    AxisList<EntryList<T, StaggeredPageList>, LoopList::Axis::Horizontal>;

template <class T>
using StaggeredPageContentLoopVertical = AxisList<EntryList<T, StaggeredPageList>, LoopList::Axis::Vertical>;

template <class T>
using AutoResizePageContentLoopHorizontal =
    AxisList<EntryList<T, AutoResizePageList>, LoopList::Axis::Horizontal>;

template <class T>
using AutoResizePageContentLoopVertical =
    AxisList<EntryList<T, AutoResizePageList>, LoopList::Axis::Vertical>;

} // namespace k7n
