/*
 * Plays the puzzle map the way a player does, by tapping, swiping and waiting, and checks the
 * texts, buttons and records that result. A test first logs in, then opens the terminals, where a
 * character's map is picked, and usually goes on to that map's stages. Between the taps it reaches
 * into the services behind the screens to change cards, conditions or times, or has the sandbox
 * spoil a stage file. Scenes load while the test goes on, so each change of scene is followed by a
 * wait for the scene's name.
 */
#include "client/assets/ResourceManager.h"
#include "client/assets/Resources.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/TimeManager.h"
#include "client/frame/packs/Puzzle.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "client/user/UserPuzzleMapTable.h"
#include "client/user/UserTables.h"
#include "engine/core/Loop.h"
#include "game/map/PuzzleMapStageScene.h"
#include "schema/ITable.h"
#include "schema/files/Stage.h"
#include "schema/master/PuzzleStages.h"
#include "schema/messages/PuzzleRecords.h"
#include "tests/harness/MasterRows.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

// The number also stands in the names of the map's stage files, such as Stage3_1_1.
constexpr PuzzleMapId KohakusMap{3};

// The helpers build on each other: Enter logs in, OpenTerminal needs the login, and OpenStages
// taps a button that only the terminal screen has.
class MapTest : public GameTest
{
protected:
    using GameTest::GameTest;
    void Enter()
    {
        Start("TitleScene");
        WaitForScene("TitleScene");
        LogIn();
        Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::SecondTutorialEnd);
    }
    // Forget lets the loading run on by itself, so the wait for the scene is what holds the test
    // back until the terminals are there.
    void OpenTerminal(PuzzleMapId map = KohakusMap)
    {
        Service<SceneLoaderManager>().OpenPuzzleMapTerminalsSceneAtNotReturnHome(map).Forget();
        WaitForScene("PuzzleMapTerminalScene", 60);
        Wait(1.2);
    }
    // Works only on a terminal that is unlocked, for a locked one shows LockedButton in place of
    // MapButton.
    void OpenStages()
    {
        Tap("MapButton");
        WaitForScene("PuzzleMapStageScene", 60);
        Wait(2);
    }
    // Rows count from 0 and stage numbers from 1, so TapRow(2) chooses stage 3.
    void TapRow(int row) { Tap("Stages/ContentBasePrefab[" + std::to_string(row) + "]"); }
    // Gives the live table and no copy: what a test changes here is what the game reads next.
    UserPuzzleMapTable& Records() { return *Service<IUserData>().UserPuzzleMapTable; }
    /// As if the player had done all that they ask for.
    void OpenAllStages()
    {
        for (const auto& stage : Records().GetPuzzleMapInfo(KohakusMap)->PuzzleStageInfos)
            stage->IsClearedUnlockConditionA = stage->IsClearedUnlockConditionB = true;
    }
    // Tests mostly compare this with a value read earlier, so they needn't know the songs' names.
    std::string ShownSong() { return TextOf("SelectedStageNameText"); }
};

/// While an event can be played.
class EventMapTest : public MapTest
{
protected:
    // At this hour one event is open and the event of map 102 is already over. The test of this
    // fixture needs both.
    EventMapTest() : MapTest({.clock = engine::DateTime::FromDate(2026, 12, 24, 12)}) {}
};

// Stands in for a change of scene that is given up. The exception comes a frame after the call,
// when the caller is already waiting for the task.
engine::Task<> Refuse()
{
    co_await engine::NextFrame();
    throw engine::OperationCanceled();
}

// A screen of 4:3.
class OnTabletTest : public MapTest
{
protected:
    OnTabletTest() : MapTest({}, {.width = 1200, .height = 900}) {}
};
// A screen of 7:3.
class OnLongPhoneTest : public MapTest
{
protected:
    OnLongPhoneTest() : MapTest({}, {.width = 2100, .height = 900}) {}
};

} // namespace

