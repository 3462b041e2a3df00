#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoaderManager.h"
#include "client/frame/packs/Home.h"
#include "client/frame/packs/Shops.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct TourTest : GameTest
{
};

} // namespace

/// Whatever a player can open without further choices, on a server with a fresh account.
TEST_F(TourTest, EveryMenuLeadsSomewhere)
{
    Start("HomeScene");
    LogIn();
    auto& open = Service<SceneLoaderManager>();
    const std::pair<const char*, std::function<void()>> ways[]{
        {"CardListScene", [&] { open.OpenCardListScene(); }},
        {"WaittingRoomScene", [&] { open.OpenWaittingRoomScene(); }},
        {"GachaHomeScene", [&] { open.OpenGachaMenuScene({}, {}); }},
        {"GachaHistoryScene", [&] { open.OpenGachaHistoryScene(); }},
        {"GlobalMenuScene", [&] { open.OpenGlobalMenuScene(); }},
        {"ItemListScene", [&] { open.OpenItemMenuScene(); }},
        {"JukeboxTopScene", [&] { open.OpenJukeboxMenuScene(); }},
        {"SupportScene", [&] { open.OpenSupportMenuScene(); }},
        {"AccountSettingScene", [&] { open.OpenAccountSettingScene(); }},
        {"HelpScene", [&] { open.OpenHelpScene(); }},
        {"PresentBoxScene", [&] { open.OpenPresentBoxScene(); }},
        {"StaminaRecoveryHomeScene", [&] { open.OpenStaminaRecoveryScene(); }},
        {"MissionListScene", [&] { open.OpenMissionListScene({}); }},
        {"BeginnerMissionScene", [&] { open.OpenBeginnerMissionScene(); }},
        {"NewsTopScene", [&] { open.OpenNewsTop(); }},
        {"ProfileScene", [&] { open.OpenUserProfileScene(); }},
        {"FriendScene", [&] { open.OpenFriendListScene(); }},
        {"PuzzleMapTerminalScene", [&] { open.OpenPuzzleMapTerminalsScene().Forget(); }},
        {"ExchangeShopHomeScene", [&] { open.OpenExchangeTerminal(false, {}, false); }},
        {"CrystalShopHome", [&] { open.OpenCrystalShop(true, {}); }},
        {"SpinTopScene", [&] { open.OpenSpinTopScene(); }},
        {"StaffDataScene", [&] { open.OpenStaffDataScene(); }},
        {"StorySelectScene", [&] { open.OpenStorySelectScene().Forget(); }},
        {"MainStorySelectScene", [&] { open.OpenMainStoryChpaterSelectScene().Forget(); }},
        {"EventStorySelectScene", [&] { open.OpenEventStorySelectScene().Forget(); }},
        {"StoryBookmarkScene", [&] { open.OpenBookmarkScene(); }},
    };
    for (const auto& [scene, way] : ways) {
        way();
        WaitForScene(scene);
        Wait(0.5);
    }
    while (HistoryManager::Entries().size() > 1) {
        const auto before = HistoryManager::Entries().size();
        HistoryManager::ReturnScene().Forget();
        WaitUntil("the way back", [&] {
            return HistoryManager::Entries().size() < before && HistoryManager::IsSceneLoadEnd();
        });
    }
    EXPECT_EQ(HistoryManager::GetLastLoadedSceneName(), "HomeScene");
}
