#pragma once

#include "client/frame/AppParts.h"
#include "client/frame/GradientUtil.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Selectable.h"

#include <vector>

namespace engine {
class Image;
class Label;
class LayoutGroup;
} // namespace engine

namespace k7n {

class SimpleToggleGroup;

/// On or off: tabs, filters, switches, ticks. `Onclick` tells of the player's taps, not of what code sets.
class SimpleToggle : public engine::Selectable, public engine::IPointerClick
{
    COMPONENT(SimpleToggle)

public:
    enum class TOGGLE_TYPE : std::int32_t
    {
        Color,          ///< Two images take other colours.
        Image,          ///< One object stands for on, one for off.
        AdditionalImage ///< The same, and a tick comes and goes.
    };
    enum class TOGGLE_ANIMATION_TYPE : std::int32_t
    {
        None,
        Slide, ///< A light slides in.
        OnOff  ///< A knob changes sides.
    };
    /// How one of the images looks in one of the states.
    struct Paint
    {
        engine::Color color;
        GradientType gradientType = GradientType::None;
        engine::Color topColor;
        engine::Color bottomColor;
        float gradientAngle = 0.5F;
        bool gradientInvert = false;
        FIELDS(color, gradientType, topColor, bottomColor, gradientAngle, gradientInvert)
    };

    engine::Delegate<void(bool)> Onclick;
    CommonSE clickSE = CommonSE::Select;

    bool IsOn() const { return isOn; }
    void SetIsOn(bool value);
    /// For the group: it tells nobody.
    void SwitchToggleByToggleGroup(bool value);

    /// The first label on the toggle, and those of its two faces.
    engine::Label* Text();
    engine::Label* OnText();
    engine::Label* OffText();
    engine::Graphic* RootImage();
    SimpleToggleGroup* Group() const { return group; }

    void OnPointerClick(engine::PointerEvent& event) override;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void ShowState(bool isUsable, bool isHeld) override;
    virtual void PlayToggleAnimation(bool value);
    bool SlidesHighlight() const { return Slides() && animationTargetCg; }

private:
    bool Slides() const { return animationType == TOGGLE_ANIMATION_TYPE::Slide; }
    Task<> UpdateState();
    void PaintImage(engine::Graphic* image, const Paint& paint) const;
    Task<> ShowTick();
    void SwitchKnob(bool value);
    void SlideIn();
    void SetGrayout(bool isGray);
    void ExtendRaycastToText();

    TOGGLE_TYPE type = TOGGLE_TYPE::Image;
    TOGGLE_ANIMATION_TYPE animationType = TOGGLE_ANIMATION_TYPE::None;
    bool canSlideBothWays = false;
    float animationSlideValue = 0;
    bool isGradient = false;
    Paint checkedBase;
    Paint uncheckedBase;
    Paint checkedShadow;
    Paint uncheckedShadow;
    engine::Optional<engine::Graphic> baseImage;
    engine::Optional<engine::Graphic> shadowImage;
    engine::Optional<engine::Node> uncheckedObject;
    engine::Optional<engine::Node> checkedObject;
    engine::Optional<engine::CanvasGroup> offObject;
    engine::Optional<engine::CanvasGroup> onObject;
    engine::Optional<engine::Node> onOffToggle;
    engine::Optional<engine::Node> grayoutObj;
    std::vector<engine::Optional<engine::Label>> grayoutTargetTexts;
    engine::Optional<engine::Graphic> checkImage;
    engine::Optional<engine::Graphic> pressLight; ///< Lies over it while a finger does.
    engine::Optional<engine::CanvasGroup> animationTargetCg;
    float fadeInTime = 0.15F;
    float fadeOutTime = 0.1F;
    bool isOn = false;
    bool extendRaycastToText0 = false;
    engine::Optional<SimpleToggleGroup> group;

    engine::Tween animationSeq;
    bool isJustEnabled = true; ///< Until the first tap, changes show without an animation.
    bool isBusy = false;
    Ref<engine::Label> targetText;
    Ref<engine::Label> onText;
    Ref<engine::Label> offText;
    Ref<engine::Graphic> rootImage;
};

/// Toggles of which at most one is on: those that name it, and those below it that name none.
class SimpleToggleGroup : public engine::Component
{
    COMPONENT(SimpleToggleGroup)

public:
    void AddToggle(SimpleToggle* toggle);
    void RemoveToggle(SimpleToggle* toggle);
    void NotifyToggleOn(const SimpleToggle* toggle);
    /// Whether a toggle that is on may be tapped off.
    bool AllowSwitchOff() const;
    bool IsLeftOfSelectedToggle(const SimpleToggle* toggle) const;
    /// Draws the toggles so that the light of the new one slides over its neighbours.
    void ChangeOrderOfChildren(SimpleToggle* toggle);
    const std::vector<engine::Optional<SimpleToggle>>& Toggles() const { return toggles; }

private:
    std::vector<engine::Optional<SimpleToggle>> toggles;
    bool allowAllSwitchOff = false;
};

/// A tab with a badge that stays with its caption.
class SimpleToggleWithNewBadge : public SimpleToggle
{
    COMPONENT(SimpleToggleWithNewBadge)

public:
    void SetActiveNewBadge(bool value);

protected:
    void PlayToggleAnimation(bool value) override;

private:
    Ref<engine::Node> newBadge;
    float newBadgeLocalXPos = 0;
};

} // namespace k7n
