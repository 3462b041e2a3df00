/*
 * Checks the rules by which each table of the user data takes in what the server sends. Some
 * tables write into the records they have, some put new ones in their place, and some take every
 * answer as the complete list, so the method's name alone doesn't tell which. Most tests call the
 * tables directly and hold on to a record or list across the change, to see whether it follows.
 * Others check what the tables pass on: the counts in IParamUtil and what is kept in the settings
 * store.
 */
#include "client/frame/UtilStore.h"
#include "client/net/Endpoints.h"
#include "schema/enums/Items.h"
#include "schema/files/SaveData.h"
#include "schema/messages/Account.h"
#include "schema/messages/Events.h"
#include "schema/messages/Friends.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Player.h"
#include "schema/messages/PuzzleRecords.h"
#include "schema/messages/Shops.h"
#include "schema/messages/Stories.h"
#include "schema/messages/Teams.h"
#include "tests/user/UserTest.h"

using namespace k7n;
using engine::List;
using engine::Shared;

namespace {

using TablesTest = UserTest;

Shared<ItemInfo> Count(ItemId id, std::uint32_t count)
{
    return ItemInfo{.ItemId = id, .ItemCount = count};
}

} // namespace

TEST_F(TablesTest, UpdatesReachTheRecordsThatScreensHold)
{
    auto& cards = *User().UserCharacterCardTable;
    cards.SetInfos({CharacterCardInfo{.CharacterCardId = CharacterCardId{7}, .CardLevelTotalExp = 10},
                    CharacterCardInfo{.CharacterCardId = CharacterCardId{3}}});
    // One holds the record, the other a list as it was at this moment. The record follows the
    // update below, the list doesn't.
    const auto held = cards.FindById(CharacterCardId{7});
    const auto list = cards.GetAllData();
    // Card 7 is known and gets overwritten in place; 9 is new and goes to the end, behind 7 and 3,
    // at index 2.
    cards.UpdateInfos({CharacterCardInfo{.CharacterCardId = CharacterCardId{9}},
                       CharacterCardInfo{.CharacterCardId = CharacterCardId{7}, .CardLevelTotalExp = 500}});
    EXPECT_EQ(held->CardLevelTotalExp, 500u);
    EXPECT_EQ(cards.FindById(CharacterCardId{7}), held);
    EXPECT_EQ(list.size(), 2u);
    EXPECT_EQ(cards.GetAllData()[2]->CharacterCardId, CharacterCardId{9});
    EXPECT_FALSE(cards.FindById(CharacterCardId{1}));

    // For a snapshot null means empty. The record lives on for whoever still holds it.
    cards.SetInfos(nullptr);
    EXPECT_TRUE(cards.GetAllData().empty());
    EXPECT_EQ(held->CardLevelTotalExp, 500u);

    // An honor's place is the one that won it.
    auto& honors = *User().UserHonorTable;
    honors.UpdateInfos(HonorInfo{.HonorId = HonorId{1}, .Ranking = 4});
    // The reward flag is taken over, but the 9 must not displace the 4.
    honors.UpdateInfos(HonorInfo{.HonorId = HonorId{1}, .IsGotReward = true, .Ranking = 9});
    EXPECT_TRUE(honors.FindById(HonorId{1})->IsGotReward);
    EXPECT_EQ(honors.FindById(HonorId{1})->Ranking, 4u);
}

