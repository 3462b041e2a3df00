#pragma once

#include "client/frame/CardData.h"
#include "client/frame/StageData.h"
#include "client/frame/services/Stories.h"
#include "schema/files/SaveData.h"

#include <functional>

/// What a puzzle and a story are played with.
namespace k7n::Puzzle {

struct PuzzleSceneDataPack
{
    engine::Shared<TeamSetting::PuzzleTeamData> PuzzleStagePartyData;
    Own<k7n::SupportCardData> SupportCardData;
    Own<StageData> stageData;
    /// What follows the tutorial's puzzle, in place of the results.
    std::function<void()> leavePuzzleSceneActionWithoutClearAnimation;
};

} // namespace k7n::Puzzle

namespace k7n::Story {

struct StorySceneDataPack
{
    std::string FileName; ///< The script.
    bool IsPlayVoice = true;
    std::function<void()> StoryEndCallback; ///< In place of going back to the screen before.
    k7n::TutorialStoryType TutorialStoryType{};
};

} // namespace k7n::Story
