/*
 * Plays puzzles from opening to result and checks how they pause, pay out, repeat and fail. The
 * fixture fills a PuzzleSceneDataPack for a plain stage, a story section or a shortened map stage
 * and gives it to OpenPuzzleScene. Its fields, such as targetScore and stageName, are read while a
 * stage is opened, so tests set them before. Tests steer by taps and read the play, the user's
 * tables and the sandbox's requests; a change in stamina or coins shows that a play was paid for
 * or rewarded. The end covers loop rewards and the timing of combo sounds.
 */
#include "client/frame/services/Puzzle.h"

#include "client/assets/Loaders.h"
#include "client/assets/ResourceManager.h"
#include "client/frame/ErrorManager.h"
#include "client/frame/packs/Plays.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Seed.h"
#include "engine/draw/Canvas.h"
#include "engine/io/Files.h"
#include "engine/sound/Sound.h"
#include "engine/ui/Pointer.h"
#include "game/puzzle/PuzzleManager.h"
#include "game/puzzle/TutorialPuzzleController.h"
#include "game/puzzle/menu/PuzzleLoopResultPopup.h"
#include "game/puzzle/rules/play/BeatSounds.h"
#include "game/puzzle/rules/play/ChapterGimmicks.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"
#include "game/puzzle/screen/BoardView.h"
#include "schema/messages/Teams.h"
#include "tests/play/GameTest.h"

#include <cstdio>
#include <set>

using namespace k7n;
using namespace k7n::Puzzle;

namespace {

class PuzzleTest : public GameTest
{
protected:
    explicit PuzzleTest(SandboxOptions options = {}) : GameTest(std::move(options))
    {
        // The automatic player needs some luck, and always has the same.
        engine::RepeatSeeds(2);
    }
    /// Opens a stage of the sample content, by its file's name.
    void Open(const std::string& stage, bool isAuto)
    {
        // Start calls Open from within GameTest, where this overload isn't visible, so it opens
        // the first scene and doesn't come back here.
        Start();
        LogIn();
        const auto load = Service<IStageUtil>().GetStageInfo(stage, {});
        WaitUntil("the stage", [&] { return load.IsDone(); });
        PuzzleSceneDataPack pack;
        pack.stageData = engine::New<StageData>();
        pack.stageData->StageInfo = load.Result();
        pack.isAuto = isAuto;
        const auto cards = Service<IUserData>().UserCharacterCardTable->GetAllData();
        ASSERT_FALSE(cards.empty());
        // The first card the account owns plays as leader; the other places keep their defaults.
        pack.PuzzleStagePartyData = TeamSetting::PuzzleTeamData{.TeamLeader = cards[0]->CharacterCardId};
        Service<SceneLoaderManager>().OpenPuzzleScene(pack);
        WaitForScene("PuzzleScene", 60);
    }
    // The goal decides how a play ends: the usual targetScore of 1 is reached by the first points,
    // while 1'000'000'000 stays out of reach. The music's last bar is 8, and the first chapter is
    // the one that remains.
    PuzzlePrototype::StageInfo Shortened(PuzzlePrototype::StageInfo stage) const
    {
        stage.phaseList[0]->bgmInfo->lastBar = 8;
        auto& chapters = stage.phaseList[0]->chapterInfo->chapter;
        chapters.resize(1);
        chapters[0]->puzzleStoryNo = 0; // It would be told until the stage is over.
        stage.targetInfoList = {PuzzlePrototype::TargetInfo{.targetId = 0, .value = targetScore}};
        return stage;
    }
    /// The puzzle of a section with stories in its middle. For the first time, it is as short.
    void OpenSection(bool hasRead)
    {
        // Neither starts the game nor logs in, so a test does both before. That leaves it room to
        // set volumes, damage files or plan failures first.
        const auto load = Service<IStageUtil>().GetStageInfo("StoryStage1_1_1_4", {});
        WaitUntil("the stage", [&] { return load.IsDone(); });
        const auto data = engine::New<StoryStageData>();
        // A section that has been read keeps its full length and its stories; an unread one is
        // shortened so that its win comes soon.
        data->StageInfo = hasRead ? *load.Result() : Shortened(*load.Result());
        data->HasRead = hasRead;
        PuzzleSceneDataPack pack{.stageData = data,
                                 .isAuto = true,
                                 .StoryTypeCode = StoryTypeCode::Main,
                                 .StoryTargetBaseId = StoryTargetBaseId{1},
                                 .StoryTargetChapterId = StoryTargetChapterId{1},
                                 .StoryTargetSectionNo = StoryTargetSectionNo{4},
                                 .HasReadStory = hasRead};
        const auto cards = Service<IUserData>().UserCharacterCardTable->GetAllData();
        pack.PuzzleStagePartyData = TeamSetting::PuzzleTeamData{.TeamLeader = cards[0]->CharacterCardId};
        // The start of an unread section is sent here directly, before the scene opens. For a
        // section that has been read no start is sent.
        if (!hasRead)
            Send<PuzzleWithStoryStartAPI>({.StoryTypeCode = pack.StoryTypeCode,
                                           .StoryTargetBaseId = pack.StoryTargetBaseId,
                                           .StoryTargetChapterId = pack.StoryTargetChapterId,
                                           .StoryTargetSectionNo = pack.StoryTargetSectionNo,
                                           .TeamNo = 1});
        Service<SceneLoaderManager>().OpenPuzzleScene(pack);
        WaitForScene("PuzzleScene", 60);
    }
    // Goes through the pause menu to the question behind the given button. The question is
    // recognised by its CheckBox, and OkBtn agrees to it.
    void ChooseWhilePaused(const char* button)
    {
        Tap("PauseButton");
        WaitFor(button);
        Wait(0.3);
        Tap(button);
        WaitFor("CheckBox");
        Wait(0.3);
        Tap("OkBtn");
    }
    void CloseLostAnswer()
    {
        // The long limit leaves room for a play that has to run to its end before its answer can
        // be lost.
        WaitFor(WithText("結果を受け取れませんでした"), 300);
        Wait(0.5);
        Tap(WithText("閉じる"));
    }
    /// A stage of the first map, which is won by any move and over after a few bars.
    void OpenShort(PuzzleSceneDataPack pack)
    {
        Start();
        LogIn();
        OpenAgain(std::move(pack));
    }
    // Needs a game that is already logged in, so one test can open several plays in the same
    // session.
    void OpenAgain(PuzzleSceneDataPack pack)
    {
        Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::AllTutorial);
        const PuzzleMapId map{1};
        const auto load = Service<IStageUtil>().GetStageInfo(std::string(stageName), {});
        WaitUntil("the stage", [&] { return load.IsDone(); });
        auto stage = Shortened(*load.Result());
        // With 0 the stage keeps its own limit; 1000 makes that score enough for the highest rank.
        if (bestScore > 0)
            stage.scoreInfo.scoreRank["ssRank"] = bestScore;
        const auto data = engine::New<PuzzleStageData>();
        data->PuzzleMapId = map;
        data->PuzzleStageNo = number;
        data->PuzzleType = PuzzleType::A;
        data->StageInfo = stage;
        pack.stageData = data;
        const auto team =
            Service<IUserData>().UserTeamPuzzleTable->FindByCharacterIdAndTeamNo(CharacterId{1}, 1);
        // Takes over the whole first team of the character, where Open sets just a leader.
        pack.PuzzleStagePartyData = TeamSetting::PuzzleTeamData{.TeamNo = 1,
                                                                .TeamLeader = team->TeamLeader,
                                                                .TeamMember1 = team->TeamMember1,
                                                                .TeamMember2 = team->TeamMember2,
                                                                .TeamMember3 = team->TeamMember3};
        // The later ones are still locked: they can be played, but not won.
        if (number == PuzzleStageNo{1})
            Send<PuzzleStartAPI>(
                {.PuzzleMapId = map, .PuzzleStageNo = number, .PuzzleType = PuzzleType::A, .TeamNo = 1});
        Service<SceneLoaderManager>().OpenPuzzleScene(pack);
        WaitForScene("PuzzleScene", 60);
    }
    // Goes into the shortened stage as its one goal, so it has to be set before the stage is
    // opened.
    int targetScore = 1;
    int bestScore = 0; ///< For the highest rank, if it isn't the stage's own.
    // The name picks the stage's file, while the number below goes into the pack and the start
    // call. A test may change one without the other.
    const char* stageName = "Stage1_1_1";
    PuzzleStageNo number{1};
    std::uint32_t CountOf(ItemId item)
    {
        return Service<IUserData>().UserItemTable->FindById(item)->ItemCount;
    }
    /// What the phone was told last about its screen.
    std::string LastScreenSleep() const
    {
        std::string last;
        for (const std::string& call : phone->Take()) {
            if (call.starts_with("SetScreenSleep"))
                last = call;
        }
        return last;
    }
    /// The first win raises the player's rank.
    void CloseNewRank()
    {
        WaitForScene("RankUpScene", 60);
        Wait(3);
        // The first tap goes to the curtain over the whole scene, and the button that closes it is
        // awaited after that.
        Tap("RankUpScene/Curtain");
        WaitFor("SingleOk");
        Wait(1);
        Tap("SingleOk");
        WaitUntilGone("RankUpScene");
    }
    std::uint32_t Stamina() { return Service<IUserData>().ParamInfoUserTable->ParamInfo->NowStamina; }

