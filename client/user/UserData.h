#pragma once

#include "client/user/InAppNotificationTable.h"
#include "client/user/UserMissionTables.h"
#include "client/user/UserPuzzleMapTable.h"
#include "client/user/UserStoryTable.h"
#include "client/user/UserTables.h"
#include "engine/core/DateTime.h"

namespace k7n {

/// What the game server has told of the player once, not in tables. None until a login has brought it.
struct PlayerRecords
{
    engine::DateTime LastLoginTime;
    engine::Shared<k7n::DeviceInfo> DeviceInfo;
    engine::Shared<k7n::LoginInfo> LoginInfo;
    engine::Shared<k7n::LoginBonusResult> LoginBonusResult;
    engine::Shared<k7n::ProfileInfo> ProfileInfo;
    engine::Shared<k7n::TeamSpinInfo> TeamSpinInfo;
    engine::Shared<k7n::HomeSettingInfo> HomeSettingInfo;
    engine::Shared<k7n::SettingInfo> SettingInfo;
    engine::Shared<k7n::RankRewardInfo> RankRewardInfo;
    engine::List<engine::Shared<PresentBoxRewardInfo>> PresentBoxRewardInfos;
    engine::List<engine::Shared<PresentBoxRewardInfo>> PresentBoxRewardHistoryInfo;
    engine::List<engine::Shared<FriendInfo>> FriendInfos;
    engine::List<engine::Shared<HomeBackgroundInfo>> HomeBackgroundInfos;
};

/// The player as the game server knows him: the newest state that any response has told. Nobody else changes
/// it, and nothing of it is stored on the device. The tables are always there.
class IUserData : public engine::Object, public PlayerRecords
{
public:
    engine::Own<k7n::InAppNotificationTable> InAppNotificationTable;
    engine::Own<k7n::ParamInfoUserTable> ParamInfoUserTable;
    engine::Own<k7n::UserCharacterCardTable> UserCharacterCardTable;
    engine::Own<k7n::UserGachaTable> UserGachaTable;
    engine::Own<k7n::UserItemTable> UserItemTable;
    engine::Own<k7n::UserCharacterTable> UserCharacterTable;
    engine::Own<k7n::UserCampaignTable> UserCampaignTable;
    engine::Own<k7n::UserEventTable> UserEventTable;
    engine::Own<k7n::UserPuzzleMapTable> UserPuzzleMapTable;
    engine::Own<k7n::UserTeamPuzzleTable> UserTeamPuzzleTable;
    engine::Own<k7n::UserExchangeTable> UserExchangeTable;
    engine::Own<k7n::UserHonorTable> UserHonorTable;
    engine::Own<k7n::UserPinTable> UserPinTable;
    engine::Own<k7n::UserStoryTable> UserStoryTable;
    engine::Own<k7n::UserCostumeModelTable> UserCostumeModelTable;
    engine::Own<k7n::UserCostumeMiniTable> UserCostumeMiniTable;
    engine::Own<k7n::PurchaseTable> PurchaseTable;
    engine::Own<k7n::UserMissionTable> UserMissionTable;
    engine::Own<k7n::UserZembriPassMissionTable> UserZembriPassMissionTable;
    engine::Own<k7n::UserMusicTable> UserMusicTable;
    engine::Own<k7n::UserSupportCardListTable> UserSupportCardListTable;
    engine::Own<k7n::UserSpinSnapTable> UserSpinSnapTable;
    engine::Own<k7n::UserTeamStoryTable> UserTeamStoryTable;
    engine::Own<k7n::UserTutorialSlideTable> UserTutorialSlideTable;
    engine::Own<k7n::UserBeginnerMissionTable> UserBeginnerMissionTable;

    /// Merges all that a reward, present, purchase or exchange has given; none changes nothing.
    void UpdateRewards(const engine::Shared<RewardCategoryInfo>& rewards);
    /// Adds home backgrounds and updates those that the player has.
    void UpdateHomeBackgroundInfos(const engine::List<engine::Shared<HomeBackgroundInfo>>& infos);
    /// Another player comes: he begins as after the start of the app.
    void Forget();

protected:
    IUserData();
    ~IUserData() override;
};

/// The player's data with their tables from the container.
class UserData final : public IUserData
{
public:
    explicit UserData(engine::Container& container);
};

/// Registers the player's data with their tables, and the services that go by them.
void RegisterUser(engine::Container& container);

} // namespace k7n
