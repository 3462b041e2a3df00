/*
 * Plays the spin scene through its interface, from the server's draw to the results. A test gets a
 * play with BeginPlay, may change the pack to force a certain film or fever, and hands it over
 * with Open, so changes must come before that. Then it taps buttons, waits for what the screen
 * shows, and reads the record on the device to see what would survive a break. The turns are
 * followed by the number in the Hud, which goes up to 12.
 */
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Spin.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/net/Endpoints.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/ParamUtil.h"
#include "schema/ITable.h"
#include "schema/enums/System.h"
#include "schema/master/Spin.h"
#include "schema/master/SpinScenes.h"
#include "schema/messages/Spin.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct SpinSceneTest : GameTest
{
    SpinSceneTest() : GameTest({.clock = engine::DateTime::FromDate(2026, 12, 23, 12)}) {}

    /// Plays without a screen, at least so often, and until a new rank has just begun: the next is far away.
    void Practise(int plays)
    {
        const auto rank = [this] { return Service<IParamUtil>().GetRank(); };
        // `plays` may fall below zero: the loop goes on until the last play has raised the rank.
        // If the twentieth of 20 plays brings no new rank, a 21st follows and the rank is compared
        // again. With 0 it would still play once, so BeginPlay leaves out the call then.
        for (auto before = rank(); plays > 0 || rank() == before; --plays) {
            before = rank();
            const auto start = engine::New<SpinStartAPI>();
            Send(start);
            SpinClearInParam hits;
            // Answers each turn with the first of its films, as there is no reel to stop.
            for (const auto& turn : start->outParam.SpinUsualLotteryResult)
                hits.UsualSpinSelectResults.push_back(
                    SpinSelectResult{.FilmId = turn->SpinLotteryResults.at(0)->FilmId});
            Send(engine::New<SpinClearAPI>(hits));
        }
    }
    Spin::SpinSceneDataPack BeginPlay(int playsBefore = 0)
    {
        Start("UiGallery");
        LogIn();
        if (playsBefore > 0)
            Practise(playsBefore);
        const auto call = engine::New<SpinStartAPI>();
        Send(call);
        Spin::SpinSceneDataPack play;
        play.SpinUsualLotteryResult = call->outParam.SpinUsualLotteryResult;
        play.SpinFeverLotteryResult = call->outParam.SpinFeverLotteryResult;
        play.RemainingFeverTurn = call->outParam.RemainingFeverTurn;
        play.ContinuationFeverTurn = call->outParam.ContinuationFeverTurn;
        return play;
    }
    void Open(const Spin::SpinSceneDataPack& play)
    {
        Service<ISceneLoaderManager>().OpenSpinScene(play);
        WaitForScene("SpinScene", 30);
        WaitFor("Film0");
    }
    /// From now on every film of the play is one with so many characters.
    void ShowOnly(Spin::SpinSceneDataPack& play, FilmRarityCode rarity, std::size_t characters)
    {
        const auto& films = Service<ITable>().MstSpinFilmTable->All();
        const auto wanted = std::ranges::find_if(films, [&](const MstSpinFilm& film) {
            return film.FilmRarityCode == rarity && film.CharacterIds.size() == characters;
        });
        // A failed ASSERT leaves only this helper: the test would go on with the play as it was
        // drawn.
        ASSERT_NE(wanted, films.end());
        // The films are changed in place through their pointers, and in both draws, since turns in
        // the fever have a draw of their own. All films of a turn become the same one, so it does
        // not matter where the reel stops.
        for (auto* turns : {&play.SpinUsualLotteryResult, &play.SpinFeverLotteryResult}) {
            for (const auto& turn : *turns) {
                for (const auto& film : turn->SpinLotteryResults) {
                    film->FilmId = wanted->FilmId;
                    film->DropCharacterIds = wanted->CharacterIds;
                    film->SnapshotId = static_cast<SnapshotId>(wanted->FilmId);
                }
            }
        }
    }
    /// What is on this device of the play.
    static Spin::SpinIntermediateData Record()
    {
        return Util::GetObject<Spin::SpinIntermediateData>("spin_intermediate_data");
    }
    std::string Turn() { return TextOf("Hud/Turn"); }
};

