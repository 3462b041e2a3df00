/*
 * Plain data with which one screen opens another: the opener fills in a pack, and the screen reads
 * it. Ids and enums begin at zero and callbacks begin empty, so what a pack means by default
 * depends on which enum member is 0.
 */
#pragma once

#include "client/frame/services/EventUtil.h"
#include "schema/enums/Characters.h"
#include "schema/enums/Events.h"
#include "schema/enums/Shops.h"
#include "schema/messages/Friends.h"

#include <functional>
#include <string>
#include <vector>

/// What news, events, campaigns, profiles and friends are opened with.
namespace k7n {

// A value-initialised field holds GachaDetail, not None, since None is -1.
enum class DetailType : std::int32_t
{
    None = -1,
    GachaDetail = 0,
    SubscDetail = 1
};

namespace News {

struct NewsDataPack
{
    NoticeType type{}; ///< Whose tab comes first; 0 for any.
};
struct NewsDetailSceneDataPack
{
    std::string wun; ///< The page's layout.
    DetailType detailType{};
    GachaId gachaId{};
};
struct NewsOverviewSceneDataPack
{
    NoticeId noticeId{};
    std::string wun;
    std::string title;
    // Empty unless set; calling an empty std::function throws, so test it first.
    std::function<void()> RefreshCallBack;
};

} // namespace News

namespace Profile {

enum class ProfileSceneOpenType : std::int32_t
{
    User = 0,
    Friend = 1
};
struct ProfileSceneDataPack
{
    // Qualified because the member has its type's name. Left alone, it means User.
    k7n::Profile::ProfileSceneOpenType ProfileSceneOpenType{};
    engine::Shared<k7n::FriendInfo> FriendInfo;
};

} // namespace Profile

namespace Friend {

// Has no member for 0, so a pack's openType names nothing until the opener sets it.
enum class FriendOpenType : std::int32_t
{
    Friend = 1,
    Profile = 2,
    Puzzle = 3
};
// Here 0 is a real choice: an unset popUpType reads as FollowConfirmation.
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
    FriendOpenType openType{};
    FriendPopUpType popUpType{};
    std::vector<engine::Shared<FriendInfo>> friendInfoList;
    std::function<void()> CloseCallback;
};

} // namespace Friend

namespace Event {

struct EventHomeSceneDataPack
{
    EventId eventId{};
    Own<EventData> eventData;
    // Stays false unless the opener sets it.
    bool IsInitialPlayBgm = false;
};
struct RankingDataPack
{
    Own<EventData> eventData;
};

} // namespace Event

namespace Campaign {

struct CampaignDataPack
{
    CampaignId id{};
    std::string xml; ///< The page's layout.
};
struct Campaign_BirthDaySceneDataPack
{
    CharacterId id{};
    CampaignId campaignId{};
    bool isOverrideSelecteId = false;
};

} // namespace Campaign
} // namespace k7n
