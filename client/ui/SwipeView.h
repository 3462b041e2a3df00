#pragma once

#include "client/frame/Mvp.h"
#include "engine/ui/Pointer.h"

#include <vector>

namespace k7n {

/// Turns pages with a quick swipe over its area, and marks the page in a row of dots.
///
///     <touch name="Swipe"><SwipeView isPageUi="true" parent="Dots" pageContent="Dot"/></touch>
///
/// The dot is a template in the scene (`active="false"`); its first child shows on the current page. Whoever
/// keeps an index of their own says where they are with `UpdatePageUI`.
class SwipeView : public engine::Component, public engine::IDrag
{
    COMPONENT(SwipeView)

public:
    engine::Event<> onSwipeRight; ///< Back to the page before.
    engine::Event<> onSwipeLeft;

    void Initialize(int currentPage, int maxPage);
    void UpdatePageUI(int next);
    /// From 0; after the last page comes the first again.
    int GetCurrentPage() const { return page; }

    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent&) override {}
    void OnEndDrag(engine::PointerEvent& event) override;

private:
    void MakePageUI();

    bool isPageUi = false;
    engine::Optional<engine::Node> parent;
    engine::Optional<engine::Node> pageContent;

    std::vector<Ref<engine::Node>> pageUI;
    double startTime = 0;
    int maxPage = 1;
    int page = 0;
};

} // namespace k7n
