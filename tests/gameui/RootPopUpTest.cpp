/*
 * Drives a screen that lies at the bottom of its own pop-up stack, while pop-ups and other screens
 * come and go above it. The fixture writes two scenes into a content folder and starts the app
 * with it; a test opens one, gets its view from the PopUpContainer and opens the window. Most
 * other screens are never loaded, only recorded in HistoryManager: completing sceneUtcs says that
 * one has come, ForgetScene that it has gone. Windows move over time, hence the waits between a
 * step and its check.
 */
#include "client/frame/HistoryManager.h"
#include "client/frame/UtilText.h"
#include "client/ui/PopUp.h"
#include "client/ui/PopUpFrame.h"
#include "client/ui/Window.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "game/gallery/UiGallery.h"
#include "tests/gameui/UiFixture.h"
#include "tests/harness/OwnContent.h"

using namespace engine;
using namespace k7n;

namespace {

/// The view of a screen that lies over another one like a pop-up.
class RootView : public PopUpBase
{
    COMPONENT(RootView, PopUpBase)
};
// The scene text names this component as a tag, so it has to be registered before a scene is read.
REGISTER_COMPONENT(RootView)

constexpr std::string_view SceneText = R"(
<scene>
    <canvas name="RootScene">
        <RootView isRootPopUp="true" canvas="RootScene" mainWindow="Window"/>
        <PopUpContainer popUpObjList="RootScene"/>
        <node name="Window">
            <CanvasGroup/>
            <MainWindow/>
            <mainButton name="NextButton" text="次へ"/>
        </node>
    </canvas>
</scene>)";

/// The app starts with the scene in its content.
struct ContentWithScene
{
    OwnContent content;
    ContentWithScene()
    {
        content.Write("scenes/RootScene.xml", SceneText);
        std::string upper = Util::ReplaceAll(std::string(SceneText), "NextButton", "UpperButton");
        // The upper scene differs in two names. Its button is renamed so that both can be told
        // apart on one display; replacing "RootScene" also carries along the canvas and
        // popUpObjList attributes, which refer to the canvas by name.
        content.Write("scenes/UpperScene.xml", Util::ReplaceAll(std::move(upper), "RootScene", "UpperScene"));
    }
};

// The order of the bases matters: the content is written before AppTest starts with its folder,
// and is destroyed only after the app.
struct RootPopUpTest : private ContentWithScene, AppTest
{
    RootPopUpTest() : AppTest({.content = content.Folder()})
    {
        HistoryManager::Initialize({}, {}, {}, nullptr);
    }
    /// Records a screen as being opened; it is there when its signal has come.
    static Own<SceneDataPack> Record(const char* name, LoadSceneMode mode)
    {
        const auto pack = engine::New<SceneDataPack>();
        // The signal has to exist before a test can complete it.
        pack->sceneUtcs.emplace();
        HistoryManager::AddScene(name, mode, pack).Forget();
        // The caller keeps the pack, as it needs it both to complete the signal and to name the
        // record in ForgetScene.
        return pack;
    }
    // Opens a screen that counts as arrived at once, since its signal is completed right after it
    // is recorded. The container is looked up as "RootScene", the name that each caller passes.
    template <class T>
    T* OpenScreen(const char* name)
    {
        Open(name);
        Record(name, LoadSceneMode::Single)->sceneUtcs->TrySetResult();
        return Get<PopUpContainer>("RootScene").CreatePopup<T>();
    }
};

} // namespace

TEST_F(RootPopUpTest, AScreenLiesAtTheBottomOfItsStack)
{
    Open("RootScene");
    auto& stack = Get<PopUpContainer>("RootScene");
    auto& view = Get<RootView>("RootScene");
    RootView* root = stack.CreatePopup<RootView>();
    ASSERT_EQ(root, &view) << "the screen's own view, not a copy";
    root->Initialize();
    root->OpenWindow().Forget();
    Wait(0.3);
    int taps = 0;
    Get<MainButton>("NextButton").OnClick.Add(engine::Lasting([&taps] { ++taps; }));
    Tap("NextButton");
    EXPECT_EQ(taps, 1);

    stack.CreatePopup<SamplePopUp>()->OpenWindow().Forget();
    Wait(0.5);
    // The front of the camera stack is the lowest layer. The screen keeps its place there although
    // its canvas is switched off below the open pop-up.
    EXPECT_EQ(Camera::Main()->Stack().front(), root->GetPopUpFrame()->PopUpCamera());
    EXPECT_FALSE(root->GetPopUpFrame()->GetCanvas()->GetNode().IsActive());
    Tap("CloseButton");
    Wait(0.6);
    EXPECT_TRUE(root->GetNode().IsActive());
    Tap("NextButton");
    EXPECT_EQ(taps, 2);

    stack.DeletePopup().Forget(); // Refused: the screen leaves in its own way.
    Wait(0.3);
    EXPECT_FALSE(root->IsDestroyed());

    // It hides all of its stack, and shows it again.
    stack.ApplyCurrentRootPopupBlur(false, true).Forget();
    Wait(0.3);
    EXPECT_FALSE(IsVisible("NextButton"));
    stack.ApplyCurrentRootPopupBlur(true, true).Forget();
    Wait(0.3);
    Tap("NextButton");
    EXPECT_EQ(taps, 3);
    // This is the way out that a screen does have, after DeletePopup was refused. Once the next
    // scene is open, no camera may be left on the main one.
    root->RootCloseWindow().Forget();
    Wait(0.3);
    Open("UiGallery");
    EXPECT_TRUE(Camera::Main()->Stack().empty());
}

