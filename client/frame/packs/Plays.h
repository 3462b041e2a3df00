#pragma once

#include "client/frame/CardData.h"
#include "client/frame/StageData.h"
#include "client/frame/services/Stories.h"
#include "schema/files/SaveData.h"

#include <functional>

/// What a puzzle is played with.
namespace k7n::Puzzle {

struct PuzzleSceneDataPack
{
    engine::Shared<TeamSetting::PuzzleTeamData> PuzzleStagePartyData;
    Own<k7n::SupportCardData> SupportCardData;
    Own<StageData> stageData;
    /// What follows the tutorial's puzzle, in place of the results.
    Delegate<void()> leavePuzzleSceneActionWithoutClearAnimation;
};

} // namespace k7n::Puzzle
