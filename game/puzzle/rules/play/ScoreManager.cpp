/*
 * Turns deletions and direct bonuses into one score, and counts pieces towards the targets of the
 * stage and of its phase. Both ways of scoring end in Update, which works the score out anew from
 * two running sums, so that the power curve applies to all deletions together. Update also feeds
 * the target with id 0, and AddTarget those of pieces; CountTarget then reports what is reached.
 * Init has to come first: it sets the curve and appends the targets.
 */
#include "game/puzzle/rules/play/ScoreManager.h"

#include "game/puzzle/rules/play/PhaseManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"

#include <algorithm>
#include <cmath>

namespace k7n::Puzzle {

namespace {

constexpr int StockingBlocks = 5;

/// How much of the stock a block sets free, in percent: less at the beginning and at the end.
int ReleaseStep(int released, int comboCount)
{
    // With 40 percent released and a combo of 2, the base is 3 and the step 3 + min(2, 5) = 5. At
    // 0 percent even a long combo gives no more than 1 + 3 = 4.
    const bool isOuter = released < 15 || released >= 85;
    const bool isMiddle = released >= 30 && released < 70;
    const int base = isOuter ? 1 : isMiddle ? 3 : 2;
    return base + std::min(comboCount, base + 2);
}

template <class Targets>
auto Find(Targets& targets, int id)
{
    // Complete targets are passed over, so one that is reached is not counted or reported again,
    // and two targets with the same id fill up one after the other.
    const auto found = std::ranges::find_if(targets, [id](const ScoreManager::TargetCondition& target) {
        return target.id == id && !target.IsComplete();
    });
    return found == targets.end() ? nullptr : &*found;
}

} // namespace

void ScoreManager::Init(const TargetInfos& targetInfos, int newSsRankScore, int newHighScore, float newOmega,
                        float newD2)
{
    ssRankScore = newSsRankScore;
    highScore = newHighScore;
    isReachedHighScore = highScore < 1;
    omega = newOmega;
    d2 = newD2;
    for (const auto& target : targetInfos)
        targets.push_back({target->targetId, target->value, 0});
    // A stage without targets is complete from the start, and completeCallback isn't called for
    // it.
    isCompleted = targets.empty();
}

// The score.

void ScoreManager::AddScore(int addition, int comboCount, bool isBlock)
{
    deleteScore += static_cast<float>(isBlock ? TakeFromStock(addition, comboCount) : addition);
    Update();
}

int ScoreManager::TakeFromStock(int addition, int comboCount)
{
    ++totalDeleteCount;
    if (totalDeleteCount <= StockingBlocks) {
        // For additions of 600 the first block stores 5 * 100 = 500 and scores 100, the fifth
        // stores 100 and scores 500. What the division by 6 drops is scored at once.
        const int part = (StockingBlocks + 1 - totalDeleteCount) * (addition / (StockingBlocks + 1));
        currentStockScore += part;
        totalStockScore = currentStockScore;
        return addition - part;
    }
    if (currentStockScore <= 0)
        return addition;
    const int step = ReleaseStep(releasedScoreRate, comboCount);
    releasedScoreRate += step;
    // The percentage is taken of the full stock, not of what is left: 4 percent of 1500 is 60.
    // From 100 percent on all the rest goes out, with whatever rounding left behind. The product
    // is formed in 64 bits so that it can't overflow.
    const int release =
        releasedScoreRate >= 100
            ? currentStockScore
            : std::min(static_cast<int>(std::int64_t{totalStockScore} * step / 100), currentStockScore);
    currentStockScore -= release;
    return addition + release;
}

void ScoreManager::AddScoreDirect(int addition)
{
    directAddedScore += addition;
    Update();
}

int ScoreManager::Whole(float points, float most)
{
    // Casting a float that is out of range to int is undefined, hence the limits come first. A NaN
    // comes out as `most`, because fmin and fmax prefer the number.
    return static_cast<int>(std::fmax(-most, std::fmin(points, most)));
}

void ScoreManager::Update()
{
    // Just below the largest int, which leaves about 147 million for directAddedScore in the sum.
    constexpr float MostPoints = 2e9F;
    score = directAddedScore + Whole(omega * std::pow(deleteScore, d2), MostPoints);
    if (!isReachedHighScore && score > highScore) {
        isReachedHighScore = true;
        OnReachedHighScore();
    }
    if (TargetCondition* target = Find(targets, 0))
        CountTarget(*target, score);
}

int ScoreManager::Threshold(PuzzleScoreRank rank) const
{
    constexpr std::array Factors{0.0F, 0.0F, 0.167F, 0.333F, 0.5F, 0.667F, 0.833F, 1.0F};
    // The rank's number is the index, so the table must keep the order of the enum.
    return static_cast<int>(static_cast<float>(ssRankScore) * Factors[static_cast<std::size_t>(rank)]);
}

PuzzleScoreRank ScoreManager::RankOf(int value) const
{
    using enum PuzzleScoreRank;
    // From the best rank down, so the first threshold that is met decides; a value equal to it is
    // enough.
    for (const PuzzleScoreRank rank : {SS, S, A, B, C, D}) {
        if (value >= Threshold(rank))
            return rank;
    }
    return E;
}

// Targets.

bool ScoreManager::AddTarget(PieceId id, int count, bool playTargetSe)
{
    const int plain = static_cast<int>(PuzzleUtil::WithoutCoin(id));
    TargetCondition* target = Find(targets, plain);
    if (target) {
        CountTarget(*target, target->currentValue + count);
        // isCompleted is read after CountTarget, so the piece that completes the stage already
        // gets the other sound.
        if (target->IsComplete() || (playTargetSe && count > 0))
            play->screen->PlayPuzzleSE(isCompleted ? "target_complete" : "target_count");
    }
    TargetCondition* phaseTarget = Find(phaseTargetConditions, plain);
    if (phaseTarget) {
        // Not through CountTarget, which takes the place from the address within `targets` and so
        // accepts elements of that list only.
        phaseTarget->currentValue += count;
        if (std::ranges::all_of(phaseTargetConditions, &TargetCondition::IsComplete))
            play->phases->StartNextPhase().Forget();
    }
    return target || phaseTarget;
}

void ScoreManager::CountTarget(TargetCondition& target, int value)
{
    target.currentValue = value;
    if (!target.IsComplete())
        return;
    targetReached(static_cast<int>(&target - targets.data()));
    if (isCompleted || !std::ranges::all_of(targets, &TargetCondition::IsComplete))
        return;
    // Set before the callback, so that completion is reported only once.
    isCompleted = true;
    completeCallback();
}

void ScoreManager::SetPhaseTargets(const TargetInfos& targetInfos)
{
    phaseTargetConditions.clear();
    for (const auto& target : targetInfos) {
        // Update looks for id 0 among the stage's targets only; here it would stay open and hold
        // up the phase.
        if (target->targetId != 0)
            phaseTargetConditions.push_back({target->targetId, target->value, 0});
    }
}

std::vector<PieceId> ScoreManager::GetTargetPieceIdList() const
{
    std::vector<PieceId> ids;
    for (const TargetCondition& target : targets) {
        if (!target.IsComplete())
            ids.push_back(static_cast<PieceId>(target.id));
    }
    return ids;
}

} // namespace k7n::Puzzle
