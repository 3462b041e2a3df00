#pragma once

#include "client/frame/CardData.h"
#include "client/frame/ReceiveData.h"
#include "engine/core/DateTime.h"
#include "engine/core/Delegate.h"
#include "engine/core/Dictionary.h"
#include "engine/math/Math.h"
#include "rules/CardRules.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Player.h"

#include <array>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// The rules about cards, characters and costumes. "Cal" computes from what it is given, "Get" from the
/// player's own card. What isn't in the master data throws, unless it says otherwise.
namespace k7n {

class PopUpContainer;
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

    // Names are empty for unknown cards.
    virtual CardName GetCardName(CharacterCardId) = 0;
    virtual std::string GetCardFullName(CharacterCardId) = 0;
    virtual std::string GetCardTitleName(CharacterCardId) = 0;
    /// For the jukebox, `id` is a piece of music. Never throws.
    virtual std::pair<engine::Vec2, float> GetIllustPositionAndScale(std::uint32_t id, CardIllustType) = 0;
    /// The player's cards that are released by now.
    virtual CardInfos GetOnlyReleaseDateCharacterCardInfos() = 0;
    /// The player's cards of one character.
    virtual std::vector<CharacterCardId> GetCharacterCardIdListByCharacterId(CharacterId) = 0;
    virtual CharacterGroupCode GetCardCharacterGroupCode(CharacterCardId) = 0;
    /// Where a moving card picture stands, so that it always fills its frame.
    virtual engine::Vec2 CalcCardIllustAnimationPos(engine::Vec2 centerPos, float scale,
                                                    engine::Vec2 resolutions, engine::Vec2 targetPos,
                                                    bool shouldAdjust) = 0;
    virtual engine::Vec2 GetCardIllustAnimationNotSetPos(CardIllustType) = 0;

    // Levels.
    virtual std::uint32_t CalCardLv(CharacterCardId, std::uint32_t cardTotalExp, LimitBreakCount) = 0;
    virtual std::uint32_t CalCardMaxLevel(CharacterCardId, LimitBreakCount) = 0;
    /// The second bound is `NoNextLevel` for a card that can't rise.
    virtual LevelBounds CalCardNextLvData(CharacterCardId, std::uint32_t cardTotalExp, LimitBreakCount) = 0;
    virtual std::uint32_t CalRemainExpToCardNextLv(CharacterCardId, std::uint32_t cardLevelTotalExp) = 0;
    virtual std::uint32_t CalRemainExpToCardMaxLv(CharacterCardId, std::uint32_t cardLevelTotalExp) = 0;
    virtual std::uint32_t GetCardLv(CharacterCardId) = 0;
    virtual std::uint32_t GetCardMaxLevel(CharacterCardId) = 0;
    virtual std::uint32_t GetRemainExpToCardNextLv(CharacterCardId) = 0;
    virtual std::uint32_t GetRemainExpToCardMaxLv(CharacterCardId) = 0;
    virtual bool CheckCardIsLvMax(CharacterCardId) = 0;
    /// Whether it can't rise any more, whatever the player does.
    virtual bool UserCardIsMaxCardLevelInLimitBreak4(CharacterCardId) = 0;
    virtual std::vector<CharacterCardId> GetLevelMaxCardIdList() = 0;
    virtual std::vector<CharacterCardId> GetLevelNotMaxCardIdList() = 0;

    // Story levels.
    virtual std::uint8_t CalCardStoryLv(CharacterCardId, std::uint32_t cardTotalStoryExp) = 0;
    virtual LevelBounds CalCardNextStoryLvData(CharacterCardId, std::uint32_t cardTotalStoryExp) = 0;
    virtual std::uint32_t CalRemainExpToCardStoryMaxLv(CharacterCardId, std::uint32_t cardTotalStoryExp) = 0;
    virtual std::uint8_t GetCardStoryLv(CharacterCardId) = 0;
    virtual std::uint8_t GetCardStoryMaxLevel(CharacterCardId) = 0;

