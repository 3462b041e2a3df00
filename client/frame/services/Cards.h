#pragma once

#include "client/frame/CardData.h"
#include "client/frame/ReceiveData.h"
#include "client/frame/SortFilterData.h"
#include "engine/core/DateTime.h"
#include "engine/core/Delegate.h"
#include "engine/core/Dictionary.h"
#include "engine/math/Math.h"
#include "rules/CardRules.h"
#include "schema/messages/Player.h"

#include <array>
#include <concepts>
#include <deque>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// The rules about cards, characters and costumes. "Cal" computes from what it is given, "Get" from the
/// player's own card. What isn't in the master data throws, unless it says otherwise.
namespace k7n {

class CardEventFilterContent;
class SimpleToggle;
struct CardEnhanceExpItemData;
struct TwoColorsGradient;

struct CardName
{
    std::string character;
    std::string card;
    std::string hiragana; ///< The character's name, like the next one.
    std::string katakana;
};

/// Where a card's picture is shown: each place has a position and a size of its own for it.
enum class CardIllustType : std::int32_t
{
    FullScreen = -1,
    Default = 0,
    Home = 1,
    CardDetails = 2,
    Profile = 3,
    Jukebox = 4
};

/// A card's next step of one kind: whether the player can take it now, and what it takes.
struct EnhanceStep
{
    bool isEnhanceable = false;
    std::uint32_t costCoin = 0;
    /// Something else has to be raised first; the text tells what.
    bool hasCondition = false;
    std::string condition;
    explicit operator bool() const { return isEnhanceable; }
};
struct LimitBreakWithCard
{
    bool isEnhanceable = false;
    bool hasDuplicateCards = false;
    explicit operator bool() const { return isEnhanceable; }
};
struct LimitBreakWithItem
{
    bool isEnhanceable = false;
    bool hasEnoughItems = false;
    std::uint32_t limitBreakItemCount = 0;     ///< That the player has.
    std::uint32_t limitBreakItemCostCount = 0; ///< That it takes.
    explicit operator bool() const { return isEnhanceable; }
};

/// One choice of a filter. Switched off, it leaves out the cards that its code means.
struct FilterToggle
{
    SimpleToggle* toggle = nullptr;
    std::int32_t code = 0;
};

class ICardUtil : public engine::Object
{
public:
    /// The cards of a list or a team. Of a `SupportCardData` its own numbers count, else the player's; an id
    /// of 0 is an empty place.
    using Cards = std::vector<Own<CardData>>;
    using CardIds = std::span<const CharacterCardId>;
    using CardInfos = std::vector<engine::Shared<CharacterCardInfo>>;
    using Params = CardRules::Params;
    using LevelBounds = CardRules::LevelBounds;
    static constexpr std::uint32_t NoNextLevel = CardRules::NoNextLevel;

    // Fetches files ahead. The first ones are those of the player's own cards.
    virtual Task<> LoadLiveClip(CharacterCardId) { return {}; }
    virtual Task<> LoadUserLiveClips() { return {}; }
    virtual Task<> LoadUserCardIcons() { return {}; }
    virtual Task<> LoadUserCardIllusts() { return {}; }
    virtual Task<> LoadUserCostumeModels() { return {}; }
    virtual Task<> LoadUserCostumeModelIcons() { return {}; }
    virtual Task<> LoadUserCostumeMinis() { return {}; }
    virtual Task<> LoadUserCostumeMiniIcons() { return {}; }
    virtual Task<> LoadUserCardAllResources() { return {}; }
    virtual Task<> LoadLiveClips(CardIds) { return {}; }
    virtual Task<> LoadCardIcons(CardIds) { return {}; }
    virtual Task<> LoadCardIllusts(CardIds) { return {}; }
    virtual Task<> LoadCostumeModels(CardIds) { return {}; }
    virtual Task<> LoadCostumeModelIcons(CardIds) { return {}; }
    virtual Task<> LoadCostumeMinis(CardIds) { return {}; }
    virtual Task<> LoadCostumeMiniIcons(CardIds) { return {}; }
    virtual Task<> LoadCardAllResources(CardIds) { return {}; }

