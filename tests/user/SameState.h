#pragma once

#include "client/user/UserData.h"
#include "engine/codec/Values.h"
#include "schema/messages/Friends.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Player.h"
#include "schema/messages/Profile.h"
#include "schema/messages/Stories.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace k7n {

/// All records of a list as bytes, whatever their order.
template <class T>
std::vector<engine::Bytes> Written(const engine::List<engine::Shared<T>>& records)
{
    std::vector<engine::Bytes> all;
    for (const auto& record : records) {
        engine::codec::Writer writer;
        if (record)
            Write(writer, *record);
        all.emplace_back(writer.View().begin(), writer.View().end());
    }
    std::ranges::sort(all);
    return all;
}

template <class T>
void ExpectSame(const char* what, const engine::List<engine::Shared<T>>& a,
                const engine::List<engine::Shared<T>>& b)
{
    EXPECT_TRUE(Written(a) == Written(b)) << what;
}

/// Two clients know the same of a player.
inline void ExpectSame(const IUserData& a, const IUserData& b)
{
    const auto same = [&](const char* what, auto table) { ExpectSame(what, table(a), table(b)); };
    same("cards", [](auto& user) { return user.UserCharacterCardTable->GetAllData(); });
    same("characters", [](auto& user) { return user.UserCharacterTable->GetAllData(); });
    // An item that is used up may be left out.
    same("items", [](auto& user) { return user.UserItemTable->GetPossessItemInfoList(); });
    same("costumes", [](auto& user) { return user.UserCostumeModelTable->GetAllData(); });
    same("small costumes", [](auto& user) { return user.UserCostumeMiniTable->GetAllData(); });
    same("honors", [](auto& user) { return user.UserHonorTable->GetAllData(); });
    same("pins", [](auto& user) { return user.UserPinTable->GetAllData(); });
    same("music", [](auto& user) { return user.UserMusicTable->GetAllData(); });
    same("backgrounds", [](auto& user) { return user.HomeBackgroundInfos; });
    same("missions", [](auto& user) { return user.UserMissionTable->GetAllData(); });
    same("pass missions", [](auto& user) { return user.UserZembriPassMissionTable->GetAllData(); });
    same("main stories", [](auto& user) { return user.UserStoryTable->GetAllMainStoryData(); });
    same("card stories", [](auto& user) { return user.UserStoryTable->GetAllCharacterCardStoryData(); });
    same("friends", [](auto& user) { return user.FriendInfos; });
    same("profile", [](auto& user) { return engine::List<engine::Shared<ProfileInfo>>{user.ProfileInfo}; });
    same("parameters", [](auto& user) {
        return engine::List<engine::Shared<ParamInfo>>{user.ParamInfoUserTable->ParamInfo};
    });
    same("rank rewards",
         [](auto& user) { return engine::List<engine::Shared<RankRewardInfo>>{user.RankRewardInfo}; });
}

} // namespace k7n
