#pragma once

#include "client/frame/Mvp.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Graphic.h"

namespace k7n {

/// Uncovers a picture, by fading it in or by widening its holder from nothing.
class SlideAnimation : public engine::Component
{
    COMPONENT(SlideAnimation)

public:
    void SetContent(engine::Graphic* picture) { content = picture; }
    /// As before it is uncovered.
    void Init();
    Task<> FadeIn() { return Uncover(false); }
    Task<> SlideIn() { return Uncover(true); }

private:
    Task<> Uncover(bool isSliding);

    engine::Optional<engine::Node> thisRectTransform; ///< The holder.
    Ref<engine::Graphic> content;
    engine::Tween sequence;
};

/// The pulse of a badge that marks something new: now and then a ring and a glow flash up and fade.
class NewBadgeAnimation : public engine::Component
{
    COMPONENT(NewBadgeAnimation)

protected:
    void OnEnable() override { Animation(); }
    void OnDisable() override { sequence.Kill(); }

private:
    void Animation();
    void Init();

    Ref<engine::Graphic> circleImage;
    Ref<engine::Graphic> glowImage;
    engine::Tween sequence;
};

/// The wiggle of an icon that has something to tell.
class NewNoticeRotateAnimation : public engine::Component
{
    COMPONENT(NewNoticeRotateAnimation)

protected:
    void OnEnable() override { RotateAnimation(); }
    void OnDisable() override;

private:
    void RotateAnimation();
    engine::Node& Icon() const { return iconTransform ? *iconTransform : GetNode(); }

    engine::Optional<engine::Node> iconTransform;
    engine::Tween sequence;
};

/// What a campaign offers: it slides in, and every few seconds leaves on the other side and comes again.
class CampaignLabelAnimation : public engine::Component
{
    COMPONENT(CampaignLabelAnimation)

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Idle();

    Ref<engine::CanvasGroup> canvasGroup;
    float _iniPosX = 0;
    engine::Sequence sequence;
};

/// Points to one side, there and back.
class ArrowAnimation : public engine::Component
{
    COMPONENT(ArrowAnimation, Component, move, duration, ease)

public:
    float move = 10;
    float duration = 0.5F;
    engine::Ease ease = engine::Ease::OutQuad;

protected:
    void Start() override;
};

} // namespace k7n
