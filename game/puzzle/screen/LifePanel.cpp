/*
 * Draws the player's lives as a row of hearts and lights the screen's edges when one is lost or
 * the last is left. LifePanel listens to the life controller, compares the new life with shownLife
 * and tells each heart concerned whether it is the one lost or regained. The hearts start tracks,
 * which LifePanel::Update has them sample through Animate.
 */
#include "game/puzzle/screen/LifePanel.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleLifeController.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/SessionManager.h"

#include <cmath>

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleLifeHeart, engine::Component, heart, lostHeart, guard)
REGISTER_COMPONENT(LifePanel, engine::Component, hearts, dangerEdge)

void PuzzleLifeHeart::Show(bool isOn)
{
    isShownOn = isOn;
    heart->SetActive(isOn);
}

void PuzzleLifeHeart::PlayDown(bool isMain, double now)
{
    if (!isMain)
        return scale.Play({{0.08F, {0.86F, 0.86F}}, {0.3F, {1, 1}, engine::Ease::OutBack}}, now);
    // The heart is off from now on, so lostHeart shows at once, but Animate keeps the falling
    // heart active until the fallen track reaches 0 after half a second.
    isShownOn = false;
    scale.Play({{0.12F, {1.45F, 1.45F}, engine::Ease::OutQuad}, {0.5F, {0.5F, 0.5F}, engine::Ease::InQuad}},
               now);
    offset.Play({{0.12F, {0, 6}}, {0.5F, {0, -34}, engine::Ease::InQuad}}, now);
    fallen.Set({1, 0});
    fallen.Play({{0.2F, {1, 0}}, {0.5F, {}}}, now);
}

void PuzzleLifeHeart::PlayUp(bool isMain, double now)
{
    Show(true);
    // A fall leaves the offset at -34, so it has to go back before the heart springs up.
    offset.Set({});
    if (isMain)
        scale.Set({0.3F, 0.3F});
    const float top = isMain ? 1.4F : 1.15F;
    scale.Play({{0.18F, {top, top}}, {0.4F, {1, 1}, engine::Ease::OutBack}}, now);
}

void PuzzleLifeHeart::Animate(double now, bool isLast, bool isGuarded)
{
    const float left = isShownOn ? 1 : fallen.At(now).x;
    heart->SetActive(left > 0);
    // Jumps to 1 every half second and dies down to about 0.05, so the last heart swells to 1.18
    // and settles again.
    const auto beat = static_cast<float>(std::exp(-6 * std::fmod(now, 0.5)));
    heart->SetScale(scale.At(now) * (isLast && isShownOn ? 1 + 0.18F * beat : 1));
    heart->SetAnchoredPosition(offset.At(now));
    guard->SetAlpha(isGuarded && isShownOn ? 0.5F - 0.5F * std::cos(static_cast<float>(now) * 4.5F) : 0);
    lostHeart->GetNode().SetActive(!isShownOn);
}

void LifePanel::Init(Play* newPlay)
{
    play = newPlay;
    shownLife = play->life->Life;
    for (std::size_t i = 0; i < hearts.size(); ++i)
        hearts[i]->Show(static_cast<int>(i) < shownLife);
    play->life->damaged.Add(Bind(this, &LifePanel::OnDamaged));
    play->life->recovered.Add(Bind(this, &LifePanel::OnRecovered));
}

void LifePanel::OnDamaged()
{
    const double now = play->Now();
    const int life = play->life->Life;
    // Runs over the old life, so that the lost hearts are included: from 3 to 2, hearts 0 and 1
    // flinch and heart 2 falls. shownLife may change only afterwards, and life must not exceed the
    // number of hearts, as the index is not checked.
    for (int i = 0; i < shownLife; ++i)
        hearts[static_cast<std::size_t>(i)]->PlayDown(i >= life, now);
    shownLife = life;
    damage.Set({1, 0});
    damage.Play({{0.7F, {}, engine::Ease::OutQuad}}, now);
    play->screen->PlayPuzzleSE("life_damage");
}

void LifePanel::OnRecovered()
{
    const int life = play->life->Life;
    for (int i = 0; i < life; ++i)
        hearts[static_cast<std::size_t>(i)]->PlayUp(i >= shownLife, play->Now());
    shownLife = life;
}

void LifePanel::Update()
{
    if (!play)
        return;
    const double now = play->Now();
    const bool isLast = shownLife == 1 && play->session->isPlaying;
    for (const auto& heart : hearts)
        heart->Animate(now, isLast, play->life->guardIsActive);
    const auto beat = static_cast<float>(std::exp(-4 * std::fmod(now, 0.5)));
    // The stronger light wins. The last heart makes the edges pulse between about 0.3 and 0.6,
    // while a hit starts at 1 and fades within 0.7 seconds.
    const float alpha = std::max(damage.At(now).x, isLast ? 0.25F + 0.35F * beat : 0);
    dangerEdge->GetNode().SetActive(alpha > 0);
    dangerEdge->SetAlpha(alpha);
}

} // namespace k7n::Puzzle
