/*
 * Opens screens through a SceneLoaderManager surrounded by stub services and checks two things:
 * what the opening asked and played, in order, and which scenes are left open. The stubs and the
 * screens write to one shared list of events. A test puts up a starting stack with Stand, runs an
 * opening inside Does, which empties that list first and returns the filtered rest, and then reads
 * OpenScenes. The last test drops the fixed stacks and fires random openings and returns,
 * comparing the open scenes with the history.
 */
#include "client/frame/packs/Home.h"
#include "client/frame/packs/Missions.h"
#include "client/frame/packs/Shops.h"
#include "client/frame/packs/Spin.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "schema/ITable.h"
#include "schema/enums/System.h"
#include "schema/master/System.h"
#include "tests/frame/StubScreens.h"
#include "tests/harness/NoServices.h"

#include <random>

using namespace k7n;

namespace {

/// Says which sections were asked for.
class StubGameInfo : public IGameInfo
{
public:
    bool isReachable = true;
    Task<bool> Refresh(std::vector<GameInfoCode> sections) override
    {
        // Writes the section numbers in the order given, as in "ask 7 34", so the expected strings
        // fix the order of the sections as well as their choice.
        std::string call = "ask";
        for (const GameInfoCode section : sections)
            call += " " + std::to_string(static_cast<int>(section));
        events.push_back(call);
        // Read before the wait, so a test can set isReachable back as soon as the opening call
        // returns and this request still gives the old answer.
        const bool answers = isReachable;
        co_await engine::DelayFrames(2);
        co_return answers;
    }
    Task<bool> RefreshSupportUsers() override { co_return isReachable; }
};

class StubMusic : public NoMusic
{
public:
    using NoMusic::PlayMusicAudio;
    // Declaring this overload alone would hide the others of the base class, hence the using
    // declaration above.
    Task<Player> PlayMusicAudio(std::string name, std::string, BeforePlay, CancellationToken) override
    {
        events.push_back("music " + name);
        co_return nullptr;
    }
};

class StubPlayer : public NoPlayer
{
public:
    // Just meets the SpinReleaseRank of 9 that the fixture puts into the constants; one below it
    // counts as locked.
    std::uint32_t rank = 9;
    std::uint32_t GetRank() override { return rank; }
    bool hasBirthday = false;
    bool IsSetPurchaseBirthday() override { return hasBirthday; }
};

class StubTutorial : public NoTutorials
{
public:
    bool isUnread = false;
    bool ShouldReadTutorialSlides(TutorialSlideCode) override { return isUnread; }
    void PlaySpinTutorialStory() override { events.push_back("introduction"); }
};

class StubGameManager : public NoGameManager
{
public:
    void ShowLoading(bool active, ShortDownLoadType) override
    {
        events.push_back(active ? "indicator on" : "indicator off");
    }
    // Begins with "curtain " like the entries of the loader's own curtain, so Does drops both
    // kinds with one prefix.
    void SetShortDownLoadTypeBySceneLoad(ShortDownLoadType type) override
    {
        events.push_back("curtain " + std::to_string(static_cast<int>(type)));
    }
};

struct OpeningsTest : ScreensTest
{
    SceneLoaderManager* facade = nullptr;
    StubGameInfo* server = nullptr;
    StubPlayer* player = nullptr;
    StubTutorial* tutorial = nullptr;

    // Registers T under its own type as well as under I, with one instance for both, so the
    // returned pointer is the very object that the code under test gets through the interface. The
    // container keeps ownership.
    template <class T, class I>
    T* Add()
    {
        root->Register<T, T, I>(engine::Lifetime::Single);
        return &root->Resolve<T>();
    }
    OpeningsTest()
    {
        server = Add<StubGameInfo, IGameInfo>();
        player = Add<StubPlayer, IFramePlayer>();
        tutorial = Add<StubTutorial, ITutorialUtil>();
        Add<StubMusic, IMusicUtil>();
        Add<StubGameManager, IGameManager>();
        Add<NoResources, IFrameResources>();
        Add<NoBackgrounds, IBackgroundUtil>();
        Add<NoEvents, IEventUtil>();
        Add<NoMissions, IMissionUtil>();
        Add<NoSpin, ISpinUtil>();
        Add<NoStories, IStoryUtil>();
        MstConstant constants;
        constants.ConstantKey = 1;
        constants.SpinReleaseRank = 9;
        // The constants have to be in place before an opening compares the player's rank with
        // them.
        Add<ITable, ITable>()->MstConstantTable.SetData(
            std::make_shared<const MstConstantTable>(Records::Of(std::vector{constants})));
        // Comes last because Add resolves at once, and what the manager is built from has to be
        // registered by then.
        facade = Add<SceneLoaderManager, SceneLoaderManager>();
    }

