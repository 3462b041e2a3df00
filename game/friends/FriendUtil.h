/*
 * Declares the service behind IFriendUtil: it filters the player's relations out of the user data,
 * compares their number with the limit of his rank, and passes the three server calls through one
 * private method.
 */
#pragma once

#include "client/frame/services/Social.h"
#include "client/net/Api.h"

namespace k7n {

class IParamUtil;
class ITable;

class FriendUtil : public IFriendUtil
{
public:
    std::vector<Info> GetFriends(Friend::FriendState state) override;
    bool IsFollowCountMax() override;
    Task<> FriendFollowAPI(Info info, Options options) override;
    Task<> FriendUnFollowAPI(Info info, Options options) override;
    Task<> FriendFollowerUnFollowAPI(std::string friendNo, Options options) override;

private:
    Task<> Send(Own<ApiCall> call, Options options, Delegate<void()> success);

    Inject<IApiManager> apiManager;
    Inject<IUserData> userData;
    Inject<IParamUtil> paramUtil;
    Inject<ITable> table;
};

} // namespace k7n
