/*
 * Draws the entries of the exchange's menu, keeps the chosen one lit and shows arrows where more
 * lies beyond the view. A press hands the entry's info to the callback given to Init; OnSelect
 * stores the page, redraws the shown entries and scrolls if needed.
 */
#include "game/shops/ExchangeMenu.h"

#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>

namespace k7n::Shop::Exchange {

REGISTER_COMPONENT(ExchangeShopMenuContent, LoopContentBase<MenuEntry>, storeNames, banner, defaultBanner,
                   menu)
REGISTER_COMPONENT(ExchangeShopBannerMenuContentLoop, BasicPageContentLoopVertical<MenuEntry>, upArrow,
                   downArrow)

void ExchangeShopMenuContent::Init(const Callbacks& funcList)
{
    menu->Onclick = Bind(this, [this, choose = funcList.front()](bool) { choose(info); });
}

void ExchangeShopMenuContent::ShowData(bool isSelected)
{
    for (const auto& name : storeNames)
        name->SetText(info->storeName);
    if (banner)
        picture.Show(banner.Get(), info->shopInfo ? info->shopInfo->fileName : std::string(), defaultBanner);
    menu->SetIsOn(isSelected);
}

void ExchangeShopBannerMenuContentLoop::OnSelect(int page)
{
    selectedIndex = page;
    for (auto* item : Shown<ExchangeShopMenuContent>())
        item->ShowData(item->Entry() == selectedIndex);
    // Scrolls only when the line sticks out: at offset 100 with a view of 300, a line of 120
    // starting at 300 ends at 420, past 400.
    const float start = LineStart(page);
    if (start < Offset() || start + unit > Offset() + ViewLength())
        ScrollTo(page);
}

void ExchangeShopBannerMenuContentLoop::OnContentMoved()
{
    BasicPageContentLoopVertical<MenuEntry>::OnContentMoved();
    constexpr float tolerance = 8;
    upArrow->SetActive(Offset() > tolerance);
    downArrow->SetActive(Offset() + ViewLength() < ContentLength() - tolerance);
}

} // namespace k7n::Shop::Exchange
