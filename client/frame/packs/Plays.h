#pragma once

#include "client/frame/CardData.h"
#include "client/frame/StageData.h"
#include "client/frame/services/Stories.h"

#include <functional>

/// What a puzzle and a story are played with.
namespace k7n::TeamSetting {

/// The team that goes into a puzzle, with the items that it brings.
struct PuzzleTeamData : engine::Object
{
    std::uint8_t TeamNo = 0;
    CharacterCardId TeamLeader{};
    CharacterCardId TeamMember1{};
    CharacterCardId TeamMember2{};
    CharacterCardId TeamMember3{};
    bool IsBringInItem1 = false;
    bool IsBringInItem2 = false;
    bool IsBringInItem3 = false;
    std::uint32_t BoostStaminaCount = 0;
};

} // namespace k7n::TeamSetting

namespace k7n::Puzzle {

struct PuzzleSceneDataPack
{
    Own<TeamSetting::PuzzleTeamData> PuzzleStagePartyData;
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
