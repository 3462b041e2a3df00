/*
 * Plays through the home scene and the windows around it: present box, home setting, rank-up, new
 * gachas, missions and previews. Two tests call static functions of Home directly; the others run
 * on a fixture that logs in first and then taps, waits and takes screenshots. The scenes and the
 * tests share the data behind IUserData, so a test may change them before a scene opens and read
 * the outcome there afterwards. Scenes need time to load and to close, which is why waits stand
 * between a step and what depends on it.
 */
#include "client/frame/GameInfo.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Home.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/net/AccountUtil.h"
#include "client/net/Endpoints.h"
#include "client/user/UserData.h"
#include "game/home/PresentBoxScene.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/Gacha.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/Home.h"
#include "schema/messages/Items.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using engine::DateTime;
using engine::TimeSpan;

namespace {

// The clock starts at noon on 24 December 2026, so what depends on the date stays the same from
// run to run. Login and news are dealt with in the constructor, before the body of a test begins.
class HomeScreensTest : public GameTest
{
protected:
    HomeScreensTest() : GameTest({.clock = DateTime::FromDate(2026, 12, 24, 12)})
    {
        Start("UiGallery");
        LogIn();
        SeeNews();
    }
    // Loads HomeScene as Single, so it replaces what was open. The Wait after it has appeared lets
    // it settle before the first tap.
    void GoHome()
    {
        Service<SceneLoaderManager>().OpenScene("HomeScene", LoadSceneMode::Single);
        WaitFor("HomeScene", 20);
        Wait(2);
    }
};

// Builds the items first and the notices after them, one second apart. With 250 and 7, the items
// get the seconds 0 to 249 and the notices 250 to 256, so the list runs from old to new and each
// notice is newer than every item.
Home::Presents ManyPresents(int presents, int notices)
{
    Home::Presents all;
    for (int i = 0; i < presents + notices; ++i) {
        auto info = engine::New<Home::PresentInfo>();
        auto entry = engine::Shared<PresentBoxRewardInfo>(PresentBoxRewardInfo{});
        entry->DistributionTime = DateTime::FromDate(2026, 1, 1) + TimeSpan::FromSeconds(i);
        info->presentBoxRewardInfo = entry;
        info->reward.rewardTypeCode = i < presents ? RewardTypeCode::Item : RewardTypeCode::Information;
        all.push_back(info);
    }
    return all;
}

} // namespace

// Of 257 presents, 200 + 5 = 205 remain. The item of second 249 comes first, though the input
// began with the oldest. A notice stands last, though the notices are the newest of all, so time
// alone doesn't decide the order.
TEST(PresentBox, KeepsTheNewest200AndFiveNotices)
{
    auto presents = ManyPresents(250, 7);
    Home::CheckPresentCount(presents);
    // An ASSERT, because front() and back() below need a list that isn't empty.
    ASSERT_EQ(presents.size(), 205U);
    EXPECT_EQ(presents.front()->presentBoxRewardInfo->DistributionTime,
              DateTime::FromDate(2026, 1, 1) + TimeSpan::FromSeconds(249));
    EXPECT_TRUE(presents.back()->IsNotice());
}

// The second number counts whole units of the largest that fits: 50 hours are two days and 2
// hours, the rest is dropped, and 2 remains. 5 hours give 5 and 42 minutes give 42. The first
// number changes with the unit.
TEST(PresentBox, TellsTheTimeThatIsLeft)
{
    EXPECT_EQ(Home::PresentTimeText(TimeSpan::FromHours(50)), std::pair(10300022, 2));
    EXPECT_EQ(Home::PresentTimeText(TimeSpan::FromHours(5)), std::pair(10300023, 5));
    EXPECT_EQ(Home::PresentTimeText(TimeSpan::FromMinutes(42)), std::pair(10300024, 42));
}

