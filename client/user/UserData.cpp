#include "client/user/UserData.h"

#include "client/user/ParamUtil.h"
#include "client/user/ResultUtil.h"
#include "client/user/RewardUtil.h"
#include "schema/messages/Account.h"
#include "schema/messages/Friends.h"
#include "schema/messages/Home.h"
#include "schema/messages/Items.h"
#include "schema/messages/Login.h"
#include "schema/messages/Player.h"
#include "schema/messages/Profile.h"
#include "schema/messages/Settings.h"
#include "schema/messages/Teams.h"

#include <algorithm>

namespace k7n {

IUserData::IUserData() = default;
IUserData::~IUserData() = default;

void IUserData::UpdateRewards(const engine::Shared<RewardCategoryInfo>& rewards)
{
    if (!rewards)
        return;
    UserCharacterCardTable->UpdateInfos(rewards->CharacterCardInfos);
    UserItemTable->UpdateInfos(rewards->ItemInfos);
    UpdateHomeBackgroundInfos(rewards->HomeBackgroundInfos);
    UserCostumeModelTable->UpdateInfos(rewards->CostumeModelInfos);
    UserCostumeMiniTable->UpdateInfos(rewards->CostumeMiniInfos);
    UserHonorTable->UpdateInfos(rewards->HonorInfos);
    UserPinTable->UpdateInfos(rewards->PinInfos);
    UserMusicTable->UpdateInfos(rewards->MusicInfos);
}

void IUserData::UpdateHomeBackgroundInfos(const engine::List<engine::Shared<HomeBackgroundInfo>>& infos)
{
    for (const auto& info : infos) {
        if (!info)
            continue;
        const auto held = std::ranges::find(HomeBackgroundInfos, info->BackgroundId,
                                            [](const auto& owned) { return owned->BackgroundId; });
        if (held == HomeBackgroundInfos.end())
            HomeBackgroundInfos.push_back(info);
        else
            *held = info;
    }
}

UserData::UserData(engine::Container& container)
{
    const auto take = [&container]<class T>(engine::Own<T>& table) {
        table = engine::Own<T>(&container.Resolve<T>());
    };
    take(InAppNotificationTable);
    take(ParamInfoUserTable);
    take(UserCharacterCardTable);
    take(UserGachaTable);
    take(UserItemTable);
    take(UserCharacterTable);
    take(UserCampaignTable);
    take(UserEventTable);
    take(UserPuzzleMapTable);
    take(UserTeamPuzzleTable);
    take(UserExchangeTable);
    take(UserHonorTable);
    take(UserPinTable);
    take(UserStoryTable);
    take(UserCostumeModelTable);
    take(UserCostumeMiniTable);
    take(PurchaseTable);
    take(UserMissionTable);
    take(UserZembriPassMissionTable);
    take(UserMusicTable);
    take(UserSupportCardListTable);
    take(UserSpinSnapTable);
    take(UserTeamStoryTable);
    take(UserTutorialSlideTable);
    take(UserBeginnerMissionTable);
}

namespace {

template <class... Tables>
void RegisterTables(engine::Container& container)
{
    (container.Register<Tables>(engine::Lifetime::Single), ...);
}

} // namespace

void RegisterUser(engine::Container& container)
{
    using engine::Lifetime;
    container.Register<UserData, IUserData>(Lifetime::Single);
    RegisterTables<InAppNotificationTable, ParamInfoUserTable, UserCharacterCardTable, UserGachaTable,
                   UserItemTable, UserCharacterTable, UserPuzzleMapTable, UserTeamPuzzleTable,
                   UserExchangeTable, UserHonorTable, UserPinTable, UserStoryTable, UserCostumeModelTable,
                   UserCostumeMiniTable, PurchaseTable, UserMissionTable, UserZembriPassMissionTable,
                   UserEventTable, UserCampaignTable, UserMusicTable, UserSupportCardListTable,
                   UserSpinSnapTable, UserTeamStoryTable, UserTutorialSlideTable, UserBeginnerMissionTable>(
        container);
    container.Register<ParamUtil, IParamUtil>(Lifetime::Single);
    container.Register<RewardUtil, IRewardUtil>(Lifetime::Single);
    container.Register<ResultUtil, IResultUtil>(Lifetime::Single);
}

} // namespace k7n