    // Names are empty for unknown cards.
    virtual CardName GetCardName(CharacterCardId) { return {}; }
    virtual std::string GetCardFullName(CharacterCardId) { return {}; }
    virtual std::string GetCardTitleName(CharacterCardId) { return {}; }
    /// For the jukebox, `id` is a piece of music. Never throws.
    virtual std::pair<engine::Vec2, float> GetIllustPositionAndScale(std::uint32_t /*id*/, CardIllustType)
    {
        return {{}, 1.0F};
    }
    /// The player's cards that are released by now.
    virtual CardInfos GetOnlyReleaseDateCharacterCardInfos() { return {}; }
    /// The player's cards of one character.
    virtual std::vector<CharacterCardId> GetCharacterCardIdListByCharacterId(CharacterId) { return {}; }
    virtual CharacterGroupCode GetCardCharacterGroupCode(CharacterCardId) { return {}; }
    /// Where a moving card picture stands, so that it always fills its frame.
    virtual engine::Vec2 CalcCardIllustAnimationPos(engine::Vec2 /*centerPos*/, float scale,
                                                    engine::Vec2 /*resolutions*/, engine::Vec2 targetPos,
                                                    bool /*shouldAdjust*/)
    {
        return targetPos * scale;
    }
    virtual engine::Vec2 GetCardIllustAnimationNotSetPos(CardIllustType) { return {}; }

    // Levels.
    virtual std::uint32_t CalCardLv(CharacterCardId, std::uint32_t /*cardTotalExp*/, LimitBreakCount)
    {
        return 1;
    }
    virtual std::uint32_t CalCardMaxLevel(CharacterCardId, LimitBreakCount) { return 1; }
    /// The second bound is `NoNextLevel` for a card that can't rise.
    virtual LevelBounds CalCardNextLvData(CharacterCardId, std::uint32_t /*cardTotalExp*/, LimitBreakCount)
    {
        return {0, NoNextLevel};
    }
    virtual std::uint32_t CalRemainExpToCardNextLv(CharacterCardId, std::uint32_t /*cardLevelTotalExp*/)
    {
        return 0;
    }
    virtual std::uint32_t CalRemainExpToCardMaxLv(CharacterCardId, std::uint32_t /*cardLevelTotalExp*/)
    {
        return 0;
    }
    virtual std::uint32_t GetCardLv(CharacterCardId) { return 1; }
    virtual std::uint32_t GetCardMaxLevel(CharacterCardId) { return 1; }
    virtual std::uint32_t GetRemainExpToCardNextLv(CharacterCardId) { return 0; }
    virtual std::uint32_t GetRemainExpToCardMaxLv(CharacterCardId) { return 0; }
    virtual bool CheckCardIsLvMax(CharacterCardId) { return false; }
    /// Whether it can't rise any more, whatever the player does.
    virtual bool UserCardIsMaxCardLevelInLimitBreak4(CharacterCardId) { return false; }
    virtual std::vector<CharacterCardId> GetLevelMaxCardIdList() { return {}; }
    virtual std::vector<CharacterCardId> GetLevelNotMaxCardIdList() { return {}; }

    // Story levels.
    virtual std::uint8_t CalCardStoryLv(CharacterCardId, std::uint32_t /*cardTotalStoryExp*/) { return 0; }
    virtual LevelBounds CalCardNextStoryLvData(CharacterCardId, std::uint32_t /*cardTotalStoryExp*/)
    {
        return {0, NoNextLevel};
    }
    virtual std::uint32_t CalRemainExpToCardStoryMaxLv(CharacterCardId, std::uint32_t /*cardTotalStoryExp*/)
    {
        return 0;
    }
    virtual std::uint8_t GetCardStoryLv(CharacterCardId) { return 0; }
    virtual std::uint8_t GetCardStoryMaxLevel(CharacterCardId) { return 0; }

