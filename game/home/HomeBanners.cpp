/*
 * Picks the banners whose time is now, leaves out those with nothing behind them, and returns them
 * in display order.
 */
#include "game/home/HomeBanners.h"

#include "client/frame/TimeManager.h"
#include "client/frame/services/Cards.h"
#include "schema/ITable.h"
#include "schema/master/Home.h"
#include "schema/master/Missions.h"

#include <algorithm>
#include <tuple>

namespace k7n::Home {

std::vector<const MstHomeBanner*> GetValidHomeBannerList(const ITable& table, ICharacterUtil& characterUtil)
{
    const auto isRunning = [](const auto& record) {
        return TimeManager::ValidTimeCheck(record.StartTime, record.EndTime);
    };
    // One running mission on the special tab is enough to let all the mission banners through.
    const bool hasMission = std::ranges::any_of(
        table.MstMissionTable->FindByMissionDisplayTab(MissionDisplayTab::Special), isRunning);
    const bool hasBirthday = characterUtil.CharacterBirthDayExists() != CharacterId{};
    std::vector<const MstHomeBanner*> banners;
    for (const MstHomeBanner& banner : table.MstHomeBannerTable->All()) {
        // The two extra conditions touch only their own type: without a birthday, a birthday
        // banner is dropped while the others stay.
        if (isRunning(banner) && (hasMission || banner.HomeBannerType != HomeBannerType::Mission) &&
            (hasBirthday || banner.HomeBannerType != HomeBannerType::CharacterBirthday))
            banners.push_back(&banner);
    }
    // Equal sort orders fall back to the id, so (1, 7) comes before (2, 3) and (2, 5), and the
    // order is the same each time.
    std::ranges::sort(banners, {},
                      [](const auto* banner) { return std::tuple(banner->SortOrder, banner->HomeBannerId); });
    return banners;
}

} // namespace k7n::Home