    /// What an opening does, without the curtain and the steps of the screens' own start.
    Names Does(const std::function<void()>& open)
    {
        // Drops what Stand or an earlier opening left in the list.
        events.clear();
        open();
        Settle();
        Names told;
        // Indicator, music, ask and closing entries pass the filter, so an unexpected one makes
        // the comparison fail.
        for (const std::string& event : events) {
            if (!event.starts_with("initialize") && !event.starts_with("curtain ") && event != "view" &&
                event != "bind")
                told.push_back(event);
        }
        return told;
    }
    void Stand(const Names& screens)
    {
        // The first screen is loaded as Single and so replaces whatever an earlier step left open;
        // the others are laid on it in the order given. Nothing is awaited here, the one Settle at
        // the end lets all the loads finish.
        loader->LoadSceneAsync(screens.front(), LoadSceneMode::Single).Forget();
        for (std::size_t i = 1; i < screens.size(); ++i)
            loader->LoadSceneAsync(screens[i], LoadSceneMode::Additive).Forget();
        Settle();
    }
};

} // namespace

TEST_F(OpeningsTest, EachAsksWhatItsRowSays)
{
    struct Case
    {
        const char* what;
        std::function<void()> open;
        Names told;
        Names screens; ///< From Home with the news on top.
    };
    const Names stay{"HomeScene", "NewsTopScene"};
    // Every row starts again from the two screens in stay, so rows don't depend on one another. A
    // refused opening is recognised by the stack still being stay.
    const Case cases[]{
        {"on top",
         [&] { facade->OpenGlobalMenuScene(); },
         {},
         {"HomeScene", "NewsTopScene", "GlobalMenuScene"}},
        {"single", [&] { facade->OpenHelpScene(); }, {}, {"HelpScene"}},
        {"after asking",
         [&] { facade->OpenPresentBoxScene(); },
         {"ask 7 34"},
         {"HomeScene", "NewsTopScene", "PresentBoxScene"}},
        {"under maintenance",
         [&] {
             // Makes the stub cancel the check for function 11. The row expects no "ask" at all,
             // so the check has to come before the request. The value is put back right after the
             // call, which works only because the check is made during the call.
             popUps->maintained = 11;
             facade->OpenPresentBoxScene();
             popUps->maintained = -1;
         },
         {},
         stay},
        {"without an answer",
         [&] {
             // Unlike under maintenance, the question does go out here; it is the answer of false
             // that keeps the screen from opening.
             server->isReachable = false;
             facade->OpenPresentBoxScene();
             server->isReachable = true;
         },
         {"ask 7 34"},
         stay},
        {"over a fresh home",
         [&] { facade->OpenEventHomeSceneDirect(EventId{3}); },
         {"ask 36 35"},
         {"EventHomeScene"}},
        {"to the home",
         [&] { facade->OpenHomeSceneFromGlobalMenu().Forget(); },
         {"music home_bgm"},
         {"HomeScene"}},
    };
    for (const Case& c : cases) {
        Stand(stay);
        EXPECT_EQ(Does(c.open), c.told) << c.what;
        EXPECT_EQ(OpenScenes(), c.screens) << c.what;
    }
    // The way back from a screen that put a home screen below itself.
    facade->OpenEventHomeSceneDirect(EventId{3});
    Settle();
    // The row "over a fresh home" shows that this opening leaves EventHomeScene as the only open
    // scene, so the HomeScene expected below has to be loaded again from the history.
    HistoryManager::ReturnScene().Forget();
    Settle();
    EXPECT_EQ(OpenScenes(), Names{"HomeScene"});
}

TEST_F(OpeningsTest, AScreenThatIsThereIsNotOpenedTwice)
{
    Stand({"HomeScene", "MissionListScene"});
    EXPECT_EQ(Does([&] { facade->OpenMissionListScene(Home::MissionSceneTab::Daily); }), Names{});
    // The screen that is asked for lies below another here, and the one above it is left in place
    // too.
    Stand({"ItemListScene", "NewsTopScene"});
    EXPECT_EQ(Does([&] { facade->OpenItemMenuScene(); }), Names{});
    // Needed beside the events, because Does filters out a screen's own start and would not tell
    // of a second copy.
    EXPECT_EQ(OpenScenes(), (Names{"ItemListScene", "NewsTopScene"}));
}

