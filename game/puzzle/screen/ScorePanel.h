#pragma once

#include "engine/scene/Component.h"
#include "game/puzzle/rules/play/Part.h"
#include "game/puzzle/screen/Track.h"
#include "schema/enums/Puzzle.h"

#include <vector>

namespace engine {
class BoxGraphic;
class Label;
} // namespace engine

namespace k7n::Puzzle {

/// The score, which counts up, and a gauge with the ranks that it reaches on its way.
class ScorePanel final : public engine::Component, public engine::IUpdate
{
    COMPONENT(ScorePanel)

public:
    void Init(Play* play);
    void Update() override;
    /// What the player reads while it counts up.
    int DisplayedScore() const { return displayedScore; }

    void ShowScoreMultipleText(float multi);
    /// While a skill raises the score.
    void PlayAutoSkillEffectAnimation();
    void StopAutoSkillEffectAnimation();

private:
    void CountUp(double now);
    void ShowScore(int value);
    void ShowRank(PuzzleScoreRank rank);
    void ShowGauge();

    Ref<Play> play;
    int displayedScore = -1;
    int from = 0;
    int to = 0;
    double countStart = 0;
    PuzzleScoreRank rank = PuzzleScoreRank::E;

    Track textScale{{1, 1}};
    Track letterScale{{1, 1}};
    Track multipleAlpha;
    bool isAutoSkillActive = false;

    Ref<engine::Label> scoreText;
    Ref<engine::Label> scoreMultipleText;
    Ref<engine::BoxGraphic> gauge;
    Ref<engine::BoxGraphic> additionalGauge; ///< What goes beyond the best rank.
    Ref<engine::BoxGraphic> autoSkillEffect;
    std::vector<Ref<engine::Label>> rankLetters; ///< From D to SS.
};

} // namespace k7n::Puzzle