    Play& ThePlay() const { return *PuzzleManager::Instance()->play; }

    // Turns a cell's index into column and row, then into a place on the board, and at last into
    // screen coordinates by way of the node that takes the slides.
    engine::Vec2 OnScreen(int cell) const
    {
        const engine::Vec2 place{static_cast<float>(PuzzleUtil::Column(cell)),
                                 static_cast<float>(PuzzleUtil::Row(cell))};
        return engine::LocalToScreen(*Find("SelectionArea"), BoardView::ToLocal(place));
    }
    /// A possible move, with a quick finger.
    void Move()
    {
        const auto swap = ThePlay().board->GetSwipablePairRandom(false);
        // When the board offers no swap, nothing is touched and no frame is run.
        if (!swap)
            return;
        engine::Input& input = engine::Input::Get();
        input.PointerDown(0, OnScreen(swap->first));
        // A frame runs after each event, so the game sees press, slide and release one after
        // another and not in the same update.
        app.StepFrames(1);
        input.PointerMove(0, OnScreen(swap->second));
        app.StepFrames(1);
        input.PointerUp(0, OnScreen(swap->second));
        app.StepFrames(1);
    }
};

} // namespace

TEST_F(PuzzleTest, SwapsMakeBlocksThatTheBarTakes)
{
    Open("Stage1_1_1", false);
    WaitUntil(
        "the first beat", [&] { return ThePlay().session->isPlaying; }, 20);
    // Eight moves with 0.4 seconds after each take a little over three seconds, in which blocks
    // gather on the board.
    for (int i = 0; i < 8; ++i) {
        Move();
        Wait(0.4);
    }
    // Blocks wait here until the bar reaches them, so they must be there before any score is
    // awaited.
    EXPECT_FALSE(ThePlay().board->waitBlockDic.empty());
    Screenshot("Blocks");
    WaitUntil(
        "a deletion", [&] { return ThePlay().score->score > 0; }, 30);
    Wait(0.05);
    Screenshot("Deletion");
}

