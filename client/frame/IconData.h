#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Cards.h"
#include "schema/enums/Characters.h"
#include "schema/enums/Events.h"
#include "schema/enums/Home.h"
#include "schema/enums/Items.h"
#include "schema/enums/Profile.h"
#include "schema/enums/Puzzle.h"
#include "schema/enums/Stories.h"

#include <string>
#include <utility>
#include <vector>

/// What screens hand to icons and lists. A class tells what is shown of it; a tap gives back the very same
/// object.
namespace k7n {

struct ItemData : engine::Object
{
    ItemData() = default;
    explicit ItemData(ItemId id) : itemId(id) {}
    ItemId itemId{};
};
struct ItemListData : ItemData
{
    using ItemData::ItemData;
    bool isSelected = false;
};
struct RewardItemData : ItemData
{
    using ItemData::ItemData;
    std::int32_t rewardCount = 0;
};
struct SetItemData : ItemData
{
    using ItemData::ItemData;
    std::int32_t setItemCount = 0;
};
struct CardEnhanceUsedItemData : ItemData
{
    using ItemData::ItemData;
    std::uint32_t costCount = 0;
    std::uint32_t costCoinPerOne = 0;
};
struct CardEnhanceExpItemData : CardEnhanceUsedItemData
{
    using CardEnhanceUsedItemData::CardEnhanceUsedItemData;
    std::int32_t remainExp = 0;
};

/// Where an item can be had.
struct RouteItemData : engine::Object
{
    std::string TitleIconFileName;
};
struct PuzzleStageRouteItemData : RouteItemData
{
    k7n::PuzzleMapId PuzzleMapId{};
    k7n::PuzzleStageNo PuzzleStageNo{};
    k7n::PuzzleType PuzzleType{};
};
struct ShopRouteItemData : RouteItemData
{
    std::int32_t ShopNameTextId = 0;
    std::string EventShopName;
    k7n::ExchangeCategoryCode ExchangeCategoryCode{};
    k7n::ExchangeId ExchangeId{};
};
enum class DropStageType : std::int32_t
{
    All,
    Attribute,
    CharacterGroup
};
struct PuzzleTerminalRouteItemData : RouteItemData
{
    k7n::CharacterId CharacterId{};
    k7n::CharacterCardId CharacterCardId{};
    DropStageType StageType = DropStageType::All;
    k7n::CardAttributeCode CardAttributeCode{};
    k7n::CharacterGroupCode CharacterGroupCode{};
};

struct MusicData : engine::Object
{
    MusicData() = default;
    explicit MusicData(k7n::MusicId id) : MusicId(id) {}
    k7n::MusicId MusicId{};
};
struct ProfileMusicData : MusicData
{
    using MusicData::MusicData;
    bool IsSelect = false;
    bool IsTop = false;
};

struct CostumeData : engine::Object
{
    bool isSelect = false;
    bool isSetting = false;
};
struct CostumeModelData : CostumeData
{
    CostumeModelData() = default;
    explicit CostumeModelData(CostumeModelId id) : CostumeId(id) {}
    CostumeModelId CostumeId{};
};
struct CostumeMiniData : CostumeData
{
    CostumeMiniData() = default;
    explicit CostumeMiniData(CostumeMiniId id) : CostumeId(id) {}
    CostumeMiniId CostumeId{};
};

struct BackgroundData : engine::Object
{
    BackgroundData() = default;
    explicit BackgroundData(k7n::BackgroundId id) : BackgroundId(id) {}
    k7n::BackgroundId BackgroundId{};
    bool isSelect = false;
};

struct PinData : engine::Object
{
    PinData() = default;
    explicit PinData(k7n::PinId id) : PinId(id) {}
    k7n::PinId PinId{}; ///< 0 is an empty place.
};
/// One copy of a pin that the player has, or could have.
struct PinListData : PinData
{
    using PinData::PinData;
    std::int32_t Index = 0; ///< Among the copies of this pin.
    bool IsNew = false;
    bool IsLock = false;
    bool IsSelect = false;    ///< Lies in the chosen place.
    bool IsOrganized = false; ///< Lies in another one.
};
/// One of the places of a profile.
struct ProfileEditCurrentPinData : PinData
{
    using PinData::PinData;
    std::int32_t Index = 0; ///< Which copy lies there.
    bool IsSelect = false;
};
/// To be won: a riddle until the player has it.
struct RewardPinData : PinData
{
    using PinData::PinData;
};
/// Always a riddle.
struct HidePinData : PinData
{
    using PinData::PinData;
};

struct HonorData : engine::Object
{
    HonorData() = default;
    explicit HonorData(k7n::HonorId id) : HonorId(id) {}
    k7n::HonorId HonorId{}; ///< 0 is none.
    bool isNormal = false;  ///< The sign of all honors, as large as an item, instead of its own plate.
};
struct HonorListData : HonorData
{
    using HonorData::HonorData;
    bool IsSet = false;
    bool IsNew = false;
    bool IsLock = false;
    bool IsSelect = false;
    engine::Vec2 pressPos;      ///< Where a long press began, in pixels.
    Ref<engine::Node> HonorObj; ///< The cell that shows it.
};
/// To be won: a riddle until the player has it.
struct RewardHonorData : HonorData
{
    using HonorData::HonorData;
};
/// Always a riddle.
struct HideHonorData : HonorData
{
    using HonorData::HonorData;
};
struct ShowHonorData : HonorData
{
    using HonorData::HonorData;
};
/// A riddle if the caller says so.
struct HiddenDesignationHonorData : HonorData
{
    using HonorData::HonorData;
    bool IsHide = false;
};

struct PuzzleMapData : engine::Object
{
    k7n::PuzzleMapId PuzzleMapId{};
    std::vector<PuzzleStageNo> PuzzleStageNoList;
    bool IsSelected = false;
};

struct ExtraAchivementClearData
{
    bool IsClear = false;
    std::string PlayAchivementDetails;
    std::string PlayAchivementDetailsHighlightRequireCount; ///< The part of the text to point out.
    k7n::PuzzleAchievementGroupId PuzzleAchievementGroupId{};
};
/// What a stage gives for which feats, and which of them are done.
struct PuzzleAchievementData : engine::Object
{
    std::vector<DirectRewardGroupId> HighScoreDirectRewardGroupIdList;
    std::vector<std::pair<bool, PuzzleScoreRank>> HighScoreClearList;
    std::vector<DirectRewardGroupId> ComboRankDirectRewardGroupIdList;
    std::vector<std::pair<bool, std::uint32_t>> ComboRankClearList;
    std::vector<DirectRewardGroupId> PlayAchivementDirectRewardGroupIdList;
    std::vector<ExtraAchivementClearData> ExtraAchivementClearList;
};

/// Why a stage is locked. Its class tells which feat opens it.
struct PuzzleStageUnlockConditionData : engine::Object
{
    k7n::PuzzleStageUnlockConditionId PuzzleStageUnlockConditionId{};
    std::string ConditionText;
};
struct ScoreRankUnlockConditionData : PuzzleStageUnlockConditionData
{
    k7n::PuzzleMapId PuzzleMapId{};
    k7n::PuzzleStageNo PuzzleStageNo{};
    k7n::PuzzleType PuzzleType{};
    k7n::PuzzleScoreRank PuzzleScoreRank{};
};
struct StoryReadUnlockConditionData : PuzzleStageUnlockConditionData
{
    k7n::StoryTypeCode StoryTypeCode{};
    k7n::StoryTargetBaseId StoryTargetBaseId{};
    k7n::StoryTargetChapterId StoryTargetChapterId{};
    k7n::StoryTargetSectionNo StoryTargetSectionNo{};
};
struct MusicUnlockConditionData : PuzzleStageUnlockConditionData
{
    k7n::MusicId MusicId{};
};
struct RankUnlockConditionData : PuzzleStageUnlockConditionData
{
    std::uint32_t UserRank = 0;
};
struct NiceCountUnlockConditionData : PuzzleStageUnlockConditionData
{
    k7n::CharacterId CharacterId{};
    std::uint32_t NiceCount = 0;
};
struct AnotherSideScoreRankUnlockConditionData : PuzzleStageUnlockConditionData
{
    k7n::PuzzleType PuzzleType{};
    k7n::PuzzleScoreRank PuzzleScoreRank{};
};
struct BeforeStageScoreRankUnlockConditionData : PuzzleStageUnlockConditionData
{
    k7n::PuzzleType PuzzleType{};
    k7n::PuzzleScoreRank PuzzleScoreRank{};
};

} // namespace k7n
