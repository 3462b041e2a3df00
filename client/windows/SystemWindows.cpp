/*
 * Fills the system's pop-ups from a PopUpWinInfo, opens them and makes sure that one answer
 * counts. An InitWindow calls Fill first, then adjusts size, curtain and buttons as its kind of
 * window needs. Buttons and curtain lead to Close, which lets the first through and hands the
 * window a final step: run the chosen action, destroy the node, tell the opener through closeFunc.
 */
#include "client/windows/SystemWindows.h"

#include "client/frame/Sounds.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "client/ui/Window.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"

#include <algorithm>
#include <stdexcept>

namespace k7n {

COMPONENT_FIELDS(GeneralPopUpBase, SystemWindowBase, win, window, title, line, description, buttons,
                 curtainBtn, person, teller)
REGISTER_COMPONENT(DefaultPopUpWindow)
REGISTER_COMPONENT(DownLoadPopUpWindow)
REGISTER_COMPONENT(ErrorPopUpWindow)
REGISTER_COMPONENT(WarningPopUpWindow)

namespace {

/// Where the text stands when there is no title above it.
constexpr engine::Vec2 UntitledText{0, -210};

// Keeps a caller's own size within what is allowed: {2000, 300} becomes {1600, 450}.
engine::Vec2 Clamp(engine::Vec2 size)
{
    return {std::clamp(size.x, 700.0F, 1600.0F), std::clamp(size.y, 450.0F, 900.0F)};
}

} // namespace

// The first letter picks the width (S 892, M 1120), the second the height (S 480, M 668, L 792); L
// alone is a size of its own. A type without a case throws, and since SetSize runs before
// OpenWindow, such a window doesn't open.
engine::Vec2 GeneralPopUpBase::GetWindowSize(PopUpSize type)
{
    switch (type) {
    case PopUpSize::SS:
        return {892, 480};
    case PopUpSize::SM:
        return {892, 668};
    case PopUpSize::SL:
        return {892, 792};
    case PopUpSize::MS:
        return {1120, 480};
    case PopUpSize::MM:
        return {1120, 668};
    case PopUpSize::ML:
        return {1120, 792};
    case PopUpSize::L:
        return {1280, 864};
    default:
        throw std::invalid_argument("no window has the size " + std::to_string(static_cast<int>(type)));
    }
}

void GeneralPopUpBase::OpenWindow()
{
    win->Open({}, CommonSE::None).Forget();
}

void GeneralPopUpBase::Fill(const PopUpWinInfo& info, Action closeFunc)
{
    CloseFunc = std::move(closeFunc);
    callBack = {info.func1, info.func2, info.func3};
    description->SetText(info.wintext);
    if (title)
        title->SetText(info.titleText);
    // With one of the first two captions empty there is no choice to make, so the teller may take
    // over. A failure keeps the usual person.
    if (teller && !info.isFailure && (info.Button1Text.empty() || info.Button2Text.empty()))
        person->SetSprite(teller);
    ButtonSetUp(info);
}

void GeneralPopUpBase::ButtonSetUp(const PopUpWinInfo& info)
{
    // These arrays, like callBack, have three places, so a window may have at most three buttons.
    // Place i supplies caption, sound and action of button i.
    const std::array captions{info.Button1Text, info.Button2Text, info.Button3Text};
    const std::array sounds{info.Button1Se, info.Button2Se, info.Button3Se};
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        MainButton& button = *buttons[i];
        button.clickSE = sounds[i];
        // Hidden buttons get their handler too; KeepOneButton relies on that when it shows the
        // second one later.
        button.OnClick.Set({this, [this, i] { CloseWindow(static_cast<int>(i)); }});
        button.SetText(captions[i]);
        button.GetNode().SetActive(!captions[i].empty());
    }
}

