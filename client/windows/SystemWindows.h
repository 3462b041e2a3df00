#pragma once

#include "client/ui/PopUpWindow.h"

#include <array>
#include <functional>
#include <vector>

namespace engine {
class Image;
class Label;
class Sprite;
} // namespace engine

namespace k7n {

class MainButton;
class MainWindow;

/// What the system's windows share: they fill themselves from a description, and the first button or tap that
/// closes them decides. Its action runs once they are gone.
class GeneralPopUpBase : public SystemWindowBase
{
    COMPONENT_BASE(GeneralPopUpBase)

public:
    void OpenWindow() override;
    void StrictClose() override {}
    static engine::Vec2 GetWindowSize(PopUpSize type);

protected:
    using Action = Delegate<void()>;

    /// Texts, buttons and their actions.
    void Fill(const PopUpWinInfo& info, Action closeFunc);
    void ButtonSetUp(const PopUpWinInfo& info);
    /// Without a button, and without a way past it, a window would stay for ever.
    void KeepOneButton();
    /// A tap beside the window answers like its second button.
    void UseCurtainAsButton();
    void SetSize(const PopUpWinInfo& info);

    void CloseWindow(int num);
    /// Closes, and then runs what is given. False when it was closing already.
    bool Close(CommonSE sound, Action callback = {});

    CommonSE closeSE = CommonSE::None; ///< Beside the sound of the button that closes it.

    Ref<MainWindow> win;
    Ref<engine::Node> window;
    engine::Optional<engine::Label> title;
    engine::Optional<engine::Node> line;
    Ref<engine::Label> description;
    std::vector<Ref<MainButton>> buttons;
    engine::Optional<MainButton> curtainBtn;
    Ref<engine::Image> person;
    Own<engine::Sprite> teller; ///< If given, takes the person's place when there is nothing to decide.

private:
    Action CloseFunc;
    std::array<Action, 3> callBack;
    bool isPush = false;
};

/// A question or a notice of any screen, in several sizes.
class DefaultPopUpWindow : public GeneralPopUpBase
{
    COMPONENT(DefaultPopUpWindow, GeneralPopUpBase)

public:
    void InitWindow(const PopUpWinInfo& info, Delegate<void()> closeFunc,
                    PopUpWindowExtension* extension) override;
    void StrictClose() override;
};

/// Asks before a download; only its buttons close it.
class DownLoadPopUpWindow : public GeneralPopUpBase
{
    COMPONENT(DownLoadPopUpWindow, GeneralPopUpBase)

public:
    void InitWindow(const PopUpWinInfo& info, Delegate<void()> closeFunc,
                    PopUpWindowExtension* extension) override;
};

/// An error that has a number and no title.
class ErrorPopUpWindow : public GeneralPopUpBase
{
    COMPONENT(ErrorPopUpWindow, GeneralPopUpBase)

public:
    void InitWindow(const PopUpWinInfo& info, Delegate<void()> closeFunc,
                    PopUpWindowExtension* extension) override;
};

/// Maintenance, new days, lost connections: what the player has to know before going on.
class WarningPopUpWindow : public ErrorPopUpWindow
{
    COMPONENT(WarningPopUpWindow, ErrorPopUpWindow)

public:
    void InitWindow(const PopUpWinInfo& info, Delegate<void()> closeFunc,
                    PopUpWindowExtension* extension) override;
};

} // namespace k7n
