/*
 * Plays stories in a running game and checks what the reader sees, hears and gets. A typical test
 * opens a story, taps on to a known line with ReadTo and then looks at the nodes of the scene, at
 * the command players of the StoryController or at the requests that the sandbox has counted.
 * Where the script doesn't bring about the state in question, a test hands a command straight to a
 * player. Reading goes forward only, so checks have to follow the order of the script. The fixture
 * logs in and opens a plain scene first, and stories that are played out lead back to it.
 */
#include "client/assets/ResourceManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/StoryPlayer.h"
#include "client/net/Endpoints.h"
#include "client/stories/StoryRecords.h"
#include "client/user/UserData.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"
#include "engine/models/Puppet.h"
#include "engine/text/Label.h"
#include "game/stages/StageUtil.h"
#include "game/stories/CharaCommandPlayer.h"
#include "game/stories/ChatCommandPlayer.h"
#include "game/stories/CutInCommandPlayer.h"
#include "game/stories/EffectCommandPlayer.h"
#include "game/stories/ImageCommandPlayer.h"
#include "game/stories/PuppetCommandPlayer.h"
#include "game/stories/SplitCommandPlayer.h"
#include "game/stories/StoryController.h"
#include "schema/files/SaveData.h"
#include "schema/files/Stage.h"
#include "schema/messages/Stories.h"
#include "schema/story/Catalogue.h"
#include "schema/story/Script.h"
#include "tests/harness/Sanitizers.h"
#include "tests/harness/WorkTime.h"
#include "tests/play/GameTest.h"

#include <set>

using namespace k7n;
using Story::StoryController;
using Story::StoryIdentifier;

namespace {

struct StoryTest : GameTest
{
    // Stories are opened from this scene, and waiting for it is how the tests know that one has
    // closed.
    static constexpr const char* Below = "UiGallery";

    StoryTest()
    {
        Start("Gallery");
        LogIn();
        Leave();
    }

    /// To the screen below, without a word to any other: as after a kill.
    void Leave()
    {
        // Single mode replaces the story's scene instead of ending the story, so only what was
        // saved before, such as a bookmark, is left for the next Open.
        Service<SceneLoaderManager>().OpenScene(Below, LoadSceneMode::Single);
        WaitForScene(Below);
    }

    // Only the number varies: Section(1) is the story whose script is main_1_1_1.
    static StoryIdentifier Section(std::uint32_t number)
    {
        return {StoryTypeCode::Main, StoryTargetBaseId{1}, StoryTargetChapterId{1},
                static_cast<StoryTargetSectionNo>(number)};
    }
    // Returns when the scene is there, which can be before the first line. Whoever reads Line()
    // right afterwards has to wait for ChatBox first.
    void Open(StoryIdentifier section, const StoryPlay& play = {})
    {
        Service<IStoryUtil>().PlayStory(section, play, {});
        WaitForScene("StoryScene", 60);
    }
    void OpenFile(const std::string& name)
    {
        // The story's own end sets hasEnded. Nothing sets it back, so it can tell of one story in
        // each test.
        Service<IStoryUtil>().PlayStory(name, true, engine::Lasting([this] { hasEnded = true; }),
                                        TutorialStoryType::PrologueTutorial);
        WaitForScene("StoryScene", 60);
    }

    /// As the reader does it with the menu.
    void PutBookmark(StoryIdentifier section)
    {
        // The key is the type of story alone, so a bookmark in another section of the same type is
        // replaced. The status is fixed to the part before a puzzle; the place and the answers
        // given so far come from the running story, which therefore has to be open.
        Util::SaveDictValue(Story::BookmarksKey, section.Type,
                            Story::BookmarkData{.storyTargetBaseId = section.Thread,
                                                .storyTargetChapterId = section.Chapter,
                                                .storyTargetSectionNo = section.Section,
                                                .storyCommandId = Stage().CurrentCommandId(),
                                                .puzzleStoryStatus = PuzzleStoryStatus::BeforePuzzle,
                                                .choices = Stage().Choices()});
    }
    /// One command, to its end.
    void Play(Story::CommandPlayer& player, const StoryEngine::Command& command)
    {
        // The command goes past the script, onto whatever the story has on the stage at that
        // moment. Movement may outlast the task, which is why many callers wait a little
        // afterwards.
        Await(player.PlayCommand(command, {}));
    }