TEST_F(PuzzleTest, PlaysByItselfAndStandsStillWhileTheAppIsAway)
{
    Open("Stage1_1_1", true);
    WaitUntil(
        "a deletion", [&] { return ThePlay().score->score > 0; }, 60);
    const double before = ThePlay().session->Ticks();
    app.SetPaused(true);
    Wait(5);
    // Ticks are sixteenths, so less than an eighth note may pass between the reading and the
    // standstill, although five seconds go by.
    EXPECT_LT(ThePlay().session->Ticks() - before, 2);
    app.SetPaused(false);
    // The play is still paused after the return, which is why no PauseButton is tapped. The score
    // noted here has to be passed once RestartButton lets it go on.
    const int score = ThePlay().score->score;
    Wait(0.5);
    Screenshot("Menu");
    Tap("SkillButton");
    Wait(0.5);
    Screenshot("Skills");
    Tap("CloseButton");
    Wait(0.5);
    EXPECT_FALSE(Get<MainButton>("RetireButton").IsInteractable()) << "new players can't give up";
    Tap("RestartButton");
    WaitUntil(
        "the next one", [&] { return ThePlay().score->score > score; }, 60);
}

TEST_F(PuzzleTest, AWonPlayIsToldRewardedAndCanBePlayedAgain)
{
    OpenShort({.isAuto = true});
    // Noted before the win, so that any increase comes from this play.
    const std::uint32_t coins = CountOf(ItemId::Coin);
    WaitUntil(
        "the result", [&] { return IsVisible("RankLetter"); }, 300);
    Wait(2.2);
    Screenshot("Counting");
    WaitUntil(
        "the rank", [&] { return IsVisible("NextButton"); }, 30);
    Wait(0.5);
    Screenshot("Result");
    const auto record = Service<IUserData>().UserPuzzleMapTable->GetPuzzleStageInfo(
        PuzzleMapId{1}, PuzzleStageNo{1}, PuzzleType::A);
    EXPECT_GT(record->HighScore, 0U);
    EXPECT_GT(CountOf(ItemId::Coin), coins);
    Tap("NextButton");
    Wait(1.8);
    Screenshot("Growing");
    CloseNewRank();
    WaitUntil(
        "the last buttons", [&] { return IsVisible("PlayAgainButton"); }, 30);
    Wait(0.5);
    Screenshot("Cards");
    // Noted after the first play is over, so a lower value later means that the second one was
    // paid for.
    const std::uint32_t stamina = Stamina();
    Tap("PlayAgainButton");
    WaitFor("CheckBox");
    Wait(0.5);
    Tap("CheckBox");
    Wait(0.3);
    Screenshot("Question");
    Tap("OkBtn");
    WaitUntil(
        "the second play",
        [&] {
            // The manager can be missing while the scenes change, and can be there before its play
            // is, so both are checked before the session is asked.
            return PuzzleManager::Instance() && PuzzleManager::Instance()->play &&
                   ThePlay().session->isPlaying;
        },
        60);
    EXPECT_LT(Stamina(), stamina);
    // The second play takes over the automatic player from the first.
    EXPECT_TRUE(PuzzleManager::Instance()->isAuto);
}

// The server's clock stands at a day on which results bring event items too, so a page with
// EventNextButton can follow.
class PuzzleInEventTest : public PuzzleTest
{
protected:
    PuzzleInEventTest() : PuzzleTest({.clock = engine::DateTime::FromDate(2026, 12, 24, 12)}) {}
};

// Begins at half past three at night, so an absence of an hour leads past four o'clock.
class PuzzleAtNightTest : public PuzzleTest
{
protected:
    PuzzleAtNightTest() : PuzzleTest({.clock = engine::DateTime::FromDate(2026, 4, 1, 3, 30)}) {}
};

TEST_F(PuzzleInEventTest, ATapHurriesTheResultAndNewAchievementsComeFirst)
{
    // Low enough for the automatic player to reach the highest rank, and set before the stage is
    // built from it.
    bestScore = 1000;
    OpenShort({.isAuto = true});
    WaitUntil(
        "the result", [&] { return IsVisible("RankLetter"); }, 300);
    WaitFor("ScoreText");
    Wait(2);
    // Tapped while the items are still being counted; the achievements have to come up without
    // waiting for the rest.
    Tap("SkipItemAnimationButton");
    WaitForScene("PuzzleMapAchievementScene");
    Wait(1);
    Screenshot("Achievements");
    WaitFor("RewardReceiveTransform", 20);
    Wait(2);
    Screenshot("Rewards");
    Tap("RewardReceiveTransform/OkBtn");
    WaitFor("NextButton");
    Wait(0.5);
    Screenshot("Result");
    Tap("NextButton");
    WaitFor("EventNextButton");
    Wait(0.5);
    Screenshot("Event");
    EXPECT_EQ(TextOf("TotalEventItemCountText"), "39") << "with the team's bonus";
    Tap("EventNextButton");
    Wait(1);
    // The first tap finishes the cards, the second the rank.
    Tap("SkipExpAnimationButton");
    Wait(0.7);
    // The button may be gone after the first tap and the pause, so the second tap depends on it.
    if (IsVisible("SkipExpAnimationButton"))
        Tap("SkipExpAnimationButton");
    CloseNewRank();
    WaitFor("PlayAgainButton");
    Wait(0.5);
    Tap("OkButton");
    WaitUntil(
        "the way back", [&] { return !PuzzleManager::Instance(); }, 30);
}