TEST_F(MapTest, TheFilmRunsFromOneTerminalToTheNext)
{
    Enter();
    OpenTerminal();
    Screenshot("terminal");
    EXPECT_EQ(TextOf("Label/JpnName"), "コハク");
    EXPECT_FALSE(IsVisible("Department0")) << "there is no event";
    Tap("Department4");
    // A tenth of a second is short enough for the picture to catch the film while it still moves.
    Wait(0.1);
    Screenshot("running");
    Wait(1);
    EXPECT_EQ(TextOf("Label/JpnName"), "スミレ");
    // A swipe to the left goes on to the next terminal, and the swipe to the right further down
    // comes back from it.
    Drag("Swipe", {-300, 0});
    Wait(1);
    EXPECT_EQ(TextOf("Label/JpnName"), "ハルト");
    // The swipe alone has stored the choice. The screen that is built anew below must come back to
    // this same terminal.
    EXPECT_EQ(Records().LastSelectPuzzleMapId, PuzzleMapId{13});
    Await(HistoryManager::ShowAnew()); // As after a lost answer.
    Wait(1.5);
    Screenshot("anew");
    EXPECT_EQ(TextOf("Label/JpnName"), "ハルト");
    EXPECT_TRUE(PlaceOf("MapButton"));

    // Whoever has no card of the character is told where there is one.
    auto& cards = Service<IUserData>().UserCharacterCardTable;
    // The cards stay in the table but all become card 1, so the table isn't empty and still holds
    // no card of the character whose terminal comes next.
    for (const auto& card : cards->GetAllData())
        card->CharacterCardId = CharacterCardId{1};
    Drag("Swipe", {300, 0});
    Wait(1);
    EXPECT_FALSE(IsVisible("MapButton"));
    Tap("LockedButton");
    Wait(0.6);
    Screenshot("locked");
    // Cancelling stays on the terminal. The back button then leads to the title, because the
    // terminals were opened from there and no home screen lies between.
    Tap("CancelBtn");
    Wait(0.6);
    Tap("BackButton");
    WaitForScene("TitleScene");
}

TEST_F(EventMapTest, AnEventHasATerminalWhileItIsOpen)
{
    Enter();
    // The map asked for can't be entered any more. The screen must come up all the same and show a
    // terminal.
    OpenTerminal(PuzzleMapId{102});
    EXPECT_EQ(TextOf("Label/JpnName"), "アカネ") << "that event is over";
    // This is the place that stays hidden in the test without an event.
    Tap("Department0");
    Wait(1.5);
    Screenshot("terminal");
    Tap("MapButton");
    WaitForScene("PuzzleMapStageScene", 60);
    Wait(2);
    Screenshot("stages");
    EXPECT_FALSE(Get<MainButton>("StageButton").IsEnabled()) << "it takes an item that the player lacks";
}

TEST_F(MapTest, AStageIsChosenAndPlayed)
{
    Enter();
    OpenTerminal();
    OpenStages();
    Screenshot("stages");
    const std::string first = ShownSong();
    TapRow(1);
    Wait(1);
    Screenshot("locked");
    EXPECT_NE(ShownSong(), first);
    // The second stage is locked, and its condition must name the first song as the one to play.
    EXPECT_NE(TextOf("ConditionA").find(first), std::string::npos) << TextOf("ConditionA");
    EXPECT_FALSE(Get<MainButton>("StageButton").IsEnabled());
    // Row 1 was chosen before, yet turning the page and back ends on the first song: the chosen
    // row isn't kept across pages.
    Tap("ChangeBtn");
    Wait(1);
    Screenshot("page");
    Tap("ChangeBtn");
    Wait(1);
    EXPECT_EQ(ShownSong(), first);

    Tap("StageButton");
    WaitForScene("SupportCardSelectScene");
    Wait(1);
    Tap("SupportCards/SupportCard");
    WaitForScene("TeamSelectScene");
    Wait(1);
    Tap("StartButton");
    WaitForScene("PuzzleScene", 60);
    Wait(3);
    // Leaves the running puzzle and lands on the stages at once, past the team and support card
    // screens that were opened on the way.
    HistoryManager::ReturnScene().Forget();
    WaitForScene("PuzzleMapStageScene", 60);
    Wait(2);
    Screenshot("again");
    EXPECT_EQ(ShownSong(), first);
    Tap("Header/BackButton");
    WaitForScene("PuzzleMapTerminalScene");
    Wait(1);
    Tap("Department2");
    Wait(1);
    EXPECT_NE(TextOf("Label/JpnName"), "コハク");
}