TEST_F(OpeningsTest, ScreensOfTheHomeLieAloneOnTopOfIt)
{
    const auto openCards = [&] { facade->OpenCardListScene(); };
    EXPECT_EQ(Does(openCards), Names{}); // From the splash: both come up, and the home plays its own music.
    EXPECT_EQ(OpenScenes(), (Names{"HomeScene", "CardListScene"}));

    // With a home already open, the screen that lay on it is closed and the home's music is
    // started by the opening itself.
    Stand({"HomeScene", "GachaHomeScene"});
    EXPECT_EQ(Does(openCards), Names{"music home_bgm"});
    EXPECT_EQ(OpenScenes(), (Names{"HomeScene", "CardListScene"}));

    // One that is open below others stays, and is brought up to date.
    Stand({"HomeScene", "CardListScene", "CardDetailsScene"});
    // Kept across the opening on purpose: the count of 1 read from it shows that this same view
    // was refreshed, since a newly built one would start from 0. It stays valid only as long as
    // that scene is not closed.
    auto* view = scenes->Find("CardListScene")->FindComponent<StubView>();
    Does(openCards);
    EXPECT_EQ(OpenScenes(), (Names{"HomeScene", "CardListScene"}));
    EXPECT_EQ(view->refreshed, 1);
    // The home stays loaded under the card list but is hidden.
    EXPECT_FALSE(scenes->Find("HomeScene")->FindComponent<StubView>()->isShown);
}

TEST_F(OpeningsTest, AScreenThatCantBeLoadedLeavesTheHomeAsItWas)
{
    Stand({"HomeScene", "NewsTopScene"});
    // The fixture's builder throws for this name, so the load fails while the scene is being
    // built. The error is shown once, the news stays on top, and the home, which an opened card
    // list would hide, is still shown.
    brokenScene = "CardListScene";
    EXPECT_EQ(Does([&] { facade->OpenCardListScene(); }), Names{});
    EXPECT_EQ(popUps->errors, 1);
    EXPECT_EQ(OpenScenes(), (Names{"HomeScene", "NewsTopScene"}));
    EXPECT_TRUE(scenes->Find("HomeScene")->FindComponent<StubView>()->isShown);
}

TEST_F(OpeningsTest, StepsAfterTheStoryMenuComeInOrder)
{
    const auto open = [&] {
        facade->OpenCharacterCardStorySelectSceneAtStoryUnLockScene(CharacterCardId{43}, CharacterId{1});
    };
    Stand({"HomeScene", "StoryUnlockScene"});
    // The sections for all the steps go out in a single request, and the music follows it. The
    // stack then holds each step of the way, so going back can pass through them one by one, and
    // StoryUnlockScene is gone from it.
    EXPECT_EQ(Does(open), (Names{"ask 19 21 22 35 20 25", "music home_bgm"}));
    EXPECT_EQ(OpenScenes(), (Names{"HomeScene", "StorySelectScene", "StoryCharacterSelectScene",
                                   "CharacterCardStorySelectScene", "CharacterCardStorySubSelectScene"}));

    // So they do above a menu that was open already, in place of what lay on it, or in front.
    for (const Names& before : {Names{"HomeScene", "StorySelectScene", "MainStorySelectScene"},
                                Names{"HomeScene", "StorySelectScene"}}) {
        // The first stack has MainStorySelectScene on the menu, which must give way; the second
        // has the menu itself in front. Both have to end in the same four screens.
        Stand(before);
        Does([&] { facade->OpenCharacterStorySelectSceneAtStoryUnLockScene(CharacterId{1}); });
        EXPECT_EQ(OpenScenes(), (Names{"HomeScene", "StorySelectScene", "StoryCharacterSelectScene",
                                       "CharacterStorySelectScene"}));
    }
}

TEST_F(OpeningsTest, TheSpinLobbyHasItsConditions)
{
    const auto open = [&] { facade->OpenSpinTopScene(); };
    Stand({"HomeScene"});
    // One below the release rank. The lobby opens all the same, and the lock is only told to it
    // through its data pack.
    player->rank = 8;
    Does(open);
    // Reads the pack from the scene's own container, so the scene has to be open, and the
    // reference is good only until that scene closes.
    const auto packOf = [&](std::string_view scene) -> Spin::SpinTopSceneDataPack& {
        return scenes->Find(scene)
            ->GetContainer()
            ->Resolve<SceneDataPack>()
            .GetData<Spin::SpinTopSceneDataPack>();
    };
    EXPECT_FALSE(packOf("SpinTopScene").IsSpinUnlockRank);

    Stand({"HomeScene"});
    player->rank = 9;
    // Stays true for both openings below. The first plays the introduction in place of the lobby,
    // and the second gets through although the stub still answers that the slides are unread.
    tutorial->isUnread = true;
    EXPECT_EQ(Does(open), Names{"introduction"});
    EXPECT_EQ(OpenScenes(), Names{"HomeScene"});
    EXPECT_EQ(Does(open), Names{}); // Once in a run is enough.
    EXPECT_EQ(OpenScenes(), (Names{"HomeScene", "SpinTopScene"}));
}