TEST_F(PuzzleTest, ALostPlayLeadsBackAndIsClosedOnTheServer)
{
    // No play reaches this score, so the stage ends with its last bar and is lost.
    targetScore = 1'000'000'000;
    OpenShort({});
    WaitUntil(
        "the end", [&] { return IsVisible("OkBtn"); }, 300);
    Wait(0.5);
    Screenshot("GameOver");
    // Declines the offer at the end, which leads out of the puzzle.
    Tap("CancelBtn");
    WaitUntil(
        "the way back", [&] { return !PuzzleManager::Instance(); }, 30);
    // Giving up once more has to be refused, which shows that the server no longer has a play
    // open. The option keeps the expected error from opening a window over the screen.
    const ApiResult again = Await(Service<IApiManager>().Send(
        engine::New<PuzzleGiveUpAPI>(PuzzleGiveUpInParam{}), {.ignoreErrorPopUp = true}));
    EXPECT_EQ(again.status, ErrorStatusCode::UnMatchInGamePlayStatus);
}

TEST_F(PuzzleTest, APlayThatStandsStillCanBeginAnewOrBeGivenUp)
{
    OpenShort({});
    WaitUntil(
        "the first beat", [&] { return ThePlay().session->isPlaying; }, 60);
    // The phone is told 0 when a play begins and 1 when it has been left.
    EXPECT_EQ(LastScreenSleep(), "SetScreenSleep(0)");
    const std::uint32_t stamina = Stamina();
    ChooseWhilePaused("RetryButton");
    // The stamina falls when the next play is paid for, which comes before its scene is ready.
    WaitUntil("the next play", [&] { return Stamina() < stamina; });
    // Even before the music.
    WaitUntil(
        "its goals", [&] { return PuzzleManager::Instance() && IsVisible("TargetAnimation"); }, 60);
    EXPECT_EQ(LastScreenSleep(), "SetScreenSleep(0)");
    ChooseWhilePaused("RetireButton");
    WaitUntil(
        "the way back", [&] { return !PuzzleManager::Instance(); }, 30);
    EXPECT_EQ(LastScreenSleep(), "SetScreenSleep(1)");
}

TEST_F(PuzzleTest, StandsStillBeforeItsFirstBeatToo)
{
    OpenShort({});
    // Stays in the pause menu for the given time, checks that the music hasn't begun meanwhile,
    // and waits until the pause is lifted. It can be used as long as the first beat hasn't come.
    const auto pauseFor = [this](double seconds) {
        Tap("PauseButton");
        WaitFor("RestartButton");
        Wait(seconds);
        EXPECT_FALSE(ThePlay().session->isPlaying);
        Tap("RestartButton");
        WaitUntil("the play", [] { return !PuzzleManager::Instance()->IsPaused; });
    };
    Wait(1);
    // The first pause falls into the showing of the goals, the second into the count-in. Ten
    // seconds are as long as the whole wait for the first beat at the end, so a count that went on
    // during a pause would be noticed.
    pauseFor(10);
    WaitUntilGone("TargetAnimation", 10);
    Wait(0.5);
    Screenshot("CountIn");
    pauseFor(10);
    WaitUntil(
        "the first beat", [&] { return ThePlay().session->isPlaying; }, 10);
}

TEST_F(PuzzleTest, StoriesAreToldInTheMiddleAndTheBoardGoesOn)
{
    Start();
    LogIn();
    constexpr float soft = 0.5F;
    // Set before the section opens. A value other than 1 lets the checks below tell the player's
    // volume from the plain one.
    AudioManager::Instance->SetBGMVolume(soft, VolumeType::Puzzle);
    // Asks the audio system anew at each call, so the same lambda serves inside the play and after
    // it.
    const auto volume = [] { return engine::AudioSystem::Get().CategoryVolume(0); };
    OpenSection(true);
    WaitUntil(
        "the story", [&] { return ThePlay().board->puzzleStatus == PuzzleStatus::story; }, 30);
    Wait(3);
    Screenshot("Story");
    Tap("PauseButton");
    WaitFor("RestartButton");
    Wait(0.5);
    Tap("RestartButton");
    WaitUntil(
        "its end", [&] { return ThePlay().board->isReady(); }, 120);
    // Read after the story has ended, so the next increase comes from a board that goes on.
    const int score = ThePlay().score->score;
    WaitUntil(
        "the next deletion", [&] { return ThePlay().score->score > score; }, 60);
    Screenshot("Board");
    // Whatever the story did to the music, the player's volume is back when the board goes on.
    EXPECT_FLOAT_EQ(volume(), soft);

    // Whatever leads out of a play, other screens have their own volumes.
    Service<IErrorManager>().GoToTargetScene("TitleScene");
    WaitForScene("TitleScene");
    EXPECT_FLOAT_EQ(volume(), 1);
}

TEST_F(PuzzleTest, AStoryWhoseFileIsDamagedIsToldAllTheSame)
{
    Start();
    LogIn();
    // The script in the loader's folder is overwritten before the section opens, so the damaged
    // text is what gets read.
    engine::WriteFile(
        ResourceManager::GetLoader<ScriptResource>()->Folder() / "puzzle_main_1_1_4_1.k7nscript", "<html>");
    // Announced before the section opens, because the error comes up while the test waits for the
    // story.
    ExpectError("a story's script can't be read");
    OpenSection(true);
    WaitUntil(
        "the story", [&] { return ThePlay().board->puzzleStatus == PuzzleStatus::story; }, 30);
}