    // Training ranks.
    virtual RevisionRank GetCardRevisionRank(CharacterCardId) = 0;
    virtual RevisionRank GetCardRevisionMaxRank(CharacterCardId) = 0;
    virtual RevisionRank GetCardRevisionMaxRank(CharacterCardId, LimitBreakCount) = 0;
    /// The level that the next rank demands; 0 at the highest.
    virtual std::uint32_t CardRevisionConditionLvCheck(CharacterCardId) = 0;
    virtual std::vector<GeneralRewardContent> GetRevisionRewardList(CharacterCardId, RevisionRank) = 0;
    /// Of each rank that the card can ever reach.
    virtual engine::Dictionary<RevisionRank, std::vector<GeneralRewardContent>>
        GetRevisionRewardAllList(CharacterCardId) = 0;

    // Parameters. An id of 0 has none.
    virtual Params GetAllCardParam(CharacterCardId) = 0;
    virtual Params CalAllCardParam(CharacterCardId, std::uint32_t cardTotalExp, RevisionRank,
                                   LimitBreakCount) = 0;
    /// The three sums over the cards, and the sum of all.
    virtual std::array<std::uint32_t, 4> CalTotalParam(const Cards&) = 0;
    virtual std::uint32_t CalTotalStageAttributeBonus(CardAttributeCode, const Cards&) = 0;
    virtual std::uint32_t CalTotalLeaderBonus(CharacterCardId leader, CharacterCardId support,
                                              const Cards&) = 0;
    virtual std::uint32_t CalTotalCombinationBonus(const Cards&) = 0;
    /// The combinations that are active among these cards.
    virtual std::vector<CombinationContentData> GetCombinationContentDataList(const Cards&) = 0;

    // Skills. The player's levels are 1 for cards that he doesn't have.
    virtual AutoSkillLevel GetCardAutoSkillLv(CharacterCardId) = 0;
    virtual SpSkillLevel GetCardSpSkillLv(CharacterCardId) = 0;
    virtual CombinationLevel GetCardCombinationLv(CharacterCardId) = 0;
    virtual AutoSkillLevel GetCardAutoSkillMaxLevel(CharacterCardId, RevisionRank) = 0;
    virtual SpSkillLevel GetCardSpSkillMaxLevel(CharacterCardId, RevisionRank) = 0;
    virtual CombinationLevel GetCardCombinationMaxLevel(CharacterCardId, RevisionRank) = 0;
    /// The training rank that the next level demands.
    virtual RevisionRank CardAutoSkillLevelUpRevisionCheck(CharacterCardId) = 0;
    virtual RevisionRank CardSpSkillLevelUpRevisionCheck(CharacterCardId) = 0;
    // What screens show of a skill; none for a card without it.
    virtual Own<LeaderSkillData> TryGetCardLeaderSkillDetails(CharacterCardId) = 0;
    virtual Own<AutoSkillData> TryGetCardAutoSkillDetails(CharacterCardId, AutoSkillLevel) = 0;
    virtual Own<SpSkillData> TryGetCardSpSkillDetails(CharacterCardId, SpSkillLevel) = 0;
    virtual Own<CombinationData> TryGetCardCombinationDetails(CharacterCardId, CombinationLevel) = 0;
    virtual Own<SpSkillWithCombiData> TryGetCardSpSkillWithCombiDetails(CharacterCardId) = 0;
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
    virtual const MstCharacter* TryGetCardCombiCharacter(CharacterCardId) = 0;
    /// Empty for a code that has no name.
    virtual std::string_view AutoSkillCategoryCodeName(AutoSkillCategoryCode) = 0;
    virtual std::string_view SpSkillCategoryCodeName(SpSkillCategoryCode) = 0;
    /// Fills a skill's description with its values: pieces and attributes as pictures or by name, numbers of
    /// combos in a colour or not at all.
    virtual std::string SkillValueParse(std::string_view description,
                                        const std::array<std::uint32_t, 6>& values, bool useEmoji,
                                        bool isShowComboNo) = 0;