TEST_F(TablesTest, ItemsAreReplacedAndTheirCountsReachTheBars)
{
    auto& items = *User().UserItemTable;
    auto& bars = root.Resolve<IParamUtil>();
    // Item 50 comes with a count of 0: it gets a place in the table but doesn't count as
    // possessed.
    items.SetInfos({Count(ItemId::Coin, 100), Count(ItemId::FreeCrystal, 5), Count(ItemId::PaidCrystal, 2),
                    Count(ItemId{50}, 0)});
    const auto held = items.FindById(ItemId::Coin);
    // Unlike a card, a known item gets a new record, so whoever held the old one goes on seeing
    // 100.
    items.UpdateInfos({Count(ItemId::Coin, 70), Count(ItemId::StoryKey, 3)});
    EXPECT_EQ(held->ItemCount, 100u);
    EXPECT_EQ(items.FindById(ItemId::Coin)->ItemCount, 70u);
    EXPECT_EQ(bars.Coin.Get(), 70u);
    EXPECT_EQ(bars.FreeCrystal.Get(), 5u);
    EXPECT_EQ(bars.PaidCrystal.Get(), 2u);
    EXPECT_EQ(bars.StoryKey.Get(), 3u);
    // Coin, the two crystals and the story key; item 50 is left out.
    EXPECT_EQ(items.GetPossessItemInfoList().size(), 4u);

    // Never had: a count of 0, which the table doesn't keep.
    EXPECT_EQ(items.FindById(ItemId{999})->ItemCount, 0u);
    // Four from the snapshot and the story key. Asking for 999 has added nothing.
    EXPECT_EQ(items.GetAllData().size(), 5u);

    // Counted on ahead of the server; what is used up leaves no gap in the table.
    items.AddItemCount(ItemId::FreeCrystal, -5);
    items.AddItemCount(ItemId::Coin, 30);
    // Taking from an item that isn't there doesn't create a record for it.
    items.AddItemCount(ItemId{51}, -1);
    EXPECT_EQ(bars.FreeCrystal.Get(), 0u);
    EXPECT_EQ(bars.Coin.Get(), 100u);
    // Of the five the free crystals are gone, as 5 - 5 is 0. Item 50 stays, although its count is
    // 0 too: the server sent it that way.
    EXPECT_EQ(items.GetAllData().size(), 4u);
    // Records that stood near the removed one must still be found under their own ids.
    EXPECT_EQ(items.FindById(ItemId::PaidCrystal)->ItemCount, 2u);
    EXPECT_EQ(items.FindById(ItemId::StoryKey)->ItemCount, 3u);

    // A new snapshot without coins means that there are none.
    items.SetInfos({Count(ItemId::StoryKey, 1)});
    // The snapshot doesn't mention coins, so the bar has to be set back explicitly; otherwise it
    // would still show 100.
    EXPECT_EQ(bars.Coin.Get(), 0u);
    EXPECT_EQ(bars.StoryKey.Get(), 1u);
}

TEST_F(TablesTest, RewardsAddWhatTheyBringAndKeepTheRest)
{
    const auto background = [](unsigned id, bool favorite) {
        return HomeBackgroundInfo{.BackgroundId = BackgroundId{id}, .IsFavorite = favorite};
    };
    User().HomeBackgroundInfos = {background(1, false), background(2, false)};
    User().UpdateRewards(nullptr);
    // Background 2 is brought up to date in its place, 5 is added, and 1 stays although the reward
    // doesn't mention it.
    User().UpdateRewards(
        RewardCategoryInfo{.ItemInfos = {Count(ItemId::Coin, 9)},
                           .HomeBackgroundInfos = {background(2, true), background(5, false)},
                           .MusicInfos = {MusicInfo{.MusicId = MusicId{4}}}});
    ASSERT_EQ(User().HomeBackgroundInfos.size(), 3u);
    EXPECT_TRUE(User().HomeBackgroundInfos[1]->IsFavorite);
    EXPECT_TRUE(User().UserMusicTable->FindByMusicId(MusicId{4}));
    EXPECT_EQ(root.Resolve<IParamUtil>().Coin.Get(), 9u);
}