    // Training ranks.
    virtual RevisionRank GetCardRevisionRank(CharacterCardId) { return {}; }
    virtual RevisionRank GetCardRevisionMaxRank(CharacterCardId) { return RevisionRank::Four; }
    virtual RevisionRank GetCardRevisionMaxRank(CharacterCardId, LimitBreakCount)
    {
        return RevisionRank::Four;
    }
    /// The level that the next rank demands; 0 at the highest.
    virtual std::uint32_t CardRevisionConditionLvCheck(CharacterCardId) { return 0; }
    virtual std::vector<GeneralRewardContent> GetRevisionRewardList(CharacterCardId, RevisionRank)
    {
        return {};
    }
    /// Of each rank that the card can ever reach.
    virtual engine::Dictionary<RevisionRank, std::vector<GeneralRewardContent>>
    GetRevisionRewardAllList(CharacterCardId)
    {
        return {};
    }

    // Parameters. An id of 0 has none.
    virtual Params GetAllCardParam(CharacterCardId) { return {}; }
    virtual Params CalAllCardParam(CharacterCardId, std::uint32_t /*cardTotalExp*/, RevisionRank,
                                   LimitBreakCount)
    {
        return {};
    }
    /// The three sums over the cards, and the sum of all.
    virtual std::array<std::uint32_t, 4> CalTotalParam(const Cards&) { return {}; }
    virtual std::uint32_t CalTotalStageAttributeBonus(CardAttributeCode, const Cards&) { return 0; }
    virtual std::uint32_t CalTotalLeaderBonus(CharacterCardId /*leader*/, CharacterCardId /*support*/,
                                              const Cards&)
    {
        return 0;
    }
    virtual std::uint32_t CalTotalCombinationBonus(const Cards&) { return 0; }
    /// The combinations that are active among these cards.
    virtual std::vector<CombinationContentData> GetCombinationContentDataList(const Cards&) { return {}; }

    // Skills. The player's levels are 1 for cards that he doesn't have.
    virtual AutoSkillLevel GetCardAutoSkillLv(CharacterCardId) { return AutoSkillLevel::One; }
    virtual SpSkillLevel GetCardSpSkillLv(CharacterCardId) { return SpSkillLevel::One; }
    virtual CombinationLevel GetCardCombinationLv(CharacterCardId) { return CombinationLevel::One; }
    virtual AutoSkillLevel GetCardAutoSkillMaxLevel(CharacterCardId, RevisionRank) { return {}; }
    virtual SpSkillLevel GetCardSpSkillMaxLevel(CharacterCardId, RevisionRank) { return {}; }
    virtual CombinationLevel GetCardCombinationMaxLevel(CharacterCardId, RevisionRank) { return {}; }
    /// The training rank that the next level demands.
    virtual RevisionRank CardAutoSkillLevelUpRevisionCheck(CharacterCardId) { return {}; }
    virtual RevisionRank CardSpSkillLevelUpRevisionCheck(CharacterCardId) { return {}; }
    // What screens show of a skill; none for a card without it.
    virtual Own<LeaderSkillData> TryGetCardLeaderSkillDetails(CharacterCardId) { return {}; }
    virtual Own<AutoSkillData> TryGetCardAutoSkillDetails(CharacterCardId, AutoSkillLevel) { return {}; }
    virtual Own<SpSkillData> TryGetCardSpSkillDetails(CharacterCardId, SpSkillLevel) { return {}; }
    virtual Own<CombinationData> TryGetCardCombinationDetails(CharacterCardId, CombinationLevel)
    {
        return {};
    }
    virtual Own<SpSkillWithCombiData> TryGetCardSpSkillWithCombiDetails(CharacterCardId) { return {}; }
    Own<AutoSkillData> TryGetCardAutoSkillDetails(CharacterCardId id)
    {
        return TryGetCardAutoSkillDetails(id, GetCardAutoSkillLv(id));
    }
    Own<SpSkillData> TryGetCardSpSkillDetails(CharacterCardId id)
    {
        return TryGetCardSpSkillDetails(id, GetCardSpSkillLv(id));
    }
    Own<CombinationData> TryGetCardCombinationDetails(CharacterCardId id)
    {
        return TryGetCardCombinationDetails(id, GetCardCombinationLv(id));
    }
    /// The partner, or none.
    virtual const MstCharacter* TryGetCardCombiCharacter(CharacterCardId) { return nullptr; }
    /// Empty for a code that has no name.
    virtual std::string_view AutoSkillCategoryCodeName(AutoSkillCategoryCode) { return {}; }
    virtual std::string_view SpSkillCategoryCodeName(SpSkillCategoryCode) { return {}; }
    /// Fills a skill's description with its values: pieces and attributes as pictures or by name, numbers of
    /// combos in a colour or not at all.
    virtual std::string SkillValueParse(std::string_view description,
                                        const std::array<std::uint32_t, 6>& /*values*/, bool /*useEmoji*/,
                                        bool /*isShowComboNo*/)
    {
        return std::string(description);
    }

