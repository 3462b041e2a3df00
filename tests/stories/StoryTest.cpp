#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoaderManager.h"
#include "client/frame/services/StoryPlayer.h"
#include "client/user/UserData.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"
#include "engine/models/Puppet.h"
#include "engine/text/Label.h"
#include "game/stories/CharaCommandPlayer.h"
#include "game/stories/ImageCommandPlayer.h"
#include "game/stories/PuppetCommandPlayer.h"
#include "game/stories/StoryController.h"
#include "schema/story/Catalogue.h"
#include "schema/story/Script.h"
#include "tests/play/GameTest.h"

#include <ctime>
#include <set>

using namespace k7n;
using Story::StoryController;
using Story::StoryIdentifier;

namespace {

struct StoryTest : GameTest
{
    StoryTest()
    {
        Start("HomeScene");
        LogIn();
        Wait(0.5);
    }

    static StoryIdentifier Section(std::uint32_t number)
    {
        return {StoryTypeCode::Main, StoryTargetBaseId{1}, StoryTargetChapterId{1},
                static_cast<StoryTargetSectionNo>(number)};
    }
    void Open(StoryIdentifier section, const StoryPlay& play = {})
    {
        Service<IStoryUtil>().PlayStory(section, play, {});
        WaitForScene("StoryScene", 60);
    }
    void OpenFile(const std::string& name)
    {
        Service<IStoryUtil>().PlayStory(name, true, engine::Lasting([this] { hasEnded = true; }),
                                        TutorialStoryType::PrologueTutorial);
        WaitForScene("StoryScene", 60);
    }

    StoryController& Stage() { return Get<StoryController>("Stage"); }
    std::string Line() { return IsVisible("ChatBox") ? TextOf("ChatBox") : ""; }
    /// Taps on until this line comes.
    void ReadTo(const std::string& words, Where where = Where::current())
    {
        WaitUntil(
            "the line " + words,
            [&] {
                const bool isThere = Line().find(words) != std::string::npos;
                if (!isThere && IsVisible("Choices/First"))
                    Tap("Choices/First");
                else if (!isThere && IsVisible("TouchScreen"))
                    Stage().TouchScreen();
                return isThere;
            },
            120, where);
        Wait(0.05);
    }
    void SkipStory()
    {
        WaitFor("ShowMenuButton");
        Tap("ShowMenuButton");
        Wait(0.25);
        Tap("SkipButton");
        WaitFor("MainText");
        Wait(0.3);
        Tap("OkBtn");
    }

    bool hasEnded = false;
};

} // namespace

