#pragma once

#include "client/frame/Mvp.h"
#include "schema/messages/Friends.h"
#include "schema/messages/Profile.h"

#include <vector>

/// What profiles and friends are opened with.
namespace k7n::Profile {

enum class ProfileSceneOpenType : std::int32_t
{
    User = 0,
    Friend = 1
};
struct ProfileSceneDataPack
{
    k7n::Profile::ProfileSceneOpenType ProfileSceneOpenType{};
    engine::Shared<k7n::FriendInfo> FriendInfo;
    // What follows belongs to the screen itself.
    int teamIndex = 0; ///< The favourite card's place for which another one is being chosen.
    int shownPage = 0;
};

/// The pages on which the player edits his profile.
enum class SettingItem : std::int32_t
{
    Profile = 0,
    Honor = 1,
    Pin = 2,
    Public = 4,
    Bgm = 5
};
struct ProfileEditSceneDataPack
{
    k7n::Profile::SettingItem SettingItem{};
    ProfileEditInParam Unsaved; ///< What the player had changed by then.
    ProfileEditInParam Saved;   ///< What was saved by then.
};

} // namespace k7n::Profile

namespace k7n::Friend {

/// The tabs of the friend screens.
enum class FriendState : std::int32_t
{
    Follow = 0,
    Follower = 1,
    Recommended = 2
};
enum class SortType : std::int32_t
{
    Login = 0,
    Rank = 1,
    Register = 2 ///< When they began to play.
};
/// The screen keeps here how the player wants it.
struct FriendSceneDataPack
{
    FriendState state{};
    SortType sortType{};
    bool isAscending = false;
    bool needRefresh = true;
};

enum class FriendOpenType : std::int32_t
{
    Friend = 1,
    Profile = 2,
    Puzzle = 3
};
enum class FriendPopUpType : std::int32_t
{
    FollowConfirmation = 0,
    MultiFollowConfirmation = 1,
    FollowerUnfollowConfirmation = 2,
    Follow = 3,
    UnFollow = 4,
    FollowerUnfollow = 5,
    Text = 6
};
struct FriendPopupSceneDataPack
{
    FriendOpenType openType = FriendOpenType::Friend;
    FriendPopUpType popUpType{};
    std::vector<engine::Shared<FriendInfo>> friendInfoList;
    Delegate<void()> CloseCallback;
};

} // namespace k7n::Friend