    // Steps of growth. For cards that the player doesn't have there are none.
    virtual EnhanceStep IsRevisionEnhanceable(CharacterCardId) { return {}; }
    virtual EnhanceStep IsAutoSkillLevelUpEnhanceable(CharacterCardId) { return {}; }
    virtual EnhanceStep IsSpSkillLevelUpEnhanceable(CharacterCardId) { return {}; }
    virtual EnhanceStep IsCombinationLevelUpEnhanceable(CharacterCardId) { return {}; }
    virtual bool IsSomeSkillLevelUpEnhanceable(CharacterCardId) { return false; }
    virtual LimitBreakWithCard IsLimitBreakWithCardEnhanceable(CharacterCardId) { return {}; }
    virtual LimitBreakWithItem IsLimitBreakWithItemEnhanceable(CharacterCardId) { return {}; }
    virtual bool IsLimitBreakWithItemOrCardEnhanceable(CharacterCardId) { return false; }
    virtual bool IsCardEnhanceable(CharacterCardId) { return false; }
    virtual bool IsAnyCardEnhanceable() { return false; }
    // The items that the next step takes.
    virtual ItemCounts GetRevisionItemList(CharacterCardId) { return {}; }
    virtual ItemCounts GetAutoSkillLevelUpItemList(CharacterCardId) { return {}; }
    virtual ItemCounts GetSpSkillLevelUpItemList(CharacterCardId) { return {}; }
    virtual ItemCounts GetCombinationLevelUpItemList(CharacterCardId) { return {}; }
    virtual ItemCounts GetLimitBreakItemList(CharacterCardId) { return {}; }

    // The buttons by which a player chooses items of experience. `remainExpToMaxLevel` is what the card could
    // still take beyond the whole choice; `updatePanelInfo` is called when the choice has changed.
    using ExpItem = Own<CardEnhanceExpItemData>;
    using ExpItems = std::vector<ExpItem>;
    using PerItem = Delegate<std::uint32_t(ItemId)>;
    virtual void PlusLevelUpItem(const ExpItem& /*itemData*/, std::int32_t /*remainExpToMaxLevel*/,
                                 Delegate<void()> /*updatePanelInfo*/, PerItem /*getAddExpFunc*/,
                                 ExpItems& /*selectItemList*/)
    {
    }
    virtual void MinusLevelUpItem(const ExpItem& /*itemData*/, ExpItems& /*selectItemList*/,
                                  Delegate<void()> /*updatePanelInfo*/)
    {
    }
    virtual void MaxLevelUpItem(const ExpItem& /*itemData*/, std::int32_t /*remainExpToMaxLevel*/,
                                Delegate<void()> /*updatePanelInfo*/, PerItem /*getAddExpFunc*/,
                                PerItem /*getCostCoin*/, ExpItems& /*selectItemList*/)
    {
    }

    // Events: which cards bring more, and how many percent.
    virtual bool IsValidEventCard(CharacterCardId, EventId) { return false; }
    /// In an event that runs now.
    virtual bool IsAnyValidEventCard(CharacterCardId) { return false; }
    virtual std::uint32_t CalcEventBonus(EventId, CharacterCardId) { return 0; }
    virtual std::uint32_t CalcEventBonus(EventId, CardIds) { return 0; }

    // Copies that no limit break needs wait to be exchanged.
    /// Whether there are more than the player has seen.
    virtual bool IsActiveWaitingRoomMark() { return false; }
    virtual void SaveCurrentDuplicateCardInfoList() {}
    /// What the copies are worth; with `limitProtect` without those that limit breaks still need.
    virtual std::int32_t CalPinkFeatherByCardIdList(CardIds, bool /*limitProtect*/) { return 0; }