TEST_F(PuzzleTest, ARetryGoesOnThoughTheAnswerToTheLastPlaysEndIsLost)
{
    OpenShort({});
    // With AfterWork the server carries out the call and then drops the answer: the play is closed
    // there, though the game doesn't hear of it.
    sandbox.Fail("api/PuzzleGiveUp", {.cut = SandboxFault::Cut::AfterWork});
    const std::uint32_t stamina = Stamina();
    ChooseWhilePaused("RetryButton");
    CloseLostAnswer();
    // The lost answer must not hold up the retry: the new play is paid for after the message has
    // been closed.
    WaitUntil("the next play", [&] { return Stamina() < stamina; });
}

TEST_F(PuzzleTest, WhoeverIsLedToTheTitleStaysThereAndPaysForNoPlay)
{
    Start();
    LogIn();
    // Two requests are dropped before the server does its work, so nothing has been ended or
    // booked there.
    const auto cut = [this](const char* call) {
        sandbox.Fail(call, {.cut = SandboxFault::Cut::BeforeWork, .times = 2});
    };
    // A row names the pause button, a part of the expected message and the way the call goes
    // wrong. The row that moves the clock on by a day comes last, as the server is shared by the
    // rounds and would keep that date.
    const std::tuple<const char*, const char*, std::function<void()>> cases[]{
        {"RetireButton", "通信に失敗しました", [&] { cut("api/PuzzleGiveUp"); }},
        {"RetryButton", "通信に失敗しました", [&] { cut("api/PuzzleGiveUp"); }},
        {"RetryButton", "通信に失敗しました", [&] { cut("api/SupportUserList"); }},
        {"RetryButton", "日付", [&] { sandbox.SetClock(sandbox.Now() + engine::TimeSpan::FromDays(1)); }},
    };
    for (const auto& [button, text, prepare] : cases) {
        SCOPED_TRACE(button);
        // Opened in Single mode, so the title screen of the round before is replaced before the
        // next play begins.
        Service<SceneLoaderManager>().OpenScene("UiGallery", LoadSceneMode::Single);
        WaitForScene("UiGallery");
        OpenAgain({});
        // The failure is prepared after OpenAgain, whose own calls have to succeed.
        prepare();
        // OpenAgain has itself sent a start. Once that is forgotten, the count of 0 below speaks
        // of what came after the tap.
        sandbox.ForgetRequests();
        ChooseWhilePaused(button);
        WaitFor(WithText(text), 60);
        Wait(0.5);
        Tap(WithText("タイトルへ"));
        WaitForScene("TitleScene");
        // Leaves time for a retry that is still under way to open its play or to send its start.
        Wait(10);
        EXPECT_EQ(HistoryManager::GetLastLoadedSceneName(), "TitleScene");
        EXPECT_EQ(sandbox.CountRequests("api/PuzzleStart"), 0);
    }
}

TEST_F(PuzzleTest, AStoryGoesOnThoughTheAnswerToItsWonPuzzleIsLost)
{
    Start();
    LogIn();
    // Planned before the section opens and used when its win is reported: the server books the
    // win, and just the answer is lost.
    sandbox.Fail("api/PuzzleWithStoryClear", {.cut = SandboxFault::Cut::AfterWork});
    Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::AllTutorial);
    // As an unread section it is short and has been started on the server, so it is won within a
    // few bars.
    OpenSection(false);
    CloseLostAnswer();
    WaitForScene("StoryScene", 60);
}

TEST_F(PuzzleTest, OnACoinStageTheCoinsTakeThePlaceOfTheGoals)
{
    stageName = "Stage1_6_1";
    // A number other than 1 also means that OpenAgain sends no start for this stage.
    number = PuzzleStageNo{6};
    OpenShort({.isAuto = true});
    Wait(2);
    EXPECT_FALSE(IsVisible("TargetPanel"));
    EXPECT_FALSE(Get<MainButton>("LoopButton").IsEnabled()) << "it has to rest after each play";
    EXPECT_FALSE(ThePlay().fever->isFever) << "before the first beat";
    WaitUntil(
        "coins", [&] { return ThePlay().board->money > 0; }, 60);
    // The fever belongs to the running play here: it is off before the first beat and on once
    // coins come in.
    EXPECT_TRUE(ThePlay().fever->isFever);
    // Both sides are read anew at each look, as the coins go on growing while the text catches up.
    WaitUntil("their number",
              [&] { return TextOf("CoinStageRightPart") == std::to_string(ThePlay().board->money); });
    Screenshot("Coins");
}

/// Left for less than the time after which everybody has to log in anew.
TEST_F(PuzzleAtNightTest, ALookAtAnotherAppEndsNoPlayOfYesterday)
{
    OpenShort({});
    // An absence is a single frame of that length between pause and return: one hour is a step of
    // 3600 seconds, so the test needn't wait for it.
    const auto sleep = [this](double hours) {
        app.SetPaused(true);
        app.GetLoop().Frame(hours * 3600);
        app.SetPaused(false);
        Wait(1);
    };
    // From half past three this leads to half past four; the play of the evening before goes on
    // without a message.
    sleep(1);
    EXPECT_FALSE(IsVisible(WithText("タイトルへ")));
    // A further absence, longer than three hours, does bring the message that leads to the title.
    sleep(3.1);
    EXPECT_TRUE(IsVisible(WithText("タイトルへ")));
}

