/*
 * Lists the people the player is tied to, out of the records in the user data, and sends follows
 * and unfollows to the server. The three calls share one path, which waits for the answer, then
 * corrects the caller's record and last runs the caller's callback. A call that fails leaves the
 * caller's record as it was.
 */
#include "game/friends/FriendUtil.h"

#include "client/frame/Feature.h"
#include "client/net/Endpoints.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "schema/ITable.h"
#include "schema/master/Profile.h"

namespace k7n {

static const Feature Friends([](engine::Container& container) {
    container.Register<FriendUtil, IFriendUtil>(engine::Lifetime::Single);
});

std::vector<IFriendUtil::Info> FriendUtil::GetFriends(Friend::FriendState state)
{
    using State = Friend::FriendState;
    // A mutual follow counts in both lists: one Follow, one Follower and one MutualFollow give two
    // entries for State::Follow and two for State::Follower. Guests are the recommended ones, and
    // another status belongs to no list.
    const auto belongs = [state](FriendStatus status) {
        switch (status) {
        case FriendStatus::Follow:
            return state == State::Follow;
        case FriendStatus::Follower:
            return state == State::Follower;
        case FriendStatus::MutualFollow:
            return state != State::Recommended;
        case FriendStatus::Guest:
            return state == State::Recommended;
        default:
            return false;
        }
    };
    std::vector<Info> friends;
    for (const Info& info : userData->FriendInfos) {
        if (belongs(info->FriendStatus))
            friends.push_back(info);
    }
    return friends;
}

// Mutual follows count as well. With a FollowLimit of 50, 49 of them give false and 50 give true.
bool FriendUtil::IsFollowCountMax()
{
    return GetFriends(Friend::FriendState::Follow).size() >=
           table->MstRankTable->FindByRank(paramUtil->GetRank()).FollowLimit;
}

Task<> FriendUtil::Send(Own<ApiCall> call, Options options, Delegate<void()> success)
{
    const ApiResult result =
        co_await apiManager->Send(call, {.ignoreErrorPopUp = options.ignoreErrorPopUp,
                                         .checksDateChange = !options.postWithoutDateChangeCheck});
    if (!result) {
        // The task ends normally after a failure, too, so whoever awaits it learns of the failure
        // only through failCallback.
        options.failCallback(result.status);
        co_return;
    }
    // The record is corrected first, so that the caller's callback already reads the new state.
    // The delegate may be empty, as it is for FriendFollowerUnFollowAPI.
    success();
    options.successCallback();
}

// The answer brings new records of everybody. The caller's own learns its state here.

Task<> FriendUtil::FriendFollowAPI(Info info, Options options)
{
    return Send(engine::New<k7n::FriendFollowAPI>(FriendFollowInParam{.FriendNo = info->FriendNo}),
                std::move(options), Lasting([info] {
                    // The lambda holds its own copy of info, because the answer comes after this
                    // method has returned.
                    info->FriendStatus = info->FriendStatus == FriendStatus::Follower
                                             ? FriendStatus::MutualFollow
                                             : FriendStatus::Follow;
                }));
}

Task<> FriendUtil::FriendUnFollowAPI(Info info, Options options)
{
    return Send(engine::New<k7n::FriendUnFollowAPI>(FriendUnFollowInParam{.FriendNo = info->FriendNo}),
                std::move(options), Lasting([info] {
                    info->FriendStatus = info->FriendStatus == FriendStatus::MutualFollow
                                             ? FriendStatus::Follower
                                             : FriendStatus::Guest;
                }));
}

Task<> FriendUtil::FriendFollowerUnFollowAPI(std::string friendNo, Options options)
{
    // Just a number is known here, so there is no record whose state could be corrected.
    return Send(engine::New<k7n::FriendFollowerUnFollowAPI>(
                    FriendFollowerUnFollowInParam{.FriendNo = std::move(friendNo)}),
                std::move(options), {});
}

} // namespace k7n
