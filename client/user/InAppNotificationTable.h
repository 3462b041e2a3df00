#pragma once

#include "engine/core/Cancellation.h"
#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "engine/core/Task.h"
#include "schema/Forward.h"

#include <deque>
#include <string>
#include <vector>

namespace k7n {

/// The banners that slide in while the player uses the app: missions that he has completed, and what begins
/// or ends within the hour.
class InAppNotificationTable final : public engine::Object
{
public:
    InAppNotificationTable();
    ~InAppNotificationTable() override;

    /// Takes what a response brought, if anything, and looks for news.
    void UpdateInfo(const InAppNotificationInfo* info);
    /// Merges the missions' progress and shows what there is to tell.
    void SendNotification();
    /// Screens that must not be disturbed switch the banners off; what comes meanwhile waits.
    void SetShouldDisplayNotification(bool value);
    void DestroyAllNotificationPop();
};

} // namespace k7n
