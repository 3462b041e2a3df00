/*
 * Turns mission progress and the times of maintenance, events and shops into banners. UpdateInfo
 * only fills queues: missions go to one queue per kind, while AddNews hands news to Announce or,
 * when it is too early, keeps them in newsList, which WaitForNews watches. SendNotification then
 * merges the missions, makes texts of the completed ones and starts SendInAppNotification, which
 * shows one banner after another. So the missions from UpdateInfo count only after a
 * SendNotification. Two cancellation sources keep the waits single: newsPoll for the news and
 * display for the banners, whose loop is also guarded by isNotification.
 */
#include "client/user/InAppNotificationTable.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Missions.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/user/InAppNotification.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "schema/ITable.h"
#include "schema/files/SaveData.h"
#include "schema/master/Events.h"
#include "schema/master/Missions.h"
#include "schema/master/Shops.h"
#include "schema/master/System.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Player.h"

#include <algorithm>
#include <iterator>

namespace k7n {

using Notification::NotificationType;

namespace {

constexpr std::string_view ViewedKey = "inappnotification_viewed";
constexpr int SecondsAhead = 3600;
/// Whoever has completed more missions at once hears the last of them as a number.
constexpr int LongestRow = 3;

/// Screens on which the player gets something have the moment to themselves.
bool IsCelebrating()
{
    constexpr std::string_view Moments[] = {"LoginBonus",   "RankUpScene",       "ItemReceiveScene",
                                            "GachaArrival", "GachaAnimation",    "GachaResult",
                                            "StoryUnlock",  "GuidedTutorialEnd", "Campaign_BirthDay"};
    const std::string& screen = HistoryManager::GetLastLoadedSceneName();
    return std::ranges::any_of(
        Moments, [&](std::string_view moment) { return screen.find(moment) != std::string::npos; });
}

/// What maintenance news call each feature, as the maintenance table names it.
struct FeatureName
{
    std::string_view function;
    int textId;
};
constexpr FeatureName FeatureNames[] = {{"Card", 100083},       {"Friend", 100084},   {"Gacha", 100085},
                                        {"PresentBox", 100087}, {"Purchase", 100088}, {"Puzzle", 100089},
                                        {"Spin", 100090},       {"Exchange", 100091}, {"Story", 100092},
                                        {"Tutorial", 100093}};
constexpr std::string_view AllFeatures = "All";

bool IsAnnounced(ExchangeCategoryCode category)
{
    switch (category) {
    case ExchangeCategoryCode::SelectTicket:
    case ExchangeCategoryCode::GachaPt:
    case ExchangeCategoryCode::Event:
    case ExchangeCategoryCode::GuerrillaEvent:
        return true;
    default:
        return false;
    }
}

/// Shops without an end have one thousands of years away.
std::int64_t SecondsUntil(engine::DateTime time)
{
    // The division drops the fraction: 3600.9 seconds count as 3600, which is within SecondsAhead
    // and reads as 60 minutes.
    return TimeManager::GetTimeDifference(time).ticks / engine::TimeSpan::TicksPerSecond;
}

// The time belongs to the comparison, so an event that is moved to another hour is announced
// again.
bool IsSame(const NewsNotification& a, const NewsNotification& b)
{
    return a.newsType == b.newsType && a.name == b.name && a.time == b.time;
}

// Takes the first element off the queue before the caller works on it, so a loop over this also
// gets what is added meanwhile. On an empty queue `first` keeps its value.
template <class T>
bool TakeFirst(std::vector<T>& queue, T& first)
{
    if (queue.empty())
        return false;
    first = std::move(queue.front());
    queue.erase(queue.begin());
    return true;
}

/// One banner for what would read alike: a login counts for several missions.
void SkipCopies(const Notification::NotificationInfo& shown,
                std::vector<Notification::NotificationInfo>& others)
{
    // Type and text must both agree. The banner about to be shown has already left the queue, so
    // it can't remove itself.
    std::erase_if(others, [&](const auto& info) {
        return info.notificationType == shown.notificationType && info.text == shown.text;
    });
}

/// One banner for all completed missions that still wait.
void SumUpMissions(Notification::NotificationInfo& first, std::vector<Notification::NotificationInfo>& others)
{
    const auto isMission = [](const auto& info) {
        return info.notificationType == NotificationType::Mission;
    };
    if (!isMission(first))
        return;
    // The one in hand was taken out before, hence the 1: with two more waiting the text says 3.
    // When none waits, the mission keeps its own text.
    if (const auto count = std::erase_if(others, isMission))
        first.text = "ほか" + std::to_string(count + 1) + "件を達成しました";
}

} // namespace

// Defined here, where NotificationInfo is complete; the header only declares it, and destroying
// the vector of them needs the whole type.
InAppNotificationTable::InAppNotificationTable() = default;
InAppNotificationTable::~InAppNotificationTable() = default;

void InAppNotificationTable::OnDestroy()
{
    newsPoll.Cancel();
    display.Cancel();
}

void InAppNotificationTable::UpdateInfo(const InAppNotificationInfo* info)
{
    // Comes before the null check: news depend on the clock and the master data, so they are
    // looked for even when the response brought nothing.
    SetNewsNotification();
    if (!info)
        return;
    const auto isThere = [](const auto& progress) { return static_cast<bool>(progress); };
    // Null entries are left out here because SendNotification dereferences each queued mission
    // without another look.
    std::ranges::copy_if(info->NormalMissionProgressNotifications, std::back_inserter(normalMissions),
                         isThere);
    std::ranges::copy_if(info->ZembriPassMissionProgressNotifications, std::back_inserter(zembriPassMissions),
                         isThere);
}

void InAppNotificationTable::Forget()
{
    DestroyAllNotificationPop();
    normalMissions.clear();
    zembriPassMissions.clear();
    notificationInfos.clear();
    newsNotifications.clear();
}

// News

void InAppNotificationTable::SetNewsNotification()
{
    newsList.clear();
    // The list is built anew from the tables each time, and the fresh token ends the wait for the
    // former one; otherwise two loops would announce from the same list.
    const auto token = newsPoll.Renew();
    if (!table->MstMaintenanceTable.Data())
        return;

    for (const MstMaintenance& maintenance : table->MstMaintenanceTable->All()) {
        const auto* feature = std::ranges::find(
            FeatureNames, std::string_view(maintenance.MaintenanceFunction), &FeatureName::function);
        if (feature != std::end(FeatureNames))
            AddNews(NewsType::Maintenance, textUtil->GetText(feature->textId), maintenance.StartTime);
        else if (std::string_view(maintenance.MaintenanceFunction) == AllFeatures)
            AddNews(NewsType::Maintenance, std::string(AllFeatures), maintenance.StartTime);
    }
    for (const MstEvent& event : table->MstEventTable->All())
        AddNews(NewsType::Event, event.EventTitle, event.AggregateStartTime);
    for (const MstExchange& exchange : table->MstExchangeTable->All())
        if (IsAnnounced(exchange.ExchangeCategoryCode))
            AddNews(NewsType::ExchangeShop, exchange.ExchangeName, exchange.EndTime);

    if (!newsList.empty())
        WaitForNews(token).Forget();
}

void InAppNotificationTable::AddNews(NewsType type, std::string name, engine::DateTime time)
{
    if (time <= TimeManager::GetActualServerTime())
        return;
    NewsNotification news{.newsType = type, .name = std::move(name), .time = time};
    // Exactly 3600 seconds is announced now, 3601 waits in newsList.
    if (SecondsUntil(time) > SecondsAhead)
        newsList.push_back(std::move(news));
    else
        Announce(news);
}

/// Once: what was announced is remembered until it has come about.
void InAppNotificationTable::Announce(const NewsNotification& news)
{
    auto viewed = Util::LoadList<NewsNotification>(ViewedKey);
    // Stands before the cleaning and saving, so that a repeat writes nothing.
    if (std::ranges::any_of(viewed, [&](const auto& before) { return IsSame(before, news); }))
        return;
    // Only news still ahead can turn up again, as AddNews drops the past, so entries whose time
    // has come can go and the saved list stays short.
    std::erase_if(viewed,
                  [](const auto& before) { return before.time <= TimeManager::GetActualServerTime(); });
    viewed.push_back(news);
    Util::SaveList(ViewedKey, viewed);
    newsNotifications.push_back(news);
}

// Ends when newsList is empty. Each round sleeps until some of the news are due, hands these to
// Announce and shows them itself, since no response need come at that moment.
engine::Task<> InAppNotificationTable::WaitForNews(engine::CancellationToken token)
{
    const auto isDue = [](const NewsNotification& news) { return SecondsUntil(news.time) <= SecondsAhead; };
    while (!newsList.empty()) {
        // Twice a second, so that the first look never comes when a minute less is left.
        co_await engine::WaitUntil(
            [this, isDue, next = engine::Loop::Get().Time() + 0.5]() mutable {
                const double now = engine::Loop::Get().Time();
                if (now < next)
                    return false;
                next = now + 0.5;
                return newsList.empty() || std::ranges::any_of(newsList, isDue);
            },
            token);
        // News not yet due move to the front in their order and the due ones form the tail, so one
        // erase removes them. With 5000, 3600 and 4000 seconds left, the list becomes 5000, 4000,
        // 3600 and loses the last.
        const auto due = std::ranges::stable_partition(newsList, std::not_fn(isDue));
        std::ranges::for_each(due, [this](const NewsNotification& news) { Announce(news); });
        newsList.erase(due.begin(), due.end());
        SendNotification();
    }
}

std::string InAppNotificationTable::TextOf(const NewsNotification& news) const
{
    // Whole minutes, rounded down: 3599 seconds read as 59.
    const std::string minutes = std::to_string(SecondsUntil(news.time) / 60);
    if (news.newsType == NewsType::Maintenance && std::string_view(news.name) == AllFeatures)
        return Util::ReplaceAll(textUtil->GetText(100094), "<val>", minutes);

    const int textId = news.newsType == NewsType::ExchangeShop ? 100096
                       : news.newsType == NewsType::Event      ? 100109
                                                               : 100095;
    const std::string text = Util::ReplaceAll(textUtil->GetText(textId), "<val1>", news.name);
    return Util::ReplaceAll(text, "<val2>", minutes);
}

// Missions

void InAppNotificationTable::TakeNormalMission(const NormalMissionProgressNotification& progress)
{
    // The progress is recorded whatever the status and before the checks below, which only decide
    // on the banner.
    userData->UserMissionTable->UpdateInfos(MissionInfo{.MissionId = progress.MissionId,
                                                        .MissionSequenceNo = progress.MissionSequenceNo,
                                                        .MissionProgress = progress.MissionProgress,
                                                        .MissionStatus = progress.MissionStatus});
    // A login can complete one before the texts about it have been loaded.
    if (progress.MissionStatus != MissionStatus::Complete || !table->MstMissionTable.Data())
        return;

    const auto* mission = table->MstMissionTable->TryFindByMissionId(progress.MissionId);
    const auto* step = table->MstMissionSequenceTable->TryFindByMissionIdAndMissionSequenceNo(
        progress.MissionId, progress.MissionSequenceNo);
    if (!mission || !step) {
        engine::LogWarning("the master data lack the completed mission " + EnumText(progress.MissionId));
        return;
    }
    if (mission->MissionDisplayTab == MissionDisplayTab::Beginner &&
        missionUtil->GetUnlockedBeginnerMissionDay() < mission->BeginnerMissionDay)
        return;
    notificationInfos.push_back(
        {NotificationType::Mission,
         Util::ReplaceAll(mission->Description, "#", Util::GroupDigits(step->Border))});
}

void InAppNotificationTable::TakeZembriPassMission(const ZembriPassMissionProgressNotification& progress)
{
    userData->UserZembriPassMissionTable->UpdateInfos(
        ZembriPassMissionInfo{.ZembriPassMissionId = progress.ZembriPassMissionId,
                              .ZembriPassMissionSequenceNo = progress.ZembriPassMissionSequenceNo,
                              .MissionProgress = progress.MissionProgress,
                              .NormalMissionStatus = progress.NormalMissionStatus,
                              .PremiumMissionStatus = progress.PremiumMissionStatus});
    // Only the normal status calls for a banner; the premium one is merely recorded.
    if (progress.NormalMissionStatus == MissionStatus::Complete)
        notificationInfos.push_back(
            {NotificationType::Mission,
             Util::ReplaceAll(textUtil->GetText(100097), "<val>", std::to_string(progress.MissionProgress))});
}

// Display

void InAppNotificationTable::SendNotification()
{
    for (NormalMission mission; TakeFirst(normalMissions, mission);)
        TakeNormalMission(*mission);
    for (ZembriPassMission mission; TakeFirst(zembriPassMissions, mission);)
        TakeZembriPassMission(*mission);
    for (int number = 0; TakeFirst(TestNotifications, number);) {
        const std::string n = std::to_string(number);
        notificationInfos.push_back({NotificationType::Mission, "第" + n + "のアプリ内通知です十五文字第" +
                                                                    n + "のアプリ内通知です十五文字"});
    }
    userData->UserMissionTable->RefreshMissionList();
    // If a banner loop is running already, this call returns at once and that loop finds the new
    // entries when it looks at the queues again.
    SendInAppNotification().Forget();
}

engine::Task<> InAppNotificationTable::SendInAppNotification()
{
    if (isNotification || !shouldDisplayNotification || tutorialUtil->IsPlayingGuidedTutorialMode())
        co_return;
    isNotification = true;
    const auto token = display.Renew();
    const auto isFree = [this] {
        return !IsCelebrating() && !QuietMoment::IsNow() && !tutorialUtil->IsPlayingGuidedTutorialMode();
    };
    int count = 0;
    while (!notificationInfos.empty() || !newsNotifications.empty()) {
        co_await engine::WaitUntil(isFree, token);
        Notification::NotificationInfo info;
        // Checked before anything is taken, so that the entries stay queued for a later call when
        // there is no place to show them.
        if (!InAppNotification::Instance())
            break;
        // Missions go first; news are taken only when no mission waits. News with less than a
        // minute left are dropped, as they would read as 0 minutes.
        if (NewsNotification news; !TakeFirst(notificationInfos, info)) {
            // The minutes are counted when they are told.
            if (!TakeFirst(newsNotifications, news) || SecondsUntil(news.time) < 60)
                continue;
            info = {NotificationType::News, TextOf(news)};
        }
        SkipCopies(info, notificationInfos);
        // With five different missions waiting, the first two get their own banners; the third
        // finds two more behind it and speaks for three.
        if (++count >= LongestRow)
            SumUpMissions(info, notificationInfos);
        co_await InAppNotification::Instance()->ShowInAppNotification(info);
        // Whoever cancelled has reset isNotification, and a new loop may have set it since, so
        // this one leaves without touching it.
        if (token.IsCancellationRequested())
            co_return;
    }
    isNotification = false;
}

void InAppNotificationTable::SetShouldDisplayNotification(bool value)
{
    shouldDisplayNotification = value;
    if (!value)
        DestroyAllNotificationPop();
    SendNotification();
}

void InAppNotificationTable::DestroyAllNotificationPop()
{
    display.Cancel();
    // The cancelled loop doesn't reset this itself; left true, it would keep SendInAppNotification
    // from starting again. Queued entries stay and are shown by the next loop.
    isNotification = false;
    if (auto* pops = InAppNotification::Instance())
        pops->DestroyAllPop();
}

} // namespace k7n
