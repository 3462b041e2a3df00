/*
 * Walks through the game's menus after logging in and checks that nothing is left behind: no stray
 * scene, no touch block, no growing memory, no lost way home. A Way pairs a scene's name with the
 * call that opens it, and most tests open one, wait for that name and unwind the history with
 * GoBackToTheStart. The last two tests make time pass instead, by the server's clock or by a
 * pause, and expect to end at the title.
 */
#include "client/frame/HistoryManager.h"
#include "client/frame/packs/Home.h"
#include "client/frame/packs/Shops.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/Endpoints.h"
#include "client/ui/TouchBlock.h"
#include "client/user/UserData.h"
#include "schema/messages/Items.h"
#include "tests/harness/Sanitizers.h"
#include "tests/play/GameTest.h"
#include "tests/play/Menus.h"

#include <malloc.h>

#include <algorithm>
#include <limits>
#include <random>
#include <utility>

using namespace k7n;

namespace {

struct TourTest : GameTest
{
    const PlainHome home;
    std::vector<Way> Ways() { return Menus(Service<SceneLoaderManager>()); }
    void GoBackToTheStart()
    {
        // The first entry is the home screen and stays. Each return has to finish before the size
        // is read again, or the loop could ask for more returns than there are entries.
        while (HistoryManager::Entries().size() > 1) {
            const Task<> back = HistoryManager::ReturnScene();
            WaitUntil("the way back", [&back] { return back.IsDone(); });
        }
        EXPECT_EQ(HistoryManager::GetLastLoadedSceneName(), "HomeScene");
    }
};

} // namespace

TEST_F(TourTest, EveryMenuLeadsSomewhere)
{
    Start("HomeScene");
    LogIn();
    // The screens aren't closed in between, so they pile up in the history and the way back has to
    // undo them all.
    for (const Way& way : Ways()) {
        way.open();
        WaitForScene(way.scene);
        Wait(0.5);
    }
    GoBackToTheStart();
}

/// A call that must not be repeated can lose its answer anywhere.
TEST_F(TourTest, EveryScreenComesBackAfterALostAnswer)
{
    Start("HomeScene");
    LogIn();
    Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::AllTutorial);
    auto& open = Service<SceneLoaderManager>();
    // Needs LogIn to have filled the table, as the first card is taken without a check.
    const CharacterCardId card =
        Service<IUserData>().UserCharacterCardTable->GetAllData()[0]->CharacterCardId;
    std::vector<Way> ways = Ways();
    std::erase_if(ways,
                  [](const Way& way) { return way.scene == std::string_view("SpinTopScene"); }); // Locked.
    const Way others[]{
        {"CardEnhanceScene", [&] { open.OpenCardEnhanceScene(card, {}, false); }},
        {"SpinSelectScene", [&] { open.OpenSpinSelectScene().Forget(); }},
        {"SpinAlbumKeepScene", [&] { open.OpenSpinAlbumKeepScene(); }},
        {"ExchangeShopScene", [&] { open.OpenExchange(ExchangeCategoryCode::Coin, {}).Forget(); }},
        {"StaffDataNiceBonusScene", [&] { open.OpenNiceBonusScene(CharacterId::Character03); }},
        {"ItemGetRouteScene", [&] { open.OpenItemGetRouteScene(ItemId{41}, {}); }},
        {"OptionScene", [&] { open.OpenOptionMenuScene(VolumeType::System); }},
    };
    ways.insert(ways.end(), std::begin(others), std::end(others));
    for (const Way& way : ways) {
        SCOPED_TRACE(way.scene);
        way.open();
        WaitForScene(way.scene, 30);
        Wait(1);
        // Kept to compare with the list after the failure: the same scenes must lie over one
        // another in the same order.
        const auto before = HistoryManager::GetCurrentAdditiveSceneNameList();
        sandbox.Fail("api/StaminaRecover", {.cut = SandboxFault::Cut::BeforeWork});
        const auto call = Service<IApiManager>().Send(engine::New<StaminaRecoverAPI>(), {});
        WaitFor(WithText("結果を受け取れませんでした"));
        Wait(0.5);
        Tap("Button2");
        WaitUntil("the end", [&] { return call.IsDone(); });
        Wait(3);
        WaitForScene(way.scene, 30);
        EXPECT_EQ(HistoryManager::GetCurrentAdditiveSceneNameList(), before);
        // A single block left over would keep the screen deaf to touches.
        EXPECT_EQ(TouchBlock::Instance().Count(), 0);
        GoBackToTheStart();
    }
}