    // The cards whose moving picture the player wants.
    virtual void AddPlayedLiveClipList(CharacterCardId) {}
    virtual void RemovePlayedLiveClipList(CharacterCardId) {}
    virtual bool GetLiveClipIsPlayed(CharacterCardId) { return false; }

    // Sorting and filtering, by the settings that each list keeps.
    struct SortFilterState
    {
        Card::SortType sortType{};
        bool isFiltered = false;
    };
    /// A card with the id 0 comes first.
    virtual SortFilterState SortAndFilter(Cards&, Card::SortFilterWinType) { return {}; }
    template <std::derived_from<CardData> T>
    SortFilterState SortAndFilter(std::vector<Own<T>>& list, Card::SortFilterWinType type)
    {
        Cards cards(list.begin(), list.end());
        const SortFilterState state = SortAndFilter(cards, type);
        list.clear();
        for (const auto& card : cards)
            list.emplace_back(static_cast<T*>(card.Get()));
        return state;
    }
    /// Whether these settings leave none of the player's cards.
    virtual bool CheckSortAndFilterEmpty(const SortFilterData&) { return false; }
    virtual void ResetSortAndFilterIfEmpty(Card::SortFilterWinType) {}

    virtual Own<SortFilterData> LoadSortFilterData(Card::SortFilterWinType)
    {
        return engine::New<SortFilterData>();
    }
    virtual void SaveSortFilterData(const SortFilterData&, Card::SortFilterWinType) {}
    virtual void UpdateSortFilterDesc(Card::SortFilterWinType, bool /*isDesc*/) {}
    /// Of all lists.
    virtual void DeleteSortFilterData() {}
    /// The words that were searched for, the oldest first.
    virtual std::deque<std::string> LoadFreeWordHistoryData() { return {}; }
    virtual void SaveFreeWordHistoryData(const std::deque<std::string>&) {}

    // Binds the toggles of the sort and filter screen to its settings, and shows what these say.
    virtual void InitFilter(SimpleToggle* /*allToggle*/, std::vector<FilterToggle>, Card::FilterType,
                            Own<SortFilterData>)
    {
    }
    virtual void SetFilterToggle(SimpleToggle* /*allToggle*/, std::span<const FilterToggle>,
                                 std::span<const std::int32_t> /*filterList*/)
    {
    }
    using EventToggles = std::vector<Ref<CardEventFilterContent>>;
    virtual void InitEventsFilter(SimpleToggle* /*allToggle*/, EventToggles, Own<SortFilterData>) {}
    virtual void SetEventsFilterToggle(SimpleToggle* /*allToggle*/, const EventToggles&,
                                       std::span<const EventId> /*filterEventIdList*/)
    {
    }
};

/// Where a day stands to a character's birthday.
enum class BirthdayStatus : std::int32_t
{
    None = -999,
    DayBefore = -1,
    Birthday = 0,
    DayAfter = 1
};

class ICharacterUtil : public engine::Object
{
public:
    // Names are empty for anybody unknown.
    virtual std::string GetCharacterJpnName(CharacterCardId) { return {}; }
    virtual std::string GetCharacterJpnName(CharacterId) { return {}; }
    /// The encyclopedia's screens break more of the names than all others.
    virtual std::string GetCharacterEngNameWithLineBreaks(CharacterId, std::string_view /*sceneName*/)
    {
        return {};
    }
    /// With the spacing of its letters.
    virtual std::pair<std::string, float> GetKernedCharacterEngName(CharacterId) { return {}; }

    // The files of costumes: of a costume, or of the one that a character wears there. Empty for none.
    virtual std::string GetMiniCharacterFilename(CostumeMiniSettingLocationCode, CharacterId) { return {}; }
    virtual std::string GetMiniCharacterFilename(CostumeMiniId) { return {}; }
    virtual std::string GetPuppetFilename(CostumeModelSettingLocationCode, CharacterId) { return {}; }
    virtual std::string GetPuppetFilename(CostumeModelId) { return {}; }

