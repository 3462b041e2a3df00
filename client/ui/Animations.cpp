/*
 * Builds tween sequences that fade, resize, turn and shift parts of the interface. Most components
 * keep their running sequence in a member, so that it can be killed when they are disabled or
 * started anew; the arrow starts its endless swing once and keeps no handle. Start values are set
 * at once, before the tweens are built. The campaign label runs two sequences in turn: an
 * entrance, whose end starts the idle loop.
 */
#include "client/ui/Animations.h"

namespace k7n {

using engine::Ease;
using engine::Node;
using engine::Sequence;
using engine::Tweens;
using engine::Vec2;

REGISTER_COMPONENT(SlideAnimation, Component, thisRectTransform, content)
REGISTER_COMPONENT(NewBadgeAnimation, Component, circleImage, glowImage)
REGISTER_COMPONENT(NewNoticeRotateAnimation, Component, iconTransform)
REGISTER_COMPONENT(CampaignLabelAnimation, Component, canvasGroup)
REGISTER_COMPONENT(ArrowAnimation)

// SlideAnimation

void SlideAnimation::Init()
{
    if (!thisRectTransform)
        thisRectTransform = &GetNode();
    const Node& picture = content->GetNode();
    // The holder takes the picture's height and a negative width: a picture 400 wide gives -400.
    // That leaves only the width for Uncover to change.
    thisRectTransform->SetSizeDelta({-picture.Size().x, picture.SizeDelta().y});
    content->SetAlpha(0);
}

Task<> SlideAnimation::Uncover(bool isSliding)
{
    constexpr float Duration = 16.0F / 60;
    // The old tween has to go first, or it would write over the start values that Init sets.
    sequence.Kill();
    Init();
    // The target is the picture's own size, since Init has just folded the holder. Both ways end
    // there; without sliding the holder jumps to it and only the fade is seen.
    const Vec2 size = content->GetNode().SizeDelta();
    Sequence next;
    next.SetTarget(this);
    next.Join(Tweens::Fade(content.Get(), 1, Duration));
    if (isSliding)
        next.Join(Tweens::Resize(thisRectTransform, size, Duration));
    else
        thisRectTransform->SetSizeDelta(size);
    sequence = next;
    return next.Wait();
}

// NewBadgeAnimation

void NewBadgeAnimation::Init()
{
    constexpr float GlowScaleFirstValue = 0.5F;
    circleImage->SetAlpha(0);
    circleImage->GetNode().SetScale(1);
    glowImage->SetAlpha(0);
    glowImage->GetNode().SetScale(GlowScaleFirstValue);
}

void NewBadgeAnimation::Animation()
{
    constexpr float Duration = 0.75F;
    constexpr float Flash = 0.01F;
    constexpr float AnimationDelay = 3;
    constexpr float CircleScaleEndValue = 2;
    constexpr float GlowScaleEndValue = 1;
    Init();
    Sequence next;
    // Times count from the start of the round: at 3 s the image flashes up within 0.01 s, then
    // grows until 3.75 s while it fades over the remaining 0.74 s.
    const auto pulse = [&next](engine::Graphic* image, float scale) {
        next.Insert(AnimationDelay, Tweens::Fade(image, 1, Flash));
        next.Insert(AnimationDelay, Tweens::Scale(&image->GetNode(), scale, Duration).SetEase(Ease::OutQuad));
        next.Insert(AnimationDelay + Flash, Tweens::Fade(image, 0, Duration - Flash));
    };
    pulse(circleImage, CircleScaleEndValue);
    pulse(glowImage, GlowScaleEndValue);
    next.SetLoops(-1).SetTarget(this);
    sequence = next;
}

// NewNoticeRotateAnimation

void NewNoticeRotateAnimation::RotateAnimation()
{
    constexpr float Reach = 15;
    constexpr float Frame = 1.0F / 60;
    constexpr float AnimationDelay = 4;
    Icon().SetAngles(0, 0, 0);
    Sequence next;
    // Four seconds of rest, then 7 + 8 + 7 = 22 frames of wiggle, about 0.37 s. It ends at angle
    // 0, where the next round begins.
    next.AppendInterval(AnimationDelay)
        .Append(Tweens::Rotate(&Icon(), -Reach, 7 * Frame))
        .Append(Tweens::Rotate(&Icon(), Reach, 8 * Frame))
        .Append(Tweens::Rotate(&Icon(), 0, 7 * Frame));
    next.SetLoops(-1).SetTarget(this);
    sequence = next;
}

void NewNoticeRotateAnimation::OnDisable()
{
    // A kill may come in mid-swing and would leave the icon tilted.
    sequence.Kill();
    Icon().SetAngles(0, 0, 0);
}

// CampaignLabelAnimation

namespace {

constexpr float MoveDistance = 30;
constexpr float FadeAndMoveDuration = 1.0F / 3;

} // namespace

void CampaignLabelAnimation::OnEnable()
{
    constexpr float FadeAndMoveDelay = 0.5F;
    Node& label = GetNode();
    // Read before the label is shifted. OnDisable puts the label back, so that the next reading
    // finds the same place; for a place at 100 it enters from 70.
    _iniPosX = label.AnchoredPosition().x;
    label.SetAnchoredPosition({_iniPosX - MoveDistance, label.AnchoredPosition().y});
    canvasGroup->SetAlpha(0);
    sequence = {};
    sequence.AppendInterval(FadeAndMoveDelay);
    sequence.Append(Tweens::Fade(canvasGroup, 1, FadeAndMoveDuration));
    sequence.Join(Tweens::MoveX(&label, _iniPosX, FadeAndMoveDuration).SetEase(Ease::OutCirc));
    sequence.SetTarget(this).OnComplete([this] { Idle(); });
}

void CampaignLabelAnimation::Idle()
{
    constexpr float IdleAnimationInterval = 4;
    constexpr float FadeInInterval = 0.25F;
    Node& label = GetNode();
    sequence = {};
    sequence.AppendInterval(IdleAnimationInterval);
    sequence.Append(Tweens::Fade(canvasGroup, 0, FadeAndMoveDuration));
    sequence.Join(Tweens::MoveX(&label, _iniPosX + MoveDistance, FadeAndMoveDuration));
    // A jump without duration while the label is invisible: from 130 to 70, for a place at 100.
    sequence.Append(Tweens::MoveX(&label, _iniPosX - MoveDistance, 0));
    sequence.AppendInterval(FadeInInterval);
    sequence.Append(Tweens::Fade(canvasGroup, 1, FadeAndMoveDuration));
    sequence.Join(Tweens::MoveX(&label, _iniPosX, FadeAndMoveDuration));
    sequence.SetTarget(this).SetLoops(-1);
}

void CampaignLabelAnimation::OnDisable()
{
    sequence.Kill();
    GetNode().SetAnchoredPosition({_iniPosX, GetNode().AnchoredPosition().y});
}

// ArrowAnimation

void ArrowAnimation::Start()
{
    // The place is read once. With the defaults an arrow at 50 goes to 60 and back, half a second
    // each way.
    Tweens::LocalMoveX(&GetNode(), GetNode().LocalPosition().x + move, duration)
        .SetEase(ease)
        .SetLoops(-1, engine::LoopType::Yoyo);
}

} // namespace k7n
