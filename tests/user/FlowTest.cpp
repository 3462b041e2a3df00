/*
 * Checks what follows a play or a login: the chain of result screens, the settling of open plays,
 * and the support card lists. Stubs and callbacks append words to the shared string seen, and
 * Seen() takes them out, so an expectation covers what has happened since the last one. Requests
 * are read from Server().names, and Server().answer decides how they end. Play prepares the
 * player's state and must come before ShowResults, which starts the chain.
 */
#include "client/frame/ErrorManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Spin.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/net/Endpoints.h"
#include "client/net/RestartUtil.h"
#include "client/user/ResultUtil.h"
#include "schema/enums/System.h"
#include "schema/master/Profile.h"
#include "schema/master/System.h"
#include "schema/messages/Friends.h"
#include "schema/messages/Player.h"
#include "schema/messages/Spin.h"
#include "tests/harness/FakeErrors.h"
#include "tests/harness/NoServices.h"
#include "tests/user/UserTest.h"

using namespace k7n;

namespace {

class StubPopUps final : public FakeErrors
{
public:
    PopUpWinInfo window;
    engine::CancellationRegistration closing;

    void ShowWindow(PopUpType, PopUpWinInfo info, PopUpWindowExtension*) override
    {
        seen += "window ";
        // The token is used before info is moved into window in the next step. The registration is
        // kept in a member, and a new window replaces it.
        closing = info.closeToken.Register([] { seen += "closed "; });
        window = std::move(info);
    }
    void CloseAllErrorWin() override { seen += "closed all "; }
};

class StubStories final : public NoStories
{
public:
    bool hasNew = false;
    bool CheckNewStory() override { return hasNew; }
};

/// The spin game asks for the newest stories before it opens.
class StubGameInfo final : public IGameInfo
{
public:
    Task<bool> Refresh(std::vector<GameInfoCode>) override
    {
        seen += "refresh ";
        // With this answer a restarted spin gets no further than asking, so a test sees the word
        // and nothing after it.
        co_return false;
    }
    Task<bool> RefreshSupportUsers() override
    {
        // Unlike Refresh, this sends a request through the api manager instead of answering by
        // itself.
        co_return static_cast<bool>(co_await apiManager->Send(engine::New<SupportUserListAPI>(), {}));
    }

private:
    Inject<IApiManager> apiManager;
};

class FlowTest : public UserTest
{
protected:
    FlowTest()
    {
        using engine::Lifetime;
        // Registered under its own type as well, so that a test can resolve the same single object
        // the code under test talks to and press the buttons of its window.
        root.Register<StubPopUps, StubPopUps, IErrorManager, IErrorPopUps>(Lifetime::Single);
        root.Register<StubStories, StubStories, IStoryUtil>(Lifetime::Single);
        root.Register<StubGameInfo, IGameInfo>(Lifetime::Single);
        root.Register<SceneLoaderManager>(Lifetime::Single);
        // The limits the tests below count on: a spin has 6 turns, the weekly cap is 10 rewards,
        // and rank 2 starts at 100 experience.
        Fill<MstConstant>(Master().MstConstantTable,
                          {{.ConstantKey = 1, .SpinTurns = 6, .RankRewardLimit = 10}});
        Fill<MstRank>(Master().MstRankTable, {{.Rank = 1}, {.Rank = 2, .RankStartExp = 100}});
        seen.clear();
    }
    std::string Seen() { return std::exchange(seen, {}); }

    void Play(bool ranksUp, std::uint32_t rewards, bool hasNewStory)
    {
        User().ParamInfoUserTable->SetInfo(ParamInfo{});
        // Must stand between the two SetInfo calls: the state from before the play is kept here,
        // and the results compare it with the state after it. From 0 to 100 experience reaches
        // rank 2.
        results.CacheParameter();
        User().ParamInfoUserTable->SetInfo(ParamInfo{.RankTotalExp = ranksUp ? 100u : 0u});
        User().RankRewardInfo = RankRewardInfo{.GetCount = rewards};
        root.Resolve<StubStories>().hasNew = hasNewStory;
    }
    void ShowResults(bool isAuto = false)
    {
        // Asks for the three screens in this order. One that has nothing to show is passed over,
        // and the callback runs after the last.
        results.LoadResultProcess({ResultSceneType::RankUp, ResultSceneType::ReceiveRankRewardOfMaxAtWeek,
                                   ResultSceneType::StoryUnlock},
                                  isAuto, [] { seen += "end "; });
    }