TEST_F(RootPopUpTest, WhatOpensLastIsSeenAndErrorsAboveAll)
{
    Open("RootScene");
    auto& stack = Get<PopUpContainer>("RootScene");
    stack.CreatePopup<RootView>()->OpenWindow().Forget();
    Wait(0.3);
    EXPECT_TRUE(PlaceOf("NextButton"));
    // Loads the scene beside the first one, whose stack is used again below.
    app.Scenes().LoadAsync("UpperScene").Forget();
    WaitFor("UpperButton");
    Get<PopUpContainer>("UpperScene").CreatePopup<RootView>()->OpenWindow().Forget();
    Wait(0.3);
    EXPECT_TRUE(PlaceOf("UpperButton"));
    EXPECT_FALSE(PlaceOf("NextButton"));

    const Ref<SamplePopUp> error = stack.CreatePopup<SamplePopUp>({.IsOverlay = true});
    error->OpenWindow().Forget();
    Wait(0.3);
    // The place is taken while there is only one "CloseButton"; the later pop-up brings another of
    // the same name.
    const std::optional<Vec2> place = PlaceOf("CloseButton");
    ASSERT_TRUE(place);
    const Ref<SamplePopUp> later = Get<PopUpContainer>("UpperScene").CreatePopup<SamplePopUp>();
    later->OpenWindow().Forget();
    Wait(0.3);
    // Touches a point, not a name, so whatever lies on top gets it. The overlay closes although
    // the other pop-up opened after it and belongs to the upper scene; its Ref turns false when it
    // is destroyed.
    Touch(*place);
    Wait(0.5);
    EXPECT_FALSE(error);
    EXPECT_TRUE(later);
}

TEST_F(RootPopUpTest, AWindowThatMadeRoomComesBackWhoeverCalledItMeanwhile)
{
    auto* window = OpenScreen<RootView>("RootScene");
    window->OpenWindow().Forget();
    Wait(0.3);

    Own<SceneDataPack> other;
    window->MakeRoom(engine::Lasting([&] { other = Record("OtherScene", LoadSceneMode::Additive); }));
    window->Refresh(); // By a screen that was still on its way out.
    Wait(0.1);
    other->sceneUtcs->TrySetResult();
    Wait(0.3);
    // The Refresh above came before the other screen had arrived, and must not have brought the
    // window back for good.
    EXPECT_FALSE(IsVisible("NextButton"));
    HistoryManager::ForgetScene(other.Get()); // It goes without a word.
    // Nobody calls the window here: it has to find out by itself that the record is gone.
    Wait(0.6);
    EXPECT_TRUE(IsVisible("NextButton"));

    // One that takes its time, after which the player has asked again.
    int requests = 0;
    for (int i = 0; i < 2; ++i) {
        window->MakeRoom(engine::Lasting([&] { ++requests; }));
        window->MakeRoom(engine::Lasting([&] { ++requests; })); // A hasty second tap.
        // No screen is recorded in these rounds, so the window has to stop waiting and come back
        // by itself.
        Wait(2);
        EXPECT_TRUE(IsVisible("NextButton"));
    }
    // Four calls in two rounds make two requests: the second call of a round is dropped while the
    // first is pending, but the next round is heard again.
    EXPECT_EQ(requests, 2);
    // This screen comes when the window is already back and no request is pending; its arrival
    // alone has to take the window away.
    other = Record("OtherScene", LoadSceneMode::Additive);
    other->sceneUtcs->TrySetResult();
    Wait(0.3);
    EXPECT_FALSE(IsVisible("NextButton"));
    HistoryManager::ForgetScene(other.Get());
    Wait(0.6);
    EXPECT_TRUE(IsVisible("NextButton"));
}

TEST_F(RootPopUpTest, APopUpMakesRoomTogetherWithItsScreen)
{
    auto* window = OpenScreen<RootView>("RootScene");
    window->OpenWindow().Forget();
    const Ref<SamplePopUp> popUp = window->GetController()->CreatePopup<SamplePopUp>();
    popUp->OpenWindow().Forget();
    Wait(0.5);
    Own<SceneDataPack> other;
    popUp->MakeRoom(engine::Lasting([&] { other = Record("OtherScene", LoadSceneMode::Additive); }));
    // Used without a wait in between, so MakeRoom has to run the callback before it returns.
    other->sceneUtcs->TrySetResult();
    Wait(0.3);
    EXPECT_FALSE(IsVisible("CloseButton"));
    HistoryManager::ForgetScene(other.Get());
    Wait(0.5);
    EXPECT_FALSE(window->GetNode().IsActive()) << "it waits below the pop-up";
    Tap("CloseButton");
    Wait(0.6);
    EXPECT_TRUE(window->GetNode().IsActive());
}

TEST_F(RootPopUpTest, AScreenThatIsLoadedAnewStaysAwayOnlyBelowAnother)
{
    auto* window = OpenScreen<RootView>("RootScene");
    const auto pack = engine::New<SceneDataPack>();
    pack->IsHiding = true;
    window->SetUp(pack->ForReturn().Get());
    // Recorded before OpenWindow, so that the window finds a screen above it and stays hidden even
    // though it is told to open.
    const auto other = Record("OtherScene", LoadSceneMode::Additive);
    other->sceneUtcs->TrySetResult();
    window->OpenWindow().Forget();
    Wait(1);
    EXPECT_FALSE(IsVisible("NextButton"));
    HistoryManager::ForgetScene(other.Get());
    // With the time scale at zero, the window can only return if its waiting and its animation run
    // on unscaled time.
    Loop::Get().SetTimeScale(0); // As in a pause.
    Wait(0.6);
    EXPECT_TRUE(IsVisible("NextButton")) << "also when the screen above has never come";
}
