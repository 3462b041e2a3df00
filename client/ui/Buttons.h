#pragma once

#include "client/ui/MainButton.h"

#include <string_view>

namespace engine {
class Label;
}

namespace k7n {

enum class HelpViewScene : std::int32_t;
enum class ViewType : std::int32_t;
class SimpleToggle;

/// A button that repeats while it is held: more, more, more.
class HoldDownButton : public engine::Component,
                       public engine::IPointerDown,
                       public engine::IPointerUp,
                       public engine::IPointerEnterExit
{
    COMPONENT(HoldDownButton)

public:
    engine::Event<> OnClick;       ///< Released before it repeated.
    engine::Event<> WhileHoldDown; ///< Each repeat.

    bool Interactable() const { return interactable; }
    void SetInteractable(bool value);

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnPointerExit(engine::PointerEvent& event) override;

protected:
    void OnEnable() override { SetInteractable(interactable); }
    void OnDisable() override { Settle(); }

private:
    Task<> Hold();
    void StopHolding();
    /// At rest again: from now on another button may be pressed.
    void Settle();
    engine::Tween ScaleTo(float factor);

    bool interactable = true;
    engine::Optional<engine::Node> curtain;
    bool callBothEvents = false; ///< A release after repeats is a tap, too.
    float interval = 0.35F;
    float eventInterval = 0.05F;
    bool poyo = true; ///< It gives way under the finger.

    bool isPressed = false;
    bool isHeld = false; ///< The finger is on it; `isPressed` lasts until the button is at rest again.
    bool inLongTap = false;
    int press = 0;
    engine::Vec2 restScale;
    engine::Tween scaling;
};

/// The help button of a screen, as its header knows it. The pages belong to the menus.
class InfoButtonBase : public engine::Component
{
    COMPONENT_BASE(InfoButtonBase)

public:
    virtual void UpdateButtonType(ViewType viewType, HelpViewScene helpViewScene) = 0;
    virtual void InfoButtonSetUp(std::string_view sceneName) = 0;
    virtual void RefreshButtonCallBack() = 0;
};

/// The head of a screen: the way back, a title, a label, help, and a light that wanders across.
class LabelReturnButton : public engine::Component
{
    COMPONENT(LabelReturnButton)

public:
    engine::Event<> OnClick; ///< The way back, until `SetCallBack` takes it over.

    MainButton* ReturnBtn() const { return returnBtn; }
    engine::Label* TitleText() const { return titleText; }
    engine::Label* LabelText() const { return labelText; }
    /// With the spacing of its letters.
    void SetTitle(const std::pair<std::string, float>& title);

    void UpdateButtonType(ViewType viewType, HelpViewScene helpViewScene);
    void RefreshButtonCallBack();
    void AddCallBack(engine::Delegate<void()> action);
    void SetCallBack(engine::Delegate<void()> action);
    void SetHelpBtn();

protected:
    void Awake() override;
    void Start() override;

private:
    void MoveGradation();

    Ref<MainButton> returnBtn;
    engine::Optional<engine::Label> titleText;
    engine::Optional<engine::Label> labelText;
    engine::Optional<InfoButtonBase> infoButton;
    engine::Optional<engine::Node> gradationMask;
    engine::Optional<engine::Node> gradationObj;
};

/// Above a list: what it is sorted by, a toggle, and an arrow for the direction.
class MainSortFilterButton : public engine::Component
{
    COMPONENT(MainSortFilterButton)

public:
    engine::Delegate<void()> OnClick;
    engine::Delegate<void(bool)> OnDecsChange; ///< True: the largest first.

    engine::Label* Text() const { return sortText; }
    bool IsOn() const;
    void SetIsOn(bool value);
    void SetClickSE(CommonSE value) { sortFilterBtn->clickSE = value; }
    void SetDesc(bool value);
    MainButton* SortFilterBtn() const { return sortFilterBtn; }

protected:
    void Start() override;

private:
    Ref<MainButton> sortFilterBtn;
    engine::Optional<SimpleToggle> sortToggle;
    Ref<MainButton> descBtn;
    engine::Optional<engine::Node> arrow; ///< What turns; the whole order button if none is named.
    Ref<engine::Label> sortText;
    bool isDesc = false;
};

} // namespace k7n
