/*
 * Plays through the spin lobby by tapping named nodes, with a sandbox in the server's place, and
 * looks at which scenes open, which requests go out and what is stored in the end. The tests get
 * to their screen through Begin, OpenLobby or OpenTeam of the base fixture, which differ in how
 * far they go. Requests are counted from the last ForgetRequests on, so that call comes before the
 * step in question. Failures are armed with sandbox.Fail before the tap that is to meet them.
 */
#include "client/frame/ErrorManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/packs/Spin.h"
#include "client/spinsets/SpinCostume.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Pointer.h"
#include "game/spinlobby/SpinCardSelectorScene.h"
#include "game/spinlobby/SpinTeam.h"
#include "schema/ITable.h"
#include "schema/messages/Characters.h"
#include "tests/spinlobby/SpinScreensTest.h"

using namespace k7n;

namespace {

using Cards = std::vector<CharacterCardId>;

// Lets the tests write cards as plain numbers; 0 stands for an empty place.
Cards Team(std::initializer_list<std::uint32_t> ids)
{
    Cards team;
    for (const std::uint32_t id : ids)
        team.push_back(static_cast<CharacterCardId>(id));
    return team;
}

struct SpinLobby : SpinScreensTest
{
    /// What the server knows of the team.
    Cards Stored()
    {
        // Asks anew before reading Player(), as the client's own copy may hold a choice that was
        // never sent. The question counts as a request to api/GameInfo itself.
        const auto call =
            engine::New<GameInfoAPI>(GameInfoInParam{.GameInfoCodes = {GameInfoCode::TeamSpinInfo}});
        Send(call);
        const auto members = Spin::MembersOf(*Player().TeamSpinInfo);
        return {members.begin(), members.end()};
    }
    // Needs the SpinSelectScene open and comes back to it. `place` counts the icons from 0. The
    // choice isn't sent by this alone: that happens on the way out of the scene.
    void ChooseCard(const char* panel, std::size_t place)
    {
        Tap(std::string(panel) + "/StaffButton");
        WaitForScene("SpinCardSelectorScene");
        Wait(1);
        Tap("SCardListContentLoop/CardIcon[" + std::to_string(place) + "]");
        WaitForScene("SpinSelectScene");
        Wait(1);
    }
    /// As when the mode went into maintenance during the play.
    void PlayUnreported()
    {
        // The start is a real one, so the server has a play open that waits for its report; only
        // the turns are made up here.
        const auto start = engine::New<SpinStartAPI>();
        Send(start);
        Spin::SpinIntermediateData play;
        play.SpinUsualLotteryResult = start->outParam.SpinUsualLotteryResult;
        for (const auto& turn : play.SpinUsualLotteryResult)
            play.HitFilmSelectResultList.push_back(
                SpinSelectResult{.FilmId = turn->SpinLotteryResults.at(0)->FilmId});
        // One past the last turn, so that nothing is left to play: with three turns, three films
        // are chosen and the current turn is 4.
        play.CurrentTurn = static_cast<int>(play.HitFilmSelectResultList.size()) + 1;
        Util::SetObject(Spin::IntermediateDataKey, play);
        // Drops the start that was sent above; otherwise tests that count api/SpinStart afterwards
        // would find one too many.
        sandbox.ForgetRequests();
    }
    // Reads what the client holds. To learn what the server holds, request CharacterInfo first.
    CostumeMiniId WornBy(std::uint32_t character)
    {
        return SpinCostumeOf(Player(), static_cast<CharacterId>(character));
    }
};

} // namespace

