#pragma once

#include "client/frame/Mvp.h"
#include "engine/anim/Animator.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "schema/enums/Spin.h"

#include <string>
#include <string_view>
#include <vector>

namespace k7n {

class AudioManager;

/// A sign above a small character: a heart, a drop of sweat, notes; with or without a bubble around it.
class SpinHeadEffectController : public engine::Component
{
    COMPONENT(SpinHeadEffectController)

public:
    void ShowData(SpinSpeechBubbleTypeCode type, std::string_view headEffectName,
                  SpinHeadEffectDisplayType displayType, float playingSpeed, bool isReverse);
    /// Ends when it has gone.
    Task<> Stop();

private:
    Task<> PlaySound(std::string cue);
    void ShowBubble(bool isReverse);

    Inject<AudioManager> audio;
    Ref<engine::CanvasGroup> headEffectCanvasGroup;
    Ref<engine::Image> speechBubbleImage;
    Ref<engine::Node> effectContentParent;
    std::vector<Own<engine::Sprite>> speechBubbleSpriteList; ///< By the bubble's type, from 1 on.

    Ref<engine::Animator> animatorAtPlaying;
    SpinSpeechBubbleTypeCode bubbleType{};
    float speed = 1;
};

/// The backdrops of the three stages.
class SpinMiniCharaDirectingBgController : public engine::Component
{
    COMPONENT(SpinMiniCharaDirectingBgController)

public:
    using Pictures = std::vector<engine::Optional<engine::Graphic>>;
    /// None for a stage that isn't there.
    const Pictures* GetBgObject(SpinBaseCode spinBaseCode) const;
    void FadeBg(SpinBaseCode spinBaseCode, float alphaValue, float duration) const;

private:
    Pictures spriteRenderers_Base001;
    Pictures spriteRenderers_Base002;
    Pictures spriteRenderers_Base003;
};

} // namespace k7n
