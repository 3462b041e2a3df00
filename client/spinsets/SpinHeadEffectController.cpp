/*
 * Shows a sign above a small character and fades the backdrops of the stages. ShowData has to come
 * before Stop: it wakes the node, starts the sound, pops up the bubble and creates the effect, and
 * it keeps the speed and bubble type that Stop needs to choose how the sign goes. FadeBg works by
 * itself, on the pictures that GetBgObject finds for a stage.
 */
#include "client/spinsets/SpinHeadEffectController.h"

#include "client/frame/services/Spin.h"
#include "client/media/AudioManager.h"
#include "engine/anim/Tween.h"
#include "engine/scene/Templates.h"

namespace k7n {

using engine::Ease;
using engine::Tweens;

REGISTER_COMPONENT(SpinHeadEffectController, engine::Component, headEffectCanvasGroup, speechBubbleImage,
                   effectContentParent, speechBubbleSpriteList)
REGISTER_COMPONENT(SpinMiniCharaDirectingBgController, engine::Component, spriteRenderers_Base001,
                   spriteRenderers_Base002, spriteRenderers_Base003)

namespace {

/// Small characters have ten units to one of the interface.
constexpr float Scale = 10;
constexpr float BubbleScale = 0.8F * Scale;
constexpr float PopSeconds = 0.5F;

} // namespace

void SpinHeadEffectController::ShowData(SpinSpeechBubbleTypeCode type, std::string_view headEffectName,
                                        SpinHeadEffectDisplayType displayType, float playingSpeed,
                                        bool isReverse)
{
    bubbleType = type;
    speed = playingSpeed;
    GetNode().SetActive(true);
    // Capitals from A to Z become small: "Sweat_Multiple" asks for "spin_se_sweat_multiple".
    std::string cue = "spin_se_";
    for (const char letter : headEffectName)
        cue += letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
    PlaySound(std::move(cue)).Forget();

    const bool hasBubble = bubbleType != SpinSpeechBubbleTypeCode::NoSpeechBubble;
    speechBubbleImage->GetNode().SetActive(hasBubble);
    if (hasBubble)
        ShowBubble(isReverse);

    // The template's name keeps its capitals. Without such a template the sound and the bubble are
    // all there is.
    const std::string content = "HeadEffect_" + std::string(headEffectName);
    if (!engine::HasTemplate(content))
        return;
    animatorAtPlaying = engine::Instantiate(content, effectContentParent)->Get<engine::Animator>();
    if (animatorAtPlaying) {
        animatorAtPlaying->SetSpeed(speed);
        animatorAtPlaying->SetInt("HeadEffectDisplayType", static_cast<int>(displayType));
    }
    if (isReverse && (headEffectName == "Sweat_Multiple" || headEffectName == "Shine"))
        effectContentParent->SetScale(engine::Vec2{-1, 1});
}

Task<> SpinHeadEffectController::PlaySound(std::string cue)
{
    const std::string sheet(ISpinUtil::SpinSeCueSheetName);
    // The sheet has to be there before a cue from it can play; ShowData doesn't wait for either.
    co_await audio->AddCueSheet({sheet, sheet + ".acb", ""}, true, true);
    audio->PlaySE(sheet, cue);
}

void SpinHeadEffectController::ShowBubble(bool isReverse)
{
    // Types count from 1 and the list from 0, so type 1 takes picture 0. ShowData keeps
    // NoSpeechBubble away from here.
    speechBubbleImage->SetSprite(speechBubbleSpriteList.at(static_cast<std::size_t>(bubbleType) - 1));
    speechBubbleImage->SetNativeSize();
    speechBubbleImage->GetNode().SetScale(engine::Vec2{isReverse ? 1.0F : -1.0F, 1});
    // Grows from nothing to 8, in 0.25 seconds at speed 2; the speed must not be 0.
    GetNode().SetScale(0);
    Tweens::Scale(&GetNode(), BubbleScale, PopSeconds / speed).SetEase(Ease::OutBack);
}

// The whole node shrinks if it popped up with a bubble, otherwise the group fades. The node is
// destroyed after that wait, which gets shorter with more speed, as in ShowBubble.
Task<> SpinHeadEffectController::Stop()
{
    if (!animatorAtPlaying)
        co_return;
    if (bubbleType != SpinSpeechBubbleTypeCode::NoSpeechBubble)
        co_await Tweens::Scale(&GetNode(), 0, PopSeconds / speed).SetEase(Ease::InBack).Wait();
    else
        co_await Tweens::Fade(headEffectCanvasGroup, 0, PopSeconds / speed).Wait();
    GetNode().Destroy();
}

// Backdrops

const SpinMiniCharaDirectingBgController::Pictures*
SpinMiniCharaDirectingBgController::GetBgObject(SpinBaseCode spinBaseCode) const
{
    switch (spinBaseCode) {
    case SpinBaseCode::Casino:
        return &spriteRenderers_Base001;
    case SpinBaseCode::Factory:
        return &spriteRenderers_Base002;
    case SpinBaseCode::AmusementPark:
        return &spriteRenderers_Base003;
    }
    return nullptr;
}

void SpinMiniCharaDirectingBgController::FadeBg(SpinBaseCode spinBaseCode, float alphaValue,
                                                float duration) const
{
    const Pictures* pictures = GetBgObject(spinBaseCode);
    if (!pictures)
        return;
    for (const auto& picture : *pictures) {
        if (!picture)
            continue;
        // An older fade would go on changing the alpha against the new value.
        Tweens::Kill(picture.Get());
        if (duration == 0)
            picture->SetAlpha(alphaValue);
        else
            Tweens::Fade(picture.Get(), alphaValue, duration);
    }
}

} // namespace k7n
