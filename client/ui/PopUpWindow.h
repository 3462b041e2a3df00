#pragma once

#include "client/net/ErrorManager.h"
#include "client/ui/PopUp.h"

#include <functional>

namespace k7n {

/// What the host below needs of a system window: it fills itself from a description, opens, and calls
/// `closeFunc` once a button or a tap beside it has closed it.
class SystemWindowBase : public engine::Component
{
    COMPONENT_BASE(SystemWindowBase)

public:
    virtual void InitWindow(const PopUpWinInfo& info, std::function<void()> closeFunc,
                            PopUpWindowExtension* extension) = 0;
    virtual void OpenWindow() = 0;
    virtual void StrictClose() = 0;
};

/// Shows one system window above everything else, in a pop-up of its own, and goes with it.
class PopUpWindow : public engine::Component
{
    COMPONENT(PopUpWindow)

public:
    static constexpr int DefaultLayer = 32767;

    /// In whose scope the window is made.
    void SetContainer(Container* value) { container = value; }
    void SetWindow(PopUpType value, const PopUpWinInfo& info, PopUpWindowExtension* extension = nullptr);
    void OpenWindow();
    void StrictClose();
    void CloseWindow();

private:
    const Ref<engine::Node>& PrefabOf(PopUpType kind) const;

    Ref<PopUpContainer> popUpContainer;
    Ref<engine::Node> defaultPopUpPrefab;
    Ref<engine::Node> downLoadPopUpPrefab;
    Ref<engine::Node> errorPopUpPrefab;
    Ref<engine::Node> warningPopUpPrefab;
    PopUpType popUpType = PopUpType::Default;
    Ref<SystemWindowBase> popUp;
    Ref<Container> container;
};

} // namespace k7n