    // Steps of growth. For cards that the player doesn't have there are none.
    virtual EnhanceStep IsRevisionEnhanceable(CharacterCardId) = 0;
    virtual EnhanceStep IsAutoSkillLevelUpEnhanceable(CharacterCardId) = 0;
    virtual EnhanceStep IsSpSkillLevelUpEnhanceable(CharacterCardId) = 0;
    virtual EnhanceStep IsCombinationLevelUpEnhanceable(CharacterCardId) = 0;
    virtual bool IsSomeSkillLevelUpEnhanceable(CharacterCardId) = 0;
    virtual LimitBreakWithCard IsLimitBreakWithCardEnhanceable(CharacterCardId) = 0;
    virtual LimitBreakWithItem IsLimitBreakWithItemEnhanceable(CharacterCardId) = 0;
    virtual bool IsLimitBreakWithItemOrCardEnhanceable(CharacterCardId) = 0;
    virtual bool IsCardEnhanceable(CharacterCardId) = 0;
    virtual bool IsAnyCardEnhanceable() = 0;
    // The items that the next step takes.
    virtual ItemCounts GetRevisionItemList(CharacterCardId) = 0;
    virtual ItemCounts GetAutoSkillLevelUpItemList(CharacterCardId) = 0;
    virtual ItemCounts GetSpSkillLevelUpItemList(CharacterCardId) = 0;
    virtual ItemCounts GetCombinationLevelUpItemList(CharacterCardId) = 0;
    virtual ItemCounts GetLimitBreakItemList(CharacterCardId) = 0;

    // Events: which cards bring more, and how many percent.
    virtual bool IsValidEventCard(CharacterCardId, EventId) = 0;
    /// In an event that runs now.
    virtual bool IsAnyValidEventCard(CharacterCardId) = 0;
    virtual std::uint32_t CalcEventBonus(EventId, CharacterCardId) = 0;
    virtual std::uint32_t CalcEventBonus(EventId, CardIds) = 0;

    // Copies that no limit break needs wait to be exchanged.
    /// Whether there are more than the player has seen.
    virtual bool IsActiveWaitingRoomMark() = 0;
    virtual void SaveCurrentDuplicateCardInfoList() = 0;
    /// What the copies are worth; with `limitProtect` without those that limit breaks still need.
    virtual std::int32_t CalPinkFeatherByCardIdList(CardIds, bool limitProtect) = 0;

    // The cards whose moving picture the player wants.
    virtual void AddPlayedLiveClipList(CharacterCardId) = 0;
    virtual void RemovePlayedLiveClipList(CharacterCardId) = 0;
    virtual bool GetLiveClipIsPlayed(CharacterCardId) = 0;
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
    virtual std::string GetCharacterJpnName(CharacterCardId) = 0;
    virtual std::string GetCharacterJpnName(CharacterId) = 0;
    /// The encyclopedia's screens break more of the names than all others.
    virtual std::string GetCharacterEngNameWithLineBreaks(CharacterId, std::string_view sceneName) = 0;
    /// With the spacing of its letters.
    virtual std::pair<std::string, float> GetKernedCharacterEngName(CharacterId) = 0;

    // The files of costumes: of a costume, or of the one that a character wears there. Empty for none.
    virtual std::string GetMiniCharacterFilename(CostumeMiniSettingLocationCode, CharacterId) = 0;
    virtual std::string GetMiniCharacterFilename(CostumeMiniId) = 0;
    virtual std::string GetPuppetFilename(CostumeModelSettingLocationCode, CharacterId) = 0;
    virtual std::string GetPuppetFilename(CostumeModelId) = 0;

