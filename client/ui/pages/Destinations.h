#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Events.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace k7n {

class ICampaignUtil;
class IShopUtil;
class ITable;
class IUserData;
class SceneLoaderManager;

/// Leads from banners and from the buttons of pages to the screens that they name.
class Destinations
{
public:
    /// What the target is the id of depends on the type. One that leads nowhere is logged.
    void Open(HomeBannerType type, std::uint32_t target) const;
    /// A page of the web. "{UserId}" in it stands for the player.
    void OpenAddress(std::string_view url) const;

private:
    void GoTo(HomeBannerType type, std::uint32_t target) const;
    std::string URLReplace(std::string_view url) const;

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ICampaignUtil> campaignUtil;
    Inject<IShopUtil> shopUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

} // namespace k7n