TEST_F(HomeScreensTest, PresentsAreReceived)
{
    // The size is copied before anything is received, since the list itself changes. At least one
    // present has to be there, or the size couldn't sink below this.
    const std::size_t before = Service<IUserData>().PresentBoxRewardInfos.size();
    Service<SceneLoaderManager>().OpenScene("PresentBoxScene", LoadSceneMode::Additive);
    WaitFor("PresentBoxScene", 20);
    Wait(2);
    Screenshot("Box");
    Tap("PresentBoxScene/ReceiveAllBtn");
    WaitForScene("ItemReceiveScene", 20);
    Wait(1);
    Screenshot("Received");
    EXPECT_LT(Service<IUserData>().PresentBoxRewardInfos.size(), before);
    Tap("ItemReceiveScene/MultiOk");
    Wait(1.5F);
    Tap("PresentBoxScene/PresentHistoryBtn");
    Wait(1);
    Screenshot("History");
}

/// The server may give what came after this version of the app.
TEST_F(HomeScreensTest, APresentThatNobodyKnowsHidesNoOther)
{
    // A reference to the player's own list, so the scene finds what is appended here when it
    // opens. front() needs a login that has brought at least one present.
    auto& presents = Service<IUserData>().PresentBoxRewardInfos;
    for (const RewardTypeCode kind : {RewardTypeCode::EventItem, RewardTypeCode::Item}) {
        // A copy, so the known present stays as it was.
        PresentBoxRewardInfo unknown = *presents.front();
        unknown.PresentTypeCode = PresentTypeCode::ManagementPresent;
        unknown.DistributionTime = unknown.DistributionTime + TimeSpan::FromDays(1); // The first in the list.
        unknown.PresentManagementDetail =
            PresentManagementDetail{.RewardTypeCode = kind, .RewardTargetId = RewardTargetId{987654}};
        presents.push_back(engine::Shared(unknown));
    }
    Service<SceneLoaderManager>().OpenScene("PresentBoxScene", LoadSceneMode::Additive);
    WaitForScene("PresentBoxScene", 20);
    Wait(2);
    Screenshot("Box");
    // Just two unknown presents were added, so if three rows have their button, at least one of
    // them belongs to another present.
    for (const int row : {0, 1, 2})
        EXPECT_TRUE(IsVisible("ContentBasePrefab[" + std::to_string(row) + "]/RecieveBtn")) << row;
}