TEST_F(MapTest, ALockedTerminalLeadsToTheExchange)
{
    Enter();
    // The cards change before the terminals open, so the very first terminal shown is a locked
    // one. The test of the film changes them while the screen is open.
    for (const auto& card : Service<IUserData>().UserCharacterCardTable->GetAllData())
        card->CharacterCardId = CharacterCardId{1};
    OpenTerminal();
    EXPECT_FALSE(IsVisible("MapButton"));
    Tap("LockedButton");
    Wait(0.7);
    Screenshot("condition");
    // OkBtn goes to the exchange, where CancelBtn would stay on the terminal.
    Tap("OkBtn");
    WaitForScene("ExchangeShopScene", 60);
    Wait(1);
    Screenshot("exchange");
    HistoryManager::ReturnScene().Forget();
    WaitForScene("PuzzleMapTerminalScene", 60);
    Wait(1);
    Screenshot("back");
    // Nothing was exchanged, so coming back must not unlock the terminal.
    EXPECT_TRUE(IsVisible("LockedButton"));
}

TEST_F(MapTest, AWonStageOpensTheNextOne)
{
    Enter();
    Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::AllTutorial);
    // As from a mission: no terminals lie below.
    Service<SceneLoaderManager>().OpenPuzzleMapStageSceneAtNotReturnHome(KohakusMap, {}, {}).Forget();
    WaitForScene("PuzzleMapStageScene", 60);
    Wait(2);
    const std::string first = ShownSong();
    Tap("StageButton");
    WaitForScene("SupportCardSelectScene");
    Wait(1);
    Tap("SupportCards/SupportCard");
    WaitForScene("TeamSelectScene");
    Wait(1);
    Tap("StartButton");
    WaitForScene("PuzzleScene", 60);
    Wait(5);
    // From here the game plays by itself until the stage is won, which explains the long limits of
    // the next two waits.
    Tap("AutoButton");
    WaitFor(WithText("達成報酬"), 300);
    Wait(1.5);
    Screenshot("achieved");
    Tap(WithText("OK"));
    WaitUntil(
        "the result", [&] { return IsVisible("NextButton"); }, 300);
    Wait(0.5);
    Screenshot("result");
    Tap("NextButton");
    // This win also raises the player's rank, so the rank-up scene and its window come between the
    // result and the cards.
    WaitForScene("RankUpScene", 60);
    Wait(3);
    Tap("RankUpScene/Curtain");
    WaitFor("SingleOk");
    Wait(1);
    Tap("SingleOk");
    WaitFor("PlayAgainButton", 60);
    Wait(0.5);
    Screenshot("cards");
    Tap("OkButton");
    // The names serve the pictures only. Both windows close by the same text, so the pause before
    // the tap also gives the first window time to go before the second one is tapped.
    for (const char* window : {"supporter", "story"}) {
        WaitFor(WithText("閉じる"), 20);
        Wait(1);
        Screenshot(window);
        Tap(WithText("閉じる"));
    }
    WaitForScene("PuzzleMapStageScene", 60);
    Wait(3);
    Screenshot("after");
    EXPECT_EQ(ShownSong(), first);
    EXPECT_NE(TextOf("HighScoreText"), "0");
    EXPECT_TRUE(IsVisible("Drop1/ReceivedShadow"));
    EXPECT_TRUE(IsVisible("Drop1/CountText")) << "a received reward still tells how much it was";
    TapRow(1);
    Wait(1);
    // Without the win this row is locked, as AStageIsChosenAndPlayed shows.
    EXPECT_TRUE(Get<MainButton>("StageButton").IsEnabled()) << "the first song opens the second one";
}

