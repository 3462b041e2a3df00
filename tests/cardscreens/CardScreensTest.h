/*
 * Gives the card-screen tests one fixture that logs a user in and fills the account through cheat
 * requests, so that a test starts from known cards and items. Begin has to come first, since the
 * other helpers rely on the session it brings up. GiveCards and GiveItems send requests, while
 * CardOf and CountOf read the user tables, which lets a test compare what a screen shows with what
 * the client holds.
 */
#pragma once

#include "client/frame/packs/Cards.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/Api.h"
#include "client/net/Endpoints.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"
#include "schema/messages/Cheats.h"
#include "tests/play/GameTest.h"

namespace k7n {

/// Somebody with every card and a full bag, who knows all tutorials.
struct CardScreensTest : GameTest
{
    explicit CardScreensTest(SandboxOptions options = {}) : GameTest(std::move(options)) {}

    void Begin()
    {
        Start("UiGallery");
        LogIn();
        Service<ITutorialUtil>().SaveTutorialProgress(TutorialProgress::AllTutorial);
        for (int slide = 1; slide <= 40; ++slide)
            Await(Service<ITutorialUtil>().PostTutorialSlideAPI(static_cast<TutorialSlideCode>(slide)));
    }
    void GiveCards(std::uint32_t count = 1, engine::List<CharacterCardId> ids = {})
    {
        // A null list and an empty one mean the same: the request then asks for all cards instead
        // of naming some.
        const bool isAll = ids.IsNull() || ids.empty();
        Send(engine::New<CheatCharacterCardAPI>(CheatCharacterCardInParam{
            .CharacterCardIds = ids, .CardGiveCount = count, .IsAllCardComplete = isAll}));
    }
    void GiveItems(std::uint32_t count)
    {
        CheatItemCountInParam request{.ItemCount = count};
        for (const MstItem& item : Service<ITable>().MstItemTable->All()) {
            const auto id = static_cast<std::uint32_t>(item.ItemId);
            if (id >= 3 && id <= 81 && id != 4 && id != 5)
                request.ItemIds.push_back(item.ItemId);
        }
        Send(engine::New<CheatItemCountAPI>(request));
    }
    engine::Shared<CharacterCardInfo> CardOf(std::uint32_t card)
    {
        return Service<IUserData>().UserCharacterCardTable->FindById(static_cast<CharacterCardId>(card));
    }
    std::uint32_t CountOf(ItemId item)
    {
        // The item needs a row in the user's table, because the result of the lookup is
        // dereferenced at once.
        return Service<IUserData>().UserItemTable->FindById(item)->ItemCount;
    }
    SceneLoaderManager& Screens() { return Service<SceneLoaderManager>(); }
};

} // namespace k7n