TEST_F(TablesTest, EachListKnowsWhetherItIsComplete)
{
    auto& gachas = *User().UserGachaTable;
    // For gachas each answer is the whole list, so the second one drops gacha 1. A null history,
    // on the other hand, leaves the earlier history as it is.
    gachas.UpdateGachaInfos({GachaInfo{.OpenGachaId = GachaId{1}}, GachaInfo{.OpenGachaId = GachaId{2}}});
    gachas.UpdateGachaInfos({GachaInfo{.OpenGachaId = GachaId{2}}});
    EXPECT_EQ(gachas.GetAllGachaInfos().size(), 1u);
    gachas.UpdateGachaHistoryInfos({GachaHistoryInfo{}});
    gachas.UpdateGachaHistoryInfos(nullptr);
    EXPECT_EQ(gachas.GetAllGachaHistoryInfos().size(), 1u);

    auto& events = *User().UserEventTable;
    // Events add up over several answers, while the rankings of the latest answer replace those
    // before.
    events.UpdateInfos({EventInfo{.EventId = EventId{1}}});
    events.UpdateInfos({EventInfo{.EventId = EventId{2}}});
    EXPECT_TRUE(events.TryFindEventByEventId(EventId{1}));
    events.UpdateInfos({RankingInfo{.EventId = EventId{1}, .RankingType = RankingType{1}}});
    events.UpdateInfos({RankingInfo{.EventId = EventId{1}, .RankingType = RankingType{2}}});
    EXPECT_FALSE(events.TryFindRankingByEventIdAndRankingType(EventId{1}, RankingType{1}));
    EXPECT_TRUE(events.TryFindRankingByEventIdAndRankingType(EventId{1}, RankingType{2}));

    const auto exchange = [](unsigned no, unsigned count) {
        return ExchangeInfo{.ExchangeId = ExchangeId{1},
                            .ExchangeProductInfos = {ExchangeProductInfo{
                                .ExchangeProductNo = ExchangeProductNo{no}, .TotalExchangedCount = count}}};
    };
    auto& shop = *User().UserExchangeTable;
    // The overload decides: a single exchange adds its products to those known, so product 1 keeps
    // its 10.
    shop.UpdateInfos(exchange(1, 10));
    shop.UpdateInfos(exchange(2, 20));
    EXPECT_EQ(shop.FindById(ExchangeId{1}, ExchangeProductNo{1})->TotalExchangedCount, 10u);
    // The type is spelled out to reach the overload for lists. That one replaces everything, and
    // product 1 is gone.
    shop.UpdateInfos(List<Shared<ExchangeInfo>>{exchange(2, 21)});
    EXPECT_FALSE(shop.FindById(ExchangeId{1}, ExchangeProductNo{1}));
}

TEST_F(TablesTest, TeamsGetNamesAndTakeWhatThePlayerSaved)
{
    const auto team = [](unsigned character, std::uint8_t no, const char* name, unsigned leader) {
        return TeamPuzzleInfo{.CharacterId = CharacterId{character},
                              .TeamNo = no,
                              .TeamName = name,
                              .TeamLeader = CharacterCardId{leader}};
    };
    auto& teams = *User().UserTeamPuzzleTable;
    // A team without a name gets one from a numbered text with its team number, here 1; a name
    // that was given stays.
    teams.SetInfos({team(1, 1, "", 5), team(1, 2, "夜の部", 6), team(2, 1, "", 7)});
    const auto held = teams.FindByCharacterId(CharacterId{1});
    ASSERT_EQ(held.size(), 2u);
    EXPECT_EQ(held[0]->TeamName, "text 20500042: <val1> <val2> 1 {0}");
    EXPECT_EQ(held[1]->TeamName, "夜の部");
    // Writes into the teams that exist, so the records already held show the new name and leader.
    // There is no team 3 of character 1, and none is added: the count stays at 3.
    teams.RefreshInfos({team(1, 2, "朝の部", 8), team(1, 3, "新しい", 9)});
    EXPECT_EQ(held[1]->TeamName, "朝の部");
    EXPECT_EQ(held[1]->TeamLeader, CharacterCardId{8});
    EXPECT_EQ(teams.GetAllTeams().size(), 3u);

    // What isn't saved yet outlives the server's answers; what is saved replaces it.
    const auto leader = [&] { return teams.FindByCharacterIdAndTeamNo(CharacterId{2}, 1)->TeamLeader; };
    // The unsaved leader 10 wins over the 7 that comes with SetInfos. RefreshInfos brings the
    // saved state and ends this; otherwise the last SetInfos would still leave 10 instead of 11.
    teams.KeepUnsaved(team(2, 1, "昼の部", 10));
    teams.SetInfos({team(2, 1, "昼の部", 7)});
    EXPECT_EQ(leader(), CharacterCardId{10});
    teams.RefreshInfos({team(2, 1, "昼の部", 11)});
    teams.SetInfos({team(2, 1, "昼の部", 11)});
    EXPECT_EQ(leader(), CharacterCardId{11});
}

