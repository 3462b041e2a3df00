/*
 * Recognises quick sideways swipes, moves the page index round in a circle and shows it in a row
 * of marks. Initialize comes first, as it sets the number of pages and builds the marks; after
 * that each change of page goes through UpdatePageUI. The event fires once the index has moved, so
 * a listener already reads the new page.
 */
#include "client/ui/SwipeView.h"

#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Templates.h"

#include <cmath>

namespace k7n {

using engine::PointerEvent;

REGISTER_COMPONENT(SwipeView, Component, isPageUi, parent, pageContent)

void SwipeView::Initialize(int currentPage, int count)
{
    // At least one page, because the clamp and the remainder below need a maxPage above 0.
    maxPage = std::max(count, 1);
    if (isPageUi && parent && pageContent)
        MakePageUI();
    UpdatePageUI(currentPage);
}

void SwipeView::MakePageUI()
{
    for (const auto& mark : pageUI)
        mark->Destroy();
    pageUI.clear();
    for (int i = 0; i < maxPage; ++i) {
        pageUI.push_back(engine::Instantiate(*pageContent, parent));
        pageUI.back()->SetActive(true);
    }
}

void SwipeView::UpdatePageUI(int next)
{
    page = std::clamp(next, 0, maxPage - 1);
    // Each mark must have a child, since the first one is what gets switched.
    for (std::size_t i = 0; i < pageUI.size(); ++i)
        pageUI[i]->Children().front()->SetActive(i == static_cast<std::size_t>(page));
}

void SwipeView::OnBeginDrag(PointerEvent&)
{
    startTime = engine::Loop::Get().UnscaledTime();
}

void SwipeView::OnEndDrag(PointerEvent& event)
{
    constexpr double maxTime = 0.5;
    constexpr float minSpeed = 1000; // Units in a second.
    const double seconds = engine::Loop::Get().UnscaledTime() - startTime;
    const engine::Vec2 way = engine::ScreenToLocal(GetNode(), event.position) -
                             engine::ScreenToLocal(GetNode(), event.pressPosition);
    const bool isSideways = std::abs(way.x) > std::abs(way.y); // Otherwise something is being scrolled.
    // The way needed grows with the time: 300 units in 0.2 seconds pass, as more than 200 are
    // asked for, but in 0.4 seconds they fall short of 400.
    if (!isSideways || seconds > maxTime || std::abs(way.x) <= minSpeed * static_cast<float>(seconds))
        return;
    const bool isBack = way.x > 0;
    // Going back adds maxPage - 1 instead of taking 1 away, so the sum never turns negative: of 5
    // pages, 0 goes back to 4, and 4 goes on to 0.
    UpdatePageUI((page + (isBack ? maxPage - 1 : 1)) % maxPage);
    (isBack ? onSwipeRight : onSwipeLeft)();
}

} // namespace k7n