TEST_F(HomeScreensTest, HomeIsSet)
{
    // Forget() lets the request run without waiting for its answer.
    Service<ITutorialUtil>().PostTutorialSlideAPI(TutorialSlideCode::HomeSetting).Forget();
    GoHome();
    Tap("HomeSettingButton");
    WaitForScene("HomeSettingScene", 20);
    Wait(2);
    Screenshot("Models");
    Tap("HomeSettingScene/Model1");
    WaitForScene("CharacterModelSettingScene", 20);
    Wait(1);
    Screenshot("Costumes");
    Tap("CharacterModelSettingScene/Second");
    WaitForScene("CharacterModelCharacterSettingScene", 20);
    Wait(1);
    Screenshot("Cast");
    // Rows count from 0, so this is the fifth. It has to be chosen before SelectBtn confirms it.
    Tap("CharacterModelCharacterSettingScene/ContentBasePrefab[4]");
    Tap("CharacterModelCharacterSettingScene/SelectBtn");
    Wait(3);
    Screenshot("Two");
    Tap("CharacterModelSettingScene/Place");
    Wait(1);
    Screenshot("Places");
    Tap("CharacterModelSettingScene/BackBtn");
    Wait(1);
    Tap("HomeSettingScene/CloseBtn");
    Wait(2);
    EXPECT_NE(Service<IUserData>().HomeSettingInfo->RightCharacterId, CharacterId{});
    Tap("LeftPuppetButton");
    Wait(1.5F);
    Screenshot("TwoAtHome");
    // Copied while this character still stands on the left. The drag below moves the character to
    // the right, where the checks after the new login look.
    const CharacterId left = Service<IUserData>().HomeSettingInfo->LeftCharacterId;
    Tap("HomeSettingButton");
    WaitForScene("HomeSettingScene", 20);
    Wait(1.5F);

    // Clothes that are chosen elsewhere meanwhile are the ones that stay.
    Send<CheatCostumeModelAPI>({.IsAllCostumeModelComplete = true});
    CostumeModelId chosen{};
    // There is no break, so the last costume of this character in the table is taken. Without a
    // match, chosen would stay CostumeModelId{}.
    for (const MstCostumeModel& costume : Service<ITable>().MstCostumeModelTable->All()) {
        if (costume.CharacterId == left)
            chosen = costume.CostumeModelId;
    }
    Send<CostumeModelSetAPI>({.CostumeModelIds = {chosen},
                              .CostumeModelSettingLocationCode = CostumeModelSettingLocationCode::Home});
    // The costume was set through the API and not by a scene, so the client fetches the character
    // data again before the setting is shown once more.
    EXPECT_TRUE(Await(Service<IGameInfo>().Refresh({GameInfoCode::CharacterInfo})));
    // Loading another scene as Single and coming back through the history makes HomeSettingScene
    // open again, now with the costume that was set meanwhile.
    Service<SceneLoaderManager>().OpenScene("ItemListScene", LoadSceneMode::Single);
    WaitForScene("ItemListScene");
    HistoryManager::ReturnScene().Forget();
    WaitForScene("HomeSettingScene", 20);
    Wait(1.5F);

    DragTo("HomeSettingScene/Model1", "HomeSettingScene/Model2", 0.5);
    Wait(1);
    Tap("HomeSettingScene/CardToggle");
    Wait(2);
    Screenshot("Cards");
    Tap("HomeSettingScene/Card2");
    WaitForScene("CharacterCardSettingScene", 20);
    Wait(1);
    Screenshot("ChooseCard");
    Tap("CharacterCardSettingScene/LabelReturnButton/BackButton");
    Wait(1);
    Tap("HomeSettingScene/CloseBtn");
    Wait(2);
    // The next start, or another device, hears it from the server.
    auto& setting = Service<IUserData>().HomeSettingInfo;
    // Emptied so that the values checked below can't be left over from the scene; they have to
    // come with the login. The reference above is to the field in the user data and sees what is
    // written there.
    setting = HomeSettingInfo{};
    // A lambda that is a coroutine keeps its captures in the lambda object, so enter has a name
    // and lives until the task is done. EXPECT_TRUE works in here, while ASSERT_TRUE contains a
    // plain return, which a coroutine can't have.
    const auto enter = [&]() -> Task<> { EXPECT_TRUE((co_await Service<IAccountUtil>().Login()).result); };
    const Task<> entering = enter();
    WaitUntil("the login", [&] { return entering.IsDone(); });
    EXPECT_EQ(setting->HomeSettingTypeCode, HomeSettingTypeCode::CharacterCard);
    EXPECT_EQ(setting->RightCharacterId, left);
    const auto owner = Service<IUserData>().UserCharacterTable->FindById(left);
    EXPECT_EQ(owner->CostumeModelSettings[CostumeModelSettingLocationCode::Home], chosen);
    Screenshot("Home");
}

TEST_F(HomeScreensTest, DraggingReorders)
{
    Service<ITutorialUtil>().PostTutorialSlideAPI(TutorialSlideCode::HomeSetting).Forget();
    // Needs HomeScene in front, so the setting has to be closed before this is called again.
    const auto open = [&] {
        Tap("HomeSettingButton");
        WaitForScene("HomeSettingScene", 20);
        Wait(1.5F);
    };
    GoHome();
    open();
    Tap("HomeSettingScene/CardToggle");
    Wait(1);
    Tap("HomeSettingScene/Card2");
    WaitForScene("CharacterCardSettingScene", 20);
    Wait(1);
    Tap("CharacterCardSettingScene/ContentBasePrefab[3]");
    WaitForScene("HomeSettingScene", 20);
    Wait(1);
    Tap("HomeSettingScene/CloseBtn");
    Wait(2);
    // This follows the live data, while first and second are copies from before the drag.
    const auto& setting = Service<IUserData>().HomeSettingInfo;
    const CharacterCardId first = setting->CharacterCardId1;
    const CharacterCardId second = setting->CharacterCardId2;
    // Without a second card there would be nothing to swap, so the test stops here.
    ASSERT_NE(second, CharacterCardId{});

    open();
    DragTo("HomeSettingScene/Card1", "HomeSettingScene/Card2", 0.5);
    Wait(1);
    Screenshot("Dragged");
    Tap("HomeSettingScene/CloseBtn");
    Wait(2);
    EXPECT_EQ(setting->CharacterCardId1, second);
    EXPECT_EQ(setting->CharacterCardId2, first);
}

