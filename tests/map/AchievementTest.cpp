/*
 * Opens the achievement scene of a puzzle stage in a running game and taps through it like a
 * player. Enter starts the game, logs in and fills in the stage, and each test on the fixture
 * calls it before it changes data or opens the scene. Most of them then look at rank rewards and
 * change sides; one plays the celebration after a new record. The last test needs no game and
 * checks only the text for extra progress.
 */
#include "client/frame/HistoryManager.h"
#include "client/frame/packs/Puzzle.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserPuzzleMapTable.h"
#include "game/map/achievements/PuzzleMapStageAchievementRewardPopUp.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/PuzzleRecords.h"
#include "tests/harness/MasterRows.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using namespace k7n::PuzzleMap;

namespace {

class AchievementTest : public GameTest
{
protected:
    void Enter()
    {
        Start("UiGallery");
        LogIn();
        Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::AllTutorial);
        stage->PuzzleMapId = PuzzleMapId{1};
        stage->PuzzleStageNo = PuzzleStageNo{1};
        stage->PuzzleTypeList = {PuzzleType::A, PuzzleType::B};
        stage->MusicPuzzleStageId = MusicPuzzleStageId{1};
    }
    // Only the pointer is const: Enter fills in the data behind it, and the tests hand the same
    // object to the scene.
    const engine::Own<PuzzleMapStageData> stage = engine::New<PuzzleMapStageData>();
};

} // namespace

TEST_F(AchievementTest, TellsWhatAStageAsksForAndGives)
{
    Enter();
    // No records, rewards or callback are given here; the test of the celebration passes all of
    // them and turns the last two flags round.
    Service<SceneLoaderManager>()
        .OpenPuzzleMapAchievementScene(stage, PuzzleType::A, nullptr, nullptr, nullptr, {}, false, true)
        .Forget();
    WaitForScene("PuzzleMapAchievementScene");
    Wait(1);
    Screenshot("All");
    Tap("RankS");
    WaitFor("RewardDetailText");
    Wait(0.5);
    Screenshot("Reward");
    EXPECT_EQ(TextOf("Title/TitleText"), "ランクSの報酬");
    Tap(WithText("OK"));
    Wait(0.5);
    Tap("SideB");
    Wait(0.6);
    EXPECT_TRUE(IsVisible("SideB/Default/On"));

    Service<SceneLoaderManager>().OpenCrystalShopScene({});
    WaitForScene("CrystalShopHome");
    Wait(0.5);
    HistoryManager::ReturnScene().Forget();
    WaitForScene("PuzzleMapAchievementScene");
    // The scene must come back from the shop with side B still chosen, although it was opened with
    // side A.
    WaitFor("SideB/Default/On");
}

TEST_F(AchievementTest, ARewardOfAnUnknownKindHasNoName)
{
    Enter();
    // The lambda is called on the spot, so the table has been read to its end before Fill begins.
    // Each row is a copy, changed only in its kind.
    Fill(Service<ITable>().MstDirectRewardTable, [this] {
        std::vector<MstDirectReward> rewards;
        for (MstDirectReward reward : Service<ITable>().MstDirectRewardTable->All()) {
            reward.RewardTypeCode = RewardTypeCode{99};
            rewards.push_back(reward);
        }
        return rewards;
    }());
    Service<SceneLoaderManager>()
        .OpenPuzzleMapAchievementScene(stage, PuzzleType::A, nullptr, nullptr, nullptr, {}, false, true)
        .Forget();
    WaitForScene("PuzzleMapAchievementScene");
    Wait(1);
    Tap("RankS");
    WaitFor("RewardDetailText");
    Wait(0.5);
    EXPECT_EQ(TextOf("RewardDetailText"), "");
    Tap(WithText("OK"));
    Wait(0.5);
    Tap("SideB");
}

TEST_F(AchievementTest, ASideWhoseFileIsMissingShowsNothingOfTheOther)
{
    Enter();
    // Set before the scene opens, so the file already fails whenever it is asked for.
    sandbox.Fail("assets/Stages/Stage1_1_2.k7nStage", {.httpStatus = 404, .times = -1});
    Service<SceneLoaderManager>()
        .OpenPuzzleMapAchievementScene(stage, PuzzleType::A, nullptr, nullptr, nullptr, {}, false, true)
        .Forget();
    WaitForScene("PuzzleMapAchievementScene");
    WaitFor("RankS");
    Wait(1);
    Tap("SideB");
    // The ranks of side A must go instead of staying under side B, and they must return with side
    // A.
    WaitUntil("the empty side", [&] { return !IsVisible("RankS"); });
    Tap("SideA");
    WaitFor("RankS");
}

TEST_F(AchievementTest, CelebratesWhatAPlayHasReached)
{
    Enter();
    const auto before = Service<IUserData>().UserPuzzleMapTable->GetPuzzleStageInfo(
        stage->PuzzleMapId, stage->PuzzleStageNo, PuzzleType::A);
    // A copy, so the record from before stays as it was and the scene can compare the two. The
    // table must have a record for side A, as it is used here without a check.
    PuzzleStageInfo now = *before;
    now.HighScore = 90'000'000;
    now.MaxCombo = 500;
    const engine::Shared<PuzzleRewardAchievementInfo> rewards(PuzzleRewardAchievementInfo{
        .ScoreRewardContents = {engine::Shared<RewardContent>(
            RewardContent{RewardTypeCode::Item, static_cast<RewardTargetId>(ItemId::Coin), 300})}});
    bool isClosed = false;
    Service<SceneLoaderManager>()
        .OpenPuzzleMapAchievementScene(stage, PuzzleType::A, before, engine::Shared<PuzzleStageInfo>(now),
                                       rewards, engine::Lasting([&] { isClosed = true; }), true, false)
        .Forget();
    WaitForScene("PuzzleMapAchievementScene");
    Wait(1.3);
    Screenshot("Celebration");
    WaitFor("RewardReceiveTransform");
    Wait(1.4);
    Screenshot("Rewards");
    // The callback writes to a local variable, so the test stays here until the scene has called
    // it.
    WaitUntil(
        "the end", [&] { return isClosed; }, 20);
}

TEST(AchievementProgress, ShowsThePartThatWasDoneMostOften)
{
    // What counts is how often a border is reached, not the larger number: 30 of 20 beats 5 of 10.
    // In the next line both parts are half done, and the first one is shown. A border of 0 is
    // shown as it is.
    EXPECT_EQ(DescribeExtraProgress({.Progresses = {5, 30}, .Borders = {10, 20}}), "30 / 20");
    EXPECT_EQ(DescribeExtraProgress({.Progresses = {5, 10}, .Borders = {10, 20}}), "5 / 10");
    EXPECT_EQ(DescribeExtraProgress({.Progresses = {3}, .Borders = {0}}), "3 / 0");
}