// Has to run after Fill, because ButtonSetUp decides which buttons are shown and would hide this
// one again.
void GeneralPopUpBase::KeepOneButton()
{
    // Asks for the button's own switch, which ButtonSetUp has just set, whatever the state of its
    // parents.
    const auto isShown = [](const auto& button) { return button->GetNode().IsActiveSelf(); };
    if (std::ranges::any_of(buttons, isShown))
        return;
    buttons[1]->SetText(Util::LocalConstantText(400105));
    buttons[1]->GetNode().SetActive(true);
}

void GeneralPopUpBase::UseCurtainAsButton()
{
    curtainBtn->OnClick.Set({this, [this] { CloseWindow(1); }});
}

void GeneralPopUpBase::SetSize(const PopUpWinInfo& info)
{
    window->SetSize(GetWindowSize(info.WindowSize));
    // With a title the layout stays as it was made; without one the text moves up and the line
    // under the missing title goes.
    if (!info.titleText.empty())
        return;
    description->GetNode().SetAnchoredPosition(UntitledText);
    if (line)
        line->SetActive(false);
}

void GeneralPopUpBase::CloseWindow(int num)
{
    Close(closeSE, callBack[static_cast<std::size_t>(num)]);
}

bool GeneralPopUpBase::Close(CommonSE sound, Action callback)
{
    // isPush is not reset, so a window closes once. On a quick double tap the second call returns
    // false and its action is dropped.
    if (std::exchange(isPush, true))
        return false;
    // The action may end this scene, and with it whatever is still needed.
    const auto finish = Lasting(
        [node = Ref<engine::Node>(&GetNode()), callback = std::move(callback), closeFunc = CloseFunc] {
            // The action comes first, then the node goes if the action has left it there, and
            // closeFunc runs last. An empty action is skipped, but closeFunc is called without a
            // check and must be given.
            if (callback)
                callback();
            if (node)
                node->Destroy();
            closeFunc();
        });
    win->Close(finish, sound).Forget();
    return true;
}

void DefaultPopUpWindow::InitWindow(const PopUpWinInfo& info, Delegate<void()> closeFunc,
                                    PopUpWindowExtension* extension)
{
    Fill(info, std::move(closeFunc));
    // The curtain closes without a button's action. Its own callback isn't passed on to Close, so
    // it doesn't wait for the window, and the result of Close keeps a second tap from calling it
    // again.
    curtainBtn->OnClick.Set({this, [this, callback = info.curtainCallBack] {
                                 if (Close(CommonSE::Close) && callback)
                                     callback(); // At once, while the window goes.
                             }});
    SetSize(info);
    if (extension) {
        // Written back so that the caller can read the size really used. It has to follow SetSize,
        // which would otherwise overwrite it.
        extension->windowSize = Clamp(extension->windowSize);
        window->SetSize(extension->windowSize);
    }
    OpenWindow();
}

// Closes without a button's action, though closeFunc still runs. The base class ignores this call.
void DefaultPopUpWindow::StrictClose()
{
    Close(CommonSE::Close);
}

void DownLoadPopUpWindow::InitWindow(const PopUpWinInfo& info, Delegate<void()> closeFunc,
                                     PopUpWindowExtension*)
{
    Fill(info, std::move(closeFunc));
    KeepOneButton();
    SetSize(info);
    OpenWindow();
}

void ErrorPopUpWindow::InitWindow(const PopUpWinInfo& info, Delegate<void()> closeFunc, PopUpWindowExtension*)
{
    Fill(info, std::move(closeFunc));
    UseCurtainAsButton();
    closeSE = CommonSE::Close;
    OpenWindow();
}

void WarningPopUpWindow::InitWindow(const PopUpWinInfo& info, Delegate<void()> closeFunc,
                                    PopUpWindowExtension* extension)
{
    ErrorPopUpWindow::InitWindow(info, std::move(closeFunc), extension);
    if (info.DisableCurtain) {
        // Takes back what UseCurtainAsButton has set up. With the curtain dead a button has to
        // remain, or the player couldn't get out.
        curtainBtn->OnClick.Clear();
        KeepOneButton();
    }
}

} // namespace k7n
