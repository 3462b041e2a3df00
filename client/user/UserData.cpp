/*
 * Keeps the player's state: merges what responses bring, clears it for another player, and
 * registers it with its services. `TablesOf` is the one list of the tables, and the constructor,
 * `Forget` and `RegisterUser` all go through it. A table missing from that list would be neither
 * registered, nor filled in, nor cleared. `RegisterUser` has to run before a `UserData` is made,
 * because the constructor resolves each table from the container.
 */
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
#include <tuple>
#include <utility>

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

// Backgrounds are kept in a plain list, so the id is searched for. With 1 and 2 held, an update
// with 2 and 3 leaves 1, the new 2, and 3. The held record is replaced, not changed, so whoever
// kept the old one doesn't see the update.
void IUserData::UpdateHomeBackgroundInfos(const engine::List<engine::Shared<HomeBackgroundInfo>>& infos)
{
    for (const auto& info : infos) {
        if (!info)
            continue;
        // Looks into each held record, so the list must have no empty entries; the check above
        // keeps them from getting in here.
        const auto held = std::ranges::find(HomeBackgroundInfos, info->BackgroundId,
                                            [](const auto& owned) { return owned->BackgroundId; });
        if (held == HomeBackgroundInfos.end())
            HomeBackgroundInfos.push_back(info);
        else
            *held = info;
    }
}

/// Every table there is.
static auto TablesOf(IUserData& user)
{
    // `std::tie` gives references to the members, which is what lets the constructor assign them
    // through this tuple.
    return std::tie(user.InAppNotificationTable, user.ParamInfoUserTable, user.UserCharacterCardTable,
                    user.UserGachaTable, user.UserItemTable, user.UserCharacterTable, user.UserCampaignTable,
                    user.UserEventTable, user.UserPuzzleMapTable, user.UserTeamPuzzleTable,
                    user.UserExchangeTable, user.UserHonorTable, user.UserPinTable, user.UserStoryTable,
                    user.UserCostumeModelTable, user.UserCostumeMiniTable, user.PurchaseTable,
                    user.UserMissionTable, user.UserZembriPassMissionTable, user.UserMusicTable,
                    user.UserSupportCardListTable, user.UserSpinSnapTable, user.UserTeamStoryTable,
                    user.UserTutorialSlideTable, user.UserBeginnerMissionTable);
}

void IUserData::Forget()
{
    // The cast limits the assignment to the `PlayerRecords` part. The tables stay the same objects
    // and are emptied one by one, so references to them remain good.
    static_cast<PlayerRecords&>(*this) = {};
    std::apply([](auto&... tables) { (tables->Forget(), ...); }, TablesOf(*this));
}

UserData::UserData(engine::Container& container)
{
    // `T` comes from the type of each member, so every table is resolved by its own class.
    const auto take = [&container]<class T>(engine::Own<T>& table) {
        table = engine::Own<T>(&container.Resolve<T>());
    };
    std::apply([&take](auto&... tables) { (take(tables), ...); }, TablesOf(*this));
}

// The pointer only carries the tuple's type, from which `Tables` is deduced. It is null and must
// not be read.
template <class... Tables>
static void RegisterTables(engine::Container& container, const std::tuple<engine::Own<Tables>&...>* /*all*/)
{
    (container.Register<Tables>(engine::Lifetime::Single), ...);
}

void RegisterUser(engine::Container& container)
{
    using engine::Lifetime;
    container.Register<UserData, IUserData>(Lifetime::Single);
    // `decltype` doesn't evaluate the call, so the list of table types is had without any
    // `IUserData` object.
    constexpr decltype(TablesOf(std::declval<IUserData&>()))* all = nullptr;
    RegisterTables(container, all);
    container.Register<ParamUtil, IParamUtil>(Lifetime::Single);
    container.Register<RewardUtil, IRewardUtil>(Lifetime::Single);
    container.Register<ResultUtil, IResultUtil>(Lifetime::Single);
}

} // namespace k7n