TEST_F(MapTest, TheNewestChoiceIsPlayed)
{
    Enter();
    OpenTerminal();
    OpenAllStages();
    // With all stages open, entering them would bring up the windows that WhatIsNewIsToldOnce goes
    // through. These two lines use up that news beforehand, so no window catches the taps. The
    // second call is made for this effect, and its result isn't needed.
    Records().SetUnlockedPersonalSongMusicIds({MusicId{103}});
    Service<IPuzzleMapUtil>().GetStageInfosOfNewlyUnlockedCoinStage(KohakusMap);
    OpenStages();
    // Hasty fingers.
    for (int i = 0; i < 12; ++i) {
        TapRow(i * 7 % 3);
        Wait(0.05 * (i % 5));
        Tap(i % 2 ? "SideA" : "SideB");
    }
    Wait(1);
    // Only this last choice counts: stage 3 on side B.
    TapRow(2);
    Tap("SideB");
    Wait(1);
    Tap("SideB");
    Wait(1);
    Tap("StageButton");
    WaitForScene("SupportCardSelectScene");
    // Takes the stage out of the data that was handed to the next scene: the open scope is found
    // by its scene's name, and the pack is resolved from it. The cast to a reference throws if the
    // stage is of another type.
    const auto& stage = dynamic_cast<const PuzzleStageData&>(
        *Service<ISceneLoader>()
             .FindContainer([](MVPLifetimeScopeBase* open) {
                 return open->GetScene()->Name() == "SupportCardSelectScene";
             })
             ->Resolve<SceneDataPack>()
             .GetData<SupportCard::SupportCardSelectSceneDataPack>()
             .StageData);
    EXPECT_EQ(stage.PuzzleStageNo, PuzzleStageNo{3});
    EXPECT_EQ(stage.PuzzleType, PuzzleType::B);
    // The name is made of map 3, stage 3 and side 2, which is B. The contents are compared as well
    // as the numbers, for a file loaded for an earlier tap could arrive late and end up under the
    // right numbers.
    const auto file = Service<IStageUtil>().GetStageInfo("Stage3_3_2", {});
    WaitUntil("the file", [&] { return file.IsDone(); });
    EXPECT_EQ(stage.StageInfo->map, file.Result()->map);
    EXPECT_EQ(stage.StageInfo->spawnerMap, file.Result()->spawnerMap);
}

TEST_F(MapTest, AMissingStageFileLeavesTheOthers)
{
    Enter();
    OpenTerminal();
    // Has to be set before the stages open, because entering them loads the file of the first
    // stage.
    sandbox.Fail("assets/Stages/Stage3_1_1.k7nStage", {.httpStatus = 404, .times = -1});
    OpenStages();
    Screenshot("missing");
    EXPECT_FALSE(Get<MainButton>("StageButton").IsEnabled());
    // Once the conditions are met, only its file can keep the second stage grey. That file is
    // whole, so the button must come on as soon as it has loaded.
    OpenAllStages();
    TapRow(1);
    WaitUntil("a stage that can be played", [&] { return Get<MainButton>("StageButton").IsEnabled(); });
}

TEST_F(MapTest, ADamagedStageFileComesAnew)
{
    Enter();
    OpenTerminal();
    // Spoils the next deliveries of the first stage's file, as many as given. After them it comes
    // whole.
    const auto damage = [this](int times) {
        sandbox.Fail("assets/Stages/Stage3_1_1.k7nStage", {.hasWrongBytes = true, .times = times});
    };
    // One spoiled delivery goes unnoticed, since the file is asked for a second time without the
    // player's help.
    damage(1);
    OpenStages();
    EXPECT_TRUE(Get<MainButton>("StageButton").IsEnabled());

    // Later it may come whole. Whoever wants to play taps the stage, or the grey button.
    for (const char* again : {"Stages/ContentBasePrefab[0]", "StageButton"}) {
        SCOPED_TRACE(again);
        Tap("PuzzleMapStageScene/BackButton");
        WaitForScene("PuzzleMapTerminalScene");
        Wait(1.2);
        // The file was loaded whole in the round before. Unless it is dropped, the stage would
        // come from memory and never meet the damage.
        ResourceManager::Discard<StageResource>("Stage3_1_1");
        damage(2);
        OpenStages();
        EXPECT_FALSE(Get<MainButton>("StageButton").IsEnabled());
        Tap(again);
        WaitUntil("the stage", [&] { return Get<MainButton>("StageButton").IsEnabled(); });
    }
}

