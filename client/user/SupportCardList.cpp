/*
 * Hands out the stored lists of support users in turn while they are fresh, and otherwise asks the
 * server and begins again with list 0.
 */
#include "client/net/Endpoints.h"
#include "client/user/UserTables.h"
#include "engine/core/Loop.h"
#include "schema/messages/Friends.h"

namespace k7n {

engine::Task<engine::List<FriendInfoData>> UserSupportCardListTable::UpdateSupportUserLists()
{
    const double now = engine::Loop::Get().RealtimeSinceStartup();
    if (!supportUserLists.IsNull() && lastUpdateTime && now - *lastUpdateTime <= UPDATE_DURATION * 60) {
        index = (index + 1) % MAX_LIST;
        // Where few players lend cards, some lists are empty. Those help nobody.
        if (auto candidates = GetSetFriendInfoData(index); !candidates.empty())
            co_return candidates;
    }
    index = 0;
    // A failed request leaves the old time, so lists that have expired are asked for again at the
    // next call.
    if (co_await apiManager->Send(engine::New<SupportUserListAPI>(), {}))
        lastUpdateTime = engine::Loop::Get().RealtimeSinceStartup();
    co_return GetSetFriendInfoData(0);
}

} // namespace k7n
