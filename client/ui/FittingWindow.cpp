/*
 * Each frame works out the height that the lists or the text need and resizes the window when it
 * differs.
 */
#include "client/ui/FittingWindow.h"

#include "engine/text/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

namespace k7n {

REGISTER_COMPONENT(FittingWindow, Component, mainWindow, lists, fittedText, minHeight)

void FittingWindow::LateUpdate()
{
    const engine::Vec2 size = mainWindow->Size();
    if (maxHeight <= 0)
        maxHeight = size.y;
    float height = 0;
    // The window without its view, plus the content: 800 - 500 + 200 makes 500.
    for (const auto& list : lists)
        height = std::max(height, size.y - list->ViewRect().Size().y + list->content->Size().y);
    if (fittedText) {
        const engine::Node& words = fittedText->GetNode();
        if (const auto wanted = engine::MeasureNode(words, true))
            height = size.y - words.Size().y + wanted->preferred;
    }
    // The inner `min` keeps the lower bound from exceeding the upper, which `clamp` requires.
    height = std::clamp(height, std::min(minHeight, maxHeight), maxHeight);
    if (std::abs(height - size.y) > 0.5F)
        mainWindow->SetSize({size.x, height});
}

} // namespace k7n
