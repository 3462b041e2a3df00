#pragma once

#include "client/frame/CardData.h"
#include "client/frame/StageData.h"
#include "client/frame/packs/PuzzleRules.h"
#include "client/frame/packs/StoryScene.h"
#include "schema/enums/Stories.h"
#include "schema/files/SaveData.h"
#include "schema/messages/Puzzle.h"

#include <array>
#include <functional>
#include <optional>
#include <vector>

/// What a puzzle is played with.
namespace k7n::Puzzle {

/// A card of a team that the makers put together by hand.
struct CardDebugData
{
    CharacterId Id{};
    CharacterId CombiCharaId{};
    CardAttributeCode AttributeCode{};
    float Aura = 0;
    float Visual = 0;
    float Charisma = 0;
    std::uint32_t AutoCost = 100;
    k7n::AutoSkillEffectId AutoSkillEffectId{};
    std::array<int, 6> AutoSkillValues{};
    k7n::LeaderSkillEffectId LeaderSkillEffectId{};
    std::array<int, 6> LeaderSkillValues{};
    k7n::CombinationEffectId CombinationEffectId{};
    std::array<int, 6> CombinationValues{};
};

/// One puzzle play: of a map's stage, of a story, of the tutorial, or of the makers. The class of `stageData`
/// tells which. It also goes from one play to the next when a stage is played again.
struct PuzzleSceneDataPack : RuleOptions
{
    engine::Shared<TeamSetting::PuzzleTeamData> PuzzleStagePartyData;
    Own<k7n::SupportCardData> SupportCardData;
    Own<StageData> stageData;
    bool isAuto = false;
    bool isLoop = false;

    // What only the makers' own stage selection sets.
    bool isDebug = false;
    bool showDebug = false;
    bool isLightMode = false;
    int delay = 0;
    int pieceSprOption = 0;
    int blockSprOption = 0;
    int skillActivationOption = 0;
    std::vector<CardDebugData> cardDebugDatas; ///< Five, or none.
    int ToneId = -1;                           ///< -1: as the player has set it.

    // What a loop of plays collects.
    bool useSameItemsInLoop = false;
    engine::List<engine::Shared<k7n::PuzzleRewardDropInfo>> PuzzleRewardDropInfoList;
    std::vector<Own<k7n::SupportCardData>> LoopResultSupportCardDataList;

    // The puzzle of a story.
    k7n::StoryTypeCode StoryTypeCode{};
    k7n::StoryTargetBaseId StoryTargetBaseId{};
    k7n::StoryTargetChapterId StoryTargetChapterId{};
    k7n::StoryTargetSectionNo StoryTargetSectionNo{};
    bool HasReadStory = false;
    std::optional<Story::StorySceneDataPack> StorySceneDataPack; ///< For what is told after the play.

    /// What follows the tutorial's puzzle, in place of the results.
    Delegate<void()> leavePuzzleSceneActionWithoutClearAnimation;
};

} // namespace k7n::Puzzle
