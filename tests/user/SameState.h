/*
 * Turns what a client knows of a player into sorted bytes, so that two clients can be compared
 * without a comparison for each record type. Written does this for one list, StateOf gathers the
 * lists under readable names, and ExpectSame goes through them name by name. A difference is
 * therefore reported by kind.
 */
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
#include <map>
#include <string>

namespace k7n {

/// All records of a list as bytes, whatever their order.
template <class T>
std::vector<engine::Bytes> Written(const engine::List<engine::Shared<T>>& records)
{
    std::vector<engine::Bytes> all;
    for (const auto& record : records) {
        engine::codec::Writer writer;
        // A null record still takes a place, as an empty run of bytes, so it counts towards the
        // list's length.
        if (record)
            Write(writer, *record);
        all.emplace_back(writer.View().begin(), writer.View().end());
    }
    // Merging may leave the records in another order than a snapshot does. Duplicates stay in, so
    // a record that one client holds twice still shows as a difference.
    std::ranges::sort(all);
    return all;
}

/// What a client knows of a player, by kinds.
using State = std::map<std::string, std::vector<engine::Bytes>>;

// Only what is listed here gets compared; a new table needs its own line. Single records go in as
// lists of one, so that Written serves for them too.
inline State StateOf(const IUserData& user)
{
    return {
        {"cards", Written(user.UserCharacterCardTable->GetAllData())},
        {"characters", Written(user.UserCharacterTable->GetAllData())},
        {"items",
         Written(user.UserItemTable->GetPossessItemInfoList())}, // One that is used up may be left out.
        {"costumes", Written(user.UserCostumeModelTable->GetAllData())},
        {"small costumes", Written(user.UserCostumeMiniTable->GetAllData())},
        {"honors", Written(user.UserHonorTable->GetAllData())},
        {"pins", Written(user.UserPinTable->GetAllData())},
        {"music", Written(user.UserMusicTable->GetAllData())},
        {"backgrounds", Written(user.HomeBackgroundInfos)},
        {"missions", Written(user.UserMissionTable->GetAllData())},
        {"pass missions", Written(user.UserZembriPassMissionTable->GetAllData())},
        {"main stories", Written(user.UserStoryTable->GetAllMainStoryData())},
        {"card stories", Written(user.UserStoryTable->GetAllCharacterCardStoryData())},
        {"friends", Written(user.FriendInfos)},
        {"profile", Written(engine::List<engine::Shared<ProfileInfo>>{user.ProfileInfo})},
        {"parameters", Written(engine::List<engine::Shared<ParamInfo>>{user.ParamInfoUserTable->ParamInfo})},
        {"rank rewards", Written(engine::List<engine::Shared<RankRewardInfo>>{user.RankRewardInfo})},
    };
}

inline void ExpectSame(const State& a, const State& b)
{
    // Goes by the kinds of a, and at() throws if b lacks one. Comparing inside EXPECT_TRUE keeps
    // the raw bytes out of the message, which gives the kind instead.
    for (const auto& [kind, records] : a)
        EXPECT_TRUE(records == b.at(kind)) << kind;
}

/// Two clients know the same of a player.
inline void ExpectSame(const IUserData& a, const IUserData& b)
{
    ExpectSame(StateOf(a), StateOf(b));
}

} // namespace k7n