TEST_F(PuzzleTest, WhoeverIsLedAwayFromAWinHearsWhatItCosts)
{
    OpenShort({.isAuto = true});
    // The two failures are used up in turn: two requests are cut off before the server's work, and
    // the one sent by the retry finds the server closed.
    sandbox.Fail("api/PuzzleClear", {.cut = SandboxFault::Cut::BeforeWork, .times = 2});
    sandbox.Fail("api/PuzzleClear", {.isClosed = true});
    WaitFor(WithText("記録されない"), 120);
    Wait(0.5);
    Screenshot("Lost");
    Tap(WithText("リトライ"));
    WaitFor(WithText("メンテナンス"));
    Wait(0.5);
    Screenshot("Maintenance");
    // The warning has to be in the second message too, as the win is still not recorded.
    EXPECT_TRUE(IsVisible(WithText("記録されない")));
    Tap(WithText("タイトルへ"));
    WaitForScene("TitleScene");
    // Brings up another error by hand after the play is gone, to see that the warning went with
    // it.
    Service<IErrorManager>().CheckApiStatusCode(ErrorStatusCode::DualLogin);
    Wait(0.5);
    EXPECT_FALSE(IsVisible(WithText("記録されない"))) << "nothing is at stake any more";
}

TEST_F(PuzzleTest, AResultThatCannotBeToldIsOfferedAgain)
{
    OpenShort({.isAuto = true});
    // One report of the win is refused with a status. The report that OkBtn sends afterwards gets
    // through and writes the record.
    sandbox.Fail("api/PuzzleClear", {.status = ErrorStatusCode::LoopMax});
    WaitUntil(
        "the error", [&] { return IsVisible(WithText("閉じる")); }, 120);
    Wait(0.5);
    Tap(WithText("閉じる"));
    WaitFor("OkBtn");
    Wait(0.5);
    Screenshot("Failure");
    Tap("OkBtn");
    // Looks the row up at each call, so the wait sees what the later answer has written.
    const auto record = [&] {
        return Service<IUserData>().UserPuzzleMapTable->GetPuzzleStageInfo(PuzzleMapId{1}, PuzzleStageNo{1},
                                                                           PuzzleType::A);
    };
    WaitUntil(
        "the record", [&] { return record()->HighScore > 0; }, 30);
}

TEST_F(PuzzleInEventTest, ALoopEndsWithItsStaminaAndTellsWhatItBrought)
{
    OpenShort({.isLoop = true});
    // The coins are noted when the second wait begins, that is once a play exists. More coins than
    // that mean that this play's reward has arrived.
    const auto waitForResult = [this] {
        WaitUntil("the play", [] { return PuzzleManager::Instance()->play != nullptr; });
        WaitUntil(
            "the result", [this, coins = CountOf(ItemId::Coin)] { return CountOf(ItemId::Coin) > coins; },
            120);
    };
    waitForResult();
    // What the player has left open there goes with the play.
    const Ref<PuzzleManager> first = PuzzleManager::Instance();
    WaitFor("RewardButton", 60);
    Tap("RewardButton");
    WaitForScene("PuzzleMapAchievementScene");
    // The reference turns empty when its manager is destroyed, so the condition asks for the old
    // play to be gone and a new manager to be there.
    WaitUntil(
        "the next play", [&] { return !first && PuzzleManager::Instance(); }, 60);
    // The next play takes the place of the last in the history. Otherwise the way back would lead
    // through earlier plays.
    EXPECT_EQ(std::ranges::count(HistoryManager::Entries(), "PuzzleScene", &HistoryManager::Entry::sceneName),
              1);
    waitForResult();
    // Emptied after the second result, so the loop finds nothing to pay a third play with and has
    // to say why it ends.
    Service<IParamUtil>().Stamina.Set(0);
    WaitUntil(
        "the reason", [&] { return IsVisible(WithText("スタミナがなくなりました")); }, 200);
    Wait(0.5);
    Screenshot("Reason");
    Tap("OkBtn");
    WaitFor("DetailToggle");
    Wait(0.5);
    Screenshot("Total");
    Tap("DetailToggle");
    Wait(0.5);
    Screenshot("Details");
    Tap("LoopOkButton");
    // From here on the player decides again.
    Wait(0.5);
    Tap("OkButton");
    WaitForScene("FriendPopupScene"); // Who has lent a card to the second play.
    Wait(0.5);
    Tap(WithText("閉じる"));
    WaitUntil(
        "the way back", [&] { return !PuzzleManager::Instance(); }, 30);
}

TEST_F(PuzzleTest, ALoopCanBeEndedAtItsResultBeforeTheNextPlayIsPaidFor)
{
    OpenShort({.isLoop = true});
    WaitFor("LoopOffButton", 300);
    WaitFor("NextButton", 60);
    // Read while the result is shown, when the next play hasn't been paid for; the same value is
    // expected at the end.
    const std::uint32_t stamina = Stamina();
    Screenshot("Loop");
    Tap("LoopOffButton");
    // Five seconds with the question open give the loop time to go on by itself, which it must not
    // do.
    Wait(5);
    Screenshot("Question");
    EXPECT_TRUE(IsVisible("NextButton")) << "the result waits for the answer";
    Tap("OkBtn");
    WaitFor("LoopOkButton");
    Wait(0.5);
    Tap("LoopOkButton");
    Wait(5);
    Screenshot("Result");
    EXPECT_FALSE(IsVisible("LoopOffButton"));
    Tap("NextButton");
    CloseNewRank();
    WaitFor("PlayAgainButton", 60);
    Wait(5);
    // Nothing was taken after the loop had been ended, not even during the pause before this.
    EXPECT_EQ(Stamina(), stamina);
    Tap("OkButton");
    WaitUntil(
        "the way back", [&] { return !PuzzleManager::Instance(); }, 30);
}