    // The departments.
    virtual std::string GetCharacterAffiliation(CharacterId) { return {}; }
    virtual std::string GetCharacterAffiliation(CharacterGroupCode) { return {}; }
    std::string GetCharacterGroupStr(CharacterGroupCode code) { return GetCharacterAffiliation(code); }
    virtual engine::Color GetCharacterGroupColor(CharacterGroupCode) { return {}; }
    virtual CharacterId GetFirstCharacterIdInGroup(CharacterGroupCode) { return {}; }
    virtual std::vector<CharacterId> GetCharacterIdsInGroup(CharacterGroupCode) { return {}; }

    virtual engine::Color GetCharacterColor(CharacterId) { return {}; }
    /// None for anybody unknown.
    virtual const TwoColorsGradient* GetCharacterSkillGradient(CharacterId) { return nullptr; }
    virtual const MstCharacter* GetMstCharacter(CharacterId) { return nullptr; }

    /// Whose birthday is now, within a day on either side; 0 for nobody.
    virtual CharacterId CharacterBirthDayExists() { return {}; }
    /// From the day before until the end of the day after.
    virtual std::pair<engine::DateTime, engine::DateTime> CharacterBirthDayDate(CharacterId) { return {}; }
    virtual BirthdayStatus GetBirthdayPassingType(CharacterId) { return BirthdayStatus::None; }

    /// Whether the character's own story is released.
    virtual bool PersonalStoryIsActive(CharacterId) { return false; }
    /// The stages with songs of the cast that a character opens, by the condition under which he does.
    using CastSongStages =
        std::vector<std::pair<const MstPuzzleStageUnlockCondition*, std::vector<const MstPuzzleStage*>>>;
    virtual CastSongStages GetCastSongStagesDic(CharacterId) { return {}; }
};

/// Whether the player has the small costume that belongs to a card.
enum class CostumeMiniStatus : std::int32_t
{
    Have = 0,
    DoNotHave = 1,
    NotExist = 2
};

class ICostumeUtil : public engine::Object
{
public:
    // Captions in which {0} stands for a costume's name.
    virtual std::string PuppetStyleText() { return {}; }
    virtual std::string MiniStyleText() { return {}; }
    /// With `isSetFormat` within the caption; "-" for unknown ones.
    virtual std::string GetCostumeName(CostumeModelId, bool /*isSetFormat*/) { return "-"; }
    virtual std::string GetCostumeMiniName(CostumeMiniId, bool /*isSetFormat*/) { return "-"; }

    virtual bool UserHasCostumeModel(CharacterCardId) { return false; }
    virtual CostumeMiniStatus UserHasCostumeMini(CharacterCardId) { return CostumeMiniStatus::NotExist; }

    /// The card's costume, or else the first one of its character: then its `CharacterCardId` is 0.
    virtual const MstCostumeModel* GetMstCostumeModel(CharacterCardId) { return nullptr; }
    /// The same; cards of the rarity R have none.
    virtual const MstCostumeMini* GetMstCostumeMini(CharacterCardId) { return nullptr; }
    /// What the character wore before there were cards, or none.
    virtual const MstCostumeModel* GetMstFirstCostumeModel(CharacterId) { return nullptr; }
};

/// The character encyclopedia.
class IStaffDataUtil : public engine::Object
{
public:
    /// Whether some character has a bonus to receive or a first story to read.
    virtual bool IsNewNiceBonus() { return false; }
    /// Of the labels on a character's profile, and of what they name.
    virtual std::pair<engine::Color, engine::Color> GetPersonalInformationColorByCharacterId(CharacterId)
    {
        return {};
    }
};

/// Presents new cards, one after another: those of the gacha with its animation, which is a screen of its
/// own, then all others with the caller's pop-up. Whoever began goes on with `ContinueProcess` after each.
class ICardGetUtil : public engine::Object
{
public:
    using OpenPopUp = Delegate<void(CharacterCardId)>;
    virtual Task<> PlayCardGetDirecting(std::vector<CharacterCardId> /*cardIds*/,
                                        OpenPopUp /*openCardGetPopUp*/,
                                        Delegate<void()> onFinishCardGetDirecting)
    {
        onFinishCardGetDirecting();
        return {};
    }
    virtual void ContinueProcess(OpenPopUp /*openCardGetPopUp*/, Delegate<void()> onFinishCardGetDirecting)
    {
        onFinishCardGetDirecting();
    }
};

} // namespace k7n
