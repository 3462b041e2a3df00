#pragma once

#include "client/frame/CardData.h"
#include "client/frame/StageData.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/PuzzleRecords.h"

#include <functional>
#include <vector>

/// What the puzzle's maps and the team screens are opened with.
namespace k7n::PuzzleMap {

/// A stage of a map, with the sides that it offers.
struct PuzzleMapStageData : engine::Object
{
    k7n::PuzzleMapId PuzzleMapId{};
    k7n::PuzzleStageNo PuzzleStageNo{};
    std::vector<PuzzleType> PuzzleTypeList;
    k7n::MusicPuzzleStageId MusicPuzzleStageId{};
    bool IsSelected = false;
};

struct PuzzleMapTerminalSceneDataPack
{
    k7n::PuzzleMapId PuzzleMapId{1};
};
struct PuzzleMapStageSceneDataPack
{
    k7n::PuzzleMapId PuzzleMapId{};
    bool IsFadeInPlayed = false;
};
struct PuzzleMapAchievementSceneDataPack
{
    Own<PuzzleMapStageData> puzzleMapStageData;
    PuzzleType puzzleType{};
    // All three are set when the screen shows the result of a play.
    engine::Shared<PuzzleStageInfo> ActualPuzzleStageInfo;
    engine::Shared<PuzzleStageInfo> ResultPuzzleStageInfo;
    engine::Shared<k7n::PuzzleRewardAchievementInfo> PuzzleRewardAchievementInfo;
    std::function<void()> CloseWindowCallback;
    bool AutoClose = false;
    bool AcceptCurtainTap = false;
};

} // namespace k7n::PuzzleMap

namespace k7n::TeamSetting {

enum class TeamSelectManagementSceneOpenType : std::int32_t
{
    Puzzle = 1,
    Story = 2
};
struct TeamSelectSceneDataPack
{
    Own<SupportCardData> SupportCard;
    Own<k7n::StageData> StageData;
    std::uint8_t TeamNo = 0;
    bool IsApplyBlur = true;
};
struct TeamSelectManagementSceneDataPack
{
    k7n::CharacterId CharacterId{};
    std::uint8_t TeamNo = 0;
    Own<k7n::StageData> stageData;
    TeamSelectManagementSceneOpenType openType{};
};
struct TeamSelectCostumeChangeSceneDataPack
{
    k7n::CharacterId CharacterId{};
};

} // namespace k7n::TeamSetting

namespace k7n::Story {

struct StoryTeamSelectSceneDataPack
{
    Own<SupportCardData> SupportCard;
    Own<k7n::StageData> StageData;
    int TeamNo = 0;
};

} // namespace k7n::Story