TEST_F(PuzzleTest, ABadStageIsRefusedBeforeThePlay)
{
    Start();
    LogIn();
    // The pack holds an empty stage and no team, so the scene has to find out by itself that there
    // is nothing to play.
    PuzzleSceneDataPack pack;
    pack.stageData = engine::New<StageData>();
    pack.stageData->StageInfo = PuzzlePrototype::StageInfo{};
    Service<SceneLoaderManager>().OpenPuzzleScene(pack);
    WaitUntil(
        "the message", [&] { return IsVisible("OkBtn"); }, 60);
    Wait(0.5);
    Screenshot("Refused");
    Tap("OkBtn");
    // Agreeing to the message has to take the scene away again, so that no half-made play is left.
    WaitUntil(
        "the way back", [&] { return !PuzzleManager::Instance(); }, 30);
}

TEST_F(PuzzleTest, CanBeLeftInTheMiddleOfTheLeadersSkill)
{
    Open("Stage1_1_1", false);
    WaitUntil(
        "the first beat", [&] { return ThePlay().session->isPlaying; }, 20);
    ThePlay().spSkill->AddSp(ThePlay().spSkill->spMax);
    Wait(0.5);
    // Starts the skill directly and doesn't wait for it, because the play is to be left while it
    // is still running.
    ThePlay().spSkill->ActivateSpSkill().Forget();
    WaitUntil("the cut-in",
              [&] { return IsVisible("SpSkillAnimation") || ThePlay().spSkill->inSkillAnimation; });
    Wait(1);
    PuzzleManager::Instance()->LeavePuzzleScene(false);
    WaitUntil(
        "the way home", [&] { return !PuzzleManager::Instance(); }, 30);
    // The skill's task was left to itself. These seconds let whatever remains of it run on after
    // the manager is gone.
    Wait(3);
}

TEST_F(PuzzleTest, WhatIsSpecialOnAStageIsToldBeforeItsFirstWin)
{
    // The number stays 1, so the play is started on the server as the first stage, which this new
    // account hasn't won.
    stageName = "Stage1_2_1";
    OpenShort({});
    WaitFor(WithText("ボム"));
    Wait(0.5);
    Screenshot("Bomb");
    Tap("CloseBtn");
    WaitUntil(
        "the first beat", [&] { return ThePlay().session->isPlaying; }, 20);
}

TEST_F(PuzzleTest, TheBoardStaysStillWhenAShuffleEndsUnderASlide)
{
    Open("Stage1_1_1", false);
    WaitUntil(
        "the first beat", [&] { return ThePlay().session->isPlaying; }, 20);
    PieceManager& board = *ThePlay().board;
    // The status is set by hand, so the test decides when the shuffle ends.
    board.puzzleStatus = PuzzleStatus::shuffle;
    Get<TutorialPuzzleController>("PuzzleScene").WaitLastTutorialSlide().Forget();
    Wait(0.5);
    // While the shuffle lasts, the waiting slide must leave the status alone.
    EXPECT_EQ(board.puzzleStatus, PuzzleStatus::shuffle);
    // Now the shuffle is over, and the slide has to take the board before the player can: ready
    // must have become Tutorial a moment later.
    board.puzzleStatus = PuzzleStatus::ready;
    Wait(0.1);
    EXPECT_EQ(board.puzzleStatus, PuzzleStatus::Tutorial);
}

// Works on plain data and needs neither the game nor a server.
TEST(LoopResult, AddsUpEqualRewardsButNotTheOnesThatComeOnce)
{
    const auto reward = [](std::uint32_t item, std::uint32_t count) {
        return engine::Shared<RewardContent>(
            RewardContent{RewardTypeCode::Item, static_cast<RewardTargetId>(item), count});
    };
    const PuzzleRewardDropInfo play{.LotteryRewardContents = {reward(7, 2)},
                                    .BasicRewardContents = {reward(7, 3), reward(8, 1)},
                                    .FirstRewardContents = {reward(1, 10)},
                                    .RankRewardContent = reward(9, 1),
                                    .EventItemRewardContents = {reward(5, 4)}};
    // The same play twice, so any sum is double what one play brings.
    const std::vector<engine::Shared<PuzzleRewardDropInfo>> drops{play, play};
    std::string total;
    for (const PuzzleLoopResultItemData& line : CreateTotalRewardList(drops))
        total += std::to_string(static_cast<int>(line.RewardContent.RewardTargetId)) + "x" +
                 std::to_string(line.RewardContent.RewardCount) + " ";
    // Item 7 comes as 2 and 3 in both plays, which makes 10; item 5 makes 8 and item 8 makes 2.
    // The first-time reward 1 and the rank's reward 9 stay as two lines each. The lines are
    // ordered by item.
    EXPECT_EQ(total, "1x10 1x10 5x8 7x10 8x2 9x1 9x1 ");
    const auto plays = CreateDetailRewardList(drops);
    ASSERT_EQ(plays.size(), 2U);
    // Plays are counted from 1, so the second entry has the number 2.
    EXPECT_EQ(plays[1].LoopCount, 2U);
    // Within a play nothing is added up: 2 and 3 of item 7 stay apart, and with items 8, 1, 9 and
    // 5 that makes six.
    EXPECT_EQ(plays[1].Items.size(), 6U);
}

