/*
 * Calls the debug endpoints as a signed-up player and checks their effect, mostly by asking for
 * the player's data again through Info. Besides the successful cases, it checks that a refused
 * request changes nothing, even when part of it was valid, and that the player can still log in
 * afterwards. Find picks single records out of the returned lists for all of this.
 */
#include "schema/messages/Cheats.h"

#include "schema/messages/Missions.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/Stories.h"
#include "tests/sandbox/SandboxGame.h"

#include <algorithm>

using namespace k7n;

namespace {

/// A member of the first record that the condition holds for.
template <class List, class F>
auto Find(const List& records, F condition)
{
    // The lists hold pointers, and the condition is given the record behind each one.
    const auto found = std::ranges::find_if(records, [&](const auto& record) { return condition(*record); });
    // The pointer is returned by value, so searching a temporary list is fine. Without a match it
    // is null, which callers must check before use.
    return found == records.end() ? nullptr : *found;
}

TEST_F(SandboxGame, MakesAnyCardOfAPlayer)
{
    Caller caller = SignUp("phone");
    const CharacterCardId ssr{1};
    const auto isSsr = [&](const CharacterCardInfo& card) { return card.CharacterCardId == ssr; };
    caller.Call<CheatCharacterCardOutParam>(
        "debug/CheatCharacterCard", CheatCharacterCardInParam{.CharacterCardIds = {ssr}, .CardGiveCount = 3});
    const auto changed = caller.Call<CheatCharacterCardStatusOutParam>(
        "debug/CheatCharacterCardStatus",
        CheatCharacterCardStatusInParam{
            .CharacterCardIds = {ssr}, .CardLevel = {10}, .SpSkillLevel = {SpSkillLevel::Four}});
    // Two settings were changed on one card, and the reply still lists that card once.
    ASSERT_EQ(changed.CharacterCardInfos.size(), 1U);
    const auto card = Find(Info(caller, {GameInfoCode::CharacterCardInfo}).CharacterCardInfos, isSsr);
    ASSERT_TRUE(card);
    // The first of the three given is the card itself; the other 2 count as duplicates.
    EXPECT_EQ(card->DuplicatedCardCount, 2U);
    // The level was set to 10, but what the record keeps is total experience, so this must have
    // risen from nothing.
    EXPECT_GT(card->CardLevelTotalExp, 0U);
    EXPECT_EQ(card->SpSkillLevel, SpSkillLevel::Four);
    EXPECT_EQ(card->AutoSkillLevel, AutoSkillLevel::One); // An empty list leaves it.

    const auto all = caller.Call<CheatCharacterCardOutParam>(
        "debug/CheatCharacterCard", CheatCharacterCardInParam{.IsAllCardComplete = true});
    EXPECT_GT(all.CharacterCardInfos.size(), 60U);
}

TEST_F(SandboxGame, RefusesWhatNoTableKnowsAndChangesNothing)
{
    Caller caller = SignUp("phone");
    // A new player already has this card; the check of its skill level below relies on finding it.
    const CharacterCardId owned = CharacterCardId::FirstRCard01;
    // Both helpers ask the server on each use, so they show what was stored and not an earlier
    // reply.
    const auto snapshots = [&] {
        return Info(caller, {GameInfoCode::SpinInfo}).SpinInfo->SpinKeepInfos.size();
    };
    const auto cards = [&] { return Info(caller, {GameInfoCode::CharacterCardInfo}).CharacterCardInfos; };
    const std::size_t before = cards().size();
    // Out appears in no argument and cannot be deduced, which is why the calls below spell out
    // operator(). The login afterwards also resets the status, and it proves that the refused
    // request left data the server can still load.
    const auto refuses = [&]<class Out>(const char* name, const auto& request) {
        caller.Call<Out>(name, request);
        EXPECT_NE(caller.status, ErrorStatusCode{}) << name;
        Login(caller);
        EXPECT_EQ(caller.status, ErrorStatusCode{}) << "the player is locked out by " << name;
    };
    // Card 1 exists and 99999 does not. An unchanged count shows that the first was not given
    // before the second was refused.
    refuses.operator()<CheatCharacterCardOutParam>(
        "debug/CheatCharacterCard",
        CheatCharacterCardInParam{.CharacterCardIds = {CharacterCardId{1}, CharacterCardId{99999}}});
    EXPECT_EQ(cards().size(), before);
    // The skill level alone would be acceptable; the limit break count is not. The level must
    // still be One afterwards, so neither setting was applied.
    refuses.operator()<CheatCharacterCardStatusOutParam>(
        "debug/CheatCharacterCardStatus",
        CheatCharacterCardStatusInParam{.CharacterCardIds = {owned},
                                        .SpSkillLevel = {SpSkillLevel::Four},
                                        .LimitBreakCount = {LimitBreakCount{9}}});
    EXPECT_EQ(Find(cards(), [&](const auto& card) { return card.CharacterCardId == owned; })->SpSkillLevel,
              SpSkillLevel::One);
    refuses.operator()<UnlockStoryOutParam>(
        "debug/UnlockStory", UnlockStoryInParam{StoryTypeCode::Main, StoryTargetBaseId{77},
                                                StoryTargetChapterId{77}, StoryTargetSectionNo{77}});
    // There is room for the first of them only.
    AddSpinSnapshotKeepInParam many;
    many.SnapshotIds.assign(1000, SnapshotId{1});
    refuses.operator()<AddSpinSnapshotKeepOutParam>("debug/AddSpinSnapshotKeep", many);
    // Zero, not a partly filled store: the room is checked for the whole list before anything is
    // kept.
    EXPECT_EQ(snapshots(), 0U);
}

TEST_F(SandboxGame, LetsRanksBringStaminaAndRewards)
{
    Caller caller = SignUp("phone");
    const auto before = Info(caller, {GameInfoCode::ParamInfo}).ParamInfo;
    const auto after =
        caller.Call<AddRankExpOutParam>("debug/AddRankExp", AddRankExpInParam{.RankExp = 300}).ParamInfo;
    EXPECT_EQ(after->RankTotalExp, before->RankTotalExp + 300);
    EXPECT_GT(after->NowStamina, before->NowStamina);
    const auto rewards = [&] {
        const auto items = Info(caller, {GameInfoCode::ItemInfo}).ItemInfos;
        // A player without rewards may have no such item at all, which counts as 0.
        const auto item = Find(items, [](const ItemInfo& i) { return i.ItemId == ItemId::RankReward; });
        return item ? item->ItemCount : 0;
    };
    EXPECT_EQ(rewards(), 2U);
    // A week has a limit.
    caller.Call<AddRankExpOutParam>("debug/AddRankExp", AddRankExpInParam{.RankExp = 100'000});
    // This is the total held, so the 2 from before are part of the 30.
    EXPECT_EQ(rewards(), 30U);
}

TEST_F(SandboxGame, OpensStagesAndStories)
{
    Caller caller = SignUp("phone");
    const auto puzzle = caller.Call<CheatPuzzleStageUnlockOutParam>(
        "debug/CheatPuzzleStageUnlock", CheatPuzzleStageUnlockInParam{.IsAllStageUnlock = true});
    // Each stage has two unlock conditions, and both must be met for it to be open.
    for (const auto& map : puzzle.PuzzleInfo->PuzzleMapInfos) {
        for (const auto& stage : map->PuzzleStageInfos)
            EXPECT_TRUE(stage->IsClearedUnlockConditionA && stage->IsClearedUnlockConditionB);
    }
    const auto before = Info(caller, {GameInfoCode::CharacterStoryInfo}).CharacterStoryInfos;
    const auto stories = caller.Call<UnlockStoryOutParam>(
        "debug/UnlockStory", UnlockStoryInParam{StoryTypeCode::Character, StoryTargetBaseId{1},
                                                StoryTargetChapterId{1}, StoryTargetSectionNo{4}});
    // The reply carries the whole list and not just the addition, and naming section 4 adds a
    // single record.
    EXPECT_EQ(stories.CharacterStoryInfos.size(), before.size() + 1);
    const auto events = caller.Call<UnlockStoryOutParam>(
        "debug/UnlockStory", UnlockStoryInParam{StoryTypeCode::Event, StoryTargetBaseId{1},
                                                StoryTargetChapterId{2}, StoryTargetSectionNo{1}});
    EXPECT_TRUE(Find(events.EventStoryInfos, [](const EventStoryInfo& story) {
        return story.EventId == EventId{2} && story.EventStorySectionNo == EventStorySectionNo{1};
    })) << "an event's number comes as the chapter";
}

TEST_F(SandboxGame, CountsPointsOfTheSeasonThatRuns)
{
    // Set before the sign-up, so that the player's whole life falls into the season that runs at
    // this time.
    sandbox.SetClock(engine::DateTime::FromDate(2026, 12, 24, 12));
    Caller caller = SignUp("phone");
    const auto passes =
        caller.Call<ZembriAddOutParam>("debug/ZembriAdd", ZembriAddInParam{.ZembriCount = 150});
    // 150 points complete one step of the pass.
    EXPECT_EQ(std::ranges::count(passes.ZembriPassMissionInfos, MissionStatus::Complete,
                                 [](const auto& step) { return step->NormalMissionStatus; }),
              1);
    // The points are recorded on 49 steps although just one is complete, so at least 48 unfinished
    // steps carry the same progress.
    EXPECT_EQ(std::ranges::count(passes.ZembriPassMissionInfos, 150U,
                                 [](const auto& step) { return step->MissionProgress; }),
              49);
}

} // namespace
