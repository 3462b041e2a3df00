#pragma once

#include "client/frame/packs/PuzzleRules.h"
#include "engine/core/Delegate.h"
#include "engine/math/Random.h"
#include "game/puzzle/rules/board/PieceInfo.h"
#include "game/puzzle/rules/party/PuzzleParty.h"
#include "game/puzzle/rules/play/Part.h"
#include "schema/files/Stage.h"

namespace k7n::Puzzle {

class ChapterGimmickController;
class ComboCounter;
class GimmickController;
class IPuzzleScreen;
class PassiveSkillController;
class PhaseManager;
class PieceManager;
class PuzzleActionTimerController;
class PuzzleFeverController;
class PuzzleLifeController;
class ScoreManager;
class SeekBarGimmickController;
class SessionManager;
class SpSkillController;
struct StageMap;

enum class GameOverType : std::int32_t
{
    Target = 0,
    Life = 1,
    CanNotMatch = 2
};

/// One play of a stage: all of its rules and their state, without a screen. `PuzzleManager` leads a player
/// through it; tests and the balance of stages play it by themselves, many times faster than the music.
///
/// Its parts live as long as it does and find each other through it. What is seen and heard goes to
/// `PieceManager::view` and to `screen`. All chance comes from `random`: the same seed and the same moves
/// make the same play.
class Play final : public engine::Object
{
public:
    struct Setup
    {
        engine::Shared<PuzzlePrototype::StageInfo> stage; ///< It has passed `FindFault`.
        RuleOptions options;
        PuzzleParty party;
        PieceInfos pieces;
        CardAttributeCode attribute = CardAttributeCode::All;
        int bpm = 120;
        int measure = 4; ///< Beats in a bar of the music.
        int highScore = 0;
        bool isCoinStage = false; ///< A fever from the first chapter to the last.
        bool isStory = false;
        std::uint64_t seed = 1;
    };
    explicit Play(Setup setup);
    ~Play() override;
    /// Once its screen listens: lays out the board and makes the clock ready for the first beat.
    void Start();
    /// The board of a phase: those of wide stages begin elsewhere.
    StageMap MapOfPhase(std::size_t phase) const;

    const engine::Shared<PuzzlePrototype::StageInfo> stage;
    const CardAttributeCode attribute;
    const bool isCoinStage;
    const bool isStory;
    engine::Random random;
    PuzzleParty party;
    bool isAutoPlay = false; ///< Or loop play.

    Own<IPuzzleScreen> screen; ///< The plain one shows nothing.
    Own<PieceManager> board;
    Own<SessionManager> session;
    Own<ScoreManager> score;
    Own<ComboCounter> combo;
    Own<PuzzleLifeController> life;
    Own<SpSkillController> spSkill;
    Own<PassiveSkillController> passiveSkill;
    Own<GimmickController> gimmicks;
    Own<PuzzleActionTimerController> timers;
    Own<PhaseManager> phases;
    Own<PuzzleFeverController> fever;
    Own<ChapterGimmickController> chapterGimmick;
    Own<SeekBarGimmickController> seekBarGimmick;

    // What the rules tell who leads the play.

    engine::Event<> started; ///< The first beat that counts.
    /// The music's last session is over: the stage is cleared if all targets are reached.
    engine::Event<> finished;
    engine::Event<GameOverType> failed;
    engine::Event<const StageMap&> boardChanged; ///< A phase on another part of the map begins.
    engine::Event<int> story;                    ///< A chapter begins with this story.

    /// Seconds of game time.
    double Now() const;

private:
    Setup setup;
};

} // namespace k7n::Puzzle
