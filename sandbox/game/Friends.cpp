/*
 * Keeps who follows whom, shows players to each other, lends their cards and fills the server with
 * neighbours, players made from a table. A relation is stored twice, in the follower's follows and
 * the other's followers, and the two lists must change together. StatusOf reads the relation from
 * them, and SeenBy builds from it and the other's state what a player gets to see. A rental pays
 * the borrower at once through RewardSupport, while the owner's share waits in his counts for
 * CollectSupportEarnings. SettleNeighbours has to run before GreetByNeighbours, which goes through
 * the players there are.
 */
#include "sandbox/game/Friends.h"

#include "rules/CardRules.h"
#include "rules/SupportPoints.h"
#include "sandbox/game/Account.h"
#include "sandbox/game/Missions.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "sandbox/game/Stamina.h"
#include "schema/Constants.h"
#include "schema/master/Profile.h"
#include "schema/master/System.h"

#include <algorithm>

namespace k7n::sandbox {

using engine::TimeSpan;

namespace {

/// What others did with a player's cards since he was last told.
constexpr const char* Rentals = "rentals";
// The points those rentals earned, added up but not yet in the owner's items.
constexpr const char* RentalPoints = "rentalPoints";

// One row gives one neighbour. Much of what Settle fills in is derived from the rank or from the
// row's position in the table.
struct Neighbour
{
    // GreetByNeighbours finds the row again by this name, so no two rows may share one.
    const char* name;
    std::uint32_t rank;
    std::uint32_t favourite; ///< A character.
    const char* comment;
    // Counted back from the moment of settling; the login time stored then doesn't move on by
    // itself.
    int daysAway;
    // Whether he follows a player who is greeted. The others still appear in the player's list.
    bool followsEverybody;
    std::uint32_t honor;
    std::uint32_t music; ///< On the profile.
};
// Positions count from 1 and go into birthdays, pins and the music of the high score, so moving a
// row changes these for a newly settled server.
constexpr Neighbour Neighbours[] = {
    {"ことり", 12, 3, "毎朝パズルしています。よろしくね！", 0, true, 4, 3},
    {"夜行バス", 34, 8, "ミナト推し。無言フォロー歓迎です", 0, true, 25, 9},
    {"レモンスカッシュ", 7, 11, "はじめたばかりです", 1, false, 21, 111},
    {"はるさめ", 21, 13, "冬のコートのカードがほしい…！", 1, false, 6, 8},
    {"映写機A", 58, 5, "SSランク全曲制覇をめざす旅", 0, false, 13, 4},
    {"つきみ", 3, 18, "のんびりまったり", 6, false, 1, 0},
    {"銀河ステーション", 45, 20, "サポートカードご自由にどうぞ", 2, false, 9, 7},
    {"あおのり", 16, 1, "たこ焼きとスピンが好き", 12, false, 26, 101},
};

/// As far as somebody gets with a card until he has this rank.
void Train(const CardRules& rules, CharacterCardInfo& card, std::uint32_t rank)
{
    // One step for so many ranks, rounded down. Rank 34 gives 2 limit breaks, 2 steps of training
    // and skill level 4, before the card's own maximum cuts them.
    constexpr std::uint32_t ranksForBreak = 14, ranksForSkill = 10, ranksForTraining = 12;
    const CharacterCardId id = card.CharacterCardId;
    // The order matters: the highest level and revision rank depend on the limit breaks, and the
    // highest skill levels on the revision rank. Each must be set before it is asked for.
    card.LimitBreakCount = std::min(static_cast<LimitBreakCount>(rank / ranksForBreak),
                                    CharacterCardConstants::MaxLimitBreakCount);
    // At least level 1, even for rank 0.
    const std::uint32_t level = std::clamp(rank, 1U, rules.MaxLevel(id, card.LimitBreakCount));
    // A card stores its experience and not its level, so the level is turned into the total needed
    // from 0.
    card.CardLevelTotalExp = rules.ExpToLevel(level, 0);
    card.RevisionRank = std::min(static_cast<RevisionRank>(rank / ranksForTraining),
                                 rules.MaxRevisionRank(id, card.LimitBreakCount));
    const std::uint32_t skill = 1 + rank / ranksForSkill;
    card.SpSkillLevel =
        std::min(static_cast<SpSkillLevel>(skill), rules.MaxSpSkillLevel(id, card.RevisionRank));
    card.AutoSkillLevel =
        std::min(static_cast<AutoSkillLevel>(skill), rules.MaxAutoSkillLevel(id, card.RevisionRank));
}

// Makes a complete player, with records like anybody's, so that the rest of the code needs no
// special case to show him or lend his cards. His userId is left unset, which is how IsNeighbour
// knows him.
void Settle(const Call& call, const Neighbour& neighbour, std::uint32_t number)
{
    Player& player = call.players.Add();
    // Has to come first: a new player has no records, and the profile, login and rank records are
    // dereferenced below.
    BringUpToDate(call, player);
    // Comes before the training, so that cards added here are trained as well.
    ChooseFirstCard(call, player, static_cast<CharacterId>(neighbour.favourite));
    const CardRules rules(call.master);
    for (const auto& card : player.state.CharacterCardInfos)
        Train(rules, *card, neighbour.rank);
    // FindByFriendNo passes over players without this, so he could be neither searched for,
    // followed nor borrowed from.
    player.hasInitialData = true;
    player.lastLoginTime = call.now - TimeSpan::FromDays(neighbour.daysAway);
    ProfileInfo& profile = *player.state.ProfileInfo;
    profile.UserName = neighbour.name;
    profile.Comment = neighbour.comment;
    // Number 1 is born on 4 February, number 8 on 25 September. This holds for up to nine rows: a
    // tenth would get day 31 of month 11, which doesn't exist.
    profile.BirthMonth = static_cast<std::uint8_t>(number % 12 + 1);
    profile.BirthDay = static_cast<std::uint8_t>(number * 3 + 1);
    // Four days back for each rank, 48 for rank 12.
    profile.InaugurationDate = profile.InaugurationDate - TimeSpan::FromDays(neighbour.rank * 4);
    profile.HonorId = static_cast<HonorId>(neighbour.honor);
    profile.MusicId = static_cast<MusicId>(neighbour.music);
    // Pins from the first on, with gaps; a score of the favourite's.
    profile.PinSettings = PinSettings{static_cast<PinId>(number),
                                      static_cast<PinId>(100 + neighbour.favourite),
                                      PinId{},
                                      static_cast<PinId>(number % 7 + 1),
                                      PinId{9},
                                      PinId{},
                                      static_cast<PinId>(number % 3 + 4)};
    // The score grows with the rank: 410,000 + 12 * 8,137 = 507,644 for rank 12, and 881,946 for
    // rank 58.
    profile.PuzzleAchievementInfo =
        PuzzleAchievementInfo{.SSRankClearCount = neighbour.rank,
                              .CharacterId = static_cast<CharacterId>(neighbour.favourite),
                              .HighScoreMusicId = static_cast<MusicId>(number + 1),
                              .HighScorePuzzleType = PuzzleType::C,
                              .HighScore = 410'000 + neighbour.rank * 8'137};
    // Copies ids the profile holds by now, so it has to stay after the first card was chosen.
    profile.RecommendCharacterCardId1 = profile.ProfileCharacterCardId;
    profile.RecommendCharacterCardId2 = profile.MoonSupportCardId;
    profile.RecommendCharacterCardId3 = profile.StarSupportCardId;
    // Three days for each rank, fewer than the four by which the inauguration was moved back, so
    // he hasn't logged in on more days than have passed since.
    player.state.LoginInfo->LoginTotalDays = neighbour.rank * 3;
    // The rank isn't stored but follows from the experience, so he gets what his rank starts with.
    // If master data lacks the rank, his experience stays as it was.
    if (const MstRank* rank = call.master.MstRankTable().TryFindByRank(neighbour.rank))
        player.state.ParamInfo->RankTotalExp = rank->RankStartExp;
}

bool Has(const engine::List<engine::Text>& friendNos, const Player& player)
{
    return std::ranges::find(friendNos, player.FriendNo()) != friendNos.end();
}

// Seen from the second player, whose two lists alone are read: Follow means that he follows the
// first. Swapping the arguments swaps Follow and Follower.
FriendStatus StatusOf(const Player& other, const Player& player)
{
    const bool follows = Has(player.follows, other);
    if (Has(player.followers, other))
        return follows ? FriendStatus::MutualFollow : FriendStatus::Follower;
    return follows ? FriendStatus::Follow : FriendStatus::Guest;
}

// Null if the player hasn't got the card, so an unfilled slot of a profile shows as no card.
// SupportUserList relies on this.
engine::Shared<SupportCardInfo> CardForOthers(const Player& player, CharacterCardId id)
{
    const auto card =
        FindRecord(player.state.CharacterCardInfos, Key{&CharacterCardInfo::CharacterCardId, id});
    if (!card)
        return nullptr;
    return SupportCardInfo{.CharacterCardId = id,
                           .LimitBreakCount = card->LimitBreakCount,
                           .TotalExp = card->CardLevelTotalExp,
                           .RevisionRank = card->RevisionRank,
                           .SpSkillLevel = card->SpSkillLevel,
                           .AutoSkillLevel = card->AutoSkillLevel,
                           .CombinationLevel = card->CombinationLevel};
}

// Leaves out players who haven't got their initial data yet, even if the number is right.
Player* FindByFriendNo(const Call& call, const engine::Text& friendNo)
{
    return call.players.Find(
        [&](const Player& other) { return other.hasInitialData && other.FriendNo() == friendNo; });
}

// For calls that make no sense without the other player. FriendSearch and RewardSupport use
// FindByFriendNo, as finding nobody is an ordinary result there.
Player& GetByFriendNo(const Call& call, const engine::Text& friendNo)
{
    if (Player* other = FindByFriendNo(call, friendNo))
        return *other;
    throw Refusal(ErrorStatusCode::NotRecordFound, "nobody has this friend number");
}

FriendFollowOutParam FriendFollow(Call& call, Player& player, const FriendFollowInParam& request)
{
    Player& other = GetByFriendNo(call, request.FriendNo);
    if (&other == &player)
        throw Refusal(ErrorStatusCode::FriendSelfFollow, "nobody follows himself");
    // Following somebody a second time isn't refused: it skips the limits, changes nothing and
    // answers with the list as it is.
    if (!Has(player.follows, other)) {
        const MstRank* rank =
            call.master.MstRankTable().TryFindByRank(RankOf(*player.state.ParamInfo, call.master));
        // Checked before adding, so with a limit of 30 the thirtieth is still accepted and the
        // next refused. Without a row for the rank there is no limit.
        if (rank && player.follows.size() >= rank->FollowLimit)
            throw Refusal(ErrorStatusCode::FriendFollowLimitExceeded,
                          "the player follows as many as the rank allows");
        if (other.followers.size() >= ConstantsOf(call.master).FollowerLimit)
            throw Refusal(ErrorStatusCode::FriendFollowerLimitExceeded, "the other has enough followers");
        // Both limits have been checked by now, so neither list is changed without the other.
        player.follows.push_back(other.FriendNo());
        other.followers.push_back(player.FriendNo());
        // Passes how many the player follows now, not one more, so following the same person again
        // after leaving him doesn't add up.
        SetMissions(call, player, MissionType::FollowFriend,
                    static_cast<std::uint32_t>(player.follows.size()));
    }
    return {.FriendInfos = FriendsOf(call, player)};
}

/// Ends that one follows the other.
void EndFollowing(Player& follower, Player& followed)
{
    // Erasing a number that isn't there does nothing, so ending a relation that doesn't exist is
    // harmless.
    std::erase(follower.follows, followed.FriendNo());
    std::erase(followed.followers, follower.FriendNo());
}

FriendUnFollowOutParam FriendUnFollow(Call& call, Player& player, const FriendUnFollowInParam& request)
{
    EndFollowing(player, GetByFriendNo(call, request.FriendNo));
    return {.FriendInfos = FriendsOf(call, player)};
}

FriendFollowerUnFollowOutParam FriendFollowerUnFollow(Call& call, Player& player,
                                                      const FriendFollowerUnFollowInParam& request)
{
    // The other way round from FriendUnFollow: here the other player is the follower, and the
    // caller removes him.
    EndFollowing(GetByFriendNo(call, request.FriendNo), player);
    return {.FriendInfos = FriendsOf(call, player)};
}

FriendSearchOutParam FriendSearch(Call& call, Player& player, const FriendSearchInParam& request)
{
    if (request.FriendNo == player.FriendNo())
        throw Refusal(ErrorStatusCode::FriendSelfSearch, "the player has looked for himself");
    const Player* other = FindByFriendNo(call, request.FriendNo);
    // An unknown number is answered with no friend instead of a refusal.
    return {.FriendInfo = other ? engine::Shared(SeenBy(call, *other, player)) : nullptr};
}

/// Everybody who has a card of each attribute to lend, dealt out to the lists in turn.
SupportUserListOutParam SupportUserList(Call& call, Player& player, const SupportUserListInParam&)
{
    constexpr std::size_t lists = 3;
    SupportUserListOutParam answer;
    answer.SupportUserLists.resize(lists);
    for (auto& list : answer.SupportUserLists)
        list.clear();
    // Moves on just for those who are dealt out, so the lists differ in length by one at most:
    // seven people make 3, 2 and 2.
    std::size_t next = 0;
    for (const auto& other : FriendsOf(call, player)) {
        if (other->SunSupportCardInfo && other->MoonSupportCardInfo && other->StarSupportCardInfo)
            answer.SupportUserLists[next++ % lists].push_back(other);
    }
    return answer;
}

constexpr Endpoint Rows[] = {
    AnsweredBy<SupportUserList>("api/SupportUserList"),
    AnsweredBy<FriendFollow>("api/FriendFollow"),
    AnsweredBy<FriendUnFollow>("api/FriendUnFollow"),
    AnsweredBy<FriendFollowerUnFollow>("api/FriendFollowerUnFollow"),
    AnsweredBy<FriendSearch>("api/FriendSearch"),
};

} // namespace

// Real accounts are told apart by their userId, so a player without one would be treated as a
// neighbour throughout.
bool IsNeighbour(const Player& player)
{
    return player.userId.empty();
}

FriendInfo SeenBy(const Call& call, const Player& other, const Player& player)
{
    // Needs the other's profile, rank and login records, so he must have been brought up to date
    // once.
    const ProfileInfo& profile = *other.state.ProfileInfo;
    FriendInfo info{.FriendNo = profile.FriendNo,
                    .Rank = RankOf(*other.state.ParamInfo, call.master),
                    .UserName = profile.UserName,
                    .HonorId = profile.HonorId,
                    .InaugurationDate = profile.InaugurationDate,
                    .BirthMonth = profile.BirthMonth,
                    .BirthDay = profile.BirthDay,
                    .LastLoginTime = other.lastLoginTime,
                    .FriendStatus = StatusOf(other, player),
                    .RecommendCharacterCard1 = CardForOthers(other, profile.RecommendCharacterCardId1),
                    .RecommendCharacterCard2 = CardForOthers(other, profile.RecommendCharacterCardId2),
                    .RecommendCharacterCard3 = CardForOthers(other, profile.RecommendCharacterCardId3),
                    .RecommendCharacterCard4 = CardForOthers(other, profile.RecommendCharacterCardId4),
                    .SunSupportCardInfo = CardForOthers(other, profile.SunSupportCardId),
                    .MoonSupportCardInfo = CardForOthers(other, profile.MoonSupportCardId),
                    .StarSupportCardInfo = CardForOthers(other, profile.StarSupportCardId),
                    .LoginTotalDays = other.state.LoginInfo->LoginTotalDays,
                    .PinSettings = profile.PinSettings,
                    .Comment = profile.Comment,
                    .MusicId = profile.MusicId,
                    .PuzzleAchievementInfo = profile.PuzzleAchievementInfo,
                    .ProfileCharacterCard = CardForOthers(other, profile.ProfileCharacterCardId),
                    .IsLiveClip = profile.IsLiveClip,
                    .PrivateSettingCodes = profile.PrivateSettingCodes};
    // The last section read in the order of the list wins, as the numbers aren't compared. The
    // records must therefore be in the story's order. If none has been read, the three fields keep
    // their defaults.
    for (const auto& section : other.state.MainStoryInfos) {
        if (!section->HasRead)
            continue;
        info.LatestReadMainStoryThreadNo = section->MainStoryThreadNo;
        info.LatestReadMainStoryChapterNo = section->MainStoryChapterNo;
        info.LatestReadMainStorySectionNo = section->MainStorySectionNo;
    }
    return info;
}

void SettleNeighbours(const Call& call)
{
    // One neighbour is enough to stop here, so rows added to the table later don't reach players
    // that were settled before.
    if (call.players.Find(IsNeighbour))
        return;
    std::uint32_t number = 0;
    for (const Neighbour& neighbour : Neighbours)
        Settle(call, neighbour, ++number);
}

// Meant for one call per player: it doesn't look whether the numbers are in the lists already, and
// a second call would enter them twice.
void GreetByNeighbours(const Call& call, Player& player)
{
    for (const auto& other : call.players.All()) {
        // Anybody may bear a neighbour's name, so the name finds the row but IsNeighbour must
        // agree as well.
        const auto row = std::ranges::find(Neighbours, other->state.ProfileInfo->UserName, &Neighbour::name);
        if (IsNeighbour(*other) && row != std::end(Neighbours) && row->followsEverybody) {
            other->follows.push_back(player.FriendNo());
            player.followers.push_back(other->FriendNo());
        }
    }
}

void RewardSupport(const Call& call, Player& player, const PuzzleStartInParam& play,
                   RewardCategoryInfo& changed)
{
    Player* owner = FindByFriendNo(call, play.FriendNo);
    // A play without a known owner, or with the player's own card, earns nothing and is no error.
    if (!owner || owner == &player)
        return;
    // The points depend on how the owner stands to the borrower at this moment, and both get the
    // same number.
    const std::uint32_t points = SupportPt(ConstantsOf(call.master), StatusOf(*owner, player));
    Grant(call, player, {RewardTypeCode::Item, static_cast<RewardTargetId>(ItemId::SupportPt), points},
          changed);
    // Noted, not paid: after three rentals worth 10 points, the owner's counts hold 3 and 30 until
    // he collects.
    ++owner->counts[Rentals];
    owner->counts[RentalPoints] += points;
}

SupportEarnings CollectSupportEarnings(Player& player)
{
    // Reads and clears in one step, so the same rentals can't be paid twice; a second call finds 0
    // and 0.
    const SupportEarnings earnings{.rentals = std::exchange(player.counts[Rentals], 0),
                                   .points = std::exchange(player.counts[RentalPoints], 0)};
    AddItem(player, ItemId::SupportPt, earnings.points);
    return earnings;
}

engine::List<engine::Shared<FriendInfo>> FriendsOf(const Call& call, const Player& player)
{
    engine::List<engine::Shared<FriendInfo>> friends;
    friends.clear();
    for (const auto& other : call.players.All()) {
        // Neighbours are listed even without a relation, which gives a new player somebody to
        // follow and borrow from. Others need a relation in at least one direction, and the player
        // himself is left out.
        if (other.get() != &player &&
            (IsNeighbour(*other) || StatusOf(*other, player) != FriendStatus::Guest))
            friends.push_back(SeenBy(call, *other, player));
    }
    return friends;
}

// Has no hooks for catching up or a new day: relations and uncollected points aren't reset with
// the date.
const Feature FriendFeature{.endpoints = Rows};

} // namespace k7n::sandbox