    // The departments.
    virtual std::string GetCharacterAffiliation(CharacterId) = 0;
    virtual std::string GetCharacterAffiliation(CharacterGroupCode) = 0;
    std::string GetCharacterGroupStr(CharacterGroupCode code) { return GetCharacterAffiliation(code); }
    virtual engine::Color GetCharacterGroupColor(CharacterGroupCode) = 0;
    virtual CharacterId GetFirstCharacterIdInGroup(CharacterGroupCode) = 0;
    virtual std::vector<CharacterId> GetCharacterIdsInGroup(CharacterGroupCode) = 0;

    virtual engine::Color GetCharacterColor(CharacterId) = 0;
    /// None for anybody unknown.
    virtual const TwoColorsGradient* GetCharacterSkillGradient(CharacterId) = 0;
    virtual const MstCharacter* GetMstCharacter(CharacterId) = 0;

    /// Whose birthday is now, within a day on either side; 0 for nobody.
    virtual CharacterId CharacterBirthDayExists() = 0;
    /// From the day before until the end of the day after.
    virtual std::pair<engine::DateTime, engine::DateTime> CharacterBirthDayDate(CharacterId) = 0;
    virtual BirthdayStatus GetBirthdayPassingType(CharacterId) = 0;

    /// Whether the character's own story is released.
    virtual bool PersonalStoryIsActive(CharacterId) = 0;
    /// The stages with songs of the cast that a character opens, by the condition under which he does.
    using CastSongStages =
        std::vector<std::pair<const MstPuzzleStageUnlockCondition*, std::vector<const MstPuzzleStage*>>>;
    virtual CastSongStages GetCastSongStagesDic(CharacterId) = 0;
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
    virtual std::string PuppetStyleText() = 0;
    virtual std::string MiniStyleText() = 0;
    /// With `isSetFormat` within the caption; "-" for unknown ones.
    virtual std::string GetCostumeName(CostumeModelId, bool isSetFormat) = 0;
    virtual std::string GetCostumeMiniName(CostumeMiniId, bool isSetFormat) = 0;

    virtual bool UserHasCostumeModel(CharacterCardId) = 0;
    virtual CostumeMiniStatus UserHasCostumeMini(CharacterCardId) = 0;

    /// The card's costume, or else the first one of its character: then its `CharacterCardId` is 0.
    virtual const MstCostumeModel* GetMstCostumeModel(CharacterCardId) = 0;
    /// The same; cards of the rarity R have none.
    virtual const MstCostumeMini* GetMstCostumeMini(CharacterCardId) = 0;
    /// What the character wore before there were cards, or none.
    virtual const MstCostumeModel* GetMstFirstCostumeModel(CharacterId) = 0;
};

/// The character encyclopedia.
class IStaffDataUtil : public engine::Object
{
public:
    /// Whether some character has a bonus to receive or a first story to read.
    virtual bool IsNewNiceBonus() = 0;
    /// Of the labels on a character's profile, and of what they name.
    virtual std::pair<engine::Color, engine::Color> GetPersonalInformationColorByCharacterId(CharacterId) = 0;
};

/// Presents cards that the player has got, one after another: those of the gacha with its animation, which is
/// a screen of its own, then all others with the caller's pop-up. Whoever began goes on with
/// `ContinueProcess` after each.
class ICardGetUtil : public engine::Object
{
public:
    using OpenPopUp = Delegate<void(CharacterCardId)>;
    virtual Task<> PlayCardGetDirecting(std::vector<CharacterCardGetResult> cards, OpenPopUp openCardGetPopUp,
                                        Delegate<void()> onFinishCardGetDirecting) = 0;
    virtual void ContinueProcess(OpenPopUp openCardGetPopUp, Delegate<void()> onFinishCardGetDirecting) = 0;
};

/// Celebrates on any screen what has become of one of the player's cards.
class ICardCelebrations : public engine::Object
{
public:
    virtual void OpenRevision(PopUpContainer&, CharacterCardId) = 0;
    virtual void OpenLimitBreak(PopUpContainer&, CharacterCardId, LimitBreakCount before) = 0;
};

} // namespace k7n
