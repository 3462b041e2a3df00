#pragma once

#include "engine/core/Cancellation.h"
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "engine/core/Task.h"
#include "engine/core/Values.h"
#include "schema/Forward.h"

#include <string>
#include <vector>

namespace k7n {

class IMissionUtil;
class ITable;
class ITextUtil;
class ITutorialUtil;
class IUserData;
namespace Notification {
struct NotificationInfo;
}

/// The banners that slide in while the player uses the app: missions that he has completed, and what begins
/// or ends within the hour. What may not be shown now waits.
class InAppNotificationTable final : public engine::Object
{
public:
    InAppNotificationTable();
    ~InAppNotificationTable() override;

    /// Takes what a response has brought, if anything, and looks for news.
    void UpdateInfo(const InAppNotificationInfo* info);
    /// Merges the missions' progress, refreshes the open mission screens and shows what there is to tell.
    void SendNotification();
    /// Screens that must not be disturbed switch the banners off. They are off until a screen allows them.
    void SetShouldDisplayNotification(bool value);
    void DestroyAllNotificationPop();
    void Forget();

    /// Banners with a number, for trying them out.
    std::vector<int> TestNotifications;

private:
    using NormalMission = engine::Shared<NormalMissionProgressNotification>;
    using ZembriPassMission = engine::Shared<ZembriPassMissionProgressNotification>;

    void SetNewsNotification();
    void AddNews(NewsType type, std::string name, engine::DateTime time);
    void Announce(const NewsNotification& news);
    engine::Task<> WaitForNews(engine::CancellationToken token);

    void TakeNormalMission(const NormalMissionProgressNotification& mission);
    void TakeZembriPassMission(const ZembriPassMissionProgressNotification& mission);
    std::string TextOf(const NewsNotification& news) const;
    engine::Task<> SendInAppNotification();

    void OnDestroy() override;

    engine::Inject<ITable> table;
    engine::Inject<ITextUtil> textUtil;
    engine::Inject<IMissionUtil> missionUtil;
    engine::Inject<ITutorialUtil> tutorialUtil;
    engine::Inject<IUserData> userData;

    std::vector<NormalMission> normalMissions;
    std::vector<ZembriPassMission> zembriPassMissions;
    std::vector<NewsNotification> newsNotifications;
    std::vector<NewsNotification> newsList; ///< More than an hour away.
    engine::CancellationSource newsPoll;

    std::vector<Notification::NotificationInfo> notificationInfos;
    engine::CancellationSource display;
    bool isNotification = false; ///< Banners are being shown.
    bool shouldDisplayNotification = false;
};

} // namespace k7n