    // Both references are set before the constructor's body runs, so what they resolve has to be
    // registered by the base class already.
    IResultUtil& results = root.Resolve<IResultUtil>();
    IRestartUtil& restart = root.Resolve<IRestartUtil>();
};

} // namespace

TEST_F(FlowTest, ResultsWithNothingToShowEndAtOnce)
{
    // No new rank, 9 rewards are below the cap of 10, and there is no new story, so all three
    // screens are passed over.
    Play(false, 9, false);
    ShowResults();
    EXPECT_EQ(Seen(), "end ");
    results.OnCloseResult();
    EXPECT_EQ(Seen(), "");
}

TEST_F(FlowTest, ResultsWaitForEachScreenAndGoOnOnce)
{
    Play(true, 10, true);
    ShowResults();
    // Without the automatic mode the screen stays until it is closed, however long that takes.
    Step(5);
    EXPECT_EQ(Seen(), "RankUpScene ");
    results.OnCloseResult();
    EXPECT_EQ(Seen(), "window ");
    // A screen that reports twice, or one that doesn't belong here, moves nothing.
    results.OnCloseResult();
    EXPECT_EQ(Seen(), "");

    // A copy, so that its callbacks can still be called after the chain has moved on.
    const auto window = root.Resolve<StubPopUps>().window;
    window.func2();
    EXPECT_EQ(Seen(), "StoryUnlockScene ");
    // A late report from a window that has been answered already must not close the story screen.
    window.curtainCallBack();
    Step(5);
    EXPECT_EQ(Seen(), "");
    results.OnCloseResult();
    EXPECT_EQ(Seen(), "end ");
}

TEST_F(FlowTest, AutomaticResultsCloseThemselves)
{
    Play(false, 11, false);
    ShowResults(true);
    // The clock closes the window between 1.9 and 2.1 seconds after it opened, and the chain goes
    // on between 2.6 and 2.8.
    Step(1.9);
    EXPECT_EQ(Seen(), "window ");
    Step(0.2);
    EXPECT_EQ(Seen(), "closed ");
    Step(0.5);
    EXPECT_EQ(Seen(), "");
    Step(0.2);
    EXPECT_EQ(Seen(), "end ");

    // The player is faster than the clock, which then leaves other windows alone.
    Play(false, 0, false);
    // The play with 0 rewards shows nothing and ends at once, but it also makes the cap news again
    // for the play with 10 that follows.
    ShowResults(true);
    Play(false, 10, false);
    ShowResults(true);
    root.Resolve<StubPopUps>().window.func2();
    Step(5);
    // There is no "closed " in spite of the five seconds, because the answer has stopped the
    // clock.
    EXPECT_EQ(Seen(), "end window end ");
}

TEST_F(FlowTest, TheWeeksCapIsToldOnceAWeek)
{
    const auto told = [this](std::uint32_t rewards) {
        Play(false, rewards, false);
        ShowResults();
        return Seen().starts_with("window");
    };
    // 9 is below the cap, 10 reaches it, and 11 has been told already. A count that has dropped to
    // 0 means a new week, so 10 is told again.
    EXPECT_FALSE(told(9));
    EXPECT_TRUE(told(10));
    EXPECT_FALSE(told(11));
    EXPECT_FALSE(told(0));
    EXPECT_TRUE(told(10));
}

TEST_F(FlowTest, APuzzleIsRememberedUntilAskedFor)
{
    results.OnPuzzlePlay();
    EXPECT_TRUE(results.GetPuzzlPlay());
    EXPECT_FALSE(results.GetPuzzlPlay());
}

