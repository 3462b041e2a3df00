#pragma once

#include "client/frame/CardData.h"
#include "client/frame/StageData.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/PuzzleRecords.h"

#include <array>
#include <functional>
#include <optional>
#include <utility>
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

/// Whether the map's stages lie above it, which have a music of their own.
enum class PuzzleMapTerminalStage : std::int32_t
{
    PlayIn = 0, ///< It has just been opened.
    PlayOut = 1,
    None = 2
};
struct PuzzleMapTerminalSceneDataPack
{
    k7n::PuzzleMapId PuzzleMapId{1};
    k7n::PuzzleMap::PuzzleMapTerminalStage PuzzleMapTerminalStage{};
};
struct PuzzleMapStageSceneDataPack
{
    k7n::PuzzleMapId PuzzleMapId{};
    bool IsFadeInPlayed = false;
    bool IsHidding = false; ///< Another screen lies above it.
};
/// What others may do with the stages' screen while it is open.
class IPuzzleMapStageScenePresenter
{
public:
    virtual ~IPuzzleMapStageScenePresenter() = default;
    /// The screens above it close for a puzzle: afterwards it is seen again.
    virtual void OnPlayPuzzle() = 0;
};
struct PuzzleMapAchievementSceneDataPack
{
    Own<PuzzleMapStageData> puzzleMapStageData;
    PuzzleType puzzleType{};
    // All three are set when the screen shows the result of a play.
    engine::Shared<PuzzleStageInfo> ActualPuzzleStageInfo;
    engine::Shared<PuzzleStageInfo> ResultPuzzleStageInfo;
    engine::Shared<k7n::PuzzleRewardAchievementInfo> PuzzleRewardAchievementInfo;
    Delegate<void()> CloseWindowCallback;
    bool AutoClose = false;
    bool AcceptCurtainTap = false;
};

} // namespace k7n::PuzzleMap

namespace k7n::SupportCard {

struct SupportCardSelectSceneDataPack
{
    k7n::CharacterId CharacterId{}; ///< Of the puzzle map.
    Own<k7n::StageData> StageData;
};

} // namespace k7n::SupportCard

namespace k7n::TeamSetting {

/// Which of a character's teams the player uses. The teams of event maps belong to character 0.
struct SelectedTeamData
{
    k7n::CharacterId CharacterId{};
    std::uint8_t TeamNo = 0;
};
/// A card of the team before and after plays were skipped.
struct CharacterCardRankInfo
{
    k7n::CharacterCardId CharacterCardId{};
    k7n::CharacterId CharacterId{};
    std::uint32_t CardTotalExp = 0;
    std::uint32_t CardRank = 0;
    std::uint32_t NiceCount = 0;
    std::uint32_t NewCardTotalExp = 0;
    std::uint32_t NewCardRank = 0;
    std::uint32_t NewNiceCount = 0;
    std::pair<std::uint32_t, std::uint32_t> NextLvExp; ///< Where the new level and the next one begin.
};

enum class TeamSelectManagementSceneOpenType : std::int32_t
{
    Puzzle = 1,
    Story = 2
};
/// What the player has chosen for the next play, besides the team. Only that play saves it.
struct PlayDraft
{
    std::uint32_t boost = 1;
    std::array<bool, 3> items{};
    int skillPanel = 0; ///< Which skills the pages show.
};

struct TeamSelectSceneDataPack
{
    Own<SupportCardData> SupportCard;
    Own<k7n::StageData> StageData;
    std::uint8_t TeamNo = 0;        ///< 0 for the team that was played last.
    std::optional<PlayDraft> Draft; ///< None for what the last play took.
    // What follows belongs to the screen itself.
    SelectedTeamData SelectedTeamPuzzle;
    int PreSelectIndex = 0; ///< The place for which a card is being chosen.
    std::vector<CharacterCardRankInfo> LastTeamInfo;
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
    int PreSelectIndex = 0; ///< The place for which a card is being chosen.
};

} // namespace k7n::Story
