#include "client/frame/SceneLoader.h"
#include "client/frame/SceneLoaderManager.h"
#include "client/frame/packs/Stories.h"
#include "client/net/Api.h"
#include "client/net/Endpoints.h"
#include "client/user/UserData.h"
#include "schema/messages/Stories.h"
#include "tests/play/GameTest.h"

namespace k7n {

class StoryListsTest : public GameTest
{
protected:
    StoryListsTest() : GameTest({.clock = engine::DateTime::FromDate(2026, 12, 24, 12)}) {}

    template <class Call>
    void Send(typename Call::Request request)
    {
        const auto call = engine::New<Call>(std::move(request));
        const auto sent = Service<IApiManager>().Send(call, {});
        WaitUntil("the answer", [&] { return sent.IsDone(); });
        EXPECT_TRUE(sent.Result());
    }
    void ReadMain(std::uint32_t chapter, std::uint32_t section)
    {
        Send<MainStoryReadAPI>(
            {MainStoryThreadNo{1}, MainStoryChapterNo{chapter}, MainStorySectionNo{section}});
    }
    void OpenMenu()
    {
        Service<SceneLoaderManager>().OpenStorySelectScene().Forget();
        WaitForScene("StorySelectScene");
        Wait(1);
    }
};

TEST_F(StoryListsTest, EveryListOpens)
{
    Start("HomeScene");
    WaitForScene("HomeScene");
    LogIn();
    ReadMain(1, 1);
    ReadMain(1, 2);
    OpenMenu();
    Wait(8);
    Screenshot("top");
    auto& screens = Service<SceneLoaderManager>();
    screens.OpenMainStoryChpaterSelectScene().Forget();
    WaitForScene("MainStorySelectScene");
    Wait(2);
    Screenshot("chapters");
    Tap("Chapters/ContentBasePrefab");
    WaitForScene("MainStorySubSelectScene");
    Wait(1);
    Screenshot("sections");
    Tap("Sections/ContentBasePrefab");
    Wait(1);
    Screenshot("locked");
    Tap("OkBtn");
    Wait(1);
    Tap("Sections/ContentBasePrefab[1]");
    Wait(1);
    Screenshot("voice");
    Tap("CancelBtn");
    Wait(1);
    const auto look = [&](const std::string& scene, auto open) {
        open();
        WaitForScene(scene);
        Wait(1.5);
        Screenshot(scene);
    };
    look("StoryCharacterSelectScene", [&] {
        screens
            .OpenStoryCharacterSelectScene(Story::CharacterSelectOpenType::Character,
                                           CharacterGroupCode::NotSetGroup)
            .Forget();
    });
    Tap("Rightbtn");
    Wait(1);
    Screenshot("department2");
    look("CharacterStorySelectScene", [&] { screens.OpenCharacterStoryScene(CharacterId{4}).Forget(); });
    look("CharacterCardStorySelectScene",
         [&] { screens.OpenCharacterCardStorySelectScene(CharacterId{1}).Forget(); });
    look("CharacterCardStorySubSelectScene",
         [&] { screens.OpenCharacterCardStorySectionSelectScene(CharacterCardId{1}); });
    Tap("CloseBtn");
    WaitForScene("CharacterCardStorySelectScene");
    look("EventStorySelectScene", [&] { screens.OpenEventStorySelectScene().Forget(); });
    look("EventStorySubSelectScene", [&] { screens.OpenEventStorySectionSelectScene(EventId{1}).Forget(); });
    look("StoryFavoriteSelectScene", [&] {
        Service<ISceneLoader>().LoadSceneAsync("StoryFavoriteSelectScene", LoadSceneMode::Additive).Forget();
    });
    look("StoryBookmarkScene", [&] { screens.OpenBookmarkScene(); });
    Tap("CloseBtn");
    WaitForScene("StoryFavoriteSelectScene");
    look("StoryUnlockScene", [&] { screens.OpenStoryUnlockScene(Story::StoryUnlockSceneType::Default); });
}

} // namespace k7n
