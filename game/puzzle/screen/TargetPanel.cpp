/*
 * Builds an icon for each target of the stage and keeps it in step with the score. Init creates
 * the icons in the order of the score's targets, so that one index serves both lists; until then
 * Update does nothing. Update carries the remaining counts over, ticks off finished targets one at
 * a time and moves the animations on. GetTargetPos tells where a piece should fly, and OnArrived
 * makes the icon there bounce.
 */
#include "game/puzzle/screen/TargetPanel.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/UtilText.h"
#include "engine/anim/Particles.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/ScoreManager.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(TargetIcon, engine::Component, targetImage, rankText, countFrame, gauge, countText, tick,
                   sparks)
REGISTER_COMPONENT(TargetPanel, engine::Component, targetIconTemplate)

namespace {

constexpr Vec2 GaugeSize{133, 27};
constexpr float RowHeight = 60;
constexpr double CompletionSeconds = 0.5;

} // namespace

std::string TargetPictureName(const PieceInfo& info)
{
    const bool hasBurden = PuzzleUtil::IsWithin(info.id, PuzzleUtil::pieceId_addition_moyamoya);
    return hasBurden ? "piece_icon_" + std::to_string(static_cast<int>(info.id)) : info.mainSprite;
}

// One target.

void TargetIcon::SetTarget(std::string_view picture, std::string_view letter, int count, bool isAlone)
{
    // At least 1, since UpdateCount divides by it.
    maxCount = std::max(count, 1);
    targetImage->GetNode().SetActive(!picture.empty());
    if (!picture.empty())
        targetImage->SetSprite(ResourceManager::LoadDirect<engine::Sprite>(picture));
    rankText->SetText("<i>" + std::string(letter));
    rankText->SetStyle(letter.empty() ? "" : "Rank" + std::string(letter));
    tick->SetActive(false);
    countFrame->GetNode().SetAnchoredPosition(isAlone ? Vec2{0, -56} : Vec2{120, 0});
    UpdateCount(count, 0);
}

void TargetIcon::UpdateCount(int remaining, double now)
{
    // The count starts at -1, so the first call with 0 or more gets through. Later the gauge's
    // movement begins anew just when the number changes; otherwise each update would restart it.
    if (remaining == shownCount)
        return;
    shownCount = remaining;
    countText->SetText(Util::GroupDigits(remaining));
    // With a maximum of 20 and 5 left, the gauge goes to 0.25 of its width within 0.2 seconds,
    // from wherever it is now.
    fillAmount.Play({{0.2F, {static_cast<float>(remaining) / static_cast<float>(maxCount), 0}}}, now);
}

bool TargetIcon::Complete()
{
    // The flag is set and its old value tested in one step, so a second call changes nothing and
    // returns false.
    if (std::exchange(isComplete, true))
        return false;
    constexpr auto Mint = engine::Color::FromRgb(0x33FFCC);
    countFrame->fill = Mint;
    countFrame->frame = Mint;
    countFrame->SetDirty();
    countText->GetNode().SetActive(false);
    gauge->GetNode().SetActive(false);
    tick->SetActive(true);
    return true;
}

void TargetIcon::Bounce(double now)
{
    // Stops count from the beginning: the picture is largest at 0.08 seconds and back at its size
    // at 0.25. A bounce during another starts from the present scale.
    scale.Play({{0.08F, {1.25F, 1.25F}}, {0.25F, {1, 1}}}, now);
    sparks->Clear();
    sparks->Play();
}

void TargetIcon::Animate(double now)
{
    targetImage->GetNode().SetScale(scale.At(now));
    gauge->GetNode().SetSize({GaugeSize.x * fillAmount.At(now).x, GaugeSize.y});
}

// All of them.

void TargetPanel::Init(Play* newPlay)
{
    play = newPlay;
    const auto& targets = play->score->Targets();
    GetNode().SetActive(!targets.empty());
    const bool isAlone = targets.size() == 1;
    // Three targets, for example, need 60 * 3 + 34 = 214.
    const float height = isAlone ? 192 : RowHeight * static_cast<float>(targets.size()) + 34;
    GetNode().SetHeight(height);
    for (std::size_t i = 0; i < targets.size(); ++i) {
        const ScoreManager::TargetCondition& target = targets[i];
        auto* icon = engine::Instantiate(*targetIconTemplate, &GetNode())->Get<TargetIcon>();
        // Rows go down by RowHeight: -54, -114, -174 and so on.
        icon->GetNode().SetAnchoredPosition(isAlone ? Vec2{0, -86}
                                                    : Vec2{-80, -54 - RowHeight * static_cast<float>(i)});
        // An id without info gives an empty picture, which hides the image. The letter is written
        // for id 0 alone.
        const PieceInfo* info = play->board->FindInfo(static_cast<PieceId>(target.id));
        icon->SetTarget(info ? TargetPictureName(*info) : "",
                        target.id == 0 ? EnumName(play->score->RankOf(target.targetValue)) : "",
                        target.targetValue, isAlone);
        targetIcons.emplace_back(icon);
    }
}

void TargetPanel::Update()
{
    if (!play)
        return;
    const double now = play->Now();
    const auto& targets = play->score->Targets();
    for (std::size_t i = 0; i < targetIcons.size(); ++i) {
        // Relies on the score keeping its targets in the same number and order as in Init.
        targetIcons[i]->UpdateCount(targets[i].Remaining(), now);
        // Complete changes the icon, so it must be the last test. If two targets are finished at
        // 10.0, the first is ticked off then and the second in the first update from 10.5 on.
        if (targets[i].IsComplete() && now >= nextCompletion && targetIcons[i]->Complete())
            nextCompletion = now + CompletionSeconds;
        targetIcons[i]->Animate(now);
    }
}

std::optional<std::size_t> TargetPanel::IndexOf(PieceId id) const
{
    const auto& targets = play->score->Targets();
    const auto found = std::ranges::find(targets, static_cast<int>(PuzzleUtil::WithoutCoin(id)),
                                         &ScoreManager::TargetCondition::id);
    if (found == targets.end())
        return std::nullopt;
    return static_cast<std::size_t>(found - targets.begin());
}

std::optional<Vec2> TargetPanel::GetTargetPos(PieceId id) const
{
    const auto index = IndexOf(id);
    return index ? std::optional(targetIcons[*index]->GetNode().WorldPosition()) : std::nullopt;
}

void TargetPanel::OnArrived(PieceId id)
{
    if (const auto index = IndexOf(id))
        targetIcons[*index]->Bounce(play->Now());
}

} // namespace k7n::Puzzle
