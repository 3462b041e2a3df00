#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Events.h"
#include "schema/enums/Shops.h"

#include <string>

namespace k7n {

/// Whose page the news' window for details shows.
enum class DetailType : std::int32_t
{
    None = -1,
    GachaDetail = 0,
    SubscDetail = 1
};

} // namespace k7n

/// What the news are opened with. `wun` is a page's layout.
namespace k7n::News {

struct NewsDataPack
{
    NoticeType type{}; ///< Whose tab comes first; 0 for any.
};
struct NewsDetailSceneDataPack
{
    std::string wun;
    DetailType detailType{};
    GachaId gachaId{};
};
struct NewsOverviewSceneDataPack
{
    NoticeId noticeId{};
    std::string wun;
    std::string title;
    Delegate<void()> RefreshCallBack;
};
struct NewsPreViewSceneDataPack
{
    std::string xml; ///< A page as those see it who write the news.
    NoticeId id{};
    std::string title;
    Delegate<void()> RefreshCallBack;
};

} // namespace k7n::News