TEST_F(MapTest, AConditionThatCantBeToldLocksItsStageOnly)
{
    Enter();
    OpenTerminal();
    auto& table = Service<ITable>().MstPuzzleStageUnlockConditionTable;
    std::vector<MstPuzzleStageUnlockCondition> conditions;
    // Each condition is copied, changed and put into a new list, which then replaces the table.
    // This must happen before the stages open and read their conditions.
    for (MstPuzzleStageUnlockCondition condition : table->All()) {
        condition.PuzzleStageUnlockConditionCode = PuzzleStageUnlockConditionCode::NiceCount;
        condition.Value1 = 987; // Nobody.
        conditions.push_back(condition);
    }
    Fill(table, conditions);
    OpenStages();
    // The first stage is playable although no condition in the table can be told any more.
    EXPECT_TRUE(Get<MainButton>("StageButton").IsEnabled());
    TapRow(1);
    Wait(1);
    EXPECT_FALSE(Get<MainButton>("StageButton").IsEnabled());
    // Going back shows that the stage with the broken condition leaves the screen usable.
    TapRow(0);
    Wait(1);
    EXPECT_TRUE(Get<MainButton>("StageButton").IsEnabled());
}

TEST_F(MapTest, TheStagesStayInSightWhenTheNextScreenDoesNotCome)
{
    Enter();
    OpenTerminal();
    OpenStages();
    int attempts = 0;
    // Takes the place of the step that would open the next scene: it counts the call and then
    // fails. It holds the counter by reference, so it must not be called once the test has ended.
    Get<PuzzleMap::PuzzleMapStageSceneView>("PuzzleMapStageScene").PlayPuzzleStageData =
        engine::Lasting([&attempts](engine::Own<PuzzleStageData>) {
            ++attempts;
            return Refuse();
        });
    Tap("StageButton");
    Wait(1);
    Screenshot("still");
    Tap("StageButton");
    Wait(1);
    // The second tap counts only if the button was given back after the first refusal.
    EXPECT_EQ(attempts, 2);
}

TEST_F(MapTest, WhatIsNewIsToldOnce)
{
    Enter();
    OpenTerminal();
    OpenAllStages();
    // Taps by itself instead of calling OpenStages, whose pause would run on into the news that is
    // awaited next.
    Tap("MapButton");
    WaitForScene("PuzzleMapStageScene", 60);
    WaitFor(WithText("はちみつソーダ / コハク が解放されました"));
    Wait(0.5);
    Screenshot("song");
    WaitFor("PuzzleMapCloseButton");
    Wait(0.5);
    Tap("PuzzleMapCloseButton");
    WaitFor("TouchScreenText");
    Tap("ScreenButton"); // Too early.
    Wait(3.5);
    Screenshot("coins");
    Tap("ScreenButton");
    Wait(1.7);
    Screenshot("side");
    // Once the news is closed, the stage it told of is the chosen one.
    EXPECT_EQ(ShownSong(), "深夜三時のワルツ");
    Wait(1);
    Tap("Header/BackButton");
    WaitForScene("PuzzleMapTerminalScene");
    Wait(1);
    // The coin stage rests for 20 seconds from now. The wait for CoolTimeArea allows 30, and the
    // button must then work without opening the screen again.
    Records().PuzzleInfo->NextCoinStagePlayableTime =
        TimeManager::GetActualServerTime() + engine::TimeSpan::FromSeconds(20);
    // No window stands in the way this time, since the news was told on the first visit.
    OpenStages();
    Screenshot("resting");
    EXPECT_FALSE(Get<MainButton>("StageButton").IsEnabled());
    WaitUntilGone("CoolTimeArea", 30);
    Tap("StageButton");
    WaitForScene("SupportCardSelectScene");
}