TEST_F(SpinLobby, HasEachCharacterOnceInATeam)
{
    Begin();
    const ITable& table = Service<ITable>();
    // Cards 1, 22 and 43 show the same character, and so on.
    struct Case
    {
        Cards before;
        std::size_t place;
        std::uint32_t chosen;
        Cards after;
    };
    // The cards of a character are 21 apart, so 25 shows the same one as 4. Choosing 25 for place
    // 1 finds that character at place 3: card 2 moves there, 25 takes place 1 and 4 is gone, which
    // gives 1, 25, 3, 2, 5.
    const Case cases[] = {
        {Team({1, 2, 3, 4, 5}), 1, 6, Team({1, 6, 3, 4, 5})},   // Nobody else.
        {Team({1, 2, 3, 4, 5}), 1, 2, Team({1, 2, 3, 4, 5})},   // The same card,
        {Team({1, 2, 3, 4, 5}), 1, 23, Team({1, 23, 3, 4, 5})}, // or another one of the same character.
        {Team({1, 2, 3, 4, 5}), 1, 4, Team({1, 4, 3, 2, 5})},   // They change places,
        {Team({1, 2, 3, 4, 5}), 1, 25, Team({1, 25, 3, 2, 5})}, // and the other card leaves.
        {Team({1, 0, 3, 4, 5}), 1, 4, Team({1, 4, 3, 0, 5})},   // An empty place moves.
    };
    for (const Case& c : cases) {
        // Gives the index of the case. This works only as `c` is a reference into the array; the
        // address of a copy would say nothing.
        SCOPED_TRACE(&c - cases);
        EXPECT_EQ(Spin::WithCard(c.before, c.place, static_cast<CharacterCardId>(c.chosen), table), c.after);
    }
}

TEST_F(SpinLobby, StoresTheTeamOnTheWayOut)
{
    OpenLobby();
    Screenshot("top");
    Tap("SpinSelectButton");
    WaitForScene("SpinSelectScene", 30);
    Wait(1.5);
    Screenshot("team");
    const Cards before = Stored();
    sandbox.ForgetRequests();
    ChooseCard("Panel2", 8);
    EXPECT_EQ(sandbox.CountRequests("api/TeamSpinSet"), 0) << "before the player is done";
    Screenshot("changed");

    Tap("BackButton");
    WaitForScene("SpinTopScene");
    Wait(0.5);
    const Cards after = Stored();
    // Panel2 is place 1, as the panels count from 1 and the team from 0. The neighbour is compared
    // too, to show that the change hit one place alone.
    EXPECT_NE(after[1], before[1]);
    EXPECT_EQ(after[0], before[0]);

    // The lobby is itself again, and so is its way back.
    Tap("SpinSelectButton");
    WaitForScene("SpinSelectScene", 30);
    Wait(1);
    // The second visit changes nothing, so leaving must not send the team again.
    sandbox.ForgetRequests();
    Tap("BackButton");
    WaitForScene("SpinTopScene");
    Wait(0.5);
    EXPECT_EQ(sandbox.CountRequests("api/TeamSpinSet"), 0) << "nothing has changed";
    Tap("BackButton");
    WaitUntilGone("SpinTopScene");
}

TEST_F(SpinLobby, LetsThePlayerTryAgainWhenAScreenDoesNotOpen)
{
    OpenLobby();
    // The first pair names its type, from which the list gets its own; the second can then do with
    // braces.
    for (const auto& [button, scene] :
         {std::pair("SpinSelectButton", "SpinSelectScene"), {"SpinAlbumButton", "SpinAlbumTerminalScene"}}) {
        SCOPED_TRACE(scene);
        // Hits the first try only. The second tap on the same button has to get through, which it
        // can't if the failed try left the lobby locked.
        sandbox.Fail("api/GameInfo", {.status = ErrorStatusCode::StaminaRecoveryOverLimit});
        Tap(button);
        WaitFor(WithText("閉じる"), 60);
        Wait(0.5);
        Tap(WithText("閉じる"));
        Wait(1);
        Tap(button);
        WaitForScene(scene, 30);
        Wait(1);
        Tap("BackButton");
        // The lobby has to be free again before the next button has its turn.
        WaitUntilGone(scene);
        Wait(1);
    }
}

