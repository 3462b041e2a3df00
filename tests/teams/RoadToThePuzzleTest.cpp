/*
 * Plays the way from a chosen stage to the start of a puzzle by tapping through the real screens
 * against a sandbox server. The fixture's helpers follow the order a player takes: log in, choose
 * a stage, borrow a support card, then change the team, its boost or its items. Tests compare what
 * the screens show with the local user tables and with the requests that the sandbox has counted.
 * Several make a call fail or leave a screen halfway, to see that unsaved choices survive and that
 * saved ones aren't overwritten.
 */
#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/Puzzle.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "game/teams/TeamManagementScene.h"
#include "game/teams/TeamPopUps.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Player.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/Teams.h"
#include "tests/play/GameTest.h"

#include <set>

using namespace k7n;

namespace {

/// A player who has chosen a stage of the character that he knows best.
class TeamsTest : public GameTest
{
protected:
    // Logging in comes first, and the tutorial's progress is set afterwards. The test of a new
    // player calls this too and then sets the progress back.
    void Enter()
    {
        Start("TitleScene");
        WaitForScene("TitleScene");
        LogIn();
        Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::SecondTutorialEnd);
    }
    // The map's number also serves as the character's id, so the default map 3 leads to the teams
    // of character 3, which Team() reads.
    void ChooseStage(std::uint32_t map = 3, std::uint32_t stageNo = 1)
    {
        auto stage = engine::New<PuzzleStageData>();
        stage->PuzzleMapId = PuzzleMapId{map};
        stage->PuzzleStageNo = PuzzleStageNo{stageNo};
        stage->PuzzleType = PuzzleType::A;
        const auto load = Service<IStageUtil>().GetStageInfo(stage->PuzzleMapId, stage->PuzzleStageNo,
                                                             stage->PuzzleType, {});
        // The stage's file has to be there before Result() is read, and the next screen gets its
        // contents within the stage data.
        WaitUntil("the stage's file", [&] { return load.IsDone(); });
        stage->StageInfo = load.Result();
        // The task is let go without waiting for it; the waits below find out when the scene is
        // open and its first card has appeared.
        Service<SceneLoaderManager>()
            .OpenSupportCardSelectScene(
                SupportCard::SupportCardSelectSceneDataPack{CharacterId{map}, std::move(stage)})
            .Forget();
        WaitForScene("SupportCardSelectScene");
        WaitFor("SupportCards/SupportCard");
        Wait(1.5);
    }
    // Needs the support card screen to be open. It is used again whenever a test has gone back to
    // that screen.
    void BorrowCard()
    {
        Tap("SupportCards/SupportCard");
        WaitForScene("TeamSelectScene");
        Wait(1);
    }
    /// As often as somebody plays it well.
    void ClearStage()
    {
        // Starts and clears the stage by requests alone, without opening the puzzle. The start has
        // to come first, as the clear names no stage of its own.
        Send(engine::New<PuzzleStartAPI>(
            PuzzleStartInParam{.PuzzleMapId = PuzzleMapId{3},
                               .PuzzleStageNo = PuzzleStageNo{1},
                               .PuzzleType = PuzzleType::A,
                               .TeamNo = 1,
                               .FriendNo = "",
                               .StaminaBoostCoefficient = StaminaBoostCoefficient{1}}));
        Send(engine::New<PuzzleClearAPI>(PuzzleClearInParam{
            .PuzzleScore = 90'000, .MaxCombo = 12, .PuzzleScoreRank = PuzzleScoreRank::B}));
        // Asks for the puzzle information anew after the clear, before a screen is opened that
        // depends on it.
        Send(engine::New<GameInfoAPI>(GameInfoInParam{.GameInfoCodes = {GameInfoCode::PuzzleInfo}}));
    }
    // The names of the choices are their factors: "X2" makes the play cost 20 and "X3" 30, so one
    // play costs 10.
    void ChooseBoost(const char* times)
    {
        Tap("BoostBtn");
        Wait(0.5);
        Tap(times);
        Tap("OkBtn");
        Wait(0.5);
    }
    void OpenManagement()
    {
        Tap("TeamSelectManagementBtn");
        WaitForScene("TeamSelectManagementScene");
        Wait(1);
    }
    void NameTeam(std::string_view name)
    {
        Tap("TeamNameChangeBtn");
        Wait(1);
        Tap("TeamNameInput");
        // Selects the old name, so that the typed one replaces it instead of being added to it.
        Press("Ctrl+A");
        Type(name);
        Tap("OkBtn");
        Wait(1);
    }
    void OpenSelector(const char* place)
    {
        Tap(place);
        WaitForScene("CardSelectorScene");
        Wait(1.5);
    }
    /// The first one.
    TeamPuzzleInfo Team()
    {
        // Returns a copy of the row, so a team that was read before a change can be compared with
        // the one read after it. The row is not checked for and has to exist.
        return *Service<IUserData>().UserTeamPuzzleTable->FindByCharacterIdAndTeamNo(CharacterId{3}, 1);
    }
    std::uint32_t Stamina() { return Service<IUserData>().ParamInfoUserTable->ParamInfo->NowStamina; }
};

} // namespace

TEST_F(TeamsTest, ATeamGoesFromTheStageToThePuzzle)
{
    Enter();
    ChooseStage();
    Screenshot("support");
    BorrowCard();
    Screenshot("team");
    Tap("SumParamDetailsBtn");
    Wait(0.6);
    Screenshot("strength");
    Tap("CloseBtn");
    Wait(0.6);
    Tap("CombinationBtn");
    Wait(0.8);
    Screenshot("combinations");
    Tap("CloseBtn");
    Wait(0.6);
    OpenManagement();
    Screenshot("management");
    Tap("BackButton");
    WaitForScene("TeamSelectScene");
    Wait(1);
    // Sent before the costume screen is opened, so that the screen is built after the cheat has
    // been answered.
    Send(engine::New<CheatCostumeModelAPI>(CheatCostumeModelInParam{.IsAllCostumeModelComplete = true}));
    Tap("CostumeSelectBtn");
    WaitForScene("TeamSelectCostumeChangeScene");
    Wait(2);
    Screenshot("costume");
    Tap("OkBtn");
    WaitForScene("TeamSelectScene");
    Wait(1);
    Tap("RecommnendPartyBtn");
    Tap("BoostBtn");
    WaitFor("X2");
    Wait(0.5);
    Screenshot("boost");
    Tap("X2");
    Tap("OkBtn");
    Wait(0.5);
    EXPECT_EQ(TextOf("StartBtnCostText"), "20");
    // Read just before the tap, so the difference below is the price of this play alone.
    const std::uint32_t before = Stamina();
    Tap("StartButton");
    WaitForScene("PuzzleScene", 60);
    EXPECT_EQ(Stamina(), before - 20);
    // The factor is stored when a play begins. The test of refused plays checks that it isn't
    // stored sooner.
    EXPECT_EQ(Util::LoadInt("puzzle_boost_item_count"), 2);
}

TEST_F(TeamsTest, ARefusedPlayLeavesEverythingAsItWas)
{
    Enter();
    // The saved text breaks off in the middle of the list and names a team 9. The screens have to
    // open in spite of it.
    Util::SaveString("LAST_PLAYED_TEAM_NO", R"({"SelectedTeamPuzzleList":[{"CharacterId":3,"TeamNo":9},7)");
    ChooseStage();
    BorrowCard();
    ChooseBoost("X3");
    Tap("Item1");
    Wait(0.5);
    const std::uint32_t before = Stamina();
    // A start saves the team and then begins the play, so there are two places to be refused. The
    // first round fails at the saving; the second gets past it and fails at the play. Each fault
    // has to be used up by its round, as the last start succeeds.
    for (const char* call : {"api/TeamPuzzleSet", "api/PuzzleStart"}) {
        sandbox.Fail(call, {.status = ErrorStatusCode::StaminaRecoveryOverLimit});
        Tap("StartButton");
        CloseMessage();
        Wait(0.5);
        EXPECT_EQ(HistoryManager::GetLastLoadedSceneName(), "TeamSelectScene");
    }
    EXPECT_EQ(Stamina(), before);
    EXPECT_EQ(TextOf("StartBtnCostText"), "30");
    // Neither the boost nor the items may be stored by a refused play, while the screen still
    // shows both choices for another try.
    EXPECT_FALSE(Util::CheckPP("puzzle_boost_item_count"));
    EXPECT_FALSE(Util::CheckPP("puzzle_boost_item_dic"));
    EXPECT_TRUE(IsVisible("Item1/On"));

    // Hasty taps start one play.
    sandbox.ForgetRequests();
    Tap("StartButton");
    WaitForScene("PuzzleScene", 60);
    // Counted from ForgetRequests on, so the refused start above isn't part of it.
    EXPECT_EQ(sandbox.CountRequests("api/PuzzleStart"), 1);
    EXPECT_EQ(Stamina(), before - 30);
}

TEST_F(TeamsTest, ThreeListsOfOthersTakeOneRequest)
{
    Enter();
    ChooseStage();
    // A set keeps equal names once, so three entries mean that each list began with a different
    // player.
    std::set<std::string> names;
    for (int i = 0; i < 3; ++i) {
        names.insert(TextOf("SupportCards/UserNameText"));
        Tap("RefreshBtn");
        Wait(5.5);
    }
    EXPECT_EQ(names.size(), 3U);
    // The refresh button has been tapped three times by now, and still only the first request was
    // made.
    EXPECT_EQ(sandbox.CountRequests("api/SupportUserList"), 1);

    // Each lends three cards; a follow shows on all of them.
    Tap("Tabs/All");
    Tap("SortFilterBtn/SortFilterBtn");
    Wait(0.5);
    Screenshot("sort");
    Tap("Rank");
    Tap("OkButton");
    Wait(1.5);
    Tap("SupportCards/FollowBtn");
    // The index counts from 0, so [2] is the third mark. Together with the missing [3] it shows
    // that exactly the three cards of one player are marked.
    WaitFor("SupportCards/FollowedObj[2]");
    EXPECT_FALSE(IsVisible("SupportCards/FollowedObj[3]"));
    Wait(2);
    Screenshot("followed");
    Tap("BtnSS");
    Wait(1);
    Tap("RefreshBtn");
    // The fourth tap is the first one that has to ask the server again.
    WaitUntil("a new list", [&] { return sandbox.CountRequests("api/SupportUserList") == 2; });
}

TEST_F(TeamsTest, CardsNewerThanTheMasterDataAreNotOffered)
{
    Enter();
    ChooseStage();
    // Changes the rows of the local table in place, in the set that the next refresh shows. Only
    // the Sun cards get an unknown id, so the Sun tab must be empty while the Moon tab still
    // offers cards.
    for (const auto& candidate : Service<IUserData>().UserSupportCardListTable->GetSetFriendInfoData(1))
        candidate.FriendInfo->SunSupportCardInfo->CharacterCardId = CharacterCardId{999'999};
    Tap("RefreshBtn");
    Wait(1);
    Tap("Tabs/Sun");
    Wait(1);
    EXPECT_FALSE(IsVisible("SupportCards/SupportCard"));
    Tap("Tabs/Moon");
    WaitFor("SupportCards/SupportCard");
}

TEST_F(TeamsTest, AVisitElsewhereKeepsTheTeamThatIsShown)
{
    Enter();
    ChooseStage();
    BorrowCard();
    // Finds the open team screen anew on each call and reads the number from its scene data. A
    // container kept from an earlier call could belong to a scene that has been closed since.
    const auto shown = [&] {
        return Service<ISceneLoader>()
            .FindContainer(
                [](MVPLifetimeScopeBase* open) { return open->GetScene()->Name() == "TeamSelectScene"; })
            ->Resolve<SceneDataPack>()
            .GetData<TeamSetting::TeamSelectSceneDataPack>()
            .SelectedTeamPuzzle.TeamNo;
    };
    // One page on from team 1, which is shown when nothing has been saved.
    Tap("RightBtn");
    Wait(1);
    EXPECT_EQ(shown(), 2);
    LookElsewhere();
    EXPECT_EQ(shown(), 2);

    ChooseBoost("X3");
    Tap("Item1");
    Tap("Teams/Support/Card[1]"); // Another card, and a look elsewhere before it is chosen.
    WaitForScene("SupportCardSelectScene");
    LookElsewhere();
    // Choosing a card opens the team screen once more. Team 2, the boost and the item have to come
    // through the support card screen with it.
    BorrowCard();
    EXPECT_EQ(shown(), 2);
    EXPECT_EQ(TextOf("StartBtnCostText"), "30");
    EXPECT_TRUE(IsVisible("Item1/On"));

    Tap("RightBtn");
    Wait(1);
    Tap("BackButton"); // The other way to the same cards.
    WaitForScene("SupportCardSelectScene");
    Wait(1);
    BorrowCard();
    // One more step to the right has led from team 2 to 3. Going back by the button must keep that
    // as well as the tap on the support card did.
    EXPECT_EQ(shown(), 3);
    EXPECT_EQ(TextOf("StartBtnCostText"), "30");
}

TEST_F(TeamsTest, ASkipShowsWhatItHasBrought)
{
    Enter();
    // Has to come before the stage is chosen, so that the team screen finds the stage already
    // cleared.
    ClearStage();
    ChooseStage();
    BorrowCard();
    const auto tickets = [&] {
        return Service<IUserData>().UserItemTable->FindById(ItemId::SkipTicketAutoRecovery)->ItemCount;
    };
    // Read after ClearStage, so the difference at the end belongs to the skip alone.
    const std::uint32_t before = tickets();
    Tap("SkipBtn");
    Wait(0.6);
    Screenshot("tickets");
    Tap(WithText("スキップする"));
    WaitFor("DropItemText");
    Wait(1);
    Screenshot("rewards");
    Tap("NextBtn");
    WaitFor("LevelUpText");
    Wait(1);
    Screenshot("levels");
    Tap("NextBtn");
    Wait(1);
    EXPECT_EQ(tickets(), before - 1);
    Tap("BackButton");
    WaitForScene("SupportCardSelectScene");
}

TEST_F(TeamsTest, ATeamIsPutTogetherAnew)
{
    Enter();
    ChooseStage();
    BorrowCard();
    // The second argument is the screen that the selector goes back to, which depends on where it
    // was opened.
    const auto pick = [&](const char* place, const char* screen) {
        OpenSelector(place);
        Tap("CardSelectorContentLoop/CardIcon[7]");
        Tap("OkBtn");
        WaitForScene(screen);
        Wait(1);
    };
    const CharacterCardId before = Team().TeamMember2;
    pick("Member2Button", "TeamSelectScene");
    // A card picked on the team screen is in the local table as soon as the selector closes,
    // unlike the name that is typed below.
    const CharacterCardId chosen = Team().TeamMember2;
    EXPECT_NE(chosen, before);

    // What is done in the set of teams counts once the server has taken it.
    OpenManagement();
    NameTeam("はらぺこ団");
    EXPECT_EQ(TextOf("TeamNameText"), "はらぺこ団");
    // The new name is on the screen only; the table keeps the old one until the teams have been
    // saved.
    EXPECT_NE(Team().TeamName, "はらぺこ団");
    sandbox.ForgetRequests();
    // Refuses the first saving. The screen must stay open with the typed name, so that the second
    // tap on BackButton can save it.
    sandbox.Fail("api/TeamPuzzleSet", {.status = ErrorStatusCode::StaminaRecoveryOverLimit});
    Tap("BackButton");
    CloseMessage();
    Wait(0.5);
    EXPECT_EQ(TextOf("TeamNameText"), "はらぺこ団");
    Tap("Tab2");
    Wait(1);
    Tap("BackButton");
    WaitForScene("TeamSelectScene");
    // Covers both taps on BackButton, as the count began before the refused one.
    EXPECT_EQ(sandbox.CountRequests("api/TeamPuzzleSet"), 4);
    EXPECT_EQ(Team().TeamName, "はらぺこ団");
    EXPECT_EQ(Team().TeamMember2, chosen);
    Wait(1);
    const auto& teams = Get<TeamSetting::TeamSelectTopContentLoop>("Teams");
    // The pages of the loop are turned into an index from 0, so 1 is the second team: the tab that
    // was open on leaving is the team shown here.
    EXPECT_EQ(teams.PageToIndex(teams.ShownPage()), 1);
}

/// Whoever leaves a team screen for another stage finds another one there, and comes back to the first.
TEST_F(TeamsTest, WhatWasSavedElsewhereIsNotPutBack)
{
    Enter();
    ChooseStage();
    BorrowCard();
    // Changes the team on the first way through the screens. These are the older slots that must
    // not come back at the end.
    Tap("RecommnendPartyBtn");
    OpenManagement();
    Service<SceneLoaderManager>().OpenHelpScene();
    WaitForScene("HelpScene");
    Wait(1);

    // Opens the same screens a second time while the first ones still wait in the history behind
    // the help.
    ChooseStage();
    BorrowCard();
    OpenManagement();
    NameTeam("はらぺこ団");
    OpenSelector("Teams/Member2/Card");
    Tap("CardSelectorContentLoop/CardIcon[7]");
    Tap("OkBtn");
    WaitForScene("TeamSelectManagementScene");
    Wait(1);
    Tap("BackButton");
    WaitForScene("TeamSelectScene");
    Wait(1);
    // Kept after the second way has saved its name and card; the return to the first way must
    // leave exactly these slots.
    const auto saved = SlotsOf(Team());

    // Goes back scene by scene to the management screen of the first visit. The one of the second
    // visit was left by its own button.
    while (HistoryManager::GetLastLoadedSceneName() != "TeamSelectManagementScene") {
        Await(HistoryManager::ReturnScene());
        Wait(1);
    }
    EXPECT_EQ(TextOf("TeamNameText"), "はらぺこ団");
    // Leaving the screen saves its teams. Had it kept its old contents, this tap would write them
    // over the newer ones.
    Tap("BackButton");
    WaitForScene("TeamSelectScene");
    Wait(1);
    EXPECT_EQ(Team().TeamName, "はらぺこ団");
    EXPECT_EQ(SlotsOf(Team()), saved);
}

TEST_F(TeamsTest, WhatWasBegunOutlivesTheTrainingOfACard)
{
    Enter();
    ChooseStage();
    BorrowCard();
    ChooseBoost("X3");
    Tap("Item1");
    OpenManagement();
    NameTeam("はらぺこ団");
    OpenSelector("Teams/Member2/Card");
    Tap("CardSelectorContentLoop/CardIcon[7]");
    // A long press opens the details of card 1, while card 7 stays tapped but not yet confirmed.
    Hold("CardSelectorContentLoop/CardIcon[1]", 1);
    TrainCard();
    Screenshot("Details");
    // The details lie over the selector and the management screen, whose texts must not show
    // through.
    EXPECT_FALSE(IsVisible("TeamSelectManagementScene/TeamNameText"));
    Tap("CardDetailsScene/BackBtn");
    WaitForScene("CardSelectorScene");
    Wait(1);
    Screenshot("Selector");
    Tap("OkBtn"); // Gives the card that was tapped before.
    WaitForScene("TeamSelectManagementScene");
    Wait(1);
    Screenshot("Management");
    EXPECT_EQ(TextOf("TeamNameText"), "はらぺこ団");
    // The new card is chosen but not saved, so this is still the old row. After the saving only
    // the second member may differ; the leader and the first member have to be the same.
    const TeamPuzzleInfo before = Team();
    Tap("BackButton");
    WaitForScene("TeamSelectScene");
    Wait(1);
    EXPECT_EQ(Team().TeamName, "はらぺこ団");
    EXPECT_EQ(Team().TeamLeader, before.TeamLeader);
    EXPECT_EQ(Team().TeamMember1, before.TeamMember1);
    EXPECT_NE(Team().TeamMember2, before.TeamMember2);

    // The play takes what was chosen for it, not what the last one took.
    EXPECT_TRUE(IsVisible("Item1/On"));
    const std::uint32_t stamina = Stamina();
    Tap("StartButton");
    WaitForScene("PuzzleScene", 60);
    // The boost of 3 chosen at the start still counts after the training: 3 times 10.
    EXPECT_EQ(Stamina(), stamina - 30);
}

/// With it, the server sends its own teams.
TEST_F(TeamsTest, ATeamThatIsNotSavedYetOutlivesALostAnswer)
{
    Enter();
    ChooseStage();
    BorrowCard();
    const auto saved = SlotsOf(Team());
    Tap("RecommnendPartyBtn");
    const auto chosen = SlotsOf(Team());
    // If the recommended team were equal to the saved one, the last check would pass without
    // proving anything.
    ASSERT_NE(chosen, saved);
    Hold("Member1Button", 1);
    WaitForScene("CardDetailsScene");
    Wait(1);
    Tap("FavToggle");
    // The server does its work and only the answer is lost. The fault is set before the details
    // are left, as that is when the favourite is sent.
    sandbox.Fail("api/CardFavorite", {.cut = SandboxFault::Cut::AfterWork});
    Tap("CardDetailsScene/BackBtn");
    CloseMessage();
    Wait(2);
    WaitForScene("TeamSelectScene");
    Screenshot("Anew");
    // The server knows only the saved team, so the chosen one must have been kept on this side
    // while the data was fetched again.
    EXPECT_EQ(SlotsOf(Team()), chosen);
}

TEST_F(TeamsTest, StagesOfEventsAndCoinStagesHaveTheirOwnRules)
{
    Enter();
    // Stage 6 of the map is a coin stage: a notice takes the place of the boost button, and there
    // is no skipping.
    ChooseStage(3, 6);
    BorrowCard();
    Screenshot("coins");
    EXPECT_FALSE(IsVisible("BoostBtn"));
    EXPECT_FALSE(IsVisible("SkipBtn"));
    EXPECT_TRUE(IsVisible("NoBoostObj"));
    Tap("BackButton");
    WaitForScene("SupportCardSelectScene");
    Wait(1);
    // The stage was opened from the title, so the second step back ends there.
    Tap("BackButton");
    WaitForScene("TitleScene");

    // An event's stage costs an item, of which there is none yet.
    ChooseStage(101, 1);
    BorrowCard();
    Screenshot("event");
    // The button is there but can't be used while the player lacks the item.
    EXPECT_FALSE(Get<MainButton>("StartButton").IsEnabled());
    EXPECT_FALSE(IsVisible("SkipBtn"));
    Tap("GimmickTuturialBtn");
    Wait(1);
    Screenshot("gimmicks");
    Tap("CloseBtn");
    Wait(1);
}

TEST_F(TeamsTest, ItemsBoostCoinStagesToo)
{
    constexpr ItemId moreCoins{13};
    Enter();
    // Unlocks the stages first, as this test really starts stage 6 and doesn't just look at its
    // screen.
    Send(engine::New<CheatPuzzleStageUnlockAPI>(CheatPuzzleStageUnlockInParam{.IsAllStageUnlock = true}));
    ChooseStage(3, 6);
    BorrowCard();
    // Looks the row up again on each call, as the play may change the count or replace the row.
    // The row has to exist.
    const auto left = [&] { return Service<IUserData>().UserItemTable->FindById(moreCoins)->ItemCount; };
    const std::uint32_t before = left();
    Tap("Item2");
    Tap("StartButton");
    WaitForScene("PuzzleScene", 60);
    EXPECT_EQ(left(), before - 1);
}

TEST_F(TeamsTest, ATabThatIsTappedWhilePagesMoveShowsItsTeam)
{
    Enter();
    ChooseStage();
    BorrowCard();
    OpenManagement();
    Tap("Tab2");
    // Too short for the pages to come to rest, so the second tap falls into their movement. The
    // usual wait of 1 would hide what is tested.
    Wait(0.1);
    Tap("Tab3");
    Wait(1);
    const auto& teams = Get<TeamSetting::TeamSelectContentLoop>("Teams");
    // Index 2 is the third team. The page and the tab are checked separately, as either could stay
    // behind at the second.
    EXPECT_EQ(teams.PageToIndex(teams.ShownPage()), 2);
    EXPECT_TRUE(Get<SimpleToggle>("Tab3").IsOn());
}

TEST_F(TeamsTest, SkillsWithoutUseAreToldBeforeThePlay)
{
    Enter();
    ChooseStage();
    BorrowCard();
    // No sample stage lacks all pieces of a skill.
    int answers = 0;
    // Opens the popup directly with cards 1 to 5. The flags go with the cards by position, so the
    // two that are true belong to cards 1 and 4.
    const auto ask = [&] {
        ICardUtil::Cards cards;
        for (std::uint32_t id = 1; id <= 5; ++id)
            cards.push_back(engine::New<CardData>(CharacterCardId{id}));
        Get<PopUpContainer>("TeamSelectScene")
            .CreatePopup<TeamSetting::TeamSelectNotAvailableSkill>()
            ->Init(cards, {true, false, false, true, false}, Lasting([&] { ++answers; }), {});
        Wait(1);
    };
    ask();
    Screenshot("skills");
    Tap(WithText("閉じる"));
    Wait(1);
    // Closing must not count as consent: the callback runs only for the button that goes on with
    // the play.
    EXPECT_EQ(answers, 0);
    ask();
    Tap(WithText("このまま始める"));
    Wait(1);
    EXPECT_EQ(answers, 1);
}

TEST_F(TeamsTest, ANewPlayerIsLedToTheFirstPlay)
{
    Enter();
    // Enter has set the progress past the tutorial, so it is set back before the first screen that
    // guides the player.
    Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::GachaTutorialClear);
    ChooseStage();
    Tap("SupportCards/SupportCard[0]");
    WaitForScene("TeamSelectScene");
    Wait(1.5);
    Tap("UserTapCurtain");
    Wait(1);
    Screenshot("guide");
    // The commas have to go first, as std::stoi stops at the first character that is no digit:
    // "12,345" would give 12.
    const auto strength = [&] { return std::stoi(Util::ReplaceAll(TextOf("SumParamText"), ",", "")); };
    for (const auto& [place, card] :
         {std::pair{"Member1Button", "CardIcon[1]"}, {"Member2Button", "CardIcon[2]"}}) {
        EXPECT_TRUE(IsVisible("GuidedStep/Target")) << place;
        const int before = strength();
        Tap(place);
        WaitForScene("CardSelectorScene");
        Wait(2);
        Tap(std::string("CardSelectorContentLoop/") + card);
        Wait(1);
        Screenshot(place);
        Tap("OkBtn");
        WaitForScene("TeamSelectScene");
        Wait(2);
        EXPECT_GT(strength(), before) << "the guide praises it";
    }
    Screenshot("guide5");
    Tap("StartButton");
    WaitForScene("PuzzleScene", 60);
    // The guided play begins without asking the server for a start.
    EXPECT_EQ(sandbox.CountRequests("api/PuzzleStart"), 0);
}