TEST_F(SpinSceneTest, AFilmIsStoppedAndItsSceneIsPhotographed)
{
    auto play = BeginPlay();
    ShowOnly(play, FilmRarityCode::N, 1);
    Open(play);
    Wait(0.6);
    Screenshot("Reel");
    Tap("PlayButton");
    Wait(1.2);
    Screenshot("Hit");
    WaitFor("SnapButton");
    Wait(1.5);
    Screenshot("Scene");
    Tap("SnapButton");
    // The choice is on record as soon as the button is tapped, before the picture is shown.
    EXPECT_TRUE(Record().HitFilmSelectResultList.at(0)->IsKept);
    WaitUntil("the picture",
              [&] { return IsVisible("Scope500") || IsVisible("Scope400") || IsVisible("Scope600"); });
    Wait(0.15);
    Screenshot("Snapshot");
    WaitUntil("the next turn", [&] { return Turn() == "2"; });
    EXPECT_EQ(Record().KeptSnapshotIdList.size(), 1U);
    WaitUntilGone("Theatre/Directing");
}

TEST_F(SpinSceneTest, AVeryRareFilmInTheFever)
{
    auto play = BeginPlay();
    ShowOnly(play, FilmRarityCode::SR, 4);
    // A full gauge makes the scene open with the fever already running.
    play.CurrentFeverGauge = 100;
    Open(play);
    EXPECT_TRUE(IsVisible("FeverFrame"));
    EXPECT_TRUE(IsVisible("FeverTurn"));
    Wait(0.6);
    Screenshot("Reel");
    Tap("PlayButton");
    WaitFor("CutInSR/Place1");
    Wait(1.3);
    Screenshot("CutIn");
    WaitFor("SnapButton");
    Wait(2);
    Screenshot("Scene");
    Wait(3);
    Screenshot("Gains");
    // SnapButton is never tapped here: the turn goes on by itself. The film's four characters
    // bring the item count to 4.
    WaitUntil("the next turn", [&] { return Turn() == "2"; });
    EXPECT_EQ(TextOf("ItemCount"), "4");
    EXPECT_EQ(Record().ProgressFeverTurn, 1);
}

TEST_F(SpinSceneTest, AFeverThatGoesOnIsRefilled)
{
    auto play = BeginPlay();
    play.CurrentTurn = 5;
    play.CurrentFeverGauge = 100;
    play.RemainingFeverTurn = 5;
    play.ContinuationFeverTurn = 5;
    play.ProgressFeverTurn = 4;
    // A fever goes on only if more turns are drawn than its first block of 5 holds, and the usual
    // draw has enough of them. With 4 played, 1 of 5 is left, so the gauge opens at 0.2.
    play.SpinFeverLotteryResult = play.SpinUsualLotteryResult;
    Open(play);
    const auto& gauge = Get<engine::Image>("FeverTurn/Gauge");
    EXPECT_FLOAT_EQ(gauge.FillAmount(), 0.2F);
    Wait(0.6);
    Tap("PlayButton");
    WaitFor("FeverContinues", 30);
    Wait(0.1);
    EXPECT_EQ(gauge.FillAmount(), 0); // It is seen to be used up.
    Wait(0.5);
    EXPECT_EQ(gauge.FillAmount(), 1);
    Screenshot("GoesOn");
    WaitUntil("the next turn", [&] { return Turn() == "6"; });
}