    // Looked up anew on each call, because Leave and Open put another controller in its place. A
    // reference kept across them would belong to the old scene.
    StoryController& Stage() { return Get<StoryController>("Stage"); }
    /// On that side of the screen.
    bool SeesHeroine(const std::string& side)
    {
        // Her nodes are there even while she is not seen: hiding moves them aside. So the distance
        // from the anchor tells, not whether the node exists.
        return std::abs(Find("Heroine/" + side)->AnchoredPosition().x) < 300;
    }
    // A hidden box counts as an empty line, so words left in it from before are not taken for what
    // is being read.
    std::string Line() { return IsVisible("ChatBox") ? TextOf("ChatBox") : ""; }
    /// Taps on until this line comes.
    void ReadTo(const std::string& words, Where where = Where::current())
    {
        // Each round looks first and taps at most once, so a line that is already there is not
        // passed. Answers come before the screen, and the first is always taken, so a test that
        // wants another branch has to tap it itself. Words that went by before the call are never
        // found, and the wait runs out. The caller's place is handed on, so that a failure points
        // to the test and not to this helper.
        WaitUntil(
            "the line " + words,
            [&] {
                // Part of a line is enough, and it may be found while the rest is still appearing.
                const bool isThere = Line().find(words) != std::string::npos;
                if (!isThere && IsVisible("Choices/First"))
                    Tap("Choices/First");
                else if (!isThere && IsVisible("TouchScreen"))
                    Tap("TouchScreen");
                return isThere;
            },
            120, where);
        Wait(0.05);
    }
    // Hides the function of the base, which is called once the menu button can be seen. Until then
    // the screen is touched to get through the opening.
    void SkipStory()
    {
        // The opening of a chapter is seen in any case.
        WaitUntil("the menu", [&] {
            const bool isThere = IsVisible("ShowMenuButton");
            if (!isThere && IsVisible("TouchScreen"))
                Stage().TouchScreen();
            return isThere;
        });
        GameTest::SkipStory();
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
    // Nothing is played yet: each command that the pool marks as played has to occur in the
    // sample, as type and name joined by a dot. A new one in the pool fails here until the sample
    // script uses it.
    for (const auto& type : StoryEngine::K7NCommandTypePool::CommandTypes()) {
        for (const auto& command : type.Commands) {
            const std::string name = std::string(type.Name) + "." + std::string(command.name);
            EXPECT_TRUE(!command.isPlayed || used.contains(name)) << "the sample lacks " << name;
        }
    }

    OpenFile("sample_commands");
    // These look things up again on each call and give null for what has gone. A kept pointer
    // would not notice that a command has removed or replaced its object.
    const auto picture = [&](const char* name) { return Stage().imageCommandPlayer->Find(name); };
    const auto portrait = [&](const char* name) { return Stage().charaCommandPlayer->GetKyara(name); };
    const auto model = [&](const char* name) { return Stage().puppetCommandPlayer->Find(name); };
    const auto effects = [&] { return Find("Stage/Effects")->Children().size(); };
    // The layer can have children before the script adds an effect, so the later checks count from
    // this number: one more, then five, three and two as effects come and go.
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
    // Remembered for the line where she comes near: there she has to be more than 1.3 times as
    // large.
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
    EXPECT_TRUE(portrait("mob_baker") && portrait("portrait_1_kohaku"));
    EXPECT_LT(portrait("portrait_1_kohaku")->GetColor().r, 0.7); // Who doesn't speak stands in the shade.
    EXPECT_TRUE(model("akane_1") && !model("midori_1"));
    ReadTo("笑いだした");
    EXPECT_TRUE(portrait("portrait_2_kohaku") && !portrait("portrait_1_kohaku"));
    EXPECT_EQ(portrait("portrait_2_kohaku")->GetColor().r, 1);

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
    // The look of the film is a pass of the renderer, not just a node, so its switch is checked
    // too. By the next line it has to be off again, or the rest of the story would keep it.
    EXPECT_TRUE(engine::Renderer::Get().FindPass("ScreenEffectLayerPass")->isActive);
    ReadTo("夢のように");
    EXPECT_FALSE(engine::Renderer::Get().FindPass("ScreenEffectLayerPass")->isActive);
    EXPECT_TRUE(IsVisible("ShadeImage"));
    ReadTo("眠いとき");
    EXPECT_TRUE(IsVisible("BlurImage") && !IsVisible("ShadeImage"));

    ReadTo("カメラが寄る");
    EXPECT_FALSE(IsVisible("BlurImage") || IsVisible("TopScreenImage"));
    // The camera works by scaling the layers. When the screen is split, the layer has to be back
    // at exactly 1.
    EXPECT_NEAR(Find("Stage/Models")->Scale().x, 1.15, 0.01);
    ReadTo("もしもし");
    EXPECT_TRUE(IsVisible("SplitStage") && model("akane_1"));
    EXPECT_EQ(Find("Stage/Models")->Scale().x, 1);
    ReadTo("映写機と、静かな曲");
    EXPECT_FALSE(IsVisible("SplitStage") || model("akane_1"));

    // Messages and introductions don't appear in ChatBox, so ReadTo can't find them. The screen is
    // touched until the right node can be seen.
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
    // ReadTo would take the first answer; this one leads to the line that comes next.
    Tap("Choices/Second");
    ReadTo("ラーメンになった");
    WaitUntil("the end", [&] {
        // After the end the stage may be gone, and Stage() would look for a controller that no
        // longer exists.
        if (!hasEnded)
            Stage().TouchScreen();
        return hasEnded;
    });
}

TEST_F(StoryTest, WhatTakesAPlaceIsSeenThere)
{
    OpenFile("sample_commands");
    ReadTo("近くに来たら");
    auto& people = *Stage().puppetCommandPlayer;
    const float x = people.Find("midori_1")->GetLocalPos().x;
    // Here filename holds the one who leaves and newSystemName the one who comes. The command goes
    // to the player of characters, though both models are found in the player of puppets.
    StoryEngine::K7NCharaCommandType::Change newcomer;
    newcomer.filename = "midori_1";
    newcomer.newSystemName = "akane_2";
    Play(*Stage().charaCommandPlayer, newcomer);
    EXPECT_FALSE(people.Find("midori_1"));
    EXPECT_NEAR(people.Find("akane_2")->GetLocalPos().x, x, 1);

    auto& pictures = *Stage().imageCommandPlayer;
    StoryEngine::K7NImageCommandType::Change scenery;
    scenery.systemName = "place";
    // The black comes first on purpose: a dark tint left over from it would show below as a red of
    // less than 1.
    for (const char* file : {"black", "bg_cafe_m"}) {
        scenery.filename = file;
        Play(pictures, scenery);
    }
    EXPECT_TRUE(pictures.Find("place")->GetSprite());
    EXPECT_EQ(pictures.Find("place")->GetColor().r, 1); // Nothing of the black stays.

    // What has come along a shape can be out of focus, like any other place.
    StoryEngine::K7NImageCommandType::Show along;
    along.systemName = "next place";
    along.imageType = "Background";
    along.filename = "bg_cafe_m";
    // This fade follows a shape. Once it is over, the picture has to carry the material of
    // ordinary places, which is told by the name of its shader.
    along.fadeType = "中心";
    along.time = 0.3F;
    Play(pictures, along);
    Wait(0.1F);
    EXPECT_EQ(pictures.Find("next place")->GetMaterial()->ShaderName(), "K7N/Place");
}

TEST_F(StoryTest, ASignStaysBesideTheHeadOfItsOwner)
{
    OpenFile("sample_commands");
    ReadTo("近くに来たら");
    Wait(0.5);
    const auto& people = *Stage().puppetCommandPlayer;
    StoryEngine::EffectCommandType::HeadEffect sign;
    sign.filename = "Heart";
    for (const char* name : {"akane_1", "midori_1"}) {
        sign.charaSystemName = name;
        Play(*Stage().effectCommandPlayer, sign);
    }
    // Measured in the model's own picture and divided by its scale, so that near and distant
    // models can be compared: at a scale of 1.3, a sign 221 units from the middle gives 170. A
    // plus means right of the head, a minus left. midori_1 has come closer at this line, so
    // without the division her number would be larger.
    const auto distance = [&](const char* name) {
        const PuppetController& model = *people.Find(name);
        const engine::Node& picture = model.GetNode();
        const engine::Vec2 head = picture.Find("storySignHeart")->Children().front()->WorldPosition();
        return (picture.ToLocal(head) - model.PlaceInPicture()).x / model.GetScale();
    };
    Wait(0.1);
    Screenshot("signs");
    EXPECT_NEAR(distance("akane_1"), 170, 1);
    EXPECT_NEAR(distance("midori_1"), -170, 1) << "beside the menu it would be hidden";
    StoryEngine::CharaCommandType::Move move;
    move.systemName = "akane_1";
    // The owner walks with the sign already up. The same 170 afterwards shows that the sign went
    // along and didn't stay where it was made.
    move.pos = {0.6F, 0};
    move.time = 0.4F;
    Play(*Stage().charaCommandPlayer, move);
    Wait(0.2);
    EXPECT_NEAR(distance("akane_1"), 170, 1);
}

TEST_F(StoryTest, TheHeroineIsSeenWhereSheIsAloneWithSomebody)
{
    Open(Section(1));
    struct Case
    {
        const char* line;
        bool isSeen;
    };
    const Case cases[] = {{"終電が出て", true},   // Nobody else is there.
                          {"まっくら", false},    // Nobody can be seen.
                          {"この時間で", true},   // Aoi is there,
                          {"かかとだけ", true},   // and speaks to her.
                          {"階段の途中", false}}; // Two are there.
    // The rows are in the order of the script, since one story is read through them all. The wait
    // in each lets her finish sliding in or out before she is looked for.
    for (const Case& c : cases) {
        ReadTo(c.line);
        Wait(1);
        const bool isLeft = SeesHeroine("Left");
        EXPECT_EQ(isLeft || SeesHeroine("Right"), c.isSeen) << c.line;
        // Null while aoi isn't on the stage, as in the first row; then there is no side to
        // compare. With her at an x above 0, the heroine has to be on the left.
        const PuppetController* aoi = Stage().puppetCommandPlayer->Find("aoi_1");
        if (aoi && c.isSeen)
            EXPECT_EQ(isLeft, aoi->GetLocalPos().x > 0) << "they stand on both sides";
    }
}

TEST_F(StoryTest, WhoListensToTheHeroineStandsInTheShade)
{
    Open(Section(1));
    // Reads how dark aoi is, 0 for full light and 1 for full shade. The wait lets the change
    // finish, which is what makes the exact comparisons below possible.
    const auto shade = [&] {
        Wait(0.5);
        return Stage().puppetCommandPlayer->Find("aoi_1")->GetMaterial()->GetFloat("_Shade");
    };
    ReadTo("かかとだけ");
    EXPECT_EQ(shade(), 0);
    ReadTo("当たりです");
    EXPECT_EQ(shade(), 1);
}

TEST_F(StoryTest, TheHeroineIsNotSeenWhereSheNeverSpeaks)
{
    OpenFile("main_1_1_5");
    ReadTo("寝かせておこう"); // It is she who sleeps.
    Wait(1);
    // She could come in from either side, so both have to be empty.
    EXPECT_FALSE(SeesHeroine("Left") || SeesHeroine("Right"));
}

TEST_F(StoryTest, ACloseUpIsForOneLineAndOneFace)
{
    Open(Section(1));
    // During a close-up the other person is moved out of the picture but stays on the stage, so
    // Find still gives her. Only the distance from the middle, less than 800, tells whether she
    // can be seen.
    const auto isThere = [&](const char* name) {
        return std::abs(Stage().puppetCommandPlayer->Find(name)->PlaceInPicture().x) < 800;
    };
    ReadTo("きみの窓だった");
    Wait(1);
    Screenshot("close");
    EXPECT_GT(Find("Stage/Models")->Scale().x, 1);
    EXPECT_TRUE(isThere("midori_1") && !isThere("akane_1"));
    ReadTo("開いたノート");
    Wait(1);
    EXPECT_EQ(Find("Stage/Models")->Scale().x, 1);
    EXPECT_TRUE(isThere("midori_1") && isThere("akane_1"));
}

TEST_F(StoryTest, APortraitStandsInTheSecondPlaceAsLongAsThatIsThere)
{
    OpenFile("sample_commands");
    ReadTo("近くに来たら");
    Wait(0.5); // She comes closer.
    // The same model has to live through the split and its end, so the reference stays good and
    // the two sizes can be compared.
    const PuppetController& midori = *Stage().puppetCommandPlayer->Find("midori_1");
    const float closeUp = midori.GetScale();
    StoryEngine::K7NSplitCommandType::On on;
    // The prefix belongs to the command only: the node is found under the name that follows it.
    on.characters = "po_portrait_1_kohaku";
    on.backgrounds = "bg_cafe_m";
    Play(*Stage().splitCommandPlayer, on);
    Wait(0.5);
    Screenshot("split");
    EXPECT_TRUE(IsVisible("SplitStage/portrait_1_kohaku"));
    EXPECT_LT(midori.GetScale(), closeUp) << "beside somebody else, a close-up would cover a face";
    Play(*Stage().splitCommandPlayer, StoryEngine::K7NSplitCommandType::Off());
    EXPECT_FALSE(IsVisible("portrait_1_kohaku"));
    // Nothing is waited for here: by the time the task of Off ends, she has to have exactly her
    // old size and the portrait has to be gone.
    EXPECT_EQ(midori.GetScale(), closeUp);
    EXPECT_FALSE(Stage().charaCommandPlayer->GetKyara("portrait_1_kohaku"));
}

/// Whoever trembles or hops may be sent elsewhere at the same time.
TEST_F(StoryTest, EverythingEndsWhereTheScriptHasPutIt)
{
    OpenFile("sample_commands");
    ReadTo("影絵で");
    StoryEngine::CameraCommandType::Move camera;
    // The middle is 0.5. Here 0.05 of the width is 80 units, so the layers, which move against the
    // camera, have to end at -80.
    camera.pos = {0.55F, 0.5F};
    camera.time = 0.3F;
    // The camera doesn't hold up the next command, so the shake starts while it is still moving. A
    // shake that put the layers back where it found them would leave them short of -80.
    camera.next = "True";
    StoryEngine::K7NEffectCommandType::Shake shake;
    shake.shakeDistance = "大";
    shake.time = 1.5F;
    Play(*Stage().cameraCommandPlayer, camera);
    Play(*Stage().effectCommandPlayer, shake);
    Wait(0.5);
    for (const char* layer : {"Stage/Pictures", "Stage/Models", "Stage/Portraits", "Stage/Effects"})
        EXPECT_NEAR(Find(layer)->LocalPosition().x, -80, 0.01) << layer;

    engine::Node& portrait = Stage().charaCommandPlayer->GetKyara("portrait_1_kohaku")->GetNode();
    const float floor = portrait.LocalPosition().y;
    StoryEngine::EffectCommandType::CharaJump jump;
    jump.charaSystemName = "portrait_1_kohaku";
    Play(*Stage().effectCommandPlayer, jump);
    Wait(0.08);
    EXPECT_GT(portrait.LocalPosition().y, floor + 1);
    // The second jump starts in mid-air, as the check before it makes sure. It has to land on the
    // floor from before the first jump, not at the height where it began.
    Play(*Stage().effectCommandPlayer, jump);
    Wait(0.5);
    EXPECT_NEAR(portrait.LocalPosition().y, floor, 0.01);
}

TEST_F(StoryTest, TheFirstChapterIsSkippedInNoTime)
{
    // Only these sections report that they were read. So only they bring up a window to close, and
    // the count at the end has to be 3 although five were played.
    constexpr std::uint32_t open = 3; // For somebody new.
    constexpr std::uint32_t last = 5;
    const double start = WorkTime();
    for (std::uint32_t number = 1; number <= last; ++number) {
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
        WaitForScene(Below);
    }
    if (!HasSanitizers) // With them, everything takes many times as long.
        EXPECT_LT(WorkTime() - start, last);
    EXPECT_EQ(sandbox.CountRequests("api/MainStoryRead"), open);
}

TEST_F(StoryTest, AKilledStoryBeginsAnewWithoutABookmark)
{
    Open(Section(1));
    WaitFor("ChatBox", 60);
    // Taken before anything is tapped: this is where a story without a bookmark has to begin.
    const std::string first = Line();
    ReadTo("昼の仕事");
    const std::string line = Line();
    PutBookmark(Section(1));
    // In the first round the story opens at the marked line, which uses the bookmark up. Leave
    // writes no new one, so the second round has to begin at the first line.
    for (const std::string& expected : {line, first}) { // The bookmark counts once.
        Leave();
        Open(Section(1));
        WaitFor("ChatBox", 60);
        EXPECT_EQ(Line(), expected);
    }
}

/// The server gives them once, to whichever device comes first.
TEST_F(StoryTest, ARewardThatAnotherDeviceGotIsNotShown)
{
    // The request makes the server give the reward. The flag is then set back by hand, so this
    // device believes, like one that was never told, that the section is still unread.
    const auto tellOfAnotherDevice = [&] {
        Send<MainStoryReadAPI>({MainStoryThreadNo{1}, MainStoryChapterNo{1}, MainStorySectionNo{1}});
        Service<IUserData>()
            .UserStoryTable
            ->FindByMainStoryThreadNoAndMainStoryChapterNoAndMainStorySectionNo(
                MainStoryThreadNo{1}, MainStoryChapterNo{1}, MainStorySectionNo{1})
            ->HasRead = false;
    };
    Open(Section(1));
    ReadTo("終電が出て");
    tellOfAnotherDevice();
    SkipStory();
    // SingleOk is never tapped here, so a reward window would keep this scene from coming. The two
    // requests are the one sent by hand and the story's own at its end.
    WaitForScene(Below);
    EXPECT_EQ(sandbox.CountRequests("api/MainStoryRead"), 2);
}

TEST_F(StoryTest, TapsDoWhatAReaderExpects)
{
    Open(Section(2), {.isVoice = true});
    ReadTo("覚えるのは三つ");
    Wait(0.5);
    EXPECT_FALSE(IsVisible("SentenceEnd")); // Letter by letter.
    // The first tap only completes the line, so the text has to be the same as before. The second
    // one goes on.
    Tap("TouchScreen");
    Wait(0.1);
    EXPECT_TRUE(IsVisible("SentenceEnd") && Line().find("覚えるのは三つ") == 0);
    Tap("TouchScreen");
    Wait(0.1);
    const std::string second = Line();
    EXPECT_EQ(second.find("三つなら"), 0U);

    // Only the picture; the tap that ends it does nothing else.
    Tap("ShowMenuButton");
    Wait(0.3);
    Tap("FullScreenButton");
    Wait(0.3);
    EXPECT_FALSE(IsVisible("ChatBox") || IsVisible("ShowMenuButton"));
    Tap("TouchScreen");
    Wait(0.3);
    EXPECT_TRUE(IsVisible("ShowMenuButton"));
    EXPECT_EQ(Line(), second);

    // By itself, but not behind a window.
    Tap("AutoButton_off");
    // Long enough for a line to pass without a tap. The longer wait behind the log is measured
    // against it.
    Wait(12);
    const std::string later = Line();
    EXPECT_NE(later, second);
    Tap("ShowMenuButton");
    Wait(0.3);
    Tap("LogButton");
    WaitFor("Log/CloseButton");
    EXPECT_FALSE(Stage().isAuto);
    // Read only when the log is open, since the story may have gone on by itself while the menu
    // was opening. From here on it has to stand still.
    const std::string latest = Line();
    Wait(20);
    EXPECT_EQ(Line(), latest);
    Tap("Log/VoiceButton"); // Heard once more.
    Wait(0.1);
    EXPECT_TRUE(Service<IStoryVoiceUtil>().SoundPlayer());
    Tap("Log/CloseButton");
    Wait(12);
    // Nobody has tapped the button again: closing the log has to bring back the state from before
    // it.
    EXPECT_TRUE(Stage().isAuto);
    EXPECT_NE(Line(), latest);
}

TEST_F(StoryTest, EveryWayOutTellsTheServer)
{
    enum class Way
    {
        End,
        Skip,
        Bookmark
    };
    std::size_t favorites = 0;
    // The order matters. The bookmark is put at the very line that the next round reads to, so
    // that round finds it at once; one further on would leave ReadTo looking for a line that has
    // gone by. The first two rounds share a section and so switch its favorite on and off, while
    // the last switches on that of another.
    for (const Way way : {Way::Bookmark, Way::Skip, Way::End}) {
        SCOPED_TRACE(static_cast<int>(way));
        // Counted anew in each round, because leaving with a bookmark must add nothing while the
        // other two ways add one each.
        const std::size_t reports = sandbox.CountRequests("api/MainStoryRead");
        Open(Section(way == Way::End ? 2 : 1));
        ReadTo(way == Way::End ? "覚えるのは三つ" : "終電が出て");
        Tap("ShowMenuButton");
        Wait(0.3);
        Tap("FavoriteToggle");
        if (way == Way::Bookmark) {
            Tap("BookmarkButton");
            WaitFor("OkBtn");
            Wait(0.3);
            Tap("OkBtn");
        } else if (way == Way::Skip) {
            Tap("SkipButton");
            WaitFor("OkBtn");
            Wait(0.3);
            Tap("OkBtn");
        }
        WaitUntil(
            "the way out",
            [&] {
                // Where a reward window comes up it has to be closed, or the story never leaves.
                // Waiting until it is gone keeps the next round of the loop from tapping it again.
                if (IsVisible("SingleOk")) {
                    Wait(0.7);
                    Tap("SingleOk");
                    WaitUntilGone("SingleOk");
                } else if (way == Way::End && IsVisible("TouchScreen"))
                    Stage().TouchScreen();
                // The stage can vanish while the next scene is still loading, so both have to be
                // over before the requests are counted.
                return !IsVisible("Stage") && HistoryManager::IsSceneLoadEnd();
            },
            300);
        WaitForScene(Below);
        EXPECT_EQ(sandbox.CountRequests("api/MainStoryFavorite"), ++favorites);
        EXPECT_EQ(sandbox.CountRequests("api/MainStoryRead"), reports + (way == Way::Bookmark ? 0 : 1));
    }
    EXPECT_FALSE(Service<IStoryUtil>().IsStoryFavorite(Section(1))); // On, and off again.
    EXPECT_TRUE(Service<IStoryUtil>().IsStoryFavorite(Section(2)));
}

TEST_F(StoryTest, AStoryThatEndsBehindTheSettingsWaitsForThem)
{
    // Without the report no reward window can stand between the end and the way back.
    Open(Section(1), {.isCallReadAPIAtEnd = false});
    ReadTo("終電が出て");
    Tap("ShowMenuButton");
    Wait(0.3);
    Tap("SettingsButton");
    WaitForScene("OptionScene");
    // Called on the controller, because the settings cover the menu. The story ends underneath,
    // and two seconds later they still have to be open; only closing them may lead back.
    Stage().SkipStory();
    Wait(2);
    EXPECT_TRUE(engine::SceneManager::Get().Find("OptionScene"));
    const Task<> back = HistoryManager::ReturnScene();
    WaitUntil("the way back", [&] { return back.IsDone(); });
    WaitForScene(Below);
}

TEST_F(StoryTest, WhoeverChoosesTheTitleStaysThere)
{
    // The first path covers the script as well, which lies under assets/Scripts/. The second lets
    // it through and stops the files, so the loading fails at a later step.
    for (const char* files : {"assets/", "assets/Files/"}) {
        SCOPED_TRACE(files);
        sandbox.Fail(files, {.cut = SandboxFault::Cut::BeforeWork, .times = -1});
        // Not through Open, which would wait for the story's scene while the loading fails.
        Service<IStoryUtil>().PlayStory(Section(1), {}, {});
        WaitFor("Description", 60);
        Wait(0.5);
        Tap("Button1");
        WaitForScene("TitleScene");
        // Time for a loading that still runs in the background to pull the player away from the
        // title, if it could.
        Wait(5);
        EXPECT_TRUE(engine::SceneManager::Get().Find("TitleScene"));
        sandbox.ClearFaults();
        Leave();
    }
}

TEST_F(StoryTest, WithoutAScriptThePlayerIsToldAndLedBack)
{
    ExpectError("main_1_1_1.k7nscript");
    // The place in it isn't lost.
    Util::SaveDictValue(Story::BookmarksKey, StoryTypeCode::Main,
                        Story::BookmarkData{.storyTargetBaseId = StoryTargetBaseId{1},
                                            .storyTargetChapterId = StoryTargetChapterId{1},
                                            .storyTargetSectionNo = StoryTargetSectionNo{1},
                                            .storyCommandId = StoryCommandId{30}});
    const char* script = "assets/Scripts/main_1_1_1.k7nscript";
    // The script fails in two ways, first by its content and then by not being found. After each,
    // the button of the window has to lead back to the scene below.
    sandbox.Fail(script, {.hasWrongBytes = true});
    Service<IStoryUtil>().PlayStory(Section(1), {}, {});
    WaitFor("Description");
    Wait(0.5);
    Tap("Button1");
    WaitForScene(Below);
    sandbox.Fail(script, {.httpStatus = 404, .times = -1});
    Service<IStoryUtil>().PlayStory(Section(1), {}, {});
    WaitFor("Description");
    Wait(0.5);
    Tap("Button1");
    WaitForScene(Below);
    sandbox.ClearFaults();
    Open(Section(1)); // Nothing remembers the failure.
    WaitFor("ChatBox");
    // The bookmark has outlived two failed attempts, so it is used up by a story that starts and
    // not by the mere try. The first line to be seen can come after the marked command, hence at
    // least 30.
    EXPECT_GE(Stage().CurrentCommandId(), StoryCommandId{30});
    const auto bookmarks = Util::LoadDict<StoryTypeCode, Story::BookmarkData>(Story::BookmarksKey);
    EXPECT_FALSE(bookmarks.Find(StoryTypeCode::Main)); // It has led here.
}

namespace {

// Gives an empty stage for whichever section is asked, so that a story can lead on to its puzzle
// without the data of a real one.
struct AnyStage : StageUtil
{
    Task<StageInfo> GetStoryStageInfo(StoryTypeCode, StoryTargetBaseId, StoryTargetChapterId,
                                      StoryTargetSectionNo, CancellationToken) override
    {
        co_return PuzzlePrototype::StageInfo();
    }
};

} // namespace

TEST_F(StoryTest, AStoryThatNobodyHasWrittenSaysSo)
{
    // The reader gets a line saying that the story is still being edited, played like any other,
    // with the button for voices as asked for in the options.
    Open({StoryTypeCode::Character, StoryTargetBaseId{2}, StoryTargetChapterId{1}, StoryTargetSectionNo{1}},
         {.isVoice = true});
    ReadTo("まだ編集中");
    EXPECT_TRUE(IsVisible("VoicePlayButton"));
}

TEST_F(StoryTest, ThePuzzleOfASectionComesAfterItsFirstPart)
{
    // Has to come before the story is opened, so that the question for its stage is answered by
    // this class.
    root.GetContainer().Register<AnyStage, IStageUtil>(engine::Lifetime::Single);
    Open(Section(4));
    // Skipping stops at the puzzle: the choice of cards comes next, not the scene below, and
    // nothing has been reported yet.
    SkipStory();
    WaitForScene("SupportCardSelectScene");
    EXPECT_EQ(sandbox.CountRequests("api/MainStoryRead"), 0); // There is more to come.
    const auto close = [&] {
        const Task<> back = HistoryManager::ReturnScene();
        WaitUntil("the way back", [&] { return back.IsDone(); });
        Wait(0.5);
    };
    // Behind the choice of cards lies a screen of its own, from which the choice can be opened
    // again or the player can go back.
    close();
    Tap("TeamButton");
    WaitForScene("SupportCardSelectScene");
    close();
    Tap("BackButton");
    WaitForScene(Below);
}

TEST_F(StoryTest, APuzzleGetsItsBoardBack)
{
    // Here the stage is put into the open scene, as for a puzzle that talks in between, and isn't
    // opened as a scene of its own.
    auto* stage = Service<IStoryStages>().Create(Find(Below));
    int ends = 0;
    // Only the loading is waited for. The playing runs on by itself, and the number of ends is the
    // one sign that it is over.
    const auto play = [&](const Own<ScriptResource>& script) {
        Await(stage->LoadPuzzleStory(script, "voice_story_1_1_4"));
        stage->PlayPuzzleStory(script, engine::Lasting([&] { ++ends; })).Forget();
    };
    const auto script =
        Await(ResourceManager::LoadAsync<ScriptResource>(std::string("puzzle_main_1_1_4_1.k7nscript")));
    play(script);
    WaitFor("ChatBox");
    EXPECT_FALSE(IsVisible("TouchScreen") || IsVisible("ShowMenuButton"));
    WaitUntil(
        "the end of the story", [&] { return ends == 1; }, 120); // Nobody taps.
    const auto& story = dynamic_cast<StoryController&>(*stage);
    auto& people = *story.puppetCommandPlayer;
    // People stay on the stage after the end. The zoom and the split that follow leave still more
    // behind for the next story to clear away.
    EXPECT_TRUE(people.Find("akane_1"));
    StoryEngine::CameraCommandType::Scale closer;
    closer.scale = 1.3F;
    Play(*story.cameraCommandPlayer, closer);
    StoryEngine::K7NSplitCommandType::On elsewhere;
    elsewhere.characters = "midori_1";
    Play(*story.splitCommandPlayer, elsewhere);
    // A script without commands has to report its end too, or a puzzle waiting for it would hang.
    play(engine::New<ScriptResource>());
    // The checks follow at once, without waiting for this task: the stage has to be empty from the
    // start of the loading, not just at its end.
    const Task<StoryLoadStatus> next = stage->LoadPuzzleStory(script, "voice_story_1_1_4");
    EXPECT_FALSE(people.Find("akane_1")); // Each begins with an empty stage.
    EXPECT_EQ(people.GetNode().Scale().x, 1);
    EXPECT_FALSE(IsVisible("SplitStage"));
    WaitUntil("the end of nothing", [&] { return ends == 2; });
}

TEST_F(StoryTest, EachTapLeadsToTheNextLineOfAPoem)
{
    auto& story = dynamic_cast<StoryController&>(*Service<IStoryStages>().Create(Find(Below)));
    StoryEngine::K7NChatCommandType::Poem poem;
    poem.chat = "ひらいて、\nとじて、\nおやすみ";
    const Task<> played = story.chatCommandPlayer->PlayCommand(poem, {});
    // Three lines need exactly three touches. Each comes while its line may still be fading in and
    // has to count all the same, and the task may not be done before the last one.
    for (int line = 0; line < 3; ++line) {
        EXPECT_FALSE(played.IsDone());
        Wait(0.2); // It still fades in.
        story.TouchScreen();
        Wait(0.35);
    }
    EXPECT_TRUE(played.IsDone());
}

namespace {

/// Reads a story line by line, and sees what is there with each.
struct ResumeTest : StoryTest
{
    /// The next line, answer or message; false at the end.
    bool GoOn()
    {
        // The line being read when this is called doesn't count, so each call moves on by at least
        // one command. It also gives up after 400 rounds of 0.05, and then returns false although
        // the story is still there.
        const StoryCommandId before = Stage().CurrentCommandId();
        for (int i = 0; i < 400 && IsVisible("Stage"); ++i) {
            const bool isNew = Stage().CurrentCommandId() != before;
            if (isNew && IsReading())
                return true;
            if (IsVisible("Choices/First"))
                Tap("Choices/First");
            else
                Stage().TouchScreen();
            Wait(0.05);
        }
        return false;
    }
    bool IsReading()
    {
        // The id of a command is used as its index in the script. So script has to hold the very
        // story that is open and has to be set before GoOn is called.
        const auto& command = script->Commands[static_cast<std::size_t>(Stage().CurrentCommandId())];
        return command->CommandType == "Chat" ? command->CommandName == "Show"
                                              : command->CommandType == "Selection";
    }
    // Puts the text and each active child of three layers, with its x, into one string, so that
    // two moments can be compared at once. The x is rounded, so tiny differences don't count:
    // -79.6 and -80.2 both give -80.
    std::string Scene()
    {
        Wait(1); // Until everybody stands where he belongs.
        std::string seen = IsVisible("Choices/First") ? TextOf("Choices/First") : Line();
        for (const char* layer : {"Stage/Pictures", "Stage/Models", "Stage/Effects"}) {
            for (const auto& child : Find(layer)->Children()) {
                if (child->IsActiveSelf())
                    seen += "\n" + child->Name() + " " +
                            std::to_string(static_cast<int>(std::lround(child->AnchoredPosition().x)));
            }
        }
        return seen;
    }
    engine::Shared<StoryEngine::StoryInfo> script;
};

} // namespace

TEST_F(ResumeTest, ReadingGoesOnAtEveryLine)
{
    // The story of this section is the file personal_1_10_1, which is loaded below as well, to
    // tell which commands are lines.
    const StoryIdentifier section{StoryTypeCode::Character, StoryTargetBaseId{10}, StoryTargetChapterId{1},
                                  StoryTargetSectionNo{1}};
    script = StoryEngine::LoadStory(
        engine::ReadFile(SandboxOptions().stories / "Scripts" / "personal_1_10_1.k7nscript"));
    const StoryPlay play{.isCallReadAPIAtEnd = false};
    Open(section, play);
    std::vector<std::string> scenes;
    // The first reading runs without a break and records what each line should look like.
    while (GoOn())
        scenes.push_back(Scene());
    // Without this, a story that stopped early would leave little or nothing to compare, and the
    // test would still pass.
    EXPECT_GT(scenes.size(), 20U);
    WaitForScene(Below);

    Open(section, play);
    // The second reading breaks off at each line. It goes on from the resumed story and not from a
    // fresh one, so anything a resume loses is carried into the next rounds and shows there too.
    for (std::size_t i = 0; i < scenes.size(); ++i) {
        SCOPED_TRACE(i);
        // If the story ends too soon, the remaining scenes have nothing to be compared with, so
        // the test stops here.
        ASSERT_TRUE(GoOn());
        PutBookmark(section);
        Leave();
        Open(section, play);
        EXPECT_EQ(Scene(), scenes[i]);
    }
}