namespace {

/// A game of which so many turns are played.
Spin::SpinIntermediateData SpinAfter(int turns)
{
    // The current turn is the one to be played next, and there is one selection for each turn
    // played. After 5 turns the sixth is still open; after 6 the current turn is 7 and the game is
    // complete.
    Spin::SpinIntermediateData game;
    game.CurrentTurn = turns + 1;
    game.SpinUsualLotteryResult =
        std::vector<engine::Shared<SpinOneTurnLotteryResult>>(6, SpinOneTurnLotteryResult{});
    game.HitFilmSelectResultList = std::vector<engine::Shared<SpinSelectResult>>(
        static_cast<std::size_t>(turns), SpinSelectResult{.FilmId = FilmId{5}});
    return game;
}

} // namespace

TEST_F(FlowTest, OpenPlaysAreSettledAfterALogin)
{
    constexpr std::string_view Key = "spin_intermediate_data";
    using Open = engine::List<SkipInGameCheckCode>;
    using enum SkipInGameCheckCode;
    // Returns the requests first and the words of the callbacks after them, whatever order they
    // came in.
    const auto settle = [&](const Open& open) {
        Server().names.clear();
        restart.CheckInGame(
            open, [](Home::InGameType) { seen += "offer "; }, [] { seen += "home "; });
        std::string calls;
        for (const auto& name : Server().names)
            calls += name + " ";
        return calls + Seen();
    };
    // Neither a null list nor All names a play to settle, so the player goes home without a
    // request.
    EXPECT_EQ(settle(nullptr), "home ");
    EXPECT_EQ(settle({All}), "home ");
    EXPECT_EQ(settle({Spin, Puzzle}), "api/PuzzleGiveUp home ");
    EXPECT_EQ(settle({PuzzleWithStory}), "api/PuzzleWithStoryGiveUp home ");
    // Nothing is stored for the spin yet, so there is nothing to resume and it is given up.
    EXPECT_EQ(settle({Spin}), "api/SpinGiveUp home ");

    // One turn of six is left, so the player is offered to go on and the server isn't asked.
    Util::SetObject(Key, SpinAfter(5));
    EXPECT_EQ(settle({Spin}), "offer ");
    Util::SetObject(Key, SpinAfter(6));
    Server().answer = [](ApiCall&) { return ApiResult{.outcome = ApiOutcome::Aborted}; };
    // All turns are played, so the result is sent without asking the player. An aborted call leads
    // neither home nor to an offer, and the stored game stays for another try.
    EXPECT_EQ(settle({Spin}), "api/SpinClear ");
    EXPECT_TRUE(Util::CheckPP(Key));
    Server().answer = [](ApiCall& api) {
        const auto& clear = dynamic_cast<SpinClearAPI&>(api);
        EXPECT_EQ(clear.inParam.UsualSpinSelectResults.size(), 6u);
        return ApiResult{};
    };
    EXPECT_EQ(settle({Spin}), "api/SpinClear home ");
    EXPECT_FALSE(Util::CheckPP(Key));

    // A refusal of the login leaves the play for the next one. One of the play itself is the last.
    const auto refuse = [](ErrorStatusCode status) {
        // Refuses the clearing alone, so that a give-up that follows it succeeds. The status is
        // captured by value because the inner function outlives this call.
        return [status](ApiCall& api) {
            return api.Name() == "api/SpinClear" ? ApiResult{ApiOutcome::Refused, status} : ApiResult{};
        };
    };
    Util::SetObject(Key, SpinAfter(6));
    Server().answer = refuse(ErrorStatusCode::DualLogin);
    EXPECT_EQ(settle({Spin}), "api/SpinClear ");
    EXPECT_TRUE(Util::CheckPP(Key));
    Server().answer = refuse(ErrorStatusCode::InvalidPostParameter);
    EXPECT_EQ(settle({Spin}), "api/SpinClear api/SpinGiveUp home ");
    EXPECT_FALSE(Util::CheckPP(Key));

    // The server knows of no play: its end has arrived, and another play must not get its turns.
    Util::SetObject(Key, SpinAfter(6));
    EXPECT_EQ(settle({}), "home ");
    EXPECT_FALSE(Util::CheckPP(Key));

    // What can't be resumed is given up, so that the player gets on.
    Server().answer = [](ApiCall&) { return ApiResult{}; };
    Util::SaveString(Key, "damaged");
    EXPECT_EQ(settle({Spin}), "api/SpinGiveUp home ");
    auto incomplete = SpinAfter(3);
    // Without the lottery results the three open turns can't be played, although the data can be
    // read.
    incomplete.SpinUsualLotteryResult.clear();
    Util::SetObject(Key, incomplete);
    EXPECT_EQ(settle({Spin}), "api/SpinGiveUp home ");
}

