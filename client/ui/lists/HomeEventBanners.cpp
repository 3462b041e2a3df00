/*
 * Fills the home banners with the events whose time is running and keeps their remaining time
 * current. SetBanners hands over the entries, makes the dots, restarts the turning and starts
 * FollowTime. Every 30 seconds that loop gathers the events anew: if the ids or their order
 * differ, it ends by calling SetBanners, which starts the next loop; otherwise it has the shown
 * entries updated.
 */
#include "client/ui/lists/HomeEventBanners.h"

#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/services/EventUtil.h"
#include "client/ui/MainButton.h"
#include "engine/core/Loop.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Events.h"
#include "schema/master/Home.h"

#include <algorithm>

namespace k7n::Home {

REGISTER_COMPONENT(HomeEventBannerContent, LoopContent, logoBtn, logo, defaultSprite, label, labelText)
REGISTER_COMPONENT(HomeEventBannerContentLoop, AutoSwipePageContentLoopHorizontal<Own<HomeEventBannerData>>)

namespace {

constexpr int StartText = 10000058;
constexpr int OpenText = 10000059;
constexpr int EndText = 10000060;
constexpr int DaysText = 10000061;
constexpr int HoursText = 10000062;
constexpr int MinutesText = 10000063;

// The first home banner of the event type that points to this event gives the picture; without
// one, the event's own logo file does.
std::string PictureOf(const ITable& table, const MstEvent& event)
{
    for (const MstHomeBanner& banner : table.MstHomeBannerTable->All()) {
        if (banner.HomeBannerType == HomeBannerType::Event &&
            static_cast<EventId>(banner.HomeBannerTargetId) == event.EventId)
            return banner.HomeBannerFileName;
    }
    return event.LogoFileName;
}

} // namespace

// The number is cut, not rounded, and the limits belong to the smaller unit: 80 hours give the
// open text without a number, 60 hours give 2 days, exactly 24 hours give 24 hours, and exactly 60
// minutes give 60 minutes.
std::pair<int, int> RemainingText(engine::TimeSpan left)
{
    if (left.TotalDays() > 3)
        return {OpenText, 0};
    if (left.TotalHours() > 24)
        return {DaysText, static_cast<int>(left.TotalDays())};
    if (left.TotalMinutes() > 60)
        return {HoursText, static_cast<int>(left.TotalHours())};
    return {MinutesText, static_cast<int>(left.TotalMinutes())};
}

void HomeEventBannerContent::Init(const Callbacks& funcList)
{
    // `info` is read at the click, not here, so a pooled object that has been given another entry
    // since then reports the one it shows.
    if (!funcList.empty())
        logoBtn->OnClick.Set({this, [this, tell = funcList.front()] { tell(info); }});
}

void HomeEventBannerContent::ShowData()
{
    using Event::EventStatus;
    picture.Show(logo, info->PictureFileName, defaultSprite);
    info->eventStatus = eventUtil->GetEventStatus(info->eventId);
    int text = 0;
    int number = 0;
    if (info->eventStatus == EventStatus::Start)
        text = StartText;
    else if (info->eventStatus == EventStatus::Open)
        std::tie(text, number) = RemainingText(info->openEndTime - TimeManager::GetActualServerTime());
    else if (info->eventStatus == EventStatus::Aggregate || info->eventStatus == EventStatus::Announcement)
        text = EndText;
    // A status that none of the branches names leaves the text at 0, and the label is hidden.
    label->SetActive(text != 0);
    const StringReplaceParam value{"<val>", std::to_string(number)};
    if (text != 0)
        textUtil->SetLabelText(labelText, text, {&value, 1});
}

void HomeEventBannerContentLoop::SetBanners(std::vector<Own<HomeEventBannerData>> banners)
{
    RefreshInfoList(std::move(banners));
    // Comes after the refresh, because both the dots and the restart go by the number of entries.
    CreatePageContent();
    OnReStart();
    FollowTime(following.Renew()).Forget();
}

/// What is told of the time left stays true, and events come and go while the player looks on.
Task<> HomeEventBannerContentLoop::FollowTime(CancellationToken token)
{
    constexpr auto event = [](const Own<HomeEventBannerData>& banner) { return banner->eventId; };
    for (;;) {
        co_await engine::Delay(30'000, token);
        auto banners = GetEventBanners(*table);
        // Only the ids are compared. With the same ones in the same order, the entries already in
        // the list stay and the new objects are dropped.
        if (!std::ranges::equal(banners, infoList, {}, event, event))
            co_return SetBanners(std::move(banners));
        UpdateContentList();
    }
}

std::vector<Own<HomeEventBannerData>> GetEventBanners(const ITable& table)
{
    std::vector<Own<HomeEventBannerData>> banners;
    for (const MstEvent& event : table.MstEventTable->All()) {
        if (!TimeManager::ValidTimeCheck(event.StartTime, event.EndTime))
            continue;
        auto banner = engine::New<HomeEventBannerData>();
        banner->eventId = event.EventId;
        banner->EventFormat = event.EventFormat;
        banner->LogoFileName = event.LogoFileName;
        banner->PictureFileName = PictureOf(table, event);
        banner->SortOrder = event.SortOrder;
        banner->openTime = event.OpenStartTime;
        // The countdown runs to the start of the aggregation, not to the event's end, so a banner
        // can still be listed when it has no open time left.
        banner->openEndTime = event.AggregateStartTime;
        banners.push_back(std::move(banner));
    }
    // Events with the same SortOrder keep the order of the table.
    std::ranges::stable_sort(banners, {}, [](const auto& banner) { return banner->SortOrder; });
    return banners;
}

} // namespace k7n::Home
