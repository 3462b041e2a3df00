#include "client/ui/FittingWindow.h"

#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

namespace k7n {

REGISTER_COMPONENT(FittingWindow, Component, mainWindow, lists, minHeight)

void FittingWindow::LateUpdate()
{
    const engine::Vec2 size = mainWindow->Size();
    if (maxHeight <= 0)
        maxHeight = size.y;
    float height = 0;
    for (const Ref<engine::ScrollView>& list : lists)
        height = std::max(height, size.y - list->ViewRect().Size().y + list->content->Size().y);
    height = std::clamp(height, std::min(minHeight, maxHeight), maxHeight);
    if (std::abs(height - size.y) > 0.5F)
        mainWindow->SetSize({size.x, height});
}

} // namespace k7n
