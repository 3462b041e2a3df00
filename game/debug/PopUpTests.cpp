/*
 * Two kinds of pop-up open each other for as long as one likes, and three screens lie on or
 * replace one another, so that the stacking can be watched. A screen's `Build` adds the buttons; a
 * press creates a pop-up through `popUpContainer` and calls its `Open`. From there on each pop-up
 * creates the next through its own controller. The pop-ups share no state of their own: the depth
 * they show is read from the controller in `Open`.
 */
#include "client/ui/MainButton.h"
#include "engine/core/Log.h"
#include "engine/text/Label.h"
#include "game/debug/DebugScreen.h"

/// Screens that try out how windows and screens lie on one another.
namespace k7n::DebugMode {

/// Opens others of its kind on top of itself, as many as one likes.
class TestPopUp : public PopUpBase
{
    COMPONENT_BASE(TestPopUp)

public:
    void Open()
    {
        // Both buttons are bound before the window starts to open. `Open` itself doesn't wait for
        // the opening to end, as the task is let go.
        closeButton->OnClick.Set(Bind(this, &TestPopUp::CurtainCallBack));
        otherButton->OnClick.Set(Bind(this, &TestPopUp::OpenOther));
        depthText->SetText(std::to_string(GetController()->PopUps().size()) + "枚目のポップアップ");
        OpenWindow().Forget();
    }
    void CurtainCallBack() override { Leave().Forget(); }

protected:
    virtual void OpenOther() = 0;

private:
    Ref<MainButton> closeButton;
    Ref<MainButton> otherButton;
    Ref<engine::Label> depthText;
};
COMPONENT_FIELDS(TestPopUp, PopUpBase, closeButton, otherButton, depthText)

class TestPopUp_00 : public TestPopUp
{
    COMPONENT(TestPopUp_00)

public:
    void OpenCallBack() override { engine::LogInfo("開きました！"); }

protected:
    // Only declared here: the body creates a `TestPopUp_01`, which isn't a complete type until
    // further down.
    void OpenOther() override;
};
REGISTER_COMPONENT(TestPopUp_00, TestPopUp)

class TestPopUp_01 : public TestPopUp
{
    COMPONENT(TestPopUp_01)

public:
    void OpenCallBack() override { engine::LogInfo("開いた！"); }

protected:
    void OpenOther() override { GetController()->CreatePopup<TestPopUp_00>()->Open(); }
};
REGISTER_COMPONENT(TestPopUp_01, TestPopUp)

void TestPopUp_00::OpenOther()
{
    GetController()->CreatePopup<TestPopUp_01>()->Open();
}

/// What the three screens have in common.
class PopUpScreen : public DebugScreen
{
    COMPONENT_BASE(PopUpScreen)

protected:
    void AddPopUps()
    {
        AddButton("TestPopUp_00を開く", [this] { popUpContainer->CreatePopup<TestPopUp_00>()->Open(); });
        AddButton("TestPopUp_01を開く", [this] { popUpContainer->CreatePopup<TestPopUp_01>()->Open(); });
    }
    void AddScene(const char* caption, const char* scene, LoadSceneMode mode)
    {
        // The lambda copies the two pointers, not the text, and runs only when the button is
        // pressed. Callers must therefore pass strings that live on, such as literals.
        AddButton(caption, [=, this] { sceneLoaderManager->OpenScene(scene, mode); });
    }
    std::string Status() override
    {
        std::string text;
        // One line for each entry, with additive scenes marked: A loaded as single and B laid on
        // it give "A" and then "  + B".
        for (const auto& entry : HistoryManager::Entries())
            text += (entry.mode == LoadSceneMode::Single ? "" : "  + ") + entry.sceneName + "\n";
        return text;
    }
};
COMPONENT_FIELDS(PopUpScreen, DebugScreen)

class PopUpTestSceneView : public PopUpScreen
{
    COMPONENT(PopUpTestSceneView)

protected:
    void Build() override
    {
        AddPopUps();
        AddScene("上に重なる画面", "TestPopupAddScene", LoadSceneMode::Additive);
        AddScene("入れ替わる画面", "TestPopupSingleScene", LoadSceneMode::Single);
    }
};
REGISTER_COMPONENT(PopUpTestSceneView, PopUpScreen)

class TestPopupAddSceneView : public PopUpScreen
{
    COMPONENT(TestPopupAddSceneView)

protected:
    void Build() override
    {
        AddPopUps();
        AddScene("入れ替わる画面", "TestPopupSingleScene", LoadSceneMode::Single);
    }
};
REGISTER_COMPONENT(TestPopupAddSceneView, PopUpScreen)

class TestPopupSingleSceneView : public PopUpScreen
{
    COMPONENT(TestPopupSingleSceneView)

protected:
    void Build() override
    {
        AddPopUps();
        AddScene("上に重なる画面", "TestPopupAddScene", LoadSceneMode::Additive);
    }
};
REGISTER_COMPONENT(TestPopupSingleSceneView, PopUpScreen)

} // namespace k7n::DebugMode