TEST_F(MapTest, ConditionsAndGoalsAreToldInWords)
{
    Enter();
    auto& util = Service<IPuzzleMapUtil>();
    // Gives the words of a condition as seen from one stage of the map, or "none" where the
    // condition is unknown, like 999.
    const auto text = [&](std::uint32_t condition, std::uint32_t stage) {
        const auto data = util.GetPuzzleStageUnlockCondition(PuzzleStageUnlockConditionId{condition},
                                                             KohakusMap, PuzzleStageNo{stage});
        return data ? data->ConditionText : "none";
    };
    // Condition 1 names the song of the stage before, so its words depend on the stage asked for.
    // Condition 2 names no song.
    EXPECT_EQ(text(1, 2), "「ひかりのリール」のA面でランクCを取る");
    EXPECT_EQ(text(2, 2), "A面でランクBを取る");
    EXPECT_EQ(text(6, 2), "プレイヤーランク10になる");
    EXPECT_EQ(text(105, 2), "シオンのナイスを100にする");
    EXPECT_EQ(text(999, 2), "none");
    EXPECT_NE(text(4, 1).find("第3話"), std::string::npos) << text(4, 1);
    EXPECT_NE(text(203, 1).find("コハク"), std::string::npos) << text(203, 1);
    EXPECT_NE(text(1, 1), "none") << "nothing lies before the first stage";

    // The stage is put together by hand, so that the borders of the ranks follow from the one
    // score given for ssRank.
    PuzzleStageData stage;
    stage.PuzzleMapId = KohakusMap;
    stage.PuzzleStageNo = PuzzleStageNo{1};
    stage.PuzzleType = PuzzleType::A;
    stage.StageInfo = PuzzlePrototype::StageInfo{};
    stage.StageInfo->scoreInfo.scoreRank = {{"ssRank", 100'000}};
    // Writes one mark for each rank, its name or a dash, and then the combo borders that were
    // reached. It works on a copy of the record, so the player's own stays as it was.
    const auto reached = [&](std::uint32_t score, std::uint32_t combo) {
        PuzzleStageInfo record =
            *Records().GetPuzzleStageInfo(KohakusMap, stage.PuzzleStageNo, PuzzleType::A);
        record.HighScore = score;
        record.MaxCombo = combo;
        const auto data = util.GetPuzzleAchievementData(stage, &record);
        EXPECT_EQ(data->ExtraAchivementClearList.size(), data->PlayAchivementDirectRewardGroupIdList.size());
        std::string marks;
        for (const auto& [isReached, rank] : data->HighScoreClearList)
            marks += isReached ? EnumText(rank) : "-";
        for (const auto& [isReached, border] : data->ComboRankClearList)
            marks += isReached ? " " + std::to_string(border) : "";
        return marks;
    };
    EXPECT_EQ(reached(0, 4), "------");
    // 16,700 is just over a sixth of 100,000 and earns D alone, and a combo of 5 already counts
    // for the border 5.
    EXPECT_EQ(reached(16'700, 5), "D----- 5");
    // One point short of 100,000 leaves the last rank open, and a combo of 11 passes 5 and 8 but
    // not 12.
    EXPECT_EQ(reached(99'999, 11), "DCBAS- 5 8");
    // Both borders are met exactly, which is enough. The marks end in S followed by SS.
    EXPECT_EQ(reached(100'000, 12), "DCBASSS 5 8 12");
}

// The layout is judged from the pictures. The test itself fails only if a scene doesn't come or
// the button can't be tapped on this screen.
TEST_F(OnTabletTest, TheMapFillsTheScreen)
{
    Enter();
    OpenTerminal();
    Screenshot("terminal");
    OpenStages();
    Screenshot("stages");
}

TEST_F(OnLongPhoneTest, TheMapFillsTheScreen)
{
    Enter();
    OpenTerminal();
    Screenshot("terminal");
    OpenStages();
    Screenshot("stages");
}
