/*
 * Tests the download of voices that is offered before a story: cancelled, failed and completed,
 * and the names of the files. Each download starts from the question that AskForVoices brings up,
 * and the voice cache tells whether anything was kept.
 */
#include "client/assets/Loaders.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/services/Stories.h"
#include "client/ui/MainButton.h"
#include "engine/core/Loop.h"
#include "game/storylists/StoryVoiceDownloadUtil.h"
#include "tests/storylists/StoryLists.h"

#include <thread>

namespace k7n {

class VoiceTest : public StoryListsTest
{
protected:
    void AskForVoices()
    {
        OpenMenu();
        OpenSections(1);
        Tap("Sections/ContentBasePrefab[1]");
        WaitFor("NoVoiceBtn");
        Wait(0.5);
    }
    static bool IsCached() { return !SoundLoader::GetVoiceStoryCache().empty(); }
};

TEST_F(VoiceTest, ACancelledDownloadLeadsBackToTheQuestion)
{
    AskForVoices();
    EXPECT_NE(TextOf("VoiceVolumeText").find("MB"), std::string::npos);
    Screenshot("question");
    // Slow enough for the tap on CancelBtn to fall into the download. Forgetting the requests
    // makes the count below start at 0.
    sandbox.SetBytesPerSecond(60'000);
    sandbox.ForgetRequests();
    // The game's time stands still meanwhile, so the tap comes from outside: in the middle of the download,
    // however late a busy machine begins it.
    auto& cancel = Get<MainButton>("CancelBtn");
    // Waits for the first request for assets, then a little longer. The stop token ends the wait
    // if no download ever begins, so that join cannot hang.
    std::jthread player([&](const std::stop_token& end) {
        while (sandbox.CountRequests("assets/") == 0) {
            if (end.stop_requested())
                return;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(200));
        // Posted to the loop, so the click runs there and not on this thread.
        engine::Loop::Get().Post([&cancel] { cancel.OnClick(); });
    });
    Tap("OkBtn");
    Wait(0.5);
    player.request_stop();
    player.join();
    // Proves that a download had begun before it was cancelled.
    EXPECT_GT(sandbox.CountRequests("assets/"), 0);
    EXPECT_FALSE(IsVisible("PercentText"));
    // Lifts the limit, so the second attempt can finish.
    sandbox.SetBytesPerSecond(0);
    EXPECT_FALSE(IsCached());
    EXPECT_EQ(HistoryManager::GetLastLoadedSceneName(), "MainStorySubSelectScene");

    Tap("OkBtn");
    WaitForScene("StoryScene", 60);
    EXPECT_TRUE(IsCached());
}

TEST_F(VoiceTest, AFailedDownloadIsToldAndLeavesTheStoryWithoutVoices)
{
    AskForVoices();
    sandbox.Fail("assets/", {.httpStatus = 404});
    Tap("OkBtn");
    WaitUntilGone("PercentText");
    EXPECT_FALSE(IsCached());
    // The question is still open after the failure, and the story can begin without voices.
    Tap("NoVoiceBtn");
    WaitForScene("StoryScene", 60);
}

TEST_F(VoiceTest, EachSectionHasAFileOfItsOwn)
{
    using namespace Story;
    const auto name = [](StoryTypeCode type, std::uint32_t base, std::uint32_t chapter,
                         std::uint32_t section) {
        return StoryVoiceDownloadUtil::VoiceFileName(
            {type, StoryTargetBaseId{base}, StoryTargetChapterId{chapter}, StoryTargetSectionNo{section}});
    };
    // Base, chapter and section make up the name; the type does not appear in it.
    EXPECT_EQ(name(StoryTypeCode::Main, 1, 2, 3), "voice_story_1_2_3.acb");
    EXPECT_EQ(name(StoryTypeCode::Card, 0, 1001, 2), "voice_story_0_1001_2.acb");
}

} // namespace k7n
