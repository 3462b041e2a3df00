#pragma once

#include "client/frame/services/Shops.h"
#include "client/ui/LatePicture.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/lists/PageList.h"

namespace k7n::Shop::Exchange {

/// A shelf of the exchange, or all of them together.
struct ShopMenuInfo : engine::Object
{
    std::string storeName;
    ExchangeCategoryCode category{};
    Own<ExchangeShopInfo> shopInfo; ///< None for all shops.
    int page = 0;
    std::uint32_t sortId = 0;
    std::vector<Own<ExchangeShopInfo>> shopInfoList; ///< Of all shops.
    bool isAll = false;
};
using MenuEntry = Own<ShopMenuInfo>;

/// An entry with the shop's name, or with its banner.
class ExchangeShopMenuContent : public LoopContentBase<MenuEntry>
{
    COMPONENT(ExchangeShopMenuContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData(bool isSelected);

private:
    std::vector<engine::Optional<engine::Label>> storeNames;
    engine::Optional<engine::Image> banner;
    Own<engine::Sprite> defaultBanner;
    Ref<SimpleToggle> menu;
    LatePicture picture;
};

class ExchangeShopBannerMenuContentLoop : public BasicPageContentLoopVertical<MenuEntry>
{
    COMPONENT(ExchangeShopBannerMenuContentLoop)

public:
    /// The chosen one lights up, and comes into view.
    void OnSelect(int page);

protected:
    void ContentSetInfo(Content& item, const MenuEntry& entry) override
    {
        static_cast<ExchangeShopMenuContent&>(item).ShowData(entry->page == selectedIndex);
    }
    void OnContentMoved() override;

private:
    Ref<engine::Node> upArrow; ///< There is more.
    Ref<engine::Node> downArrow;
    int selectedIndex = 0;
};

} // namespace k7n::Shop::Exchange