TEST_F(SpinSceneTest, MenusHoldThePlay)
{
    Open(BeginPlay());
    Wait(0.6);
    Tap("PauseButton");
    Wait(0.4);
    Screenshot("Pause");
    // The film must lie still for a whole second while the menu is open, and must have moved once
    // the player is back in the game.
    const auto before = Find("Film0")->LocalPosition();
    Wait(1);
    EXPECT_EQ(Find("Film0")->LocalPosition(), before);
    Tap(WithText("リタイア"));
    Wait(0.4);
    Screenshot("GiveUp");
    Tap(WithText("キャンセル"));
    Wait(0.4);
    Tap(WithText("ゲームに戻る"));
    Wait(0.5);
    EXPECT_NE(Find("Film0")->LocalPosition(), before);

    // Plays in a row begin when the player has confirmed it.
    Tap("LoopToggle");
    Wait(0.4);
    Tap(WithText("キャンセル"));
    Wait(0.4);
    EXPECT_FALSE(Get<SimpleToggle>("LoopToggle").IsOn());
    Tap("LoopToggle");
    Wait(0.4);
    Screenshot("Loop");
    Tap(WithText("OK"));
    Wait(0.4);
    EXPECT_TRUE(Get<SimpleToggle>("LoopToggle").IsOn());
    WaitUntilGone("PlayButton");

    Tap("PauseButton");
    Wait(0.4);
    Tap(WithText("リタイア"));
    Wait(0.4);
    Tap(WithText("OK"));
    WaitForScene("DailyLoginBonusScene", 30); // Before the lobby there are bonuses to be seen.
    EXPECT_EQ(Util::LoadString("spin_intermediate_data"), "");
}

TEST_F(SpinSceneTest, AWholePlayBringsResults)
{
    Util::SaveBool("spin_speed_up_state", true);
    Open(BeginPlay());
    Tap("AutoToggle");
    WaitUntil(
        "the last turn", [&] { return Turn() == "12"; }, 300);
    WaitFor("Transition/Films", 30);
    Wait(0.6);
    Screenshot("Curtain");
    WaitForScene("SpinResultScene", 30);
    WaitUntilGone("Transition/Films");
    Wait(1);
    Screenshot("Results");
}

TEST_F(SpinSceneTest, PlaysInARowGoOnByThemselves)
{
    Util::SaveBool("spin_speed_up_state", true);
    Open(BeginPlay(20));
    Tap("LoopToggle");
    Wait(0.4);
    Tap(WithText("OK"));
    WaitUntil(
        "the last turn", [&] { return Turn() == "12"; }, 300);
    WaitForScene("SpinResultScene", 30);
    // Visibility comes first in the condition, so the turn is read only when the Hud is there and
    // not while the results are shown. Turn 2 proves that the new play really runs without a tap.
    WaitUntil(
        "the next play", [&] { return IsVisible("Hud/Turn") && Turn() == "2"; }, 120);
    Screenshot("NextPlay");
    Tap("PauseButton");
    Wait(0.4);
    Tap(WithText("リタイア"));
    Wait(0.4);
    Tap(WithText("OK"));
    // One play of the row has been finished, so giving up leads to the results of the row. In
    // MenusHoldThePlay none had been, and the same taps led to the login bonuses.
    WaitForScene("SpinLoopResultScene", 30);
    Wait(1);
    Screenshot("WhatTheyBrought");
}

TEST_F(SpinSceneTest, AResultThatIsRefusedIsSentLater)
{
    Util::SaveBool("spin_speed_up_state", true);
    // Two refusals: one for the result at the end of the play, one for the first attempt to send
    // it again. After the second the test takes the way to the title.
    sandbox.Fail("api/SpinClear", {.status = ErrorStatusCode::InvalidPostParameter, .times = 2});
    Open(BeginPlay());
    Tap("AutoToggle");
    WaitFor(WithText("もう一度送る"), 300);
    Wait(0.5);
    Screenshot("Refused");
    Tap(WithText("もう一度送る"));
    Wait(1);
    Tap(WithText("タイトルへ"));
    WaitForScene("TitleScene", 30);
    // 13 is one past the twelfth turn: the record of a finished play stays on the device while its
    // result is unsent.
    EXPECT_EQ(Record().CurrentTurn, 13); // The next login sends it.
}

} // namespace