// A character and the first card are chosen before another card gets trained, and CloseBtn hasn't
// been tapped by then. These choices and the second card must still reach the user data at the
// end.
TEST_F(HomeScreensTest, ASettingOutlivesTheTrainingOfACard)
{
    Service<ITutorialUtil>().PostTutorialSlideAPI(TutorialSlideCode::HomeSetting).Forget();
    GoHome();
    Tap("HomeSettingButton");
    WaitForScene("HomeSettingScene", 20);
    Wait(1.5F);
    Tap("HomeSettingScene/Model2"); // Somebody comes to stay.
    WaitForScene("CharacterModelSettingScene", 20);
    Wait(1);
    Tap("CharacterModelSettingScene/Second");
    WaitForScene("CharacterModelCharacterSettingScene", 20);
    Wait(1);
    Tap("CharacterModelCharacterSettingScene/ContentBasePrefab[4]");
    Tap("CharacterModelCharacterSettingScene/SelectBtn");
    Wait(2);
    Tap("CharacterModelSettingScene/BackBtn");
    Wait(1);
    Tap("HomeSettingScene/CardToggle");
    Wait(1);
    // Holding an icon leads to the details, where the card is trained, and BackBtn returns to the
    // list. The tap after that is what chooses the card and leads back to the setting.
    const auto choose = [&](const std::string& place, int card, bool trains) {
        Tap("HomeSettingScene/" + place);
        WaitForScene("CharacterCardSettingScene", 20);
        Wait(1);
        const std::string icon = "CharacterCardSettingScene/CardContent[" + std::to_string(card) + "]";
        if (trains) {
            Hold(icon, 1);
            TrainCard();
            Tap("CardDetailsScene/BackBtn");
            WaitForScene("CharacterCardSettingScene", 20);
            Wait(1);
        }
        Tap(icon);
        WaitForScene("HomeSettingScene", 20);
        Wait(1);
    };
    choose("Card1", 3, false);
    choose("Card2", 2, true);
    Screenshot("Back");
    const auto& setting = Service<IUserData>().HomeSettingInfo;
    // A copy from before CloseBtn. That CharacterCardId1 differs from it afterwards shows that the
    // choice is stored on closing.
    const HomeSettingInfo before = *setting;
    Tap("HomeSettingScene/CloseBtn");
    WaitForScene("HomeScene", 20);
    Wait(1);
    EXPECT_NE(setting->CharacterCardId1, before.CharacterCardId1);
    EXPECT_NE(setting->CharacterCardId2, CharacterCardId{});
    EXPECT_NE(setting->RightCharacterId, CharacterId{});
}

TEST_F(HomeScreensTest, WindowsOpen)
{
    GoHome();
    auto& screens = Service<SceneLoaderManager>();
    screens.OpenRankUpScene(false);
    WaitForScene("RankUpScene", 20);
    Wait(1.6F);
    Screenshot("RankUp");
    Tap("RankUpScene/Curtain");
    Wait(3);
    Screenshot("AfterRankUp");
    // The second time there is no Wait before the tap, and the way home has to work all the same.
    screens.OpenRankUpScene(false);
    WaitForScene("RankUpScene", 20);
    Tap("RankUpScene/Curtain"); // Before everything is there.
    WaitForScene("HomeScene", 20);
    screens.OpenPresentPopUpScene("お知らせ", "これはとても長いおはなしです。");
    WaitForScene("PresentPopUpScene", 20);
    Wait(1);
    Screenshot("Words");
    Tap("PresentPopUpScene/CloseBtn");
    Wait(1);
    Tap("HomeScene/BannerButton");
    WaitForScene("HomeBannerScene", 20);
    Wait(1);
    Screenshot("Banners");
}

