/*
 * Gives the tests of the story lists a logged-in player, a fixed date and short ways to the menu,
 * to a chapter's sections and through a story. SetUp starts the game and logs in, so the helpers
 * may be used from the first line of a test.
 */
#pragma once

#include "client/frame/packs/Stories.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/net/Api.h"
#include "client/net/Endpoints.h"
#include "client/user/UserData.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/Friends.h"
#include "schema/messages/Stories.h"
#include "tests/play/GameTest.h"

namespace k7n {

/// A player of his own, who is about to read something.
class StoryListsTest : public GameTest
{
protected:
    explicit StoryListsTest(SandboxOptions options = {}) : GameTest(At(std::move(options))) {}

    void SetUp() override
    {
        Start("Gallery");
        LogIn();
    }

    void Read(std::uint32_t chapter, std::uint32_t section)
    {
        // Goes straight to the server without any screen, always in thread 1.
        Send<MainStoryReadAPI>(
            {MainStoryThreadNo{1}, MainStoryChapterNo{chapter}, MainStorySectionNo{section}});
    }
    SceneLoaderManager& Screens() { return Service<SceneLoaderManager>(); }
    IUserData& User() { return Service<IUserData>(); }

    /// Without the home screen, whose greetings would come first.
    void OpenMenu()
    {
        Service<ISceneLoader>().LoadSceneAsync("StorySelectScene", LoadSceneMode::Additive).Forget();
        WaitForScene("StorySelectScene");
        Wait(1);
    }
    void OpenSections(std::uint32_t chapter)
    {
        Screens()
            .OpenMainStorySectionSelectScene({.mainStoryThreadNo = MainStoryThreadNo{1},
                                              .mainStoryChapterNo = MainStoryChapterNo{chapter}})
            .Forget();
        WaitForScene("MainStorySubSelectScene");
        Wait(1);
    }

    /// To its end, and past its reward.
    void SkipStory()
    {
        WaitUntil("the menu", [&] {
            // The menu button may need a touch to appear, so each look taps the screen until it is
            // there, and no longer.
            const bool isThere = IsVisible("ShowMenuButton");
            if (!isThere && IsVisible("TouchScreen"))
                Tap("TouchScreen");
            return isThere;
        });
        // The qualified name matters: this method hides the base's, and without it would call
        // itself.
        GameTest::SkipStory();
        WaitFor("SingleOk");
        Wait(0.7);
        Tap("SingleOk");
    }

private:
    /// An event runs, others are over.
    static SandboxOptions At(SandboxOptions options)
    {
        // Replaces whatever clock the caller gave, before the options reach the base class.
        options.clock = engine::DateTime::FromDate(2026, 12, 24, 12);
        return options;
    }
};

} // namespace k7n
