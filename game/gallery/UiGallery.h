#pragma once

#include "client/frame/AppParts.h"
#include "client/ui/PopUp.h"
#include "client/ui/SimpleToggle.h"

#include <vector>

namespace engine {
class Label;
}

namespace k7n {

class ConfirmWin;
class HoldDownButton;
class TextScroll;

/// The scene that shows every part of the interface. It is what one looks at when one changes a template.
class UiGallery : public engine::Component
{
    COMPONENT(UiGallery)

public:
    struct Page
    {
        Ref<SimpleToggle> tab;
        Ref<engine::Node> page;
        FIELDS(tab, page)
    };

protected:
    void Start() override;

private:
    void Show(const Page& wanted);
    std::vector<Page> pages;
    Own<ITapEffectManager> tapEffects;
};

/// Opens the windows.
class UiGalleryWindows : public engine::Component
{
    COMPONENT(UiGalleryWindows)

protected:
    void Start() override;

private:
    void Ask();
    void ShowRibbon();
    void ShowError();
    Task<> ShowCurtain();

    Ref<MainButton> popUpButton;
    Ref<MainButton> ribbonButton;
    Ref<MainButton> confirmButton;
    Ref<MainButton> curtainButton;
    Ref<MainButton> errorButton;
    Ref<ConfirmWin> confirmWin;
};

/// Fills what only code can fill.
class UiGalleryTexts : public engine::Component
{
    COMPONENT(UiGalleryTexts)

protected:
    void Start() override;

private:
    Ref<TextScroll> movingText;
    Ref<TextScroll> shortText;
    Ref<TextScroll> cutText;
    Ref<engine::Label> dots;
};

/// A pop-up from which another one can be opened.
class SamplePopUp : public PopUpBase
{
    COMPONENT(SamplePopUp)

public:
    void Initialize() override;
    void CurtainCallBack() override;

private:
    Ref<MainButton> closeButton;
    Ref<MainButton> nextButton;
};

/// Lets a button look as it does under a finger.
class HeldSample : public engine::Component
{
    COMPONENT(HeldSample, Component)

protected:
    void Start() override;
};

/// A number with less and more beside it.
class StepCounter : public engine::Component
{
    COMPONENT(StepCounter)

protected:
    void Start() override;

private:
    void Step(int by);

    Ref<HoldDownButton> minusButton;
    Ref<HoldDownButton> plusButton;
    Ref<engine::Label> count;
    int value = 10;
};

} // namespace k7n