TEST_F(HomeScreensTest, NewGachasIntroduceThemselvesOnce)
{
    // With an empty list, the gachas on offer count as not yet introduced, so opening home leads
    // to GachaArrivalScene. It has to be saved before home opens.
    Util::SaveList("gacha_arrival_infos", engine::List<GachaGroupId>{});
    Service<SceneLoaderManager>().OpenScene("HomeScene", LoadSceneMode::Single);
    WaitForScene("GachaArrivalScene", 30);
    Wait(1);
    Screenshot("Opening");
    Tap("GachaArrivalScene/ScreenBtn");
    WaitFor("GachaArrivalScene/GachaFix", 20);
    Wait(1.5F);
    Screenshot("Card");
    Tap("GachaArrivalScene/SkipBtn");
    WaitFor("GachaArrivalScene/LineupImage", 20);
    Wait(1);
    Tap("GachaArrivalScene/ScreenBtn");
    // SkipBtn comes back when the next gacha begins, the moment at which the card of the one
    // before might still be seen.
    WaitFor("GachaArrivalScene/SkipBtn", 20);
    EXPECT_FALSE(IsVisible("GachaArrivalScene/GachaFix")) << "a card of the gacha before";
    // The number of gachas is left open: each round taps the button that fits until another scene
    // is in front. The limit of 60 keeps a scene that doesn't end from holding the test forever.
    for (int i = 0; i < 60 && HistoryManager::GetLastLoadedSceneName() == "GachaArrivalScene"; ++i) {
        const bool canSkip = IsVisible("GachaArrivalScene/SkipBtn");
        if (IsVisible("GachaArrivalScene/LineupImage"))
            Screenshot("Lineup");
        Tap(canSkip ? "GachaArrivalScene/SkipBtn" : "GachaArrivalScene/ScreenBtn");
        Wait(1);
    }
    // The list began empty, so what it holds now was added by the introductions.
    EXPECT_FALSE(Util::LoadList<GachaGroupId>("gacha_arrival_infos").empty());
    WaitForScene("HomeScene", 20);
}

TEST_F(HomeScreensTest, RewardsCanBeSeen)
{
    auto& screens = Service<SceneLoaderManager>();
    // Closes each preview after its picture, so the next one opens from the same place.
    const auto look = [&](const std::string& scene, const std::string& name) {
        WaitForScene(scene, 20);
        Wait(2);
        Screenshot(name);
        Tap(scene + "/BackBtn");
        Wait(1);
    };
    screens.OpenBackgroundPreviewScene(BackgroundId{1});
    look("BackgroundPreviewScene", "Place");
    screens.OpenCostumePreviewScene(CostumeModelId{3});
    look("CostumePreviewScene", "Costume");
    // The same number as before, but another type of id, which is what tells the two calls apart.
    // Both lead to the same scene.
    screens.OpenCostumePreviewScene(CostumeMiniId{3});
    look("CostumePreviewScene", "Mini");
}

TEST_F(HomeScreensTest, MissionsGiveWayToTheHomeSetting)
{
    Service<ITutorialUtil>().PostTutorialSlideAPI(TutorialSlideCode::HomeSetting).Forget();
    GoHome();
    auto& screens = Service<SceneLoaderManager>();
    screens.OpenMissionListScene(Home::MissionSceneTab{-1});
    WaitForScene("MissionListScene");
    Wait(1);
    screens.OpenHomeSettingScene(HomeSettingTypeCode::CharacterCard);
    WaitForScene("HomeSettingScene");
    Wait(2);
    Screenshot("Setting");
    // The mission list is hidden but not gone: CloseBtn leads back to it without another call that
    // opens it.
    EXPECT_FALSE(IsVisible("MissionListScene/Missions"));
    Tap("HomeSettingScene/CloseBtn");
    WaitForScene("MissionListScene");
    EXPECT_EQ(Service<IUserData>().HomeSettingInfo->HomeSettingTypeCode, HomeSettingTypeCode::CharacterCard);
    Wait(1);
    Screenshot("Back");
    EXPECT_TRUE(IsVisible("MissionListScene/Missions"));
}