TEST_F(StoryTest, EveryCommandIsSeen)
{
    const auto script = StoryEngine::LoadStory(
        engine::ReadFile(SandboxOptions().stories / "Scripts" / "sample_commands.k7nscript"));
    std::set<std::string> used;
    for (const auto& command : script->Commands)
        used.insert(command->CommandType + "." + command->CommandName);
    for (const auto& type : StoryEngine::K7NCommandTypePool::CommandTypes()) {
        for (const auto& command : type.Commands) {
            const std::string name = std::string(type.Name) + "." + std::string(command.name);
            EXPECT_TRUE(!command.isPlayed || used.contains(name)) << "the sample lacks " << name;
        }
    }

    OpenFile("sample_commands");
    const auto picture = [&](const char* name) { return Stage().imageCommandPlayer->Find(name); };
    const auto portrait = [&](const char* name) { return Stage().charaCommandPlayer->GetKyara(name); };
    const auto model = [&](const char* name) { return Stage().puppetCommandPlayer->Find(name); };
    const auto effects = [&] { return Find("Stage/Effects")->Children().size(); };
    const std::size_t covers = effects();

    ReadTo("背景と、一枚の絵");
    ASSERT_TRUE(picture("place") && picture("logo"));
    ReadTo("絵は動き");
    EXPECT_NEAR(picture("logo")->GetNode().AnchoredPosition().x, -320, 1);
    EXPECT_NEAR(picture("logo")->GetNode().Scale().x, 0.5, 0.01);
    EXPECT_NEAR(picture("place")->GetColor().r, 0.5, 0.01);
    ReadTo("いつのまにか");
    EXPECT_FALSE(picture("logo"));
    EXPECT_NEAR(picture("place")->GetColor().r, 1, 0.05);

    ReadTo("ゆっくり");
    ASSERT_TRUE(model("akane_1") && model("midori_1"));
    EXPECT_EQ(TextOf("ChatTitle"), "アカネ");
    const float small = model("midori_1")->GetPuppet()->GetNode().Scale().x;
    EXPECT_LT(model("akane_1")->GetLocalPos().x, model("midori_1")->GetLocalPos().x);
    ReadTo("近くに来たら");
    Wait(0.5);
    EXPECT_GT(model("midori_1")->GetPuppet()->GetNode().Scale().x, small * 1.3F);
    EXPECT_TRUE(IsVisible("KogoeBalloon"));
    ReadTo("大声なら");
    EXPECT_TRUE(IsVisible("LoudBalloon"));
    ReadTo("影絵で");
    Wait(0.5);
    EXPECT_TRUE(portrait("mob_baker") && portrait("portrait_1_akane"));
    EXPECT_LT(portrait("portrait_1_akane")->GetColor().r, 0.7); // Who doesn't speak stands in the shade.
    EXPECT_TRUE(model("akane_1") && !model("midori_1"));
    ReadTo("笑いだした");
    EXPECT_TRUE(portrait("portrait_2_akane") && !portrait("portrait_1_akane"));
    EXPECT_EQ(portrait("portrait_2_akane")->GetColor().r, 1);

    ReadTo("台本にあった");
    EXPECT_TRUE(model("midori_1") && !model("akane_1") && !portrait("mob_baker"));
    EXPECT_TRUE(IsVisible("storySignExclamation"));
    EXPECT_EQ(effects(), covers + 1);
    EXPECT_EQ(phone->Take().back(), "Vibrate(400)");
    ReadTo("雪と雨と");
    EXPECT_EQ(effects(), covers + 5);
    ReadTo("日ざしと");
    EXPECT_EQ(effects(), covers + 3);
    ReadTo("古いフィルム");
    EXPECT_EQ(effects(), covers + 2);
    EXPECT_TRUE(engine::Renderer::Get().FindPass("ScreenEffectLayerPass")->isActive);
    ReadTo("夢のように");
    EXPECT_FALSE(engine::Renderer::Get().FindPass("ScreenEffectLayerPass")->isActive);
    EXPECT_TRUE(IsVisible("ShadeImage"));
    ReadTo("眠いとき");
    EXPECT_TRUE(IsVisible("BlurImage") && !IsVisible("ShadeImage"));

    ReadTo("カメラが寄る");
    EXPECT_FALSE(IsVisible("BlurImage") || IsVisible("TopScreenImage"));
    EXPECT_NEAR(Find("Stage/Models")->Scale().x, 1.15, 0.01);
    ReadTo("もしもし");
    EXPECT_TRUE(IsVisible("SplitStage") && model("akane_1"));
    EXPECT_EQ(Find("Stage/Models")->Scale().x, 1);
    ReadTo("映写機と、静かな曲");
    EXPECT_FALSE(IsVisible("SplitStage") || model("akane_1"));

    WaitUntil("the messages", [&] {
        Stage().TouchScreen();
        return IsVisible("LeftLimePrefab") || IsVisible("Phone");
    });
    WaitUntil("the introduction", [&] {
        Stage().TouchScreen();
        return IsVisible("CharacterTachie");
    });
    EXPECT_FALSE(IsVisible("Phone"));
    WaitUntil("the answers", [&] {
        Stage().TouchScreen();
        return IsVisible("Choices/Second");
    });
    Wait(0.3);
    Tap("Choices/Second");
    ReadTo("ラーメンになった");
    WaitUntil("the end", [&] {
        if (!hasEnded)
            Stage().TouchScreen();
        return hasEnded;
    });
}

TEST_F(StoryTest, TheFirstChapterIsSkippedInNoTime)
{
    constexpr std::uint32_t open = 3;        // For somebody new.
    const std::clock_t start = std::clock(); // Other work on this machine doesn't count.
    for (std::uint32_t number = 1; number <= 5; ++number) {
        SCOPED_TRACE(number);
        // The fourth section has a puzzle in its middle, which is not what is skipped here.
        Open(Section(number), {.isCallReadAPIAtEnd = number <= open,
                               .puzzleStoryStatus = number == 4 ? PuzzleStoryStatus::AfterPuzzle
                                                                : PuzzleStoryStatus::BeforePuzzle});
        SkipStory();
        if (number <= open) {
            WaitFor("SingleOk");
            Wait(0.7);
            Tap("SingleOk");
        }
        WaitForScene("HomeScene");
    }
    const double seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
    EXPECT_LT(seconds, 2);
    EXPECT_EQ(sandbox.CountRequests("api/MainStoryRead"), open);
}

TEST_F(StoryTest, AKilledStoryGoesOnAtItsLine)
{
    Open(Section(1));
    ReadTo("昼の仕事");
    const std::string line = Line();
    Service<SceneLoaderManager>().OpenScene("HomeScene", LoadSceneMode::Single); // Nobody has said good-bye.
    WaitForScene("HomeScene");
    Open(Section(1));
    WaitFor("ChatBox");
    EXPECT_EQ(Line(), line);
}
