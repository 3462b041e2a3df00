/*
 * Walks through the global menu entry by entry. For each one it opens the menu over the home
 * screen, taps the entry, waits for the screen that belongs to it and checks that the menu is no
 * longer visible. It then goes home again, so that each round starts from the same place.
 */
#include "client/frame/HistoryManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Menu.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct GlobalMenuTest : GameTest
{
    GlobalMenuTest() : GameTest({.clock = engine::DateTime::FromDate(2026, 12, 24, 12)}) {}
    void OpenMenu()
    {
        Service<SceneLoaderManager>().OpenGlobalMenuScene();
        WaitForScene("GlobalMenuScene");
        Wait(1);
    }
};

} // namespace

TEST_F(GlobalMenuTest, EveryEntryOpensItsScreenOnceTheMenuHasGone)
{
    const PlainHome home;
    Start("HomeScene");
    LogIn();
    // Pairs each button with the scene it must open. A new menu entry is covered by adding a row
    // here.
    const std::pair<const char*, const char*> entries[] = {{"CrystalShopBtn", "AgeVerificationScene"},
                                                           {"ShopBtn", "ExchangeShopHomeScene"},
                                                           {"JukeboxBtn", "JukeboxTopScene"},
                                                           {"ProfileBtn", "ProfileScene"},
                                                           {"FriendBtn", "FriendScene"},
                                                           {"ItemBtn", "ItemListScene"},
                                                           {"StaffDataBtn", "StaffDataScene"},
                                                           {"SettingBtn", "OptionScene"},
                                                           {"AccountSettingBtn", "AccountSettingScene"},
                                                           {"HelpBtn", "HelpScene"},
                                                           {"SupportBtn", "SupportScene"},
                                                           {"CardButton", "CardListScene"},
                                                           {"PuzzleButton", "PuzzleMapTerminalScene"}};
    for (const auto& [entry, screen] : entries) {
        OpenMenu();
        // This compares pointers, not text. It works because entry is the very pointer stored in
        // the first row, and it limits the picture to the first round.
        if (entry == entries[0].first)
            Screenshot("Menu");
        // The scene's name in front ties the tap to the menu's own button, whatever else is loaded
        // beneath it.
        Tap(std::string("GlobalMenuScene/") + entry);
        WaitForScene(screen);
        EXPECT_FALSE(IsVisible("GlobalMenuScene")) << screen;
        // Without the way home, the next menu would open on top of the screen just visited.
        Service<SceneLoaderManager>().OpenScene("HomeScene", LoadSceneMode::Single);
        WaitForScene("HomeScene");
    }
}