TEST_F(OpeningsTest, TheCrystalShopIsForThoseWhoseBirthdayIsKnown)
{
    const auto open = [&] { facade->OpenCrystalShop(Shop::Purchase::ShopState::Subsc); };
    Stand({"HomeScene"});
    Does(open);
    // The age question is laid over the home, while the shop itself, in the second half, replaces
    // everything.
    EXPECT_EQ(OpenScenes(), (Names{"HomeScene", "AgeVerificationScene"}));

    Stand({"HomeScene"});
    player->hasBirthday = true;
    Does(open);
    EXPECT_EQ(OpenScenes(), Names{"CrystalShopHome"});
}

/// Whatever is opened and closed in haste, with and without answers: at rest, what is open is what the
/// records say, and nothing covers it.
TEST_F(OpeningsTest, HastyTapsLeaveNothingHalfOpen)
{
    // A failure message lists taps by their index here, so moving an entry changes what an old
    // message means as well as the sequence that is played.
    const std::function<void()> taps[]{
        [&] { facade->OpenCardListScene(); },
        [&] { facade->OpenCardListSceneAtNotReturnHome(); },
        [&] { facade->OpenGachaMenuScene({}, {}); },
        [&] { facade->OpenPuzzleMapTerminalsScene().Forget(); },
        [&] { facade->OpenSpinTopScene(); },
        [&] { facade->OpenSpinSelectScene().Forget(); },
        [&] { facade->OpenStorySelectScene().Forget(); },
        [&] { facade->OpenCharacterStorySelectSceneAtStoryUnLockScene(CharacterId{1}); },
        [&] { facade->OpenEventHomeScene(EventId{3}); },
        [&] { facade->OpenUserProfileScene(); },
        [&] { facade->OpenHomeSceneFromGlobalMenu().Forget(); },
        [&] { facade->OpenHomeSceneWithSpinSelectScene().Forget(); },
        [&] { facade->OpenWaittingRoomScene(); },
        [&] { facade->OpenHelpScene(); },
        [&] { facade->OpenGlobalMenuScene(); },
        [&] { HistoryManager::ReturnScene().Forget(); },
        [&] { HistoryManager::ReturnScene(true).Forget(); },
        [&] { HistoryManager::ReturnSceneDirect("HomeScene", false, true).Forget(); },
    };
    // The fixed seed, with an engine whose output the standard lays down, repeats the same taps in
    // every run.
    std::mt19937 random(20261223);
    // Gives 0 to count - 1; count must not be 0.
    const auto pick = [&random](std::size_t count) { return random() % count; };
    // A round starts from whatever the one before left open, and errors are never reset in
    // between. The message names only the taps of its own round, so repeating a failure takes the
    // earlier rounds too.
    for (int round = 0; round < 1000; ++round) {
        std::string did;
        // Without an answer in about one round of eight.
        server->isReachable = pick(8) > 0;
        // In about one round of eight a function from 0 to 11 is under maintenance; -1 stands for
        // none.
        popUps->maintained = pick(8) > 0 ? -1 : static_cast<int>(pick(12));
        // The limit is drawn anew before each tap. The first always happens, a second follows in 3
        // of 4 cases, a third after that in 2 of 4, a fourth in 1 of 4, and a fifth never.
        for (std::size_t tap = 0; tap <= pick(4); ++tap) {
            const std::size_t which = pick(std::size(taps));
            did += std::to_string(which) + " ";
            taps[which]();
            // With 0 to 5 frames between taps, the next one can arrive while a request, a curtain
            // or a load is still under way.
            for (std::size_t frames = pick(6); frames > 0; --frames)
                loop.Frame();
        }
        // Gives 300 frames, as several openings may have to finish one after another.
        for (int i = 0; i < 5; ++i)
            Settle();
        Names visible;
        // Works out from the history what should be open: a Single entry closes all before it.
        // Home, CardList on top and then a Single Help leave just Help, though the history may
        // still hold all three.
        for (const auto& entry : HistoryManager::Entries()) {
            if (entry.mode == LoadSceneMode::Single)
                visible.clear();
            visible.push_back(entry.sceneName);
        }
        ASSERT_EQ(OpenScenes(), visible) << round << ": " << did;
        ASSERT_EQ(curtains, 0) << round << ": " << did;
        ASSERT_EQ(blockers, 0) << round << ": " << did;
        // Refusals by the server or by maintenance are part of the game here and must not come up
        // as errors.
        ASSERT_EQ(popUps->errors, 0) << round << ": " << did;
        ASSERT_TRUE(HistoryManager::IsSceneLoadEnd()) << round << ": " << did;
        ASSERT_EQ(HistoryManager::GetLastLoadedSceneName(), visible.back()) << round << ": " << did;
    }
}
