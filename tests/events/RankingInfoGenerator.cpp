/*
 * Builds random ranking messages from the bottom up: a ranking info holds three lists, each entry
 * of a list holds a friend, and a friend holds cards, dates and setting codes. The numbers come
 * from the engine's common random source by way of one helper. Each field is drawn by itself, so
 * the values are plausible one by one but don't fit together: lists aren't sorted by rank, and
 * ranks can repeat.
 */
#include "tests/events/RankingInfoGenerator.h"

#include "client/frame/TimeManager.h"
#include "engine/math/Random.h"

#include <string>

namespace k7n {

namespace {

// Both ends can come out; the + 1 treats Range's upper bound as left out. Neither bound may be
// negative, as the result becomes unsigned.
std::uint32_t Number(int from, int to)
{
    return static_cast<std::uint32_t>(engine::Random::Common().Range(from, to + 1));
}

// Draws a place in the list of members, not a number, so an enum with gaps between its values
// still gives a declared one. The enum needs at least one member.
template <class E>
E Member()
{
    const auto members = MembersOf(E{});
    return static_cast<E>(members[Number(0, static_cast<int>(members.size()) - 1)].value);
}

/// In the form of a globally unique id.
std::string RandomId()
{
    std::string id = "xxxxxxxx-xxxx-4xxx-8xxx-xxxxxxxxxxxx";
    for (char& letter : id) {
        // The dashes, the 4 and the 8 stay, which mark a random id of version 4 in the usual UUID
        // layout.
        if (letter == 'x')
            letter = "0123456789abcdef"[Number(0, 15)];
    }
    return id;
}

} // namespace

RankingInfo RankingInfoGenerator::GenerateRandomRankingInfo(EventId id, RankingType type)
{
    RankingInfo info{.EventId = id,
                     .RankingType = type,
                     .Rank = Number(1, 99),
                     .Score = Number(1000, 9999),
                     .TopRankingUsers = GenerateRandomRankingList(15),
                     .HigherNearbyRankingUsers = GenerateRandomRankingList(20),
                     .LowerNearbyRankingUsers = GenerateRandomRankingList(20)};
    // The scores are keyed by rank from 1 to 20, not from 0.
    for (std::uint32_t rank = 1; rank <= 20; ++rank)
        info.PickUpScores[rank] = Number(1000, 9999);
    return info;
}

// A count of 0 or less gives an empty list. The rank of an entry and that of its friend info are
// separate draws.
engine::List<engine::Shared<Ranking>> RankingInfoGenerator::GenerateRandomRankingList(int count)
{
    engine::List<engine::Shared<Ranking>> list;
    for (int i = 0; i < count; ++i)
        list.push_back(Ranking{
            .FriendInfo = GenerateRandomFriendInfo(), .Rank = Number(1, 99), .Score = Number(1000, 9999)});
    return list;
}

FriendInfo RankingInfoGenerator::GenerateRandomFriendInfo()
{
    // Days end at 27, so a birthday exists in whichever month is drawn, February included. The
    // last login may well lie before the inauguration date.
    return {.FriendNo = RandomId(),
            .Rank = Number(1, 99),
            .UserName = "User" + std::to_string(Number(1000, 9998)),
            .HonorId = HonorId{1},
            .InaugurationDate = GenerateRandomDate(),
            .BirthMonth = static_cast<std::uint8_t>(Number(1, 11)),
            .BirthDay = static_cast<std::uint8_t>(Number(1, 27)),
            .LastLoginTime = GenerateRandomDate(),
            .FriendStatus = Member<FriendStatus>(),
            .RecommendCharacterCard1 = GenerateRandomSupportCardInfo(),
            .RecommendCharacterCard2 = GenerateRandomSupportCardInfo(),
            .RecommendCharacterCard3 = GenerateRandomSupportCardInfo(),
            .RecommendCharacterCard4 = GenerateRandomSupportCardInfo(),
            .SunSupportCardInfo = GenerateRandomSupportCardInfo(),
            .MoonSupportCardInfo = GenerateRandomSupportCardInfo(),
            .StarSupportCardInfo = GenerateRandomSupportCardInfo(),
            .LoginTotalDays = Number(1, 999),
            .Comment = "This is a test comment.",
            .MusicId = MusicId{1},
            .ProfileCharacterCard = GenerateRandomSupportCardInfo(),
            .IsLiveClip = Number(0, 1) == 1,
            .PrivateSettingCodes = GenerateRandomPrivateSettingCodes()};
}

/// Some may be there twice.
engine::List<ProfilePublicSettingCode> RankingInfoGenerator::GenerateRandomPrivateSettingCodes()
{
    engine::List<ProfilePublicSettingCode> codes;
    // The limit is drawn anew before each round. An empty list is below even the lowest limit and
    // four codes are below none, so the length is 1 to 4, but not evenly: 1 comes with a chance of
    // 1/4, 2 with 3/8, 3 with 9/32 and 4 with 3/32.
    while (codes.size() < Number(1, 4))
        codes.push_back(Member<ProfilePublicSettingCode>());
    return codes;
}

SupportCardInfo RankingInfoGenerator::GenerateRandomSupportCardInfo()
{
    return {.CharacterCardId = static_cast<CharacterCardId>(Number(1, 60)),
            .LimitBreakCount = Member<LimitBreakCount>(),
            .TotalExp = Number(1000, 9999),
            .RevisionRank = Member<RevisionRank>(),
            .SpSkillLevel = Member<SpSkillLevel>(),
            .AutoSkillLevel = Member<AutoSkillLevel>(),
            .CombinationLevel = Member<CombinationLevel>()};
}

engine::DateTime RankingInfoGenerator::GenerateRandomDate()
{
    const auto first = engine::DateTime::FromDate(1995, 1, 1);
    // Whole days since 1995 began, of which the last is left out below. With 10 days passed, the
    // offsets 0 to 9 give the 1st to the 10th of January, so the date lies in the past. The server
    // clock must be at least one day past the first date.
    const int days = (TimeManager::GetActualServerTime() - first).Days();
    return first + engine::TimeSpan::FromDays(Number(0, days - 1));
}

} // namespace k7n
