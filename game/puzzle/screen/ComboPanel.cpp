/*
 * Shows a turn's combo in a ring, with small numbers over the cells, orbs that fly to the ring and
 * a word for the result. Init ties it to the play: orbShown leads to OnOrb, which starts the
 * marks, and comboReset to OnReset, which starts the fade. A new count is noticed by Update, which
 * compares comboCount with shownCombo. The tracks are started against the play's clock, and Update
 * samples them and writes the values to the scene.
 */
#include "game/puzzle/screen/ComboPanel.h"

#include "client/frame/GradientUtil.h"
#include "engine/anim/Particles.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Graphic.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/PassiveSkillController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/screen/BoardView.h"
#include "game/puzzle/screen/Paint.h"

#include <algorithm>
#include <cmath>

namespace k7n::Puzzle {

REGISTER_COMPONENT(ComboMark, engine::Component, group, countText)
REGISTER_COMPONENT(ComboPanel, engine::Component, comboSquare, comboCircle, comboCountText, comboText,
                   autoSkillEffect, wordText, wordSparks, comboSmallText, comboOrb)

using engine::Ease;

// Marks

void ComboMark::ShowNumber(int combo, Vec2 at, double now)
{
    // Has to match the last key of the tracks, as the mark may be reused from then on: started at
    // 10.0, it begins to fade at 10.5 and is free at 10.62.
    end = now + 0.62;
    countText->SetText(std::to_string(combo));
    position.Set(at);
    position.Play({{0.12F, at}, {0.62F, at + Vec2{0, 14}, Ease::Linear}}, now);
    scale.Set({0.8F, 0.8F});
    scale.Play({{0.08F, {1.3F, 1.3F}}, {0.18F, {1, 1}}}, now);
    alpha.Set({1, 1});
    alpha.Play({{0.5F, {1, 1}}, {0.62F, {}}}, now);
}

// Turns the mark so that its stretched x axis points along the way. Alpha is left alone, so a mark
// that has shown a number, and ended at alpha 0, must not come here; the two separate pools see to
// that.
void ComboMark::Fly(Vec2 from, Vec2 to, double now)
{
    constexpr float Seconds = 0.4F;
    end = now + static_cast<double>(Seconds);
    position.Set(from);
    position.Play({{Seconds, to, Ease::OutQuad}}, now);
    const Vec2 way = to - from;
    GetNode().SetAngle(std::atan2(way.y, way.x) * 57.29578F);
    scale.Set({0.4F, 1});
    scale.Play({{0.15F, {1.2F, 1}}, {Seconds, {0.6F, 1}}}, now);
}

void ComboMark::Animate(double now)
{
    const bool isShown = !IsFree(now);
    GetNode().SetActive(isShown);
    if (!isShown)
        return;
    GetNode().SetLocalPosition(position.At(now));
    GetNode().SetScale(scale.At(now));
    group->SetAlpha(alpha.At(now).x);
}

// The counter

void ComboPanel::Init(Play* newPlay, engine::Node* newBoard)
{
    using enum GradientType;
    constexpr std::array Gradients{ComboBg_AllAttribute, ComboBg_Sun, ComboBg_Moon, ComboBg_Star};
    play = newPlay;
    board = newBoard;
    material = Paint(*comboCircle, "Puzzle/ComboRing");
    // Anything below All is raised to All before it becomes an index, and Gradients has to follow
    // the order of the enum.
    const auto attribute = static_cast<std::size_t>(std::max(play->attribute, CardAttributeCode::All));
    const TwoColorsGradient& colors =
        *GradientUtil::GetTwoColorsGradient(play->isCoinStage ? CoinStage : Gradients[attribute]);
    material->SetColor("_BottomColor", colors.LeftColor);
    material->SetColor("_TopColor", colors.RightColor);
    comboSquare->SetAlpha(0);
    wordPlace = wordText->GetNode().AnchoredPosition();
    play->combo->orbShown.Add(Bind(this, &ComboPanel::OnOrb));
    play->combo->comboReset.Add(Bind(this, [this](int) { OnReset(); }));
}

// Reuses a mark whose time is over, or copies the sample when all are busy. Nothing is reserved:
// the mark stays free until ShowNumber or Fly sets its end, so one of them must follow before the
// next call.
ComboMark& ComboPanel::Free(std::vector<Ref<ComboMark>>& marks, const Ref<ComboMark>& sample) const
{
    const double now = play->Now();
    const auto free = std::ranges::find_if(marks, [now](const auto& mark) { return mark->IsFree(now); });
    if (free != marks.end())
        return **free;
    return *marks.emplace_back(engine::Instantiate(sample, sample->GetNode().Parent()));
}

/// Blocks that go together lie side by side: their numbers stand on one another then.
Vec2 ComboPanel::RoomFor(Vec2 smallText, double now) const
{
    constexpr Vec2 Size{140, 84};
    // Lifts the place above a live number that it would touch. With one at (0, 20), a new one at
    // (70, 20) goes to y = 20 + 84 = 104, while one at (150, 20) stays.
    for (const auto& other : comboSmallTexts) {
        const Vec2 away = other->At(now) - smallText;
        if (!other->IsFree(now) && std::abs(away.x) < Size.x && std::abs(away.y) < Size.y)
            smallText.y = other->At(now).y + Size.y;
    }
    return smallText;
}

void ComboPanel::OnOrb(Vec2 cell)
{
    const double now = play->Now();
    const engine::Node& space = *comboOrb->GetNode().Parent();
    const Vec2 from = space.ToLocal(board->ToWorld(BoardView::ToLocal(cell)));
    const Vec2 rim = space.ToLocal(comboCircle->GetNode().ToWorld({-92, 0}));
    constexpr int MostNumbers = 99;
    if (const int combo = play->combo->comboCount; combo <= MostNumbers) {
        const Vec2 at = RoomFor(from + Vec2{0, 20}, now);
        Free(comboSmallTexts, comboSmallText).ShowNumber(combo, at, now);
    }
    Free(comboOrbs, comboOrb).Fly(from, rim, now);
}

void ComboPanel::ShowCombo(int combo, double now)
{
    // 0 marks the first count after a reset: the ring comes in, and a word that is still there
    // rises to make room.
    if (shownCombo == 0) {
        alpha.Play({{0.15F, {1, 1}}}, now);
        wordRise.Play({{0.15F, {1, 0}}}, now);
    }
    shownCombo = combo;
    comboCountText->SetText(std::to_string(combo));
    comboCountText->SetFontSize(combo > 99 ? 86.0F : combo > 9 ? 112.0F : 124.0F);
    squareScale.Play({{0.15F, {1.2F, 1.2F}}, {0.3F, {1, 1}}}, now);
    captionScale.Play({{0.1F, {1.3F, 1.3F}}, {0.2F, {1, 1}}}, now);
    countOffset.Set({0, -10});
    countOffset.Play({{0.2F, {0, 10}, Ease::Linear}, {0.3F, {}}}, now);
}

void ComboPanel::OnReset()
{
    const double now = play->Now();
    // Makes the next count a first one again, even if the number is the same. comboCount has to be
    // 0 by the next Update, or the old count would come up again.
    shownCombo = 0;
    wordRise.Set({});
    flash.Set({});
    flash.Play({{0.5F, {1, 0}, Ease::Linear}}, now);
    squareScale.Play({{0.3F, {1, 1}}, {0.7F, {1.2F, 1.2F}, Ease::Linear}}, now);
    alpha.Play({{0.3F, {0.7F, 0.7F}}, {0.5F, {0.4F, 0.4F}}, {1, {}}}, now);
}

void ComboPanel::ShowWord(PuzzleVoiceType word)
{
    struct Word
    {
        std::string_view text, style, cue;
    };
    constexpr std::array Words{Word{"<size=70%>OH NO...", "PuzzleWordSad", ""},
                               Word{"OK!", "PuzzleWordOK", "OK"},
                               Word{"COOL!", "PuzzleWordCool", "COOL"},
                               Word{"GREAT!", "PuzzleWordGreat", "GREAT"},
                               Word{"STYLISH!", "PuzzleWordStylish", "STYLISH"},
                               Word{"MARVELOUS!!", "PuzzleWordMarvelous", "MERVELOUS"}};
    // Words has to follow the enum from Sad on. The subtraction is unsigned, so a value before Sad
    // wraps to a huge index and the one size test turns down both ends.
    const auto index = static_cast<std::size_t>(word) - static_cast<std::size_t>(PuzzleVoiceType::Sad);
    if (index >= Words.size() || play->board->puzzleStatus == PuzzleStatus::story)
        return;
    const double now = play->Now();
    wordText->SetText(std::string("<i>").append(Words[index].text));
    wordText->SetStyle(std::string(Words[index].style));
    wordScale.Set({1.7F, 1.7F});
    wordScale.Play(
        {{0.16F, {0.92F, 0.92F}, Ease::OutQuad}, {0.26F, {1, 1}}, {1.5F, {1.06F, 1.06F}, Ease::Linear}}, now);
    // With a count on show the word starts above the ring at once. Otherwise it takes the ring's
    // place until ShowCombo lifts it.
    wordRise.Set({shownCombo > 0 ? 1.0F : 0.0F, 0});
    wordAlpha.Set({});
    wordAlpha.Play({{0.1F, {1, 1}}, {1.3F, {1, 1}}, {1.6F, {}}}, now);
    if (word >= PuzzleVoiceType::Great) {
        wordSparks->GetNode().SetAnchoredPosition(WordPlace(now));
        wordSparks->Clear();
        wordSparks->Play();
    }
    if (!Words[index].cue.empty())
        play->screen->PlayPuzzleSE(Words[index].cue);
}

Vec2 ComboPanel::WordPlace(double now) const
{
    // Added to the place that Init stored, so that rises never add up. At a full rise the word is
    // 118 units higher, and Update shrinks it to 1 - 0.38 = 0.62.
    return wordPlace + Vec2{0, 118 * wordRise.At(now).x};
}

void ComboPanel::HideWord()
{
    wordAlpha.Set({});
    wordSparks->Clear();
}

void ComboPanel::Update()
{
    if (!play)
        return;
    const double now = play->Now();
    // Comes before the tracks are read, so that a new count starts in this frame. A count of 0 is
    // left to OnReset, which fades the ring.
    if (const int combo = play->combo->comboCount; combo != shownCombo && combo > 0)
        ShowCombo(combo, now);
    comboSquare->SetAlpha(alpha.At(now).x);
    comboSquare->GetNode().SetScale(squareScale.At(now));
    comboText->SetScale(captionScale.At(now));
    comboCountText->GetNode().SetAnchoredPosition(countOffset.At(now));
    wordText->SetAlpha(wordAlpha.At(now).x);
    wordText->GetNode().SetScale(wordScale.At(now) * (1 - 0.38F * wordRise.At(now).x));
    wordText->GetNode().SetAnchoredPosition(WordPlace(now));
    material->SetFloat("_FlashTime", flash.At(now).x);
    const bool isRaised = play->passiveSkill->IsTargetSkillContinued(PassiveSkillType::ComboBonus);
    autoSkillEffect->SetAlpha(isRaised ? 0.5F - 0.5F * std::cos(static_cast<float>(now) * 4.5F) : 0);
    for (const auto* marks : {&comboSmallTexts, &comboOrbs}) {
        for (const auto& mark : *marks)
            mark->Animate(now);
    }
}

} // namespace k7n::Puzzle
