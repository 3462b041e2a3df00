#include "client/frame/HistoryManager.h"
#include "client/ui/PopUpFrame.h"
#include "client/ui/Window.h"
#include "client/ui/YieldingWindow.h"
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
REGISTER_COMPONENT(RootView)

/// One that gives its place to other screens.
class YieldingView : public YieldingWindow
{
    COMPONENT(YieldingView, YieldingWindow)

public:
    using YieldingWindow::StepAside;

protected:
    bool& IsHiding() override { return isHiding; }

private:
    bool isHiding = false;
};
REGISTER_COMPONENT(YieldingView)

constexpr std::string_view SceneText = R"(
<scene>
    <canvas name="RootScene">
        <Canvas sortingOrder="5"/>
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
        std::string yielding(SceneText);
        yielding.replace(yielding.find("RootView"), 8, "YieldingView");
        content.Write("scenes/YieldingScene.xml", yielding);
    }
};

struct RootPopUpTest : private ContentWithScene, AppTest
{
    RootPopUpTest() : AppTest({.content = content.Folder()}) {}
};

} // namespace

TEST_F(RootPopUpTest, AScreenLiesAtTheBottomOfItsStack)
{
    Open("RootScene");
    auto& stack = Get<PopUpContainer>("RootScene");
    auto& view = Get<RootView>("RootScene");
    RootView* root = stack.CreatePopup<RootView>(99);
    ASSERT_EQ(root, &view) << "the screen's own view, not a copy";
    EXPECT_EQ(Camera::Main()->Stack().front()->depth, 5) << "as its canvas says";
    root->Initialize();
    root->OpenWindow().Forget();
    Wait(0.3);
    int taps = 0;
    Get<MainButton>("NextButton").OnClick.Add(engine::Lasting([&taps] { ++taps; }));
    Tap("NextButton");
    EXPECT_EQ(taps, 1);

    stack.CreatePopup<SamplePopUp>(root->GetCanvas()->SortingOrder() + 1)->OpenWindow().Forget();
    Wait(0.5);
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
    root->RootCloseWindow().Forget();
    Wait(0.3);
    Open("UiGallery");
    EXPECT_TRUE(Camera::Main()->Stack().empty());
}

TEST_F(RootPopUpTest, AWindowThatSteppedAsideComesBackWhoeverCalledItMeanwhile)
{
    HistoryManager::Initialize({}, {}, {}, nullptr);
    const auto show = [](const char* name, LoadSceneMode mode) {
        const auto pack = engine::New<SceneDataPack>();
        pack->sceneUtcs.emplace();
        HistoryManager::AddScene(name, mode, pack).Forget();
        return pack;
    };
    Open("YieldingScene");
    show("YieldingScene", LoadSceneMode::Single)->sceneUtcs->TrySetResult();
    auto* window = Get<PopUpContainer>("RootScene").CreatePopup<YieldingView>(0);
    window->OpenWindow().Forget();
    Wait(0.3);

    Own<SceneDataPack> other;
    window->StepAside(engine::Lasting([&] { other = show("OtherScene", LoadSceneMode::Additive); })).Forget();
    window->Refresh(); // By a screen that was still on its way out.
    Wait(0.1);
    other->sceneUtcs->TrySetResult();
    Wait(0.3);
    EXPECT_FALSE(IsVisible("NextButton"));
    HistoryManager::ForgetScene(other.Get()); // It goes without a word.
    Wait(0.6);
    EXPECT_TRUE(IsVisible("NextButton"));

    // One that takes its time, after which the player has asked again.
    int requests = 0;
    for (int i = 0; i < 2; ++i) {
        window->StepAside(engine::Lasting([&] { ++requests; })).Forget();
        Wait(2);
        EXPECT_TRUE(IsVisible("NextButton"));
    }
    EXPECT_EQ(requests, 2);
    other = show("OtherScene", LoadSceneMode::Additive);
    other->sceneUtcs->TrySetResult();
    Wait(0.3);
    EXPECT_FALSE(IsVisible("NextButton"));
    HistoryManager::ForgetScene(other.Get());
    Wait(0.6);
    EXPECT_TRUE(IsVisible("NextButton"));
}
