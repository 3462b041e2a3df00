#pragma once

#include "engine/scene/Component.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"
#include "game/puzzle/rules/party/PuzzleParty.h"
#include "game/puzzle/rules/play/Part.h"

namespace engine {
class CanvasGroup;
}
namespace k7n {
class AudioManager;
class ITable;
} // namespace k7n

namespace k7n::Puzzle {

class AutoSkillPanel;
class ComboPanel;
class LifePanel;
class MoneyPanel;
class NoMoreMoveAnimation;
class ScorePanel;
class SpGauge;
class SpSkillAnimation;
class SpSkillComboAnimation;
class TargetAnimation;

/// What a play shows beside its board: hearts, skills, combo and coins.
class PuzzleHud final : public engine::Component, public engine::IUpdate
{
    COMPONENT(PuzzleHud)

public:
    /// The pictures and voices of the party's skills.
    static Task<> Load(AudioManager& audio, const PuzzleParty& party, CancellationToken token);
    void Init(Play* play, engine::Node* board, ScorePanel* score, const ITable& table);
    void Update() override;

    /// Before the play, what the stage wants.
    Task<> PlayTargetAnimation();
    /// A clock for a gimmick, at a place of the screen's.
    void PlayStopWatchAnimation(Vec2 position, float milliseconds);
    void ShowSessionResultWord(PuzzleVoiceType word);
    void HideSessionResultWord();

    // For the special skill.
    Task<> PlaySkillCutinAnimation();
    void PlaySpSkillComboAnimation(std::uint32_t comboCount);
    Task<> PlaySkillVoice(bool isPartner);
    Task<> PlayGimmickVoice(std::string cue);
    bool SpSkillAnimationIsPlaying = false;

private:
    void PrepareCutin(const ITable& table);
    void PrepareTargets();

    Inject<AudioManager> audio;
    Ref<Play> play;
    Ref<ScorePanel> scorePanel;
    bool isScoreRaised = false;

    Ref<engine::CanvasGroup> feverEdge;
    Ref<LifePanel> lifePanel;
    Ref<AutoSkillPanel> autoSkillPanel;
    Ref<SpGauge> spGauge;
    Ref<ComboPanel> comboPanel;
    Ref<MoneyPanel> moneyPanel;
    Ref<NoMoreMoveAnimation> noMoreMoveAnimation;
    Ref<SpSkillAnimation> spSkillAnimation;
    Ref<SpSkillComboAnimation> spSkillComboAnimation;
    Ref<TargetAnimation> targetAnimation;
};

} // namespace k7n::Puzzle