namespace {

/// Notes when the sounds of combos are due, and leaves out those of the hand.
struct ComboSounds : IMusicActions
{
    // Takes over the music it stands in front of and passes the other calls on to it unchanged.
    // The session is held by reference and has to outlive this object.
    ComboSounds(const SessionManager& session, Own<IMusicActions> music)
        : session(session), music(std::move(music))
    {
    }
    void PlayAction(std::string_view cue) override
    {
        int parts = 0;
        int percent = 0;
        // Both numbers must be found in the cue's name. Any other cue ends here and isn't played,
        // so it can't add onsets to the recording.
        if (std::sscanf(std::string(cue).c_str(), "combo_se_action_%d_%d", &parts, &percent) != 2)
            return;
        music->PlayAction(cue);
        // The first number divides 64 ticks into cells, and the second moves the places within a
        // cell by a percentage.
        const double cell = 64.0 / parts;
        const double shift = cell * percent / 100;
        // Rounds up to the next such place. With 16 parts and 50 percent a cell is 4 and the shift
        // 2: at tick 9, (9 - 2) / 4 rounds up to 2, which gives tick 10. Combos that are due at
        // the same place are kept once.
        due.insert(std::ceil((session.Ticks() - shift) / cell) * cell + shift);
    }
    void ResetCueTypeState(std::string_view cue) override { music->ResetCueTypeState(cue); }
    void SetBGMSelector(std::string_view selector, std::string_view label) override
    {
        music->SetBGMSelector(selector, label);
    }
    std::string GetSelectorLabelName(std::string_view selector) override
    {
        return music->GetSelectorLabelName(selector);
    }

    const SessionManager& session;
    Own<IMusicActions> music;
    std::set<double> due; ///< In sixteenths.
};

/// The milliseconds at which something begins to sound. It is sharp then, and what still sounds is soft: so
/// the steps between samples are looked at.
std::vector<double> Onsets(const std::vector<float>& mix, int rate)
{
    constexpr std::size_t Channels = 2;
    // One millisecond of samples with both channels interleaved: at a rate of 48000 that is 48 * 2
    // = 96 values.
    const std::size_t window = static_cast<std::size_t>(rate) / 1000 * Channels;
    std::vector<float> levels;
    // Begins one sample in, because each value is compared with the one before it in the same
    // channel. A window that the end cuts short is left out.
    for (std::size_t i = Channels; i + window <= mix.size(); i += window) {
        float level = 0;
        // Squares the steps and adds them up, so rising and falling count alike and steep changes
        // weigh most.
        for (std::size_t j = i; j < i + window; ++j)
            level += (mix[j] - mix[j - Channels]) * (mix[j] - mix[j - Channels]);
        levels.push_back(level);
    }
    constexpr std::ptrdiff_t Before = 15;
    std::vector<double> onsets;
    // The first 15 windows just serve as the past for those after them, so no onset is found
    // there.
    for (auto at = levels.begin() + Before; at < levels.end(); ++at) {
        // A window counts when it passes a small floor and is more than twice the strongest of the
        // windows from 15 to 2 before it. The one directly before is left out, so a sound whose
        // start is spread over two windows isn't hidden by its own beginning.
        if (*at > 1e-5F && *at > 2 * *std::max_element(at - Before, at - 1))
            onsets.push_back(static_cast<double>(at - levels.begin()));
    }
    return onsets;
}

} // namespace

TEST_F(PuzzleTest, CombosSoundOnTheirBeat)
{
    Open("Stage1_1_1", true);
    const SessionManager& session = *ThePlay().session;
    WaitUntil(
        "the first beat", [&] { return session.isPlaying; }, 30);
    // A reference to the session's own pointer: its object is moved into the wrapper, and the
    // wrapper then takes its place.
    Own<IMusicActions>& music = session.sounds->music;
    auto sounds = engine::New<ComboSounds>(session, std::move(music));
    // Stays valid after the move below, as that hands over the pointer and leaves the object where
    // it is.
    const std::set<double>& due = sounds->due;
    music = std::move(sounds);
    auto& audio = engine::AudioSystem::Get();
    audio.SetCategoryMute(0, true); // The song
    audio.SetCategoryMute(2, true); // and the voices.
    Wait(2);
    // Throws away what was recorded so far, so the next mix begins at the tick that is read right
    // after this.
    audio.TakeMix();
    const double start = session.Ticks();
    constexpr double Seconds = 20;
    Wait(Seconds);
    // The length of a tick in milliseconds, measured from the song itself: 160 ticks in 20 seconds
    // would make 125.
    const double sixteenth = Seconds * 1000 / (session.Ticks() - start);
    const std::vector<double> onsets = Onsets(audio.TakeMix(), audio.SampleRate());
    int heard = 0;
    int all = 0;
    for (const double place : due) {
        // Turns a place into milliseconds since the recording began: 24 ticks after the start at
        // 125 each are 3000.
        const double wanted = (place - start) * sixteenth;
        // Drops places from before the recording, and those within 50 milliseconds of its ends,
        // where an onset could be missed.
        if (wanted < 50 || wanted > Seconds * 1000 - 50)
            continue;
        ++all;
        // An onset less than 10 milliseconds away, early or late, counts as heard.
        heard += std::ranges::any_of(onsets, [&](double onset) { return std::abs(onset - wanted) < 10; });
    }
    // Without enough combos the share below would say nothing, and with none it would hold by
    // itself.
    EXPECT_GE(all, 5);
    // Now and then one is lost in a louder sound.
    EXPECT_GE(heard * 10, all * 9) << heard << " of " << all;
}
