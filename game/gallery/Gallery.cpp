/*
 * Switches between pages by their tabs and shows, at most twice a second, how many draw calls and
 * graphics the last frame took.
 */
#include "game/gallery/Gallery.h"

#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Renderer.h"
#include "engine/text/Label.h"
#include "engine/ui/Toggle.h"

namespace k7n {

using namespace engine;

REGISTER_COMPONENT(Gallery, Component, pages, costText)

namespace {

/// A figure that changes faster can't be read.
constexpr double CostInterval = 0.5;

} // namespace

void Gallery::Start()
{
    for (const Page& page : pages)
        page.tab->onValueChanged.Add(Delegate<void(bool)>(this, [this](bool) { ShowPage(); }));
    // Brings the pages in line with the tabs' initial state, before any tab has changed.
    ShowPage();
}

void Gallery::ShowPage()
{
    for (const Page& page : pages) {
        const bool isShown = page.tab->IsOn();
        // ShowPage goes through all pages whenever any tab changes, so a page already in the right
        // state is left alone and doesn't fade in again.
        if (isShown == page.page->IsActive())
            continue;
        page.page->SetActive(isShown);
        if (isShown)
            Tweens::Fade(page.page->GetOrAdd<CanvasGroup>(), 1, 0.2F).From();
    }
}

void Gallery::Update()
{
    const double now = Loop::Get().UnscaledTime();
    // The initial -1 lets the first frame through. After a text at 10.0 seconds, the next comes at
    // 10.5 or later, in unscaled time.
    if (costShownAt >= 0 && now < costShownAt + CostInterval)
        return;
    costShownAt = now;
    const auto frame = Renderer::Get().LastFrame();
    costText->GetNode().Parent()->SetActive(frame.drawCalls > 0); // Headless, only a screenshot is drawn.
    costText->SetText("<color=#8F90C8>描画</color> " + std::to_string(frame.drawCalls) +
                      "  <color=#8F90C8>部品</color> " + std::to_string(frame.graphics));
}

} // namespace k7n