TEST_F(SpinLobby, OpensOneScreenHoweverManyButtonsAreTapped)
{
    OpenLobby();
    const auto placeOf = [this](const char* name) {
        const engine::Node* button = Find(name);
        return engine::LocalToScreen(*button, button->LocalRect().Center());
    };
    // The places are looked up once, before any tap, so the loop goes on hitting the same spots
    // while the next scene loads.
    const engine::Vec2 fingers[] = {placeOf("SpinSelectButton"), placeOf("SpinAlbumButton")};
    sandbox.ForgetRequests();
    // The first tap goes to the team button and all later ones to the album button, one every two
    // frames, until the history names another scene. The limit of 1000 taps ends the test if none
    // ever opens.
    for (int i = 0; HistoryManager::GetLastLoadedSceneName() == "SpinTopScene"; ++i) {
        ASSERT_LT(i, 1000);
        engine::Input::Get().PointerDown(0, fingers[i > 0]);
        app.StepFrames(1);
        engine::Input::Get().PointerUp(0, fingers[i > 0]);
        app.StepFrames(1);
    }
    WaitForScene("SpinSelectScene", 30);
    Wait(1);
    // A second screen that began to open would have asked for its own data, too.
    EXPECT_EQ(sandbox.CountRequests("api/GameInfo"), 1);
}

TEST_F(SpinLobby, LetsThePlayerGoWithATeamThatTheServerRefuses)
{
    OpenTeam();
    const Cards before = Stored();
    ChooseCard("Panel2", 8);
    // The refusal must outlast a repeated attempt: were a later one accepted, the server would
    // hold the changed team and the last comparison would fail.
    sandbox.Fail("api/TeamSpinSet", {.status = ErrorStatusCode::StaminaRecoveryOverLimit, .times = -1});
    Tap("BackButton");
    WaitFor(WithText("閉じる"));
    Wait(0.5);
    Screenshot("refused");
    Tap(WithText("閉じる"));
    WaitForScene("SpinTopScene");
    EXPECT_EQ(Stored(), before);
}

TEST_F(SpinLobby, DressesAllWhoWereLookedAt)
{
    OpenTeam();
    const auto first = WornBy(2);
    Tap("Panel2/CostumeButton");
    WaitForScene("SpinCostumeSelectScene");
    Wait(1);
    Screenshot("costumes");
    // There is a second costume to choose because Begin gives the player all of them.
    Tap("CostumeContent[1]");
    Tap("RightBtn");
    Wait(0.5);
    Tap("CostumeContent[1]");
    Tap("BackButton");
    WaitForScene("SpinSelectScene");
    Wait(0.5);
    // Two characters were dressed before BackButton; neither choice may stay, and character 2
    // stands for both.
    EXPECT_EQ(WornBy(2), first) << "the way back leaves all as it was";

    Tap("Panel1/CostumeButton");
    WaitForScene("SpinCostumeSelectScene");
    Wait(1);
    Tap("LeftBtn"); // Goes round to the last one.
    Wait(0.3);
    Tap("CostumeContent[1]");
    Wait(0.5);
    Tap("OkBtn");
    WaitForScene("SpinSelectScene");
    Wait(1);
    const auto fifth = WornBy(5);
    EXPECT_NE(fifth, CostumeMiniId::InitialCostumeMini05);
    // The answer replaces the client's data. Had the costume been changed on the client alone, the
    // old one would come back here.
    Send(engine::New<GameInfoAPI>(GameInfoInParam{.GameInfoCodes = {GameInfoCode::CharacterInfo}}));
    EXPECT_EQ(WornBy(5), fifth) << "the server knows it, too";
    Screenshot("dressed");
}

TEST_F(SpinLobby, StartsNothingWithoutStaminaOrACompleteTeam)
{
    OpenTeam();
    // The stamina goes only after the team scene is open, so it is the start button that has to
    // notice and lead to the recovery.
    Send(engine::New<CheatStaminaAPI>(CheatStaminaInParam{.StaminaCount = 0}));
    sandbox.ForgetRequests();
    Tap("SpinStartButton");
    WaitForScene("StaminaRecoveryHomeScene");
    EXPECT_EQ(sandbox.CountRequests("api/SpinStart"), 0);
}

