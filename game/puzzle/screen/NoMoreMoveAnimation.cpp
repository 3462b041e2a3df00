/*
 * Lights the areas above and below the board while SP rise by themselves. Update watches the skill
 * controller: when the rise becomes active, Show starts the entrance once, and while it is shown,
 * the scale, colours and arrows are set from the play's clock. Being active and being shown are
 * kept apart, so a pause in showing does not start the entrance again.
 */
#include "game/puzzle/screen/NoMoreMoveAnimation.h"

#include "engine/draw/Image.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"

#include <cmath>

namespace k7n::Puzzle {

REGISTER_COMPONENT(NoMoreMoveAnimation, engine::Component, banner, topGradientImage, bottomGradientImage,
                   topArrowImage, bottomArrowImage)

using engine::Color;

namespace {

constexpr float EntranceSeconds = 0.5F;
constexpr Color TopGradientTop{0.208F, 0.110F, 0.700F, 1};
constexpr Color TopGradientBottom{0.612F, 0.130F, 0.643F, 1};
constexpr Color BottomGradientTop{0.271F, 0.212F, 0.557F, 1};
constexpr Color BottomGradientBottom{0.459F, 0.192F, 0.643F, 1};

Color Mix(const Color& color, float white)
{
    return {color.r + (1 - color.r) * white, color.g + (1 - color.g) * white, color.b + (1 - color.b) * white,
            color.a};
}

/// Comes up, climbs and goes, within a second.
void ShowArrow(engine::Graphic& arrow, float time, float delay, float from, float to)
{
    // The fade out begins when the fade in is done. With a delay of 0.15 the arrow is full at 0.3
    // and gone at 0.6. The climb ignores the delay and runs through the whole second.
    const float rise = std::clamp((time - delay) / 0.15F, 0.0F, 1.0F);
    const float fall = std::clamp((time - delay - 0.15F) / 0.3F, 0.0F, 1.0F);
    arrow.SetAlpha(rise - fall);
    arrow.GetNode().SetAnchoredPosition({0, from + (to - from) * time});
}

} // namespace

void NoMoreMoveAnimation::Init(Play* newPlay)
{
    play = newPlay;
    banner->SetActive(false);
}

void NoMoreMoveAnimation::Show()
{
    const double now = play->Now();
    if (play->session->isPlaying)
        play->screen->PlayPuzzleSE("no_more_move_sp_up");
    scale.Set({1.3F, 1.3F});
    scale.Play({{EntranceSeconds, {1, 1}}}, now);
    whiteness.Set({1, 0});
    whiteness.Play({{EntranceSeconds, {}, engine::Ease::Linear}}, now);
    arrowsAt = now + static_cast<double>(EntranceSeconds);
}

void NoMoreMoveAnimation::ShowColors(double now)
{
    const float white = whiteness.At(now).x;
    // Saves repainting once the colours are at rest. Mix gives back the exact colour for a white
    // of 0, so the comparison holds after the last paint, and one box is enough as both are
    // painted together.
    if (white == 0 && topGradientImage->fillEnd.r == TopGradientTop.r)
        return;
    const auto paint = [white](engine::BoxGraphic& box, const Color& top, const Color& bottom) {
        box.fill = Mix(bottom, white);
        box.fillEnd = Mix(top, white);
        box.SetDirty();
    };
    paint(*topGradientImage, TopGradientTop, TopGradientBottom);
    paint(*bottomGradientImage, BottomGradientTop, BottomGradientBottom);
}

void NoMoreMoveAnimation::PlayArrowAnimation(double now)
{
    // Stays at 0 until the entrance is over, and both arrows are invisible at 0. They are also
    // gone before the second ends, so the jump back to the start can't be seen.
    const auto time = static_cast<float>(std::fmod(std::max(now - arrowsAt, 0.0), 1.0));
    ShowArrow(*bottomArrowImage, time, 0, -6, 10);
    ShowArrow(*topArrowImage, time, 0.15F, 10, 26);
}

void NoMoreMoveAnimation::Update()
{
    if (!play)
        return;
    const SpSkillController& skill = *play->spSkill;
    // Acts on a change only, so Show runs once for each start and hasStarted is ready for the next
    // one when the rise ends.
    if (skill.IsAutoSpAddActive != hasStarted) {
        hasStarted = skill.IsAutoSpAddActive;
        if (hasStarted)
            Show();
    }
    const bool isShown = skill.IsAutoSpAddShown();
    banner->SetActive(isShown);
    if (!isShown)
        return;
    const double now = play->Now();
    // Each light by itself: as a whole they would swing over the score.
    for (const auto& light : {topGradientImage, bottomGradientImage})
        light->GetNode().SetScale(scale.At(now));
    ShowColors(now);
    PlayArrowAnimation(now);
}

} // namespace k7n::Puzzle