TEST_F(TablesTest, MissionsTellTheirStepAndWhetherTheyCameOn)
{
    const auto step = [](unsigned no, unsigned progress, MissionStatus status = MissionStatus::InProgress) {
        return MissionInfo{.MissionId = MissionId{8},
                           .MissionSequenceNo = MissionSequenceNo{no},
                           .MissionProgress = progress,
                           .MissionStatus = status};
    };
    auto& missions = *User().UserMissionTable;
    // The steps are out of order on purpose, so the search can't rely on their order.
    missions.SetInfos({step(1, 0), step(5, 0), step(3, 0)});
    const auto closest = [&](unsigned no) {
        const auto found = missions.FindByMissionIdAndClosestLessThanEqualMissionSequenceNo(
            MissionId{8}, MissionSequenceNo{no});
        // 0 stands for no step found, as when asking for a step below the first.
        return found ? static_cast<int>(found->MissionSequenceNo) : 0;
    };
    EXPECT_EQ(closest(4), 3);
    EXPECT_EQ(closest(9), 5);
    EXPECT_EQ(closest(0), 0);

    EXPECT_TRUE(missions.IsCheckUpdateUserMission());
    // Step 3 is complete now, but its progress is still 0, and this gives false. Further progress
    // or a step that wasn't there gives true.
    missions.UpdateInfos(step(3, 0, MissionStatus::Complete));
    EXPECT_FALSE(missions.IsCheckUpdateUserMission());
    missions.UpdateInfos(step(3, 1));
    EXPECT_TRUE(missions.IsCheckUpdateUserMission());
    missions.UpdateInfos(step(6, 0));
    EXPECT_TRUE(missions.IsCheckUpdateUserMission());

    // While a reward is on its way the list stays as it is, and the change doesn't count again later.
    missions.SetContentPosY(40);
    // The list's position shows whether a refresh took effect: it goes back to 0 if so, and stays
    // at 40 if not. Only the change made after the list is released again moves it.
    missions.SetRefreshable(false);
    missions.UpdateInfos(step(6, 2));
    missions.RefreshMissionList();
    missions.SetRefreshable(true);
    missions.RefreshMissionList();
    EXPECT_EQ(missions.GetContentPosY(), 40);
    missions.UpdateInfos(step(6, 3));
    missions.RefreshMissionList();
    EXPECT_EQ(missions.GetContentPosY(), 0);
}

namespace {

PuzzleStageInfo Side(unsigned stage, PuzzleType type, unsigned score = 0)
{
    return {.PuzzleStageNo = PuzzleStageNo{stage}, .PuzzleType = type, .HighScore = score};
}

// Both maps have stage 5 with sides A and B, and stage 7 with side B only. The arguments set what
// was played last, and needn't name a side that exists.
PuzzleInfo Progress(unsigned map, unsigned stage, PuzzleType type)
{
    // Called once for each map, so that the maps don't share stage records; a score written to map
    // 3 would otherwise show on map 4.
    const auto sides = [] {
        return List<Shared<PuzzleStageInfo>>{Side(5, PuzzleType::A), Side(5, PuzzleType::B),
                                             Side(7, PuzzleType::B)};
    };
    return {.PuzzleMapInfos = {PuzzleMapInfo{.PuzzleMapId = PuzzleMapId{3}, .PuzzleStageInfos = sides()},
                               PuzzleMapInfo{.PuzzleMapId = PuzzleMapId{4}, .PuzzleStageInfos = sides()}},
            .LastPlayedPuzzleMapId = PuzzleMapId{map},
            .LastPlayedPuzzleStageNo = PuzzleStageNo{stage},
            .LastPlayedPuzzleType = type};
}

} // namespace

