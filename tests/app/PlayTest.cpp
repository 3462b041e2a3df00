/*
 * Tries the test harness itself on a small scene: how it finds a target, waits for it, types, and
 * words its failures, and how the app tells of going to the background. The constructor hands the
 * scene a builder and opens it, so each test starts with the same nodes, and each click leaves its
 * mark in `last` and `taps`. Failures that are wanted go through `FailureOf`, which catches them
 * before they reach the running test.
 */
#include "engine/device/Phone.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "tests/harness/AppTest.h"

#include <gtest/gtest-spi.h>

using namespace engine;
using namespace k7n;

namespace {

class PauseRecorder : public Component
{
    COMPONENT(PauseRecorder, Component)

public:
    std::vector<bool> pauses;

protected:
    void OnAppPause(bool paused) override { pauses.push_back(paused); }
};
REGISTER_COMPONENT(PauseRecorder)

/// A screen with two buttons, a field and a curtain that can cover them.
struct PlayTest : AppTest
{
    int taps = 0;

    PlayTest()
    {
        // The builder must be set before `Open`, which needs it to fill the scene.
        app.Scenes().SetBuilder([this](Scene& scene) {
            Node* canvas = scene.AddRoot("Canvas");
            canvas->AddComponent<Canvas>();
            Node* menu = canvas->AddChild("Menu");
            AddButton(menu, "OkButton", "決定", {0, 100});
            // The same name twice on purpose, so that tests can ask for the second as
            // `OkButton[1]`.
            AddButton(menu, "OkButton", "戻る", {0, 200});
            Instantiate("textField", menu)->SetName("Field");
            Node* curtain = canvas->AddChild("Curtain");
            curtain->SetSize({3000, 3000});
            curtain->AddComponent<BoxGraphic>();
            curtain->SetActive(false);
        });
        Open("Sample");
    }
    void AddButton(Node* parent, const char* name, const char* text, Vec2 place)
    {
        Node* button = Instantiate("mainButton", parent, {{"text", text}});
        button->SetName(name);
        button->SetAnchoredPosition(place);
        // The lambda keeps only the pointer, so `text` must outlive the button, as the literals
        // passed here do.
        button->GetInChildren<Button>(true)->onClick.Add(
            engine::Lasting([this, text] { last = text, ++taps; }));
    }
    std::string last;
};

} // namespace

/// A bare name is that of a file which ships with the app.
TEST(DataFolderTest, IsWholeHoweverItIsNamed)
{
    const TemporaryFolder folder;
    const App app(
        {.data = std::filesystem::relative(folder), .isHeadless = true, .drawing = App::Drawing::Never});
    EXPECT_TRUE(Folders::Get().data.is_absolute());
    EXPECT_TRUE(std::filesystem::equivalent(Folders::Get().data, folder));
}

TEST_F(PlayTest, TapsByNameAndByText)
{
    // The path leaves out Canvas, so it need not name each level between the scene and the target.
    Tap("Sample/Menu/OkButton");
    EXPECT_EQ(last, "決定");
    Tap("OkButton[1]");
    EXPECT_EQ(last, "戻る");
    Tap(WithText("決定"));
    EXPECT_EQ(last, "決定");
    EXPECT_EQ(taps, 3);
    EXPECT_EQ(TextOf("OkButton[1]"), "戻る");
    Screenshot("buttons");
}

TEST_F(PlayTest, TypesIntoTheFieldThatWasTapped)
{
    Tap("Field");
    Type("ケナ");
    Press("Return");
    EXPECT_EQ(Get<InputField>("Field").Text(), "ケナ");
}

TEST_F(PlayTest, WaitsForWhatIsCoveredOrNotYetThere)
{
    Node* curtain = app.Scenes().Find("Sample")->Find("Curtain");
    curtain->SetActive(true);
    // The node comes as a parameter and not as a capture, because a coroutine keeps its parameters
    // in its own frame across the delay.
    const auto lift = [](Node* node) -> Task<> {
        co_await Delay(1000);
        node->SetActive(false);
    };
    lift(curtain).Forget();
    Tap("OkButton");
    EXPECT_EQ(taps, 1);
    // The delay is given in milliseconds and the loop's time in seconds; had `Tap` not waited for
    // the curtain, less than 1 would have passed.
    EXPECT_GE(app.GetLoop().Time(), 1);
}

namespace {

/// The message with which a helper ends its test.
std::string FailureOf(const std::function<void()>& play)
{
    testing::TestPartResultArray results;
    {
        // Lives in a block of its own, so that later failures count for the real test again.
        const testing::ScopedFakeTestPartResultReporter reporter(
            testing::ScopedFakeTestPartResultReporter::INTERCEPT_ONLY_CURRENT_THREAD, &results);
        try {
            play();
        } catch (const testing::AssertionException&) {
            // As the test runner does.
        }
    }
    // Anything but exactly one failure gives an empty text, which no caller expects.
    const std::string message = results.size() == 1 ? results.GetTestPartResult(0).message() : "";
    // Drops the first line, which the framework adds. Without a line break `find` gives `npos`,
    // and adding 1 wraps to 0, so the text stays as it is.
    return message.substr(message.find('\n') + 1);
}

} // namespace

TEST_F(PlayTest, SaysWhyATargetCantBeTouchedAndWhatItWaitedFor)
{
    EXPECT_EQ(FailureOf([&] { Tap("NoButton"); }), "NoButton can't be touched: it is not there");
    app.Scenes().Find("Sample")->Find("Curtain")->SetActive(true);
    EXPECT_EQ(FailureOf([&] { Tap(WithText("戻る")); }),
              "the text \"戻る\" can't be touched: it is covered by Curtain");
    EXPECT_EQ(FailureOf([&] { WaitUntil("the moon", [] { return false; }); }), "waited in vain for the moon");
    EXPECT_EQ(taps, 0);
}

TEST_F(PlayTest, LoggedErrorsFailATestThatDoesNotExpectThem)
{
    LogError("the disk is full");
    EXPECT_EQ(FailureOf([&] { CheckErrors(); }), "an error was logged: the disk is full");
    // The error logged above holds this text too, so the failure below also proves that the first
    // check forgot it.
    ExpectError("the disk");
    EXPECT_EQ(FailureOf([&] { CheckErrors(); }), "no such error was logged: the disk");
    ExpectError("the disk");
    LogError("the disk is full");
}

TEST_F(PlayTest, GoingToTheBackgroundTellsComponentsAndSavesSettings)
{
    auto* recorder = Find("Menu")->AddComponent<PauseRecorder>();
    Store::Get().SetInt("key", 5);
    app.SetPaused(true);
    // The second call changes nothing: the recorder must see one `true`, not two.
    app.SetPaused(true);
    // Read while still paused, since a system may end an app in the background without a further
    // word.
    EXPECT_NE(ReadTextFile(Folders::Get().data / "settings").find("key\t5"), std::string::npos);
    app.SetPaused(false);
    EXPECT_EQ(recorder->pauses, (std::vector<bool>{true, false}));
}

TEST_F(PlayTest, TheRecorderIsThePhone)
{
    Phone::Get().system->Vibrate(30);
    EXPECT_EQ(phone->Take(), std::vector<std::string>{"Vibrate(30)"});
}
