/*
 * Prepares a logged-in player for the shop tests and offers short ways to items, purchases and
 * scenes. The constructor only sets the clock and the settings; Enter starts the app, so a test
 * calls it before anything that reads user data.
 */
#pragma once

#include "client/frame/SceneLoader.h"
#include "client/frame/packs/Shops.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/Items.h"
#include "schema/messages/Shops.h"
#include "tests/play/GameTest.h"

namespace k7n {

/// A player behind the tutorials, on the evening of 23 December.
struct ShopsTest : GameTest
{
    explicit ShopsTest(engine::DateTime now = engine::DateTime::FromDate(2026, 12, 23, 18),
                       engine::App::Settings settings = {})
        : GameTest({.clock = now}, std::move(settings))
    {
    }

    void Enter()
    {
        Start("UiGallery");
        LogIn();
        Service<ITutorialUtil>().SaveTutorialProgress(TutorialProgress::AllTutorial);
        // The slides are posted one at a time and each is awaited, so both are answered before a
        // test goes on.
        for (const TutorialSlideCode slide : {TutorialSlideCode::Exchange, TutorialSlideCode::RankReward})
            Await(Service<ITutorialUtil>().PostTutorialSlideAPI(slide));
    }
    void Give(ItemId item, std::uint32_t count)
    {
        Send<CheatItemCountAPI>({.ItemIds = {item}, .ItemCount = count});
        // A failed ASSERT_EQ leaves only this method; the calling test runs on.
        ASSERT_EQ(Owned(item), count);
    }
    SceneLoaderManager& Screens() { return Service<SceneLoaderManager>(); }
    // The item needs a row in the table, as the result of FindById is dereferenced at once.
    std::uint32_t Owned(ItemId id) { return Service<IUserData>().UserItemTable->FindById(id)->ItemCount; }
    const PurchaseInfo& Purchases() { return *Service<IUserData>().PurchaseTable->PurchaseInfo; }
};

} // namespace k7n