TEST_F(TablesTest, ThePuzzleMapRemembersWhatWasChosen)
{
    using Status = UserPuzzleMapTable::StageStatus;
    auto& map = *User().UserPuzzleMapTable;
    EXPECT_FALSE(map.GetPuzzleMapInfo(PuzzleMapId{3}));
    map.SetInfos(Progress(3, 5, PuzzleType::B));
    // The second answer moves what was played last to map 4, but the selection made from the first
    // one stays on map 3. Map 4 has no chosen stage so far.
    map.SetInfos(Progress(4, 7, PuzzleType::A));
    EXPECT_EQ(map.LastPlayedPuzzleMapId(), PuzzleMapId{4});
    EXPECT_EQ(map.LastSelectPuzzleMapId, PuzzleMapId{3});
    EXPECT_EQ(map.GetLastSelectStageStatus(PuzzleMapId{3}), Status(PuzzleStageNo{5}, PuzzleType::B));
    EXPECT_EQ(map.GetLastSelectStageStatus(PuzzleMapId{4}), Status());

    // Stage 7 has no side A, so the status comes out with B although A was played last.
    map.UpdateLastPlayedPuzzleStageNo(PuzzleMapId{4}, PuzzleStageNo{7});
    EXPECT_EQ(map.GetLastSelectStageStatus(PuzzleMapId{4}), Status(PuzzleStageNo{7}, PuzzleType::B));
    // The type is taken as given, even though the map has no side C.
    map.UpdateLastPlayedPuzzleStageType(PuzzleMapId{4}, PuzzleType::C);
    EXPECT_EQ(map.GetLastSelectStageStatus(PuzzleMapId{4}), Status(PuzzleStageNo{7}, PuzzleType::C));
    // An unknown map gets no entry.
    map.UpdateLastPlayedPuzzleStageNo(PuzzleMapId{99}, PuzzleStageNo{1});
    EXPECT_EQ(map.GetLastSelectStageStatus(PuzzleMapId{99}), Status());

    const auto held = map.GetPuzzleMapInfo(PuzzleMapId{3});
    // The side is found by stage and type together. The new score shows through the map record
    // held from before.
    map.ReplacePuzzleStageInfo(PuzzleMapId{3}, Side(5, PuzzleType::B, 900));
    // Map 3 has no stage 6; the sides of stage 5 must come out of this call unchanged.
    map.ReplacePuzzleStageInfo(PuzzleMapId{3}, Side(6, PuzzleType::B, 1));
    EXPECT_EQ(held->PuzzleStageInfos[1]->HighScore, 900u);
    EXPECT_EQ(map.GetPuzzleStageInfoList(PuzzleMapId{3}, PuzzleStageNo{5}).size(), 2u);
    EXPECT_EQ(map.GetPuzzleStageInfo(PuzzleMapId{3}, PuzzleStageNo{5}, PuzzleType::B)->HighScore, 900u);
    // Stricter than empty: for an unknown map the list itself is null.
    EXPECT_TRUE(map.GetPuzzleStageInfoList(PuzzleMapId{99}, PuzzleStageNo{5}).IsNull());
}

