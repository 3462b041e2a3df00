#pragma once

#include "client/frame/AppParts.h"
#include "engine/anim/Tween.h"
#include "engine/scene/Node.h"
#include "engine/ui/Button.h"

#include <vector>

namespace engine {
class Graphic;
class Label;
class ParticleSystem;
class Sprite;
} // namespace engine

namespace k7n {

/// The press lock: of all buttons, one at a time is held. A button that is destroyed frees it by itself.
class ButtonUmpire
{
public:
    static bool IsEnabled() { return !holder; }
    /// False while another button is held.
    static bool Take(engine::Component* button);
    /// Does nothing unless this button holds it.
    static void Free(const engine::Component* button);

private:
    static Ref<engine::Component> holder;
};

/// A button that shrinks under the finger still takes touches where it was; or no more than it shows, again.
void KeepTouchArea(engine::Node& button, float shrunkTo, bool isKept);

/// How a button answers a press in a way of its own: each operation adds its tweens to the given sequence.
class MainButtonAnimationBase : public engine::Component
{
    COMPONENT_BASE(MainButtonAnimationBase)

public:
    virtual void PlayGrabButtonAnimation(engine::Sequence& sequence) = 0;
    virtual void PlayReleaseButtonAnimation(engine::Sequence& sequence) = 0;
};

/// The standard button: taps, long presses, or taps that repeat while it is held.
///
///     okButton->OnClick.Set(Bind(this, &ShopPopUp::Buy));
class MainButton : public engine::Button
{
    COMPONENT(MainButton)

public:
    /// What is seen of a press.
    enum class BUTTON_TYPE : std::int32_t
    {
        P, ///< A light over the button.
        P_Info,
        P_Scaling,    ///< The light, and the button shrinks.
        P_SkipOrStop, ///< The same, stronger.
        P_Nice,       ///< A short pop.
        N,            ///< Nothing.
        Custom = 10   ///< What `animationBase` plays.
    };

    engine::Event<>& OnClick = onClick;
    engine::Event<> OnLongClick;
    engine::Event<> OnReleaseLongClick; ///< The finger has left the screen after a long press.

    CommonSE clickSE = CommonSE::None; ///< Comes after the listeners, who may change it.
    bool longClick = false;            ///< A hold is a long press instead of a tap.
    bool unlimitedClick = false;       ///< A hold repeats the tap.
    /// Tells when a long press ends; a plain button springs back after a while.
    bool releaseLongPress = true;
    bool forceSwitchShownStatusOnEnabled = true; ///< Comes back enabled when its object does.
    engine::Vec2 StartPos;                       ///< Where the last press began, in pixels of the screen.

    void SetButtonType(BUTTON_TYPE value) { type = value; }
    void SetLongPressTime(float seconds) { LONG_PRESS_TIME = seconds; }
    /// Can be pressed; or greyed out.
    void ShowButton();
    void HideButton();
    bool IsEnabled() const { return isEnabled; }
    bool IsPressed() const { return isPressed; }

    void SetColor(const engine::Color& color);
    void SetActiveEffectImages(bool isActive);
    engine::Graphic* TargetImage();
    /// The first label on the button.
    engine::Label* Text();
    void SetText(std::string_view text);
    engine::Node& Rect() const { return GetNode(); }
    /// The scale that the button has at rest.
    engine::Vec2 ButtonScale();

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnPointerExit(engine::PointerEvent& event) override;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnAppPause(bool paused) override;
    /// The light over it and the cover tell what there is to tell; the button itself keeps its colour.
    void ShowState(bool /*isOn*/, bool /*isHeld*/) override {}

private:
    struct Feedback
    {
        float alpha = 0; ///< Of the light at its strongest.
        float scale = 1;
    };
    Feedback FeedbackOf() const;
    bool GroupsAllowInteraction() const;
    bool IsHeldSince(int wanted) const { return isPressed && press == wanted; }
    void FinishClick();
    void Release();
    void Animate(bool isPress);
    void Pop();
    Task<> WatchLongPress();
    Task<> WatchRepeats();
    Task<> WatchPlainPress();
    Task<> WaitForRelease();

    BUTTON_TYPE type = BUTTON_TYPE::P;
    engine::Optional<MainButtonAnimationBase> animationBase;
    Own<engine::Sprite> onClickSpr; ///< What the button's image shows while it is held.
    engine::Optional<engine::Node> grayoutObj;
    engine::Optional<engine::Node> shadow;
    std::vector<engine::Optional<engine::Graphic>> effectImages;
    float LONG_PRESS_TIME = 0.3F;

    bool isEnabled = true;
    bool isPressed = false;
    int press = 0;                                ///< Counts them, so that a watch knows its own.
    const engine::PointerEvent* finger = nullptr; ///< That of the last press.
    Ref<engine::Graphic> targetImageCache;
    Ref<engine::Label> targetText;
    Own<engine::Sprite> mainSpr;
    engine::Vec2 buttonScale;
    engine::Tween pointerDownSequence;
    engine::Tween pointerExitSequence;
    engine::CancellationSource ctsAtWaitingForReleaseLongPress;
};

/// The press of the puzzle's large buttons: they give way a little, and their letters draw closer.
class PuzzleButtonAnimation : public MainButtonAnimationBase
{
    COMPONENT(PuzzleButtonAnimation)

public:
    void PlayGrabButtonAnimation(engine::Sequence& sequence) override;
    void PlayReleaseButtonAnimation(engine::Sequence& sequence) override;

private:
    void Join(engine::Sequence& sequence, float scale, float fromSpacing, float toSpacing, float seconds);

    std::vector<engine::Optional<engine::Node>> animationTransforms;
    engine::Optional<engine::Label> animationText;
};

/// What shines under a finger that stays on the screen.
class LongPressEffect : public engine::Component
{
    COMPONENT(LongPressEffect)

public:
    /// Nothing new comes; what flies fades.
    void Stop();

private:
    std::vector<Ref<engine::ParticleSystem>> particles;
};

} // namespace k7n
