#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/System.h"
#include "schema/messages/Friends.h"

#include <optional>
#include <string>
#include <vector>

namespace k7n {

namespace Friend {

/// The tabs of the friend screens.
enum class FriendState : std::int32_t
{
    Follow = 0,
    Follower = 1,
    Recommended = 2
};

} // namespace Friend

class IFriendUtil : public engine::Object
{
public:
    using Info = engine::Shared<FriendInfo>;
    virtual std::vector<Info> GetFriends(Friend::FriendState) { return {}; }
    /// Whether the player follows as many as a player of this rank can.
    virtual bool IsFollowCountMax() { return false; }

    // What the game server does with them. The record knows its new state when `successCallback` comes; after
    // a failure the status is missing if the server didn't tell any.
    struct Options
    {
        Delegate<void()> successCallback;
        Delegate<void(std::optional<ErrorStatusCode>)> failCallback;
        bool ignoreErrorPopUp = false;
        bool postWithoutDateChangeCheck = false;
    };
    virtual void FriendFollowAPI(Info, Options) {}
    virtual void FriendUnFollowAPI(Info, Options) {}
    /// Makes somebody follow the player no longer.
    virtual void FriendFollowerUnFollowAPI(std::string /*friendNo*/, Options) {}
};

class IProfileUtil : public engine::Object
{
public:
    /// Puts the icon before the name of a piece, which stands in the middle or, when it is too long, scrolls.
    virtual void SetProfileMusicIconPos(engine::Node* /*icon*/, engine::Node* /*textContent*/,
                                        engine::Node* /*textViewport*/)
    {
    }
};

} // namespace k7n
