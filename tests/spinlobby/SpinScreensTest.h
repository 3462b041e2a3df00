/*
 * Brings a logged-in player, equipped with all that the spin screens ask for, to the screen where
 * a test begins. The steps build on each other: OpenTeam calls OpenLobby and that calls Begin, so
 * a test calls just one of them, once. Waits after a scene's arrival let it settle before the
 * first tap.
 */
#pragma once

#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/Endpoints.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/ITable.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Player.h"
#include "schema/messages/SpinAlbum.h"
#include "schema/messages/Teams.h"
#include "tests/play/GameTest.h"

namespace k7n {

/// Somebody with every card who may play on the reel, and knows all tutorials.
struct SpinScreensTest : GameTest
{
    /// On nobody's birthday: home would celebrate it.
    SpinScreensTest() : GameTest({.clock = engine::DateTime::FromDate(2026, 3, 20, 12)}) {}

    // The login comes first, since the tutorials and cheats are sent to the server in the player's
    // name.
    void Begin()
    {
        Start("TitleScene");
        WaitForScene("TitleScene");
        LogIn();
        SeeNews();
        Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::SecondTutorialEnd);
        Await(Service<ITutorialUtil>().PostTutorialSlideAPI(TutorialSlideCode::Spin));
        Await(Service<ITutorialUtil>().PostTutorialSlideAPI(TutorialSlideCode::SpinAlbum));
        Send(engine::New<CheatRankAPI>(CheatRankInParam{.Rank = 12}));
        Send(engine::New<CheatCharacterCardAPI>(
            CheatCharacterCardInParam{.CardGiveCount = 1, .IsAllCardComplete = true}));
        Send(engine::New<CheatCostumeMiniAPI>(CheatCostumeMiniInParam{.IsAllCostumeMiniComplete = true}));
    }
    void OpenLobby()
    {
        Begin();
        Service<SceneLoaderManager>().OpenSpinTopSceneAtNotReturnHome().Forget();
        WaitForScene("SpinTopScene", 30);
        Wait(1.5);
    }
    void OpenTeam()
    {
        OpenLobby();
        Tap("SpinSelectButton");
        WaitForScene("SpinSelectScene", 30);
        Wait(1.5);
    }
    // Gives the client's current data, which changes with the answers to requests.
    IUserData& Player() { return Service<IUserData>(); }
};

} // namespace k7n