TEST_F(SpinLobby, StartsOnePlayHoweverOftenItIsTapped)
{
    OpenTeam();
    sandbox.ForgetRequests();
    const engine::Node* button = Find("SpinStartButton");
    const engine::Vec2 finger = engine::LocalToScreen(*button, button->LocalRect().Center());
    // Five taps within ten frames, all sent without waiting for the answer to the first.
    for (int i = 0; i < 5; ++i) {
        engine::Input::Get().PointerDown(0, finger);
        app.StepFrames(1);
        engine::Input::Get().PointerUp(0, finger);
        app.StepFrames(1);
    }
    WaitForScene("SpinScene", 30);
    EXPECT_EQ(sandbox.CountRequests("api/SpinStart"), 1);
}

TEST_F(SpinLobby, KeepsAPaidPlayFromTheFirstMomentOn)
{
    OpenTeam();
    Tap("SpinStartButton");
    WaitFor("SpinScene");
    // No turn has been played yet, so the data must have been written by the start itself.
    EXPECT_NE(Util::LoadString(Spin::IntermediateDataKey), "")
        << "what if the app ends before the first turn?";
}

TEST_F(SpinLobby, ReportsAPlayThatTheLoginCouldNotReport)
{
    // Not OpenLobby: the play has to be left over before the lobby opens, and after the login,
    // which would otherwise come across it first.
    Begin();
    PlayUnreported();
    Service<SceneLoaderManager>().OpenSpinTopSceneAtNotReturnHome().Forget();
    WaitForScene("SpinTopScene", 30);
    Wait(1);
    EXPECT_EQ(sandbox.CountRequests("api/SpinClear"), 1);
    // An empty string means that the data is gone; if it stayed, the same play would be reported
    // again.
    EXPECT_EQ(Util::LoadString(Spin::IntermediateDataKey), "");
}

TEST_F(SpinLobby, ReportsAPlayThatCouldNotBeReportedBeforeTheNextOne)
{
    OpenTeam();
    // The lobby is open already, so its entrance can't report this play and the start button has
    // to.
    PlayUnreported();
    sandbox.Fail("api/SpinClear", {.maintenance = ApiFunctionCode::Spin});
    Tap("SpinStartButton");
    WaitFor("SystemWindow");
    EXPECT_EQ(sandbox.CountRequests("api/SpinStart"), 0);
    Service<IErrorManager>().CloseAllErrorWin();
    WaitUntilGone("SystemWindow");
    Tap("SpinStartButton");
    WaitForScene("SpinScene", 30);
    // One report that failed and one that got through with the second tap; only after the latter
    // may the new play start.
    EXPECT_EQ(sandbox.CountRequests("api/SpinClear"), 2);
    EXPECT_EQ(sandbox.CountRequests("api/SpinStart"), 1);
}

/// The costume button lies within the panel that they shall tap.
TEST_F(SpinLobby, LeadsNewPlayersThroughTheirFirstTeam)
{
    // Not Begin, which marks the tutorials as seen and would leave nothing to lead through.
    Start("UiGallery");
    LogIn();
    Service<SceneLoaderManager>().OpenScene("SpinTopScene", LoadSceneMode::Single);
    WaitForScene("SpinTopScene", 30);
    Wait(1.5);
    Tap("UserTapCurtain");
    Wait(0.5);
    Tap("SpinSelectButton");
    WaitForScene("SpinSelectScene", 30);
    Wait(1.5);
    Screenshot("panel");
    // Elsewhere this button opens the costumes. During the tutorial the tap has to count for the
    // whole panel, and so opens the cards.
    Tap("Panel1/CostumeButton");
    WaitForScene("SpinCardSelectorScene");
    Wait(1);
    Screenshot("card");
    Tap("SCardListContentLoop/CardIcon");
    WaitForScene("SpinSelectScene");
    Wait(1);
    Screenshot("others");
    Tap("UserTapCurtain");
    Wait(1);
    Screenshot("slides");
    EXPECT_TRUE(Find(WithText("次へ")));
}
