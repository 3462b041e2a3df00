/*
 * Turns a paged list by itself and keeps a row of dots that mark the page in view. Build makes the
 * dots and then starts the timed loop, which changes the page whenever its wait ends; the end of a
 * page change repaints the dots. The loop runs on the token of one cancellation source, which is
 * renewed at each restart, so that an earlier loop doesn't go on turning beside the new one.
 */
#include "client/ui/lists/AutoSwipeList.h"

#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Layout.h"

#include <stdexcept>

namespace k7n {

COMPONENT_FIELDS(AutoSwipeList, PageList, scaleCurve, isAutoLoop, pageContentPrefab, pageContentParent,
                 pageSprites, pageHideCount, autoSwipeTime)

void AutoSwipeList::Build()
{
    PageList::Build();
    CreatePageContent();
    if (isAutoLoop)
        OnReStart();
}

void AutoSwipeList::AdjustOneContent(LoopContent& item)
{
    // The place is that of the object's centre: at 300 in a view 600 long, the curve is read at
    // 0.5. Objects outside the view get the value of the nearer end.
    if (!scaleCurve.IsEmpty())
        item.SetScale(scaleCurve(std::clamp((Along(item) - Offset()) / ViewLength(), 0.0F, 1.0F)));
}

void AutoSwipeList::CreatePageContent()
{
    const bool hasDots = EntryCount() > pageHideCount;
    pageContentParent->SetActive(hasDots);
    scroll->SetEnabled(hasDots);
    const auto old = pageContentParent->Children();
    for (std::size_t i = 1; i < old.size(); ++i)
        old[i]->Destroy();
    pageList.clear();
    for (int i = 0; hasDots && i < EntryCount(); ++i) {
        auto* dot = engine::Instantiate(*pageContentPrefab, pageContentParent.Get())->Get<engine::Image>();
        if (!dot)
            throw std::invalid_argument("コンポーネントが存在してません");
        pageList.emplace_back(dot);
    }
    ShowDots();
}

void AutoSwipeList::ShowDots()
{
    const auto shown = static_cast<std::size_t>(PageToIndex(ShownPage()));
    // Without sprites nothing is painted, since front() and back() need an element. A single
    // sprite serves for both states.
    for (std::size_t i = 0; i < pageList.size() && !pageSprites.empty(); ++i) {
        pageList[i]->SetSprite(i == shown ? pageSprites.back() : pageSprites.front());
        pageList[i]->SetNativeSize();
    }
    engine::MarkLayout(*pageContentParent); // The dot that is shown is a wider one.
}

void AutoSwipeList::OnReStart()
{
    const CancellationToken token = swiping.Renew();
    if (EntryCount() >= 2)
        OnAutoSwipe(token).Forget();
}

Task<> AutoSwipeList::OnAutoSwipe(CancellationToken token)
{
    co_await engine::NextFrame(token);
    while (isAutoLoop) {
        co_await engine::WaitUntil([this] { return isSelfSwipe; }, engine::Within(autoSwipeTime), token);
        // Taken back before the turn, so that one SwipeNow ends one wait.
        isSelfSwipe = false;
        const int next = ShownPage() + 1;
        // With 4 lines, page 3 leads to 4, which becomes 0 unless the list is endless.
        co_await ChangePage(next >= LineCount() && !IsEndless() ? 0 : next);
    }
}

} // namespace k7n