/// What each visit left behind would add up in an evening.
TEST_F(TourTest, AnotherRoundTakesNoMoreMemory)
{
    if (HasSanitizers)
        GTEST_SKIP() << "they manage the memory themselves";
    // Some rounds fill what is kept, and at the end of one a song may play. A leak is in each.
    constexpr int Rounds = 4;
    constexpr double MostKilobytes = 1000;
    Start("HomeScene");
    LogIn();
    // Starting from 0 makes the first round's growth the whole heap, which never decides the
    // minimum in practice. Readings of 90000, 93000, 93200 and 95000 give growths of 90000, 3000,
    // 200 and 1800, so 200 counts and passes.
    double last = 0;
    double leastGrowth = std::numeric_limits<double>::max();
    for (int round = 0; round < Rounds; ++round) {
        for (const Way& way : Ways()) {
            way.open();
            WaitForScene(way.scene);
            Wait(1);
            GoBackToTheStart();
        }
        Wait(2);
        sandbox.ForgetRequests();
        const double now = static_cast<double>(mallinfo2().uordblks) / 1024;
        // The exchange hands out the previous reading and stores the new one in the same step.
        leastGrowth = std::min(leastGrowth, now - std::exchange(last, now));
    }
    EXPECT_LT(leastGrowth, MostKilobytes);
}

TEST_F(TourTest, HastyPlayersGetNowhereStrange)
{
    Start("HomeScene");
    LogIn();
    const auto ways = Ways();
    // A fixed seed, and remainders instead of a library distribution, give the same steps on every
    // run, so a failure can be played again.
    std::mt19937 random(11);
    for (int step = 0; step < (HasSanitizers ? 60 : 150); ++step) {
        if (random() % 3 == 0)
            HistoryManager::ReturnScene().Forget();
        else
            ways[random() % ways.size()].open();
        // Between 0 and 0.5 seconds, so that many steps land in the middle of a load.
        Wait(static_cast<double>(random() % 6) * 0.1);
    }
    Wait(5);
    EXPECT_TRUE(HistoryManager::IsSceneLoadEnd());
    std::vector<std::string> open;
    for (const auto& scene : app.Scenes().Scenes())
        open.push_back(scene->Name());
    // The history lists the newest additive scene first, the app the oldest. With A and then B
    // opened over the home screen, the list B, A is turned round to give home, A, B.
    std::vector<std::string> known{HistoryManager::GetActualSingleSceneName()};
    std::ranges::reverse_copy(HistoryManager::GetCurrentAdditiveSceneNameList(), std::back_inserter(known));
    EXPECT_EQ(open, known);
    // Nothing blocks or covers the screen.
    Service<SceneLoaderManager>().OpenScene("BlankScene", LoadSceneMode::Additive);
    WaitForScene("BlankScene");
    Wait(1); // The curtain is still on its way.
    // The path picks this scene's button, as screens underneath may have a CloseButton too.
    Tap("BlankScene/CloseButton");
    WaitUntilGone("BlankScene");
    GoBackToTheStart();
}

TEST_F(TourTest, ANewDayBeginsAtTheTitle)
{
    Start("HomeScene");
    LogIn();
    sandbox.SetClock(engine::DateTime::FromDate(2026, 4, 2, 4));
    auto& open = Service<SceneLoaderManager>();
    open.OpenPresentBoxScene(); // Its answer tells the time.
    WaitForScene("PresentBoxScene");
    open.OpenMissionListScene({});
    WaitFor(WithText("タイトルへ"));
    Wait(0.5);
    Screenshot("day");
    Tap(WithText("タイトルへ"));
    WaitForScene("TitleScene");
}

TEST_F(TourTest, ALongPauseEndsAtTheTitle)
{
    Start("HomeScene");
    LogIn();
    // The whole pause passes as one long frame: 2.9 hours are 10440 seconds and must go unnoticed,
    // 3.1 hours are 11160 and must not. The second after waking gives the message time to appear.
    const auto sleep = [this](double hours) {
        app.SetPaused(true);
        app.GetLoop().Frame(hours * 3600);
        app.SetPaused(false);
        Wait(1);
    };
    sleep(2.9);
    EXPECT_FALSE(IsVisible(WithText("タイトルへ")));
    sleep(3.1);
    Tap(WithText("タイトルへ"));
    WaitForScene("TitleScene");
}
