/*
 * Shows the skill's points as the fill of a ball and passes clicks on to the skill. Init colours
 * the material and binds to two events of the skill, whose handlers only start tracks. Update
 * reads these tracks against the clock that started them, play->Now(), and writes the values to
 * the material and the nodes.
 */
#include "game/puzzle/screen/SpGauge.h"

#include "client/frame/GradientUtil.h"
#include "engine/draw/Graphic.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"
#include "game/puzzle/screen/Paint.h"

#include <array>
#include <cmath>

namespace k7n::Puzzle {

REGISTER_COMPONENT(SpGauge, engine::Component, ball, word, spMaxTapIndicator)

void SpGauge::Init(Play* newPlay)
{
    using enum GradientType;
    constexpr std::array Gradients{SPGauge_AllAttribute, SPGauge_Sun, SPGauge_Moon, SPGauge_Star};
    play = newPlay;
    material = Paint(*ball, "Puzzle/SpBall");
    // A code below All counts as All; the result is the index into the four gradients.
    const auto attribute = static_cast<std::size_t>(std::max(play->attribute, CardAttributeCode::All));
    const TwoColorsGradient& colors =
        *GradientUtil::GetTwoColorsGradient(play->isCoinStage ? CoinStage : Gradients[attribute]);
    material->SetColor("_TopColor", colors.LeftColor);
    material->SetColor("_BottomColor", colors.RightColor);
    play->spSkill->rose.Add(Bind(this, &SpGauge::OnRose));
    play->spSkill->activated.Add(Bind(this, &SpGauge::PlayTapAnimation));
    ShowReady(false);
}

void SpGauge::OnRose()
{
    flash.Set({0.55F, 0});
    flash.Play({{0.45F, {}, engine::Ease::OutQuad}}, play->Now());
    scale.Play({{0.1F, {1.05F, 1.05F}}, {0.3F, {1, 1}}}, play->Now());
}

void SpGauge::PlayTapAnimation()
{
    const double now = play->Now();
    scale.Play({{0.12F, {0.9F, 0.9F}},
                {0.24F, {1, 1}},
                {0.54F, {1.5F, 1.5F}, engine::Ease::OutCubic},
                {0.541F, {1, 1}}},
               now);
    // The ball swells and fades from 0.24 to 0.54 s and stays invisible until 0.6 s. Within that
    // gap the scale jumps back to 1 and the fill to 0, so neither jump is seen.
    alpha.Play({{0.24F, {1, 1}}, {0.54F, {}}, {0.6F, {}}, {0.85F, {1, 1}}}, now);
    fill.Play({{0.54F, {1, 0}}, {0.541F, {}}}, now);
    // Update compares sp with this, so an sp of 0 doesn't start a new fill track over the one
    // above.
    shownSp = 0;
}

void SpGauge::ShowReady(bool isReady)
{
    isShownReady = isReady;
    spMaxTapIndicator->SetActive(isReady);
    material->SetFloat("_Full", isReady ? 1 : 0);
}

void SpGauge::OnPointerClick(engine::PointerEvent& /*event*/)
{
    if (play && play->session->isPlaying)
        play->spSkill->ActivateSpSkill().Forget();
}

void SpGauge::Update()
{
    if (!play)
        return;
    const double now = play->Now();
    const SpSkillController& skill = *play->spSkill;
    if (skill.sp != shownSp) {
        shownSp = skill.sp;
        fill.Play({{0.4F, {skill.sp / skill.spMax, 0}}}, now);
    }
    if (const bool isReady = skill.CanActivate(); isReady != isShownReady)
        ShowReady(isReady);
    // Tick 0 gives 0.14 and so a _Beat of 0.86; the peak of 1 comes at tick 3.44 and every 4 ticks
    // after it. Negative ticks count as 0, which holds the pulse still.
    const double beat = std::fmod(std::max(play->session->Ticks(), 0.0) / 4 + 0.14, 1.0);
    material->SetFloat("_Range", fill.At(now).x);
    material->SetFloat("_Flash", flash.At(now).x);
    material->SetFloat("_Beat", static_cast<float>(1 - beat));
    ball->SetAlpha(alpha.At(now).x);
    ball->GetNode().SetScale(scale.At(now));
    const float tap = isShownReady ? 1 + 0.08F * static_cast<float>(1 - beat) : 1;
    word->SetScale(tap);
    spMaxTapIndicator->SetScale(tap);
}

} // namespace k7n::Puzzle
