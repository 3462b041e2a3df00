/*
 * Shortens a panel each frame by the height that its list leaves empty, and shows the company node
 * when that height is enough.
 */
#include "client/ui/lists/FittingPanel.h"

#include "engine/ui/ScrollView.h"

#include <algorithm>

namespace k7n {

REGISTER_COMPONENT(FittingPanel, Component, lists, company, least)

void FittingPanel::LateUpdate()
{
    engine::Node& panel = GetNode();
    const float free = FreeHeight();
    panel.SetSizeDelta({panel.SizeDelta().x, wholeDelta - free});
    if (company)
        company->SetActive(free >= least);
}

float FittingPanel::FreeHeight() const
{
    // What was taken before is added back, or the panel would swing: content 300 in a view of 500
    // frees 200; next frame the view is 300, and 300 + 200 - 300 is 200 again.
    const float taken = wholeDelta - GetNode().SizeDelta().y;
    for (const engine::Ref<engine::ScrollView>& list : lists) {
        const auto isShown = [](const engine::Own<engine::Node>& entry) { return entry->IsActive(); };
        if (std::ranges::any_of(list->content->Children(), isShown))
            return std::max(list->ViewRect().Size().y + taken - list->content->Size().y, 0.0F);
    }
    return 0;
}

} // namespace k7n
