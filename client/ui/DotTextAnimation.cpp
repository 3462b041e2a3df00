/*
 * Plays a wave over three dots, round after round. Each round runs one linear progress from 0 to 1
 * on unscaled time, which `ShowDots` gets as seconds and turns into an alpha for each dot.
 */
#include "client/ui/DotTextAnimation.h"

#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/text/Label.h"

#include <algorithm>

namespace k7n {

namespace {

constexpr int Dots = 3;
constexpr float DotDuration = 2.0F / 3;
constexpr float DotDelay = 17.0F / 60;

void ShowDots(engine::Label& label, float seconds)
{
    for (int i = 0; i < Dots; ++i) {
        // The second dot starts at 17/60, about 0.28 s, and is full at 0.95 s; the clamp keeps it
        // at 0 before and at 1 after.
        const float part = std::clamp((seconds - DotDelay * static_cast<float>(i)) / DotDuration, 0.0F, 1.0F);
        label.SetCharacterAlpha(i, engine::Evaluate(engine::Ease::InOutQuad, part));
    }
}

} // namespace

Task<> DotTextAnimation::PlayDotAnimation(CancellationToken token, Ref<engine::Label> dotText,
                                          Delegate<void()> onCancelAction)
{
    const auto registration = token.Register([onCancelAction] {
        if (onCancelAction)
            onCancelAction();
    });
    // 2 * 17/60 + 2/3, about 1.23 s: the moment the last dot is full.
    constexpr float cycle = DotDelay * (Dots - 1) + DotDuration;
    while (!token.IsCancellationRequested()) {
        dotText->SetText("...");
        if (!dotText->GetNode().IsActive())
            co_return;
        const auto step = [dotText](float part) {
            if (dotText)
                ShowDots(*dotText, part * cycle);
        };
        // Hides the dots at once, so that the new text isn't seen at full alpha before the first
        // step.
        step(0);
        co_await engine::Tweens::Progress(step, cycle)
            .SetEase(engine::Ease::Linear)
            .SetUnscaled()
            .Wait(token);
        co_await engine::NextFrame(token);
    }
}

} // namespace k7n