TEST_F(HomeScreensTest, PresentsThatTheAppDoesNotKnowHideNoOthers)
{
    auto& presents = Service<IUserData>().PresentBoxRewardInfos;
    // Places 0 and 1 are changed below and row 2 is looked for, which takes three presents.
    ASSERT_GE(presents.size(), 3U);
    for (const auto& [place, kind] : {std::pair(0, RewardTypeCode::Item), {1, RewardTypeCode::EventItem}}) {
        // Changed in place, so two known presents turn into unknown ones and the size of the box
        // stays the same.
        auto& present = *presents[static_cast<std::size_t>(place)];
        present.PresentTypeCode = PresentTypeCode::ManagementPresent;
        present.PresentManagementDetail = PresentManagementDetail{.PresentDescription = "まだ知らないもの",
                                                                  .RewardTypeCode = kind,
                                                                  .RewardTargetId = RewardTargetId{999'999},
                                                                  .RewardCount = 1};
    }
    // This is the target id from above without its separator; the two have to change together.
    AllowErrors("999999");
    Service<SceneLoaderManager>().OpenScene("PresentBoxScene", LoadSceneMode::Additive);
    WaitForScene("PresentBoxScene", 20);
    Wait(1);
    Screenshot("Unknown");
    EXPECT_TRUE(IsVisible("Presents/ContentBasePrefab[2]"));
    Tap("PresentBoxScene/ReceiveAllBtn");
    WaitForScene("ItemReceiveScene", 20);
    // Still the player's own list: receiving all must empty it, the unknown presents included.
    EXPECT_TRUE(presents.empty());
}

TEST_F(HomeScreensTest, TheMusicComesBackAfterAPlayDuringWhichAGachaHasOpened)
{
    GoHome();
    Service<SceneLoaderManager>().OpenPuzzleMapTerminalsSceneAtNotReturnHome({}).Forget();
    WaitForScene("PuzzleMapTerminalScene", 60);
    Wait(1);
    // The presenter of home has to be loaded still, although the puzzle map is in front.
    Service<ISceneLoader>().FindScreen<Home::IHomeScenePresenter>()->SetInitialPlayHomeBgm(false);
    Service<SceneLoaderManager>().OpenScene("ItemListScene", LoadSceneMode::Single);
    WaitForScene("ItemListScene");
    // Emptied only after home was shown, so the introductions come during the return from
    // ItemListScene and not before.
    Util::SaveList("gacha_arrival_infos", engine::List<GachaGroupId>{});
    HistoryManager::ReturnScene().Forget();
    WaitForScene("GachaArrivalScene", 30);
    for (int i = 0; i < 60 && HistoryManager::GetLastLoadedSceneName() == "GachaArrivalScene"; ++i) {
        Tap(IsVisible("GachaArrivalScene/SkipBtn") ? "GachaArrivalScene/SkipBtn"
                                                   : "GachaArrivalScene/ScreenBtn");
        Wait(1);
    }
    // After the introductions the map is in front again, and home is reached from there by its
    // BackButton.
    WaitForScene("PuzzleMapTerminalScene");
    Wait(1);
    Tap("PuzzleMapTerminalScene/BackButton");
    WaitForScene("HomeScene");
    // The music may begin a while after the scene is there, so it is asked for again and again. No
    // current music gives null, which counts as not yet.
    WaitUntil("the music", [] {
        const SoundPlayerInfo* music = AudioManager::Instance->CurrentMusic();
        return music && music->CueName == "home_bgm";
    });
}
