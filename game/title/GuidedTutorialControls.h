#pragma once

#include "client/frame/Mvp.h"
#include "engine/ui/Pointer.h"

#include <string>
#include <vector>

namespace k7n {

class MainButton;

/// Lies over a whole screen while a step plays. It takes every touch, except those on the control that the
/// step highlights.
class GuidedTutorialRaycastCurtain : public engine::Component, public engine::IRaycastFilter
{
    COMPONENT(GuidedTutorialRaycastCurtain)

public:
    void Init();
    Task<> WaitTapCurtain(CancellationToken token);
    /// None: the curtain has no hole.
    void SetTapTarget(engine::Node* value);
    bool IsRaycastLocationValid(engine::Vec2 screen) override;

private:
    engine::Rect TargetRect() const;

    engine::Optional<MainButton> button;
    engine::Optional<engine::Node> dim;  ///< Darkens the screen;
    engine::Optional<engine::Node> hole; ///< and this does it around the target.
    bool isCurtainTapped = false;
    Ref<engine::Node> target;
};

/// Lies where a control of the screen below is, or another part of it, wherever that stands in this moment.
class GuidedTutorialTarget : public engine::Component, public engine::ILateUpdate
{
    COMPONENT(GuidedTutorialTarget)

public:
    /// Marks a button, so that its taps are seen. False while the screen has none of this name.
    bool Find();
    void LateUpdate() override;

private:
    bool IsSeen(const engine::Node& node) const;
    engine::Node* FindButton() const;
    engine::Node* FindPart() const;

    std::string control; ///< The name of its object.
    int index = 0;       ///< Which of a list's entries.
    float margin = 8;
    Ref<engine::Node> found;
    bool wasFound = false;
};

/// What the guide says. It looks for a place by itself: never on what is lit, beside faces, and where it
/// covers as little as can be of what is to be read or touched.
class GuidedTutorialSpeech : public engine::Component, public engine::ILateUpdate
{
    COMPONENT(GuidedTutorialSpeech)

public:
    void LateUpdate() override;

protected:
    void OnEnable() override
    {
        looks = 0;
        lastLook = 0;
    }

private:
    std::vector<engine::Rect> Lit() const;
    void FindPlace();

    std::vector<engine::Ref<engine::Node>> standingOut; ///< Over the paper's edge: her head, and her name.
    std::vector<engine::Rect> lit;
    int looks = 0; ///< Around the screen since anything has changed there.
    double lastLook = 0;
};

/// Tells the guided tutorials of the taps on the button beside it.
class GuidedTutorialTapButton : public engine::Component, public engine::IPointerDown
{
    COMPONENT(GuidedTutorialTapButton)

public:
    bool isSetListener = true; ///< In guided mode, a tap does nothing but to tell.

    void OnPointerDown(engine::PointerEvent& event) override;

private:
    void OnTapped();
    void LetGo();

    Ref<MainButton> tutorialButton;
    engine::Event<> ownActions; ///< What the button does otherwise.
    int listener = 0;           ///< 0: the button is itself.
};

} // namespace k7n
