/*
 * Walks through the story lists of the running client: each test opens scenes, taps objects by
 * their paths and compares what is visible, what the user's tables hold or which requests the
 * sandbox has counted. StoryListsTest has logged a player in before a test's body runs, and its
 * helpers open the menu or a list of sections. Scenes are waited for and mostly given a moment to
 * settle before they are touched. Faults are planted in the sandbox shortly before the step whose
 * request they are to hit, so that earlier requests pass.
 */
#include "client/frame/CardData.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/StageData.h"
#include "client/frame/UtilStore.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/stories/StoryRecords.h"
#include "client/ui/MainButton.h"
#include "schema/messages/GameInfo.h"
#include "tests/storylists/StoryLists.h"

#include <algorithm>

namespace k7n {

namespace {

/// The main story's records, which exist for open sections only.
template <class F>
auto CountMain(IUserData& user, F isMeant)
{
    // Walks over all the records, so a section that is still closed is not counted, whatever is
    // asked. The predicate gets the record itself, not the pointer that the table holds.
    return std::ranges::count_if(user.UserStoryTable->GetAllMainStoryData(),
                                 [&](const auto& record) { return isMeant(*record); });
}

/// That of a section with a puzzle.
Own<StoryStageData> StageOfMainStory()
{
    // A new object on each call, so a test may move it to another section or fill in more.
    // StageInfo is not set here; the test that plays the puzzle loads it before it opens the team
    // screen.
    auto stage = engine::New<StoryStageData>();
    stage->StoryTypeCode = StoryTypeCode::Main;
    stage->StoryTargetBaseId = StoryTargetBaseId{1};
    stage->StoryTargetChapterId = StoryTargetChapterId{1};
    stage->StoryTargetSectionNo = StoryTargetSectionNo{4};
    return stage;
}

} // namespace

// One long walk over the lists, in which a scene that does not come up is a failed wait. The order
// matters: several scenes lie over the one before, and closing them has to lead back there.
TEST_F(StoryListsTest, EveryListOpens)
{
    // With two sections read, both have records that can be marked as favourites, and the next
    // locked section is one that asks for a higher rank.
    Read(1, 1);
    Read(1, 2);
    Send<MainStoryFavoriteAPI>(
        {MainStoryThreadNo{1}, MainStoryChapterNo{1}, {MainStorySectionNo{1}, MainStorySectionNo{2}}});
    // Favourites and a bookmark are stored before the menu opens, so that their scenes further
    // down have something to show.
    Util::SaveDictValue(Story::BookmarksKey, StoryTypeCode::Main,
                        Story::BookmarkData{.storyTargetBaseId = StoryTargetBaseId{1},
                                            .storyTargetChapterId = StoryTargetChapterId{1},
                                            .storyTargetSectionNo = StoryTargetSectionNo{2}});
    OpenMenu();
    Wait(8);
    Screenshot("top");
    // The name does double work: it is the scene waited for and the name of its picture. The pause
    // between lets the scene settle.
    const auto look = [&](const std::string& scene, auto open) {
        open();
        WaitForScene(scene);
        Wait(1.5);
        Screenshot(scene);
    };
    look("MainStorySelectScene", [&] { Screens().OpenMainStoryChpaterSelectScene().Forget(); });
    look("MainStorySubSelectScene", [&] { Tap("Chapters/ContentBasePrefab"); });
    // A path without a number finds the first entry, here the section that is still locked. So a
    // window with its condition, rank 2, comes up instead of a story.
    Tap("Sections/ContentBasePrefab");
    WaitFor(WithText("プレイヤーランク2になる"));
    Wait(0.5);
    Screenshot("locked");
    Tap("OkBtn");
    Wait(0.5);
    look("StoryCharacterSelectScene", [&] {
        Screens()
            .OpenStoryCharacterSelectScene(Story::CharacterSelectOpenType::Character,
                                           CharacterGroupCode::NotSetGroup)
            .Forget();
    });
    Tap("Rightbtn");
    Wait(1);
    Screenshot("department2");
    look("CharacterStorySelectScene", [&] { Screens().OpenCharacterStoryScene(CharacterId{4}).Forget(); });
    look("CharacterCardStorySelectScene",
         [&] { Screens().OpenCharacterCardStorySelectScene(CharacterId{1}).Forget(); });
    look("CharacterCardStorySubSelectScene",
         [&] { Screens().OpenCharacterCardStorySectionSelectScene(CharacterCardId{1}); });
    // The window lies over the list of cards, which has to be in front again before the next list
    // is opened.
    Tap("CloseBtn");
    WaitForScene("CharacterCardStorySelectScene");
    look("EventStorySelectScene", [&] { Screens().OpenEventStorySelectScene().Forget(); });
    look("EventStorySubSelectScene",
         [&] { Screens().OpenEventStorySectionSelectScene(EventId{1}).Forget(); });
    // Loaded additively, so it stays beneath the bookmarks and the team screen, which both lead
    // back to it when they are closed.
    look("StoryFavoriteSelectScene", [&] {
        Service<ISceneLoader>().LoadSceneAsync("StoryFavoriteSelectScene", LoadSceneMode::Additive).Forget();
    });
    look("StoryBookmarkScene", [&] { Screens().OpenBookmarkScene(); });
    Tap("CloseBtn");
    WaitForScene("StoryFavoriteSelectScene");
    look("StoryTeamSelectScene", [&] {
        auto stage = engine::New<StoryStageData>();
        stage->StoryTypeCode = StoryTypeCode::Main;
        stage->StoryTargetBaseId = StoryTargetBaseId{1};
        stage->StoryTargetChapterId = StoryTargetChapterId{1};
        stage->StoryTargetSectionNo = StoryTargetSectionNo{4};
        Screens().OpenStoryTeamSelectScene(engine::New<SupportCardData>(CharacterCardId{5}), stage, 0);
    });
    Tap("Header/BackButton");
    WaitForScene("StoryFavoriteSelectScene");
    look("StoryUnlockScene", [&] { Screens().OpenStoryUnlockScene(Story::StoryUnlockSceneType::Default); });
}

// The whole round: from the menu through both lists into a story and back, with the answer to the
// reading lost on the way. The section must count as read all the same, and the next one must be
// open.
TEST_F(StoryListsTest, AStoryLeadsBackToItsListAndOpensTheNextOne)
{
    OpenMenu();
    Tap("MainStory/Frame");
    WaitForScene("MainStorySelectScene");
    Wait(1);
    Tap("Chapters/ContentBasePrefab");
    WaitForScene("MainStorySubSelectScene");
    Wait(1);
    EXPECT_FALSE(IsVisible("Sections/ContentBasePrefab[2]"))
        << "only the next section is shown beyond the open ones";
    // Entry 0 is the locked next section and entry 1 the open one. For a new player there are just
    // these two, which is why entry 2 was not visible above.
    Tap("Sections/ContentBasePrefab[1]");
    WaitFor("NoVoiceBtn");
    Wait(0.5);
    Tap("NoVoiceBtn");
    WaitForScene("StoryScene", 60);
    // The cut comes after the server's work: the section is read there, but the client does not
    // get the answer. It is planted once the story is running, as the request belongs to the
    // story's end.
    sandbox.Fail("api/MainStoryRead", {.cut = SandboxFault::Cut::AfterWork});
    SkipStory(); // It also takes the rewards.
    WaitForScene("MainStorySubSelectScene");
    Wait(1);
    // The list has moved on by one: entry 0 is locked, entry 1 newly open, and entry 2 is the
    // section just read.
    EXPECT_TRUE(IsVisible("Sections/ContentBasePrefab[2]"));
    EXPECT_EQ(CountMain(User(), [](const auto& record) { return record.HasRead; }), 1);
    Tap("BackButton");
    WaitForScene("MainStorySelectScene");
}

// A tapped heart is not sent at once but on leaving the list. The first half leaves without a real
// change and must send nothing; in the second the server refuses, and the player has to stay in
// the list with his data as they were.
TEST_F(StoryListsTest, ChangedFavouritesAreToldOnceAndSurviveAFailure)
{
    const auto favorites = [&] {
        return CountMain(User(), [](const auto& record) { return record.IsFavorite; });
    };
    const auto heart = "Sections/ContentBasePrefab[1]/FavBtn";
    OpenMenu();
    OpenSections(1);
    // Two taps on the same heart cancel each other, so the list is left with the state it was
    // opened with.
    Tap(heart);
    Tap(heart);
    Tap("BackButton");
    WaitForScene("StorySelectScene");
    EXPECT_EQ(sandbox.CountRequests("api/MainStoryFavorite"), 0) << "nothing has changed after all";

    OpenSections(1);
    Tap(heart);
    // The server answers this request with an error, unlike a cut connection, where the work may
    // have been done.
    sandbox.Fail("api/MainStoryFavorite", {.status = ErrorStatusCode::InvalidPostParameter});
    Tap("BackButton");
    WaitFor(WithText("エラー"));
    Wait(0.5);
    Screenshot("refused");
    EXPECT_EQ(HistoryManager::GetLastLoadedSceneName(), "MainStorySubSelectScene");
    // The mark is taken into the user's data only with the server's consent, so a refused one
    // leaves the count at 0.
    EXPECT_EQ(favorites(), 0);
}

// Closing the window sends the favourites, and the answer is lost. The window must still be there
// after the error, so that it can be closed a second time.
TEST_F(StoryListsTest, ACardsWindowStaysOpenUntilTheServerKnowsItsFavourites)
{
    OpenMenu();
    // Takes whatever card comes first among the records, so the player needs at least one card
    // story from the start.
    Screens().OpenCharacterCardStorySectionSelectScene(
        User().UserStoryTable->GetAllCharacterCardStoryData().front()->CharacterCardId);
    WaitForScene("CharacterCardStorySubSelectScene");
    Wait(1);
    // Entries of other lists are called ContentBasePrefab too, so the path begins with the scene.
    Tap("CharacterCardStorySubSelectScene/ContentBasePrefab/FavBtn");
    sandbox.Fail("api/CharacterCardStoryFavorite", {.cut = SandboxFault::Cut::AfterWork});
    Tap("CloseBtn");
    WaitFor(WithText("通信エラー"));
    Wait(0.5);
    Tap("Button2");
    // The error has to be gone before the window beneath it can take the second tap on CloseBtn.
    WaitUntilGone(WithText("通信エラー"));
    Wait(1);
    Tap("CloseBtn");
    WaitForScene("CharacterCardStorySelectScene");
    // One request in all: neither Button2 nor the second closing may add another to the one whose
    // answer was cut off.
    EXPECT_EQ(sandbox.CountRequests("api/CharacterCardStoryFavorite"), 1) << "it had arrived after all";
}

// Starting a story is the other way out of the list besides BackButton, and a changed heart has to
// be sent on it as well. Both the player's own data and the count of requests are looked at once
// the story is there.
TEST_F(StoryListsTest, AFavouriteIsKnownToTheServerBeforeTheStoryBegins)
{
    OpenMenu();
    OpenSections(1);
    Tap("Sections/ContentBasePrefab[1]/FavBtn");
    Tap("Sections/ContentBasePrefab[1]");
    WaitFor("NoVoiceBtn");
    Wait(0.5);
    Tap("NoVoiceBtn");
    WaitForScene("StoryScene", 60);
    EXPECT_EQ(CountMain(User(), [](const auto& record) { return record.IsFavorite; }), 1);
    EXPECT_EQ(sandbox.CountRequests("api/MainStoryFavorite"), 1);
}

// A stored last story stands for one that was broken off. The menu offers it, and after a refusal
// the offer must not come again.
TEST_F(StoryListsTest, AnInterruptedStoryIsOfferedOnce)
{
    // Has to be stored before the menu opens, since the offer is made on opening.
    Util::SetObject(Story::LastStoryKey,
                    Story::LastStoryData{.storyTypeCode = StoryTypeCode::Main,
                                         .storyTargetBaseId = StoryTargetBaseId{1},
                                         .storyTargetChapterId = StoryTargetChapterId{1},
                                         .storyTargetSectionNo = StoryTargetSectionNo{1}});
    OpenMenu();
    WaitFor("LastStoryInfoText");
    Wait(0.5);
    Tap("CancelBtn");
    WaitUntilGone("LastStoryInfoText");
    // The menu is really left here, so that the next call loads it anew and it has a second chance
    // to make the offer.
    Await(HistoryManager::ReturnScene());
    OpenMenu();
    // OpenMenu has already waited a moment after the scene came up, so a window would be visible
    // by now.
    EXPECT_FALSE(IsVisible("LastStoryInfoText"));
}

TEST_F(StoryListsTest, ListsOfCardsAskTheServerOnlyForNewStories)
{
    OpenMenu();
    // Taken after the menu is open, because the menu refreshes the game's data itself. Only
    // requests that the list of cards adds would change the count.
    const std::size_t calls = sandbox.CountRequests("api/GameInfo");
    Screens().OpenCharacterCardStorySelectScene(CharacterId{1}).Forget();
    WaitForScene("CharacterCardStorySelectScene");
    EXPECT_EQ(sandbox.CountRequests("api/GameInfo"), calls);
}

// A new leader is chosen, then the team screen is unloaded by a visit to the training of a card.
// The choice has to outlast that, the closing of the screen and a refresh from the server.
TEST_F(StoryListsTest, ATeamStaysAsThePlayerLeavesIt)
{
    const auto stage = StageOfMainStory();
    const auto leader = [&] { return User().UserTeamStoryTable->GetAllData().front()->TeamLeader; };
    // Always a card other than the present leader, or the checks at the end would hold without any
    // change: if 7 leads, 8 is chosen, otherwise 7.
    const CharacterCardId chosen{leader() == CharacterCardId{7} ? 8U : 7U};
    Screens().OpenStoryTeamSelectScene(engine::New<SupportCardData>(CharacterCardId{5}), stage, 1);
    WaitForScene("StoryTeamSelectScene");
    Wait(1);
    Service<ISceneLoader>().FrontScreen()->ReceiveData(chosen); // As the choice of a card does.
    Wait(1);

    // Holding a card opens its details, while a tap would open the choice of cards.
    Hold("StoryTeamSelectScene/Card2", 1);
    WaitForScene("CardDetailsScene", 20);
    Wait(1);
    Tap("CardDetailsScene/LvUpBtn");
    WaitForScene("CardEnhanceScene", 20);
    HistoryManager::ReturnScene().Forget(); // All that was below is loaded anew.
    WaitForScene("CardDetailsScene", 20);
    Wait(1);
    // The team screen has been loaded again beneath the details and must not be visible before
    // they are closed.
    EXPECT_FALSE(IsVisible("StoryTeamSelectScene/Header/BackButton"));
    Tap("CardDetailsScene/BackBtn");
    WaitForScene("StoryTeamSelectScene", 20);
    Wait(1);
    Tap("Header/BackButton");
    WaitUntilGone("StoryTeamSelectScene");
    EXPECT_EQ(leader(), chosen);
    // The check above sees what the client holds. The refresh brings in the server's team, so the
    // one below shows that the choice was stored there too.
    Await(Service<IGameInfo>().Refresh({GameInfoCode::TeamStoryInfo})); // As the story menu does.
    EXPECT_EQ(leader(), chosen);
}

// In this section the player's usual leader is not allowed. Changing another member here must be
// saved without touching the leader, who is still wanted for other stories.
TEST_F(StoryListsTest, ALeaderWhoMayNotLeadHereStaysTheLeaderElsewhere)
{
    // Returns a copy of the whole team, so that "before" keeps the old members when the refresh
    // changes the table.
    const auto team = [&] { return *User().UserTeamStoryTable->GetAllData().front(); };
    const TeamStoryInfo before = team();
    const auto stage = StageOfMainStory();
    stage->StoryTargetChapterId = StoryTargetChapterId{2}; // Somebody else has to lead.
    stage->StoryTargetSectionNo = StoryTargetSectionNo{2};
    Screens().OpenStoryTeamSelectScene(engine::New<SupportCardData>(CharacterCardId{5}), stage, 1);
    WaitForScene("StoryTeamSelectScene");
    Wait(1);
    // The team cannot start as it is, because its leader does not fit the section.
    EXPECT_FALSE(Get<MainButton>("StoryTeamSelectScene/StartBtn").IsEnabled());
    // Card3 is the place of TeamMember2, as the checks at the end show.
    Tap("StoryTeamSelectScene/Card3");
    WaitForScene("CardSelectorScene");
    Wait(1.5);
    // Must be a card other than the present TeamMember2, since the test tells a saved choice by
    // the difference.
    Tap("CardSelectorContentLoop/CardIcon[6]");
    Tap("OkBtn");
    WaitForScene("StoryTeamSelectScene");
    Wait(1);
    Tap("Header/BackButton");
    WaitUntilGone("StoryTeamSelectScene");
    Await(Service<IGameInfo>().Refresh({GameInfoCode::TeamStoryInfo}));
    EXPECT_NE(team().TeamMember2, before.TeamMember2);
    EXPECT_EQ(team().TeamLeader, before.TeamLeader);
}

/// Who trains a card on the way to his choice comes back to screens that were made anew.
TEST_F(StoryListsTest, AChosenCardTakesThePlaceThatWasTapped)
{
    // Counts from zero, as the paths do: the second team is [1] in both, and RightBtn turns to it
    // from the first.
    constexpr std::size_t Second = 1;
    // Looks the team up anew on each call, whereas the two ids below are copies from before the
    // choice.
    const auto team = [&] { return User().UserTeamStoryTable->GetAllData()[Second]; };
    const CharacterCardId leader = team()->TeamLeader;
    const CharacterCardId before = team()->TeamMember2;
    Screens().OpenStoryTeamSelectScene(engine::New<SupportCardData>(CharacterCardId{5}), StageOfMainStory(),
                                       1);
    WaitForScene("StoryTeamSelectScene");
    Wait(1);
    Tap("StoryTeamSelectScene/RightBtn");
    Wait(1);
    Tap("StoryTeamSelectScene/Card3[1]");
    WaitForScene("CardSelectorScene");
    Wait(1);
    // The training replaces the choice of cards and the team screen below it. When they are made
    // again, they must still know that the second team's Card3 was meant.
    Screens().OpenCardEnhanceScene(leader, {}, false);
    WaitForScene("CardEnhanceScene", 20);
    Wait(1);
    Await(HistoryManager::ReturnScene());
    WaitForScene("CardSelectorScene", 20);
    Wait(1.5);
    Tap("CardSelectorContentLoop/CardIcon[6]");
    Tap("OkBtn");
    WaitForScene("StoryTeamSelectScene");
    Wait(1);
    // An unchanged leader shows that the card did not land in another place of the team.
    EXPECT_EQ(team()->TeamLeader, leader);
    EXPECT_NE(team()->TeamMember2, before);

    // A second detour, this time over the management of teams: the screen has to come back with
    // the second team, not the first.
    Tap("TeamSelectManagementBtn[1]");
    WaitForScene("TeamSelectManagementScene");
    Wait(1);
    Tap("BackButton");
    WaitForScene("StoryTeamSelectScene");
    Wait(1);
    Screenshot("second");
    Tap("StoryTeamSelectScene/Card3[1]"); // Only the shown team can be reached.
    WaitForScene("CardSelectorScene");
}

// The heart is tapped but not yet sent when the player looks elsewhere. The change must still be
// waiting when BackButton leaves the list; a forgotten one would give 0.
TEST_F(StoryListsTest, AnUnsentFavouriteSurvivesALookElsewhere)
{
    OpenMenu();
    OpenSections(1);
    Tap("Sections/ContentBasePrefab[1]/FavBtn");
    LookElsewhere();
    Tap("BackButton");
    WaitForScene("StorySelectScene");
    EXPECT_EQ(CountMain(User(), [](const auto& record) { return record.IsFavorite; }), 1);
}

// Goes three times to a screen with other music and back: an event's home, a shop and a profile.
// After each return the music must be that of the screen returned to, or silence before a puzzle.
TEST_F(StoryListsTest, MusicGoesWithItsScreen)
{
    // Nothing may be playing, in which case the name is empty; the last check relies on this.
    const auto music = [&] {
        const SoundPlayerInfo* playing = Service<AudioManager>().CurrentMusic();
        return playing ? playing->CueName : std::string();
    };
    // This test does pass through the home screen, so the news and the slide for the profile are
    // dealt with beforehand.
    SeeNews();
    Await(Service<ITutorialUtil>().PostTutorialSlideAPI(TutorialSlideCode::Profile));
    Screens().OpenScene("HomeScene", LoadSceneMode::Single);
    WaitForScene("HomeScene", 30);
    Wait(2);
    Screens().OpenEventStorySelectScene().Forget();
    WaitForScene("EventStorySelectScene");
    Wait(1);
    Screens().OpenEventStorySectionSelectScene(EventId{1}).Forget();
    WaitForScene("EventStorySubSelectScene");
    Wait(1);
    Screens().OpenEventHomeScene(EventId{1});
    WaitForScene("EventHomeScene", 30);
    // The change must be seen first, or the comparison after the return would hold even if the
    // event's music had never begun.
    WaitUntil("its music", [&] { return music() != "home_bgm"; });
    Await(HistoryManager::ReturnScene());
    WaitForScene("EventStorySubSelectScene", 30);
    // Gives the music time to change back before it is compared.
    Wait(3);
    EXPECT_EQ(music(), "home_bgm");

    Screens().OpenCampaignScene(CampaignId{1});
    WaitForScene("CampaignScene", 30);
    Screens().OpenExchange(ExchangeCategoryCode::Coin, {}).Forget();
    WaitForScene("ExchangeShopScene");
    WaitUntil("the shop's music", [&] { return music() != "home_bgm"; });
    Wait(1);
    Tap("BackButton");
    WaitForScene("CampaignScene");
    Wait(3);
    EXPECT_EQ(music(), "home_bgm");

    // Nothing plays before a story's puzzle, whoever was looked at meanwhile.
    Story::StorySceneDataPack story;
    story.Identifier = {StoryTypeCode::Main, StoryTargetBaseId{1}, StoryTargetChapterId{1},
                        StoryTargetSectionNo{4}};
    story.IsTeamSelectUISet = true;
    Screens().OpenStoryScene(story).Forget();
    WaitForScene("StoryScene", 30);
    Wait(1);
    Screens().OpenUserProfileScene();
    WaitForScene("ProfileScene", 30);
    WaitUntil("a song", [&] { return !music().empty(); });
    Wait(1);
    Tap("BackButton");
    WaitForScene("StoryScene", 30);
    Wait(3);
    EXPECT_EQ(music(), "");
}

// Starts from the team screen with a stage loaded by hand and has to arrive in a running puzzle,
// which the pause button shows.
TEST_F(StoryListsTest, ATeamPlaysThePuzzleOfItsStory)
{
    const auto stage = StageOfMainStory();
    stage->HasRead = true;
    OpenMenu();
    const auto load = Service<IStageUtil>().GetStageInfo("Stage1_1_1", {});
    // The result is dereferenced below, so the loading has to be done first.
    WaitUntil("the stage", [&] { return load.IsDone(); });
    stage->StageInfo = *load.Result();
    Screens().OpenStoryTeamSelectScene(engine::New<SupportCardData>(CharacterCardId{5}), stage, 1);
    WaitForScene("StoryTeamSelectScene");
    Wait(1);
    Tap("StartBtn");
    WaitForScene("PuzzleScene", 60);
    Wait(8);
    Screenshot("puzzle");
    EXPECT_TRUE(IsVisible("PauseButton"));
}

/// Keys open what points have left closed, and the list grows while it is looked at.
TEST_F(StoryListsTest, StoryKeysOpenThePastBeforeThePlayersEyes)
{
    // The count starts at 0 of 5. One use of keys has to raise it to 1 and add an entry, without
    // the scene being opened again.
    OpenMenu();
    Screens().OpenEventStorySectionSelectScene(EventId{3}).Forget();
    WaitForScene("EventStorySubSelectScene");
    Wait(1);
    EXPECT_EQ(TextOf("UnlockCount"), "0 / 5");
    Tap("Sections/ContentBasePrefab");
    WaitFor("PreKeyCountText");
    Wait(0.5);
    Screenshot("keys");
    Tap("OkBtn");
    WaitUntil("the next section", [&] { return TextOf("UnlockCount") == "1 / 5"; });
    Wait(1);
    EXPECT_TRUE(IsVisible("Sections/ContentBasePrefab[1]")) << "the next one is there now, locked";
    // Entry 0 has become the second section: it names the reading of the first as its condition,
    // where the same tap asked for keys before.
    Tap("Sections/ContentBasePrefab");
    WaitFor(WithText("第1話を読む"));
}

/// The lists that lead to a bookmark open on the way, behind the curtain: there the player is afterwards.
TEST_F(StoryListsTest, ABookmarkLeadsStraightToItsStory)
{
    // The bookmark points into section 1, before its puzzle. It is the only one stored, so the
    // button for card stories has to be disabled.
    Util::SaveDictValue(Story::BookmarksKey, StoryTypeCode::Main,
                        Story::BookmarkData{.storyTargetBaseId = StoryTargetBaseId{1},
                                            .storyTargetChapterId = StoryTargetChapterId{1},
                                            .storyTargetSectionNo = StoryTargetSectionNo{1},
                                            .storyCommandId = StoryCommandId{0},
                                            .puzzleStoryStatus = PuzzleStoryStatus::BeforePuzzle});
    OpenMenu();
    Tap("BookMarkBtn");
    WaitForScene("StoryBookmarkScene");
    Wait(1);
    Tap("StoryBookmarkScene/MainStory");
    Wait(1);
    // Declining must leave the bookmarks open, as the same entry is tapped again below.
    Tap("CancelBtn");
    Wait(1);
    EXPECT_FALSE(Get<MainButton>("StoryBookmarkScene/CardStory").IsInteractable()) << "it has no bookmark";
    Tap("StoryBookmarkScene/MainStory");
    Wait(1);
    Tap("OkBtn");
    // Stays true once set, so a list that shows for a single look in between is not forgotten.
    bool isListSeen = false;
    WaitUntil(
        "the story",
        [&] {
            // The list may be open beneath the loading text, but not without it: list and text
            // together do not count, the list alone does.
            isListSeen =
                isListSeen || (IsVisible("MainStorySelectScene") && !IsVisible(WithText("NOW LOADING")));
            return HistoryManager::GetActualSingleSceneName() == "StoryScene";
        },
        60);
    EXPECT_FALSE(isListSeen);
    SkipStory();
    // The player never opened this list himself; it was put on his way while the bookmark was
    // loading.
    WaitForScene("MainStorySubSelectScene", 30);
}

} // namespace k7n