TEST_F(FlowTest, AnInterruptedSpinGoesOnOrIsGivenUp)
{
    Util::SetObject("spin_intermediate_data", SpinAfter(2));
    // Comes first because it hands over the callback that OnRestartCancel runs at the end.
    restart.CheckInGame({SkipInGameCheckCode::Spin}, {}, [] { seen += "home "; });
    restart.OpenRestartConfirmScene(Home::InGameType::Spin);
    EXPECT_EQ(Seen(), "RestartConfirmScene ");
    restart.OnRestart();
    EXPECT_EQ(Seen(), "refresh ");
    restart.OnRestartCancel();
    EXPECT_EQ(Server().names.back(), "api/SpinGiveUp");
    EXPECT_EQ(Seen(), "home ");
}

TEST_F(FlowTest, SupportCardListsTakeTurnsForTenMinutes)
{
    using Row = engine::List<engine::Shared<FriendInfo>>;
    auto& list = *User().UserSupportCardListTable;
    const auto next = [&]() -> std::string {
        const auto candidates = list.UpdateSupportUserLists().Result();
        return candidates.empty() ? "none" : std::string(candidates[0].FriendInfo->UserName);
    };
    // Fills the table while the request is being answered, so the rows are there when the update
    // goes on.
    Server().answer = [&](ApiCall&) {
        list.SetInfos({Row{FriendInfo{.UserName = "a"}}, Row{FriendInfo{.UserName = "b"}},
                       Row{FriendInfo{.UserName = "c"}}});
        return ApiResult{};
    };
    EXPECT_EQ(next() + next() + next() + next(), "abca");
    // One request serves four takes: the three rows are kept, and after the last the first comes
    // again.
    EXPECT_EQ(Server().names.size(), 1u);
    list.ClearInfos();
    EXPECT_EQ(next(), "a");
    EXPECT_EQ(Server().names.size(), 2u);
    // One frame of 601 seconds, just past the ten minutes for which the rows are good. The new
    // rows start with the first again.
    loop.Frame(601);
    EXPECT_EQ(next(), "a");
    EXPECT_EQ(Server().names.size(), 3u);

    // A failed call shows what there is, and the next one tries again.
    Server().answer = [](ApiCall&) { return ApiResult{.outcome = ApiOutcome::Aborted}; };
    loop.Frame(601);
    EXPECT_EQ(next(), "a");
    EXPECT_EQ(next(), "a");
    // Both takes sent a request, 3 + 2 = 5, because a failure doesn't renew the ten minutes.
    EXPECT_EQ(Server().names.size(), 5u);

    // A list without anybody gives way to a new one.
    Server().answer = [&](ApiCall&) {
        list.SetInfos({Row{FriendInfo{.UserName = "a"}}, Row{}, Row{}});
        return ApiResult{};
    };
    list.ClearInfos();
    EXPECT_EQ(next() + next(), "aa");
    // The first take fetches the rows after the clearing. The second finds the remaining rows
    // empty and fetches again, so two requests are added to the five.
    EXPECT_EQ(Server().names.size(), 7u);
    list.SetInfos({Row{FriendInfo{.UserName = "a"}}, Row{}, Row{FriendInfo{.UserName = "c"}}});
    // The turn is at the second row, which is empty, so it passes on to the third and then wraps
    // round to the first.
    EXPECT_EQ(next() + next(), "ca");
    EXPECT_EQ(Server().names.size(), 7u) << "while another one has somebody, it is shown first";
}
