#pragma once

#include "engine/core/Delegate.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"
#include "game/puzzle/rules/play/Part.h"
#include "schema/files/Stage.h"

#include <array>
#include <vector>

namespace k7n::Puzzle {

/// The score, its rank, and the targets of the stage.
class ScoreManager final : public Part
{
public:
    using Part::Part;

    struct TargetCondition
    {
        int id = 0; ///< A piece, or 0 for the score.
        int targetValue = 0;
        int currentValue = 0;
        int Remaining() const { return targetValue > currentValue ? targetValue - currentValue : 0; }
        bool IsComplete() const { return currentValue >= targetValue; }
    };
    using TargetInfos = engine::List<engine::Shared<PuzzlePrototype::TargetInfo>>;

    /// `omega` is the team's strength.
    void Init(const TargetInfos& targetInfos, int ssRankScore, int highScore, float omega, float d2);

    int score = 0;
    /// Of what is deleted: many pieces count for ever less. The first blocks of a play pay in advance for the
    /// later ones, so that the score rises evenly.
    void AddScore(int addition, int comboCount, bool isBlock);
    /// Of skills and gimmicks, in full.
    void AddScoreDirect(int addition);
    PuzzleScoreRank RankOf(int value) const;
    PuzzleScoreRank GetPuzzleScoreRank() const { return RankOf(score); }
    /// A whole number that leaves room for sums: formulas that are tried out can give anything.
    static int Whole(float points, float most = 1e7F);
    /// Where a rank begins.
    int Threshold(PuzzleScoreRank rank) const;

    /// Counts pieces towards the targets of the stage and of its phase; tells whether one of them wants that
    /// kind.
    bool AddTarget(PieceId id, int count, bool playTargetSe);
    void SetPhaseTargets(const TargetInfos& targetInfos);
    /// Of all targets that are still open.
    std::vector<PieceId> GetTargetPieceIdList() const;
    const std::vector<TargetCondition>& Targets() const { return targets; }
    bool isCompleted = false; ///< All targets of the stage.

    engine::Event<> completeCallback;
    engine::Event<> OnReachedHighScore;
    /// A target, by its place among them, has been reached.
    engine::Event<int> targetReached;

private:
    int TakeFromStock(int addition, int comboCount);
    void Update();
    void CountTarget(TargetCondition& target, int value);

    int directAddedScore = 0;
    float deleteScore = 0;
    float omega = 1;
    float d2 = 1;
    int ssRankScore = 1;
    int highScore = 0;
    bool isReachedHighScore = false;

    int totalDeleteCount = 0;
    int currentStockScore = 0;
    int totalStockScore = 0;
    int releasedScoreRate = 0; ///< Percent.

    std::vector<TargetCondition> targets;
    std::vector<TargetCondition> phaseTargetConditions;
};

} // namespace k7n::Puzzle
