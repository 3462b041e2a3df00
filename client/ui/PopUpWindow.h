#pragma once

#include "client/frame/ErrorManager.h"
#include "client/ui/PopUp.h"

#include <functional>

namespace k7n {

/// What the host below needs of a system window: it fills itself from a description, opens, and calls
/// `closeFunc` once a button or a tap beside it has closed it.
class SystemWindowBase : public engine::Component
{
    COMPONENT_BASE(SystemWindowBase)

public:
    virtual void InitWindow(const PopUpWinInfo& info, Delegate<void()> closeFunc,
                            PopUpWindowExtension* extension) = 0;
    virtual void OpenWindow() = 0;
    virtual void StrictClose() = 0;
};

/// Shows one system window above everything else, blocked touches and curtains among it, and goes with it. It
/// brings a pop-up stack of its own: there may be no other, while a scene is half loaded or has failed to
/// load.
class PopUpWindow : public engine::Component
{
    COMPONENT(PopUpWindow)

public:
    /// In whose scope the window is made.
    void SetContainer(Container* value) { container = value; }
    void SetWindow(PopUpType value, const PopUpWinInfo& info, PopUpWindowExtension* extension = nullptr);
    void OpenWindow();
    void StrictClose();
    void CloseWindow();

private:
    Ref<SystemWindowBase> popUp;
    Ref<Container> container;
    engine::CancellationRegistration closing;
};

} // namespace k7n
