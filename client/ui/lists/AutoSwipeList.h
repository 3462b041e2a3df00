#pragma once

#include "client/ui/lists/PageList.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine

namespace k7n {

/// Banners that turn by themselves, with a dot for each.
class AutoSwipeList : public PageList
{
    COMPONENT_BASE(AutoSwipeList)

public:
    /// Makes the dots anew. With few entries there are none, and nothing scrolls.
    void CreatePageContent();
    /// Counts the time to the next banner from now on.
    void OnReStart();
    void OnClose() { swiping.Cancel(); }
    /// Turns now instead of later.
    void SwipeNow() { isSelfSwipe = true; }

protected:
    using PageList::PageList;
    void Build() override;
    void OnDisable() override { OnClose(); }
    void OnChangePageFinished() override { ShowDots(); }
    void AdjustOneContent(LoopContent& item) override;

    engine::Curve scaleCurve; ///< By the place in the view, 0 to 1. None: always 1.
    bool isAutoLoop = false;
    Ref<engine::Node> pageContentPrefab;
    Ref<engine::Node> pageContentParent;          ///< Its first child stays.
    std::vector<Own<engine::Sprite>> pageSprites; ///< Of other pages, and of the shown one.
    int pageHideCount = 0;
    int autoSwipeTime = 5; ///< Seconds.

private:
    Task<> OnAutoSwipe(CancellationToken token);
    void ShowDots();

    engine::CancellationSource swiping;
    bool isSelfSwipe = false;
    std::vector<Ref<engine::Image>> pageList;
};

template <class T>
using AutoSwipePageContentLoopHorizontal = AxisList<EntryList<T, AutoSwipeList>, LoopList::Axis::Horizontal>;

} // namespace k7n
