/*
 * Follows the play's score by polling: Update compares it with the last target each frame and lets
 * the displayed number run after it. Rank and gauge depend on the displayed number, not on the
 * real score, so a letter lights up just as the number passes its threshold. Init must come first,
 * since nearly everything here asks the play for its clock, score or thresholds.
 */
#include "game/puzzle/screen/ScorePanel.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/GradientUtil.h"
#include "client/frame/UtilText.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/ScoreManager.h"

#include <cmath>

namespace k7n::Puzzle {

REGISTER_COMPONENT(ScorePanel, engine::Component, scoreText, scoreMultipleText, gauge, additionalGauge,
                   autoSkillEffect, rankLetters)

namespace {

using engine::Color;

constexpr Vec2 GaugeSize{446, 30};
constexpr double CountSeconds = 0.2;
constexpr float LetterSize = 20;
constexpr float CurrentLetterSize = 38;
constexpr Color LetterAhead = Color::FromRgb(0x6F6FA8);
constexpr Color ScoreColor{1, 1, 1, 1};
constexpr Color ScoreColorAfterSS{1, 1, 0, 1};
constexpr Color ScaleUpColor{0.9686F, 1, 0.5F, 1};
constexpr Color ScaleUpColorAfterSS{1, 0.6039F, 0.4196F, 1};

const TwoColorsGradient& ColorsOf(PuzzleScoreRank rank)
{
    // In the order of the ranks, which count from 1 for E, hence the minus one below.
    constexpr std::array Gradients{GradientType::ScoreE, GradientType::ScoreD, GradientType::ScoreC,
                                   GradientType::ScoreB, GradientType::ScoreA, GradientType::ScoreS,
                                   GradientType::ScoreSS};
    return *GradientUtil::GetTwoColorsGradient(Gradients[static_cast<std::size_t>(rank) - 1]);
}

void Resize(engine::BoxGraphic& gauge, float part)
{
    // The width stops at the full gauge, and a part of zero or less hides it altogether.
    gauge.GetNode().SetSize({GaugeSize.x * std::clamp(part, 0.0F, 1.0F), GaugeSize.y});
    gauge.GetNode().SetActive(part > 0);
}

} // namespace

void ScorePanel::Init(Play* newPlay)
{
    play = newPlay;
    StopAutoSkillEffectAnimation();
    // displayedScore starts at -1, so that this 0 counts as a change and text and gauge are drawn
    // at once.
    ShowScore(0);
    ShowRank(PuzzleScoreRank::E);
}

void ScorePanel::Update()
{
    if (!play)
        return;
    const double now = play->Now();
    // Comes before the scales are set: it may start their tracks, and ShowRank puts every letter
    // back to scale 1.
    CountUp(now);
    scoreText->GetNode().SetScale(textScale.At(now));
    // E has no letter; D, the second rank, is at index 0.
    if (rank != PuzzleScoreRank::E)
        rankLetters[static_cast<std::size_t>(rank) - 2]->GetNode().SetScale(letterScale.At(now));
    scoreMultipleText->SetAlpha(multipleAlpha.At(now).x);
    // Swings between 0 and 0.5, about once in 1.4 seconds.
    if (isAutoSkillActive)
        autoSkillEffect->SetAlpha(0.25F - 0.25F * std::cos(static_cast<float>(now) * 4.5F));
}

void ScorePanel::CountUp(double now)
{
    const int score = play->score->score;
    const bool hasReachedSS = rank == PuzzleScoreRank::SS;
    if (score != to) {
        // A score that changes during the count goes on from the number on screen, so nothing
        // jumps back.
        from = displayedScore;
        to = score;
        countStart = now;
        textScale.Play({{0.15F, {1.2F, 1.2F}}, {0.2F, {1, 1}}}, now);
        scoreText->SetColor(hasReachedSS ? ScaleUpColorAfterSS : ScaleUpColor);
    }
    if (displayedScore == to)
        return;
    const double part = (now - countStart) / CountSeconds;
    // From 1000 to 3000, after 0.1 of the 0.2 seconds, the part is 0.5 and 2000 is shown.
    if (part < 1)
        return ShowScore(from + static_cast<int>((to - from) * part));
    scoreText->SetColor(hasReachedSS ? ScoreColorAfterSS : ScoreColor);
    ShowScore(to);
}

void ScorePanel::ShowScore(int value)
{
    if (value == displayedScore)
        return;
    displayedScore = value;
    scoreText->SetText(Util::GroupDigits(value));
    const PuzzleScoreRank reached = play->score->RankOf(value);
    // Ranks only rise here; a falling number keeps the letter it has won.
    if (reached > rank) {
        letterScale.Set({1.6F, 1.6F});
        letterScale.Play({{0.2F, {0.9F, 0.9F}}, {0.3F, {1, 1}}}, play->Now());
        ShowRank(reached);
    }
    ShowGauge();
}

void ScorePanel::ShowGauge()
{
    // At least 1, so that a threshold of zero can't divide by zero.
    const auto best = static_cast<float>(std::max(play->score->Threshold(PuzzleScoreRank::SS), 1));
    const float part = static_cast<float>(displayedScore) / best;
    Resize(*gauge, part);
    // With SS at 10000 and 12500 displayed, the main gauge is full and this one a quarter full.
    Resize(*additionalGauge, part - 1);
}

void ScorePanel::ShowRank(PuzzleScoreRank newRank)
{
    rank = newRank;
    const TwoColorsGradient& colors = ColorsOf(rank);
    gauge->fill = colors.RightColor;
    gauge->fillEnd = colors.LeftColor;
    gauge->shadow = colors.RightColor;
    gauge->SetDirty();
    for (std::size_t i = 0; i < rankLetters.size(); ++i) {
        const auto letter = static_cast<PuzzleScoreRank>(i + 2);
        const bool isReached = letter <= rank;
        rankLetters[i]->SetFontSize(letter == rank ? CurrentLetterSize : LetterSize);
        rankLetters[i]->SetStyle(isReached ? "Rank" + std::string(EnumName(letter)) : "");
        rankLetters[i]->SetColor(isReached ? Color{} : LetterAhead);
        rankLetters[i]->GetNode().SetScale(1);
    }
}

void ScorePanel::ShowScoreMultipleText(float multi)
{
    std::array<char, 32> text;
    std::snprintf(text.data(), text.size(), "SCORE × %.2f", static_cast<double>(multi));
    scoreMultipleText->SetText(text.data());
    // Set anew each time, so that a second text during the fade is fully visible again.
    multipleAlpha.Set({1, 1});
    multipleAlpha.Play({{0.2F, {1, 1}}, {0.4F, {}}}, play->Now());
}

void ScorePanel::PlayAutoSkillEffectAnimation()
{
    isAutoSkillActive = true;
    autoSkillEffect->GetNode().SetActive(true);
}

void ScorePanel::StopAutoSkillEffectAnimation()
{
    isAutoSkillActive = false;
    autoSkillEffect->GetNode().SetActive(false);
}

} // namespace k7n::Puzzle
