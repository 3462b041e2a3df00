#pragma once

#include "client/frame/packs/Social.h"
#include "schema/enums/System.h"
#include "schema/messages/Friends.h"

#include <optional>
#include <string>
#include <vector>

namespace k7n {

class IFriendUtil : public engine::Object
{
public:
    using Info = engine::Shared<FriendInfo>;
    virtual std::vector<Info> GetFriends(Friend::FriendState) = 0;
    /// Whether the player follows as many as a player of this rank can.
    virtual bool IsFollowCountMax() = 0;

    // What the game server does with them. The record knows its new state when `successCallback` comes; after
    // a failure the status is missing if the server didn't tell any.
    struct Options
    {
        Delegate<void()> successCallback;
        Delegate<void(std::optional<ErrorStatusCode>)> failCallback;
        bool ignoreErrorPopUp = false;
        bool postWithoutDateChangeCheck = false;
    };
    virtual Task<> FriendFollowAPI(Info, Options) = 0;
    virtual Task<> FriendUnFollowAPI(Info, Options) = 0;
    /// Makes somebody follow the player no longer.
    virtual Task<> FriendFollowerUnFollowAPI(std::string friendNo, Options) = 0;
};

} // namespace k7n
