/*
 * Lists the screens that can be opened straight from the menus, as pairs of a scene's name and the
 * call that leads to it. A caller passes the game's SceneLoaderManager, walks through the list and
 * runs the openers one at a time. Building the list opens nothing.
 */
#pragma once

#include "client/frame/packs/Home.h"
#include "client/frame/packs/Shops.h"
#include "client/frame/screens/SceneLoaderManager.h"

#include <functional>
#include <vector>

namespace k7n {

// The name is written out beside the call because it doesn't follow from the method's:
// OpenGachaMenuScene belongs to GachaHomeScene, and OpenNewsTop to NewsTopScene.
struct Way
{
    const char* scene;
    std::function<void()> open;
};

/// Whatever a player can open without further choices.
inline std::vector<Way> Menus(SceneLoaderManager& open)
{
    // The openers hold the manager by reference, so it has to outlive the list. Where opening
    // gives back a task, Forget lets it run on by itself; whoever needs the screen has to wait for
    // it separately.
    return {
        {"CardListScene", [&open] { open.OpenCardListScene(); }},
        {"WaittingRoomScene", [&open] { open.OpenWaittingRoomScene(); }},
        {"GachaHomeScene", [&open] { open.OpenGachaMenuScene({}, {}); }},
        {"GachaHistoryScene", [&open] { open.OpenGachaHistoryScene(); }},
        {"GlobalMenuScene", [&open] { open.OpenGlobalMenuScene(); }},
        {"ItemListScene", [&open] { open.OpenItemMenuScene(); }},
        {"JukeboxTopScene", [&open] { open.OpenJukeboxMenuScene(); }},
        {"SupportScene", [&open] { open.OpenSupportMenuScene(); }},
        {"AccountSettingScene", [&open] { open.OpenAccountSettingScene(); }},
        {"HelpScene", [&open] { open.OpenHelpScene(); }},
        {"PresentBoxScene", [&open] { open.OpenPresentBoxScene(); }},
        {"StaminaRecoveryHomeScene", [&open] { open.OpenStaminaRecoveryScene(); }},
        {"MissionListScene", [&open] { open.OpenMissionListScene({}); }},
        {"BeginnerMissionScene", [&open] { open.OpenBeginnerMissionScene(); }},
        {"NewsTopScene", [&open] { open.OpenNewsTop(); }},
        {"ProfileScene", [&open] { open.OpenUserProfileScene(); }},
        {"FriendScene", [&open] { open.OpenFriendListScene(); }},
        {"PuzzleMapTerminalScene", [&open] { open.OpenPuzzleMapTerminalsScene().Forget(); }},
        {"ExchangeShopHomeScene", [&open] { open.OpenExchangeTerminal(false, {}, false); }},
        {"CrystalShopHome", [&open] { open.OpenCrystalShopScene({}); }},
        {"SpinTopScene", [&open] { open.OpenSpinTopScene(); }},
        {"StaffDataScene", [&open] { open.OpenStaffDataScene(); }},
        {"StorySelectScene", [&open] { open.OpenStorySelectScene().Forget(); }},
        {"MainStorySelectScene", [&open] { open.OpenMainStoryChpaterSelectScene().Forget(); }},
        {"EventStorySelectScene", [&open] { open.OpenEventStorySelectScene().Forget(); }},
        {"StoryBookmarkScene", [&open] { open.OpenBookmarkScene(); }},
    };
}

} // namespace k7n