TEST_F(TablesTest, WhatWasAnnouncedOutlivesTheAppUnlessItIsDamaged)
{
    auto& map = *User().UserPuzzleMapTable;
    // A copy: the insert below reaches the table only through the setter.
    auto songs = map.UnlockedPersonalSongMusicIds();
    songs.insert(MusicId{12});
    EXPECT_TRUE(map.UnlockedPersonalSongMusicIds().empty());
    map.SetUnlockedPersonalSongMusicIds(songs);
    map.SetUnlockedCoinStageInfos({{PuzzleMapId{4}, {Side(1, PuzzleType::A, 77), Side(2, PuzzleType::B)}}});

    // Stands for a restart of the app. The old store is let go before a new one opens the same
    // folder, so what is read afterwards has to come from there.
    store = nullptr;
    store = engine::New<engine::Store>(folder / "settings");
    EXPECT_EQ(map.UnlockedPersonalSongMusicIds(), songs);
    const auto stages = map.UnlockedCoinStageInfos();
    // Stops here if the map is missing, since the next line goes through the result of Find
    // unchecked.
    ASSERT_TRUE(stages.Contains(PuzzleMapId{4}));
    EXPECT_EQ((*stages.Find(PuzzleMapId{4}))[0]->HighScore, 77u);

    // Text that can't be read gives an empty result and is removed from the store, so the damage
    // is met only once.
    store->SetText("unlocked_coin_stage_infos", "no such form");
    EXPECT_TRUE(map.UnlockedCoinStageInfos().empty());
    EXPECT_FALSE(store->Has("unlocked_coin_stage_infos"));
}

TEST_F(TablesTest, TheFirstChaptersOfTheMainStoryAreNoNews)
{
    const auto section = [](unsigned thread, unsigned chapter, bool read = false) {
        return MainStoryInfo{.MainStoryThreadNo = MainStoryThreadNo{thread},
                             .MainStoryChapterNo = MainStoryChapterNo{chapter},
                             .MainStorySectionNo = MainStorySectionNo{1},
                             .HasRead = read};
    };
    // Reads the stored value anew at each call, so it tells what is kept at that moment.
    const auto shown = [] { return Util::GetObject<Story::ShownMainStory>("shown_main_story"); };
    auto& stories = *User().UserStoryTable;
    // An empty story leaves no mark, so the first real one can still set it.
    stories.SetMainStoryInfos({});
    EXPECT_FALSE(Util::CheckPP("shown_main_story"));
    // The furthest chapter is stored, by thread first and chapter second: 2/1 comes after 1/9.
    stories.SetMainStoryInfos({section(1, 3), section(2, 1), section(1, 9)});
    EXPECT_EQ(shown().mainStoryThreadNo, MainStoryThreadNo{2});
    EXPECT_EQ(shown().mainStoryChapterNo, MainStoryChapterNo{1});
    // An update doesn't move the mark, so chapter 4 of thread 2 lies beyond it. The section
    // already known is overwritten in place, at index 0, and only the other one is added.
    stories.UpdateMainStoryInfos({section(2, 4), section(1, 3, true)});
    EXPECT_EQ(shown().mainStoryChapterNo, MainStoryChapterNo{1});

    const auto all = stories.GetAllMainStoryData();
    ASSERT_EQ(all.size(), 4u);
    EXPECT_TRUE(all[0]->HasRead);
}

TEST_F(TablesTest, GapsInAnAnswerAreLeftOut)
{
    GameInfoAPI api;
    api.outParam.FriendInfos = {nullptr, FriendInfo{}};
    api.outParam.HomeBackgroundInfos = {nullptr, HomeBackgroundInfo{.BackgroundId = BackgroundId{1}}};
    // Gaps can sit deeper down as well: one among the maps, and one among the stages of map 4.
    api.outParam.PuzzleInfo =
        PuzzleInfo{.PuzzleMapInfos = {
                       nullptr, PuzzleMapInfo{.PuzzleMapId = PuzzleMapId{4}, .PuzzleStageInfos = {nullptr}}}};
    api.ApplyUserDataFromResponse(User());
    EXPECT_EQ(User().FriendInfos.size(), 1u);
    EXPECT_EQ(User().HomeBackgroundInfos.size(), 1u);
    // Map 4 itself was kept; its only stage was a gap, so nothing is left to find.
    EXPECT_TRUE(User().UserPuzzleMapTable->GetPuzzleStageInfoList(PuzzleMapId{4}, PuzzleStageNo{1}).empty());
}
