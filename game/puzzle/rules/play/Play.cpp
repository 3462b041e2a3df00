/*
 * Builds one play and starts its parts in a fixed order. The constructor creates the parts with a
 * pointer to the half-built play, and `Start` then hands them the stage, the party and what
 * `setup` still holds. The board gets its piece records before its map, and the session comes
 * last, when the board is laid out.
 */
#include "game/puzzle/rules/play/Play.h"

#include "engine/core/Loop.h"
#include "game/puzzle/rules/board/StageMap.h"
#include "game/puzzle/rules/play/ChapterGimmicks.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/GimmickController.h"
#include "game/puzzle/rules/play/PassiveSkillController.h"
#include "game/puzzle/rules/play/PhaseManager.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/PuzzleActionTimerController.h"
#include "game/puzzle/rules/play/PuzzleLifeController.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"

namespace k7n::Puzzle {

Part::Part(Play* play) : play(play) {}

// Members are made in the order of the header: the party is moved out of `given` first, and
// `setup`, declared last, takes the rest. So read `party`, not `setup.party`, and let no part's
// constructor ask for a part created after it.
Play::Play(Setup given)
    : stage(given.stage), attribute(given.attribute), isCoinStage(given.isCoinStage), isStory(given.isStory),
      random(given.seed), party(std::move(given.party)), screen(engine::New<IPuzzleScreen>()),
      board(engine::New<PieceManager>(this)), session(engine::New<SessionManager>(this)),
      score(engine::New<ScoreManager>(this)), combo(engine::New<ComboCounter>(this)),
      life(engine::New<PuzzleLifeController>(this)), spSkill(engine::New<SpSkillController>(this)),
      passiveSkill(engine::New<PassiveSkillController>(this)), gimmicks(engine::New<GimmickController>(this)),
      timers(engine::New<PuzzleActionTimerController>(this)), phases(engine::New<PhaseManager>(this)),
      fever(engine::New<PuzzleFeverController>(this)),
      chapterGimmick(engine::New<ChapterGimmickController>(this)),
      seekBarGimmick(engine::New<SeekBarGimmickController>(this)), setup(std::move(given))
{
}

Play::~Play() = default;

void Play::Start()
{
    const PuzzlePrototype::Phase& phase = *stage->phaseList[0];
    board->Init(setup.options, std::move(setup.pieces));
    score->Init(stage->targetInfoList, *stage->scoreInfo.scoreRank.Find("ssRank"), setup.highScore,
                party.Omega(), setup.options.d2);
    combo->status =
        isCoinStage ? ComboCounter::ComboCounterStatus::NotReset : ComboCounter::ComboCounterStatus::Normal;
    // Below 1 the part keeps its defaults: five hearts, no damage per turn and no recovery.
    // `SessionDamage` then takes nothing, though a direct `Damage` still counts.
    if (stage->life.defaultValue >= 1)
        life->Init(static_cast<int>(stage->life.defaultValue), static_cast<int>(stage->life.damage),
                   stage->life.recoveryRate);
    spSkill->Init(party.skills, static_cast<float>(party.SpSkillCost),
                  stage->attributeInfo ? stage->attributeInfo->SpCost : 1);
    passiveSkill->Init(party);
    phases->Init();
    board->SetMapData(MapOfPhase(0));
    // The first chapter may have something to tell a piece.
    session->Init(phase, setup.bpm, setup.measure);
}

StageMap Play::MapOfPhase(std::size_t phase) const
{
    // `phase` isn't looked at for a stage of one phase; otherwise it has to be below the number of
    // phases.
    if (stage->phaseList.size() < 2)
        return StageMap::Read(*stage);
    return StageMap::Read(*stage, stage->phaseList[phase]->StartAxisX, stage->phaseList[phase]->StartAxisY);
}

double Play::Now() const
{
    return engine::Loop::Get().Time();
}

} // namespace k7n::Puzzle
