/*
 * Declares the class that answers what callers ask of ICardUtil, mostly by card id. The five
 * injected services at the end are its only fields, so it keeps no card state of its own between
 * calls. The private helpers sit between the public functions and CardRules: Rules gives the
 * object that counts, Owned, StateOf and StatesOf turn ids and card data into what is counted
 * with, and Reporting wraps a rule so that a failure is told to the player. StepOf and ItemsOf
 * take the rule to ask as a member pointer. The public functions are overrides, so a changed
 * signature has to be changed in ICardUtil too.
 */
#pragma once

#include "client/frame/services/Cards.h"

#include <functional>
#include <string_view>

namespace k7n {

// Names are enough here because the class holds these services through Inject. A source file that
// calls one of them needs its full header.
class IErrorPopUps;
class IEventUtil;
class ITable;
class ITextUtil;
class IUserData;

/// The rules of cards for the player who is logged in. `CardRules` does the counting; this knows the player's
/// cards, the texts, and what screens want to be told. Each group of operations has a file of its own.
class CardUtil : public ICardUtil
{
public:
    // CardUtil.cpp
    CardName GetCardName(CharacterCardId) override;
    std::string GetCardFullName(CharacterCardId) override;
    std::string GetCardTitleName(CharacterCardId) override;
    std::pair<engine::Vec2, float> GetIllustPositionAndScale(std::uint32_t id, CardIllustType) override;
    CardInfos GetOnlyReleaseDateCharacterCardInfos() override;
    std::vector<CharacterCardId> GetCharacterCardIdListByCharacterId(CharacterId) override;
    CharacterGroupCode GetCardCharacterGroupCode(CharacterCardId) override;
    // Three of the arguments share the type Vec2, so the compiler doesn't notice when centre,
    // resolution and target are passed in the wrong order.
    engine::Vec2 CalcCardIllustAnimationPos(engine::Vec2 centerPos, float scale, engine::Vec2 resolutions,
                                            engine::Vec2 targetPos, bool shouldAdjust) override;
    engine::Vec2 GetCardIllustAnimationNotSetPos(CardIllustType) override;

    // CardGrowth.cpp
    std::uint32_t CalCardLv(CharacterCardId, std::uint32_t cardTotalExp, LimitBreakCount) override;
    std::uint32_t CalCardMaxLevel(CharacterCardId, LimitBreakCount) override;
    LevelBounds CalCardNextLvData(CharacterCardId, std::uint32_t cardTotalExp, LimitBreakCount) override;
    std::uint32_t CalRemainExpToCardNextLv(CharacterCardId, std::uint32_t cardLevelTotalExp) override;
    std::uint32_t CalRemainExpToCardMaxLv(CharacterCardId, std::uint32_t cardLevelTotalExp) override;
    // From here to GetLevelNotMaxCardIdList no experience or limit break count is passed in. The
    // Cal functions above take experience or limit breaks as arguments and can therefore be asked
    // about a state that the card hasn't reached.
    std::uint32_t GetCardLv(CharacterCardId) override;
    std::uint32_t GetCardMaxLevel(CharacterCardId) override;
    std::uint32_t GetRemainExpToCardNextLv(CharacterCardId) override;
    std::uint32_t GetRemainExpToCardMaxLv(CharacterCardId) override;
    bool CheckCardIsLvMax(CharacterCardId) override;
    bool UserCardIsMaxCardLevelInLimitBreak4(CharacterCardId) override;
    std::vector<CharacterCardId> GetLevelMaxCardIdList() override;
    std::vector<CharacterCardId> GetLevelNotMaxCardIdList() override;
    std::uint8_t CalCardStoryLv(CharacterCardId, std::uint32_t cardTotalStoryExp) override;
    LevelBounds CalCardNextStoryLvData(CharacterCardId, std::uint32_t cardTotalStoryExp) override;
    std::uint32_t CalRemainExpToCardStoryMaxLv(CharacterCardId, std::uint32_t cardTotalStoryExp) override;
    std::uint8_t GetCardStoryLv(CharacterCardId) override;
    std::uint8_t GetCardStoryMaxLevel(CharacterCardId) override;
    RevisionRank GetCardRevisionRank(CharacterCardId) override;
    RevisionRank GetCardRevisionMaxRank(CharacterCardId) override;
    // Takes the limit break count from the caller, unlike the overload above, which has just the
    // card's id to go by.
    RevisionRank GetCardRevisionMaxRank(CharacterCardId, LimitBreakCount) override;
    std::uint32_t CardRevisionConditionLvCheck(CharacterCardId) override;
    std::vector<GeneralRewardContent> GetRevisionRewardList(CharacterCardId, RevisionRank) override;
    engine::Dictionary<RevisionRank, std::vector<GeneralRewardContent>>
        GetRevisionRewardAllList(CharacterCardId) override;

    // CardTeams.cpp
    Params GetAllCardParam(CharacterCardId) override;
    // Takes experience, rank and limit breaks as arguments where GetAllCardParam has the id alone,
    // so it also suits a preview of a card's growth.
    Params CalAllCardParam(CharacterCardId, std::uint32_t cardTotalExp, RevisionRank,
                           LimitBreakCount) override;
    std::array<std::uint32_t, 4> CalTotalParam(const Cards&) override;
    std::uint32_t CalTotalStageAttributeBonus(CardAttributeCode, const Cards&) override;
    // Leader and support are both plain card ids; swapping them compiles without a word.
    std::uint32_t CalTotalLeaderBonus(CharacterCardId leader, CharacterCardId support, const Cards&) override;
    std::uint32_t CalTotalCombinationBonus(const Cards&) override;
    std::vector<CombinationContentData> GetCombinationContentDataList(const Cards&) override;

    // CardSkills.cpp
    AutoSkillLevel GetCardAutoSkillLv(CharacterCardId) override;
    SpSkillLevel GetCardSpSkillLv(CharacterCardId) override;
    CombinationLevel GetCardCombinationLv(CharacterCardId) override;
    AutoSkillLevel GetCardAutoSkillMaxLevel(CharacterCardId, RevisionRank) override;
    SpSkillLevel GetCardSpSkillMaxLevel(CharacterCardId, RevisionRank) override;
    CombinationLevel GetCardCombinationMaxLevel(CharacterCardId, RevisionRank) override;
    RevisionRank CardAutoSkillLevelUpRevisionCheck(CharacterCardId) override;
    RevisionRank CardSpSkillLevelUpRevisionCheck(CharacterCardId) override;
    Own<LeaderSkillData> TryGetCardLeaderSkillDetails(CharacterCardId) override;
    Own<AutoSkillData> TryGetCardAutoSkillDetails(CharacterCardId, AutoSkillLevel) override;
    Own<SpSkillData> TryGetCardSpSkillDetails(CharacterCardId, SpSkillLevel) override;
    Own<CombinationData> TryGetCardCombinationDetails(CharacterCardId, CombinationLevel) override;
    Own<SpSkillWithCombiData> TryGetCardSpSkillWithCombiDetails(CharacterCardId) override;
    // A plain pointer, unlike the Own results above: the caller isn't given the record and must
    // not delete it.
    const MstCharacter* TryGetCardCombiCharacter(CharacterCardId) override;
    std::string_view AutoSkillCategoryCodeName(AutoSkillCategoryCode) override;
    std::string_view SpSkillCategoryCodeName(SpSkillCategoryCode) override;
    // The six values have the shape that FillSkillText takes, where the number in a mark counts
    // from one: skill_value1 stands for values[0].
    std::string SkillValueParse(std::string_view description, const std::array<std::uint32_t, 6>& values,
                                bool useEmoji, bool isShowComboNo) override;

    // CardEnhancement.cpp
    EnhanceStep IsRevisionEnhanceable(CharacterCardId) override;
    EnhanceStep IsAutoSkillLevelUpEnhanceable(CharacterCardId) override;
    EnhanceStep IsSpSkillLevelUpEnhanceable(CharacterCardId) override;
    EnhanceStep IsCombinationLevelUpEnhanceable(CharacterCardId) override;
    bool IsSomeSkillLevelUpEnhanceable(CharacterCardId) override;
    LimitBreakWithCard IsLimitBreakWithCardEnhanceable(CharacterCardId) override;
    LimitBreakWithItem IsLimitBreakWithItemEnhanceable(CharacterCardId) override;
    bool IsLimitBreakWithItemOrCardEnhanceable(CharacterCardId) override;
    bool IsCardEnhanceable(CharacterCardId) override;
    bool IsAnyCardEnhanceable() override;
    ItemCounts GetRevisionItemList(CharacterCardId) override;
    ItemCounts GetAutoSkillLevelUpItemList(CharacterCardId) override;
    ItemCounts GetSpSkillLevelUpItemList(CharacterCardId) override;
    ItemCounts GetCombinationLevelUpItemList(CharacterCardId) override;
    ItemCounts GetLimitBreakItemList(CharacterCardId) override;

    // CardCollection.cpp
    bool IsValidEventCard(CharacterCardId, EventId) override;
    bool IsAnyValidEventCard(CharacterCardId) override;
    std::uint32_t CalcEventBonus(EventId, CharacterCardId) override;
    std::uint32_t CalcEventBonus(EventId, CardIds) override;
    bool IsActiveWaitingRoomMark() override;
    void SaveCurrentDuplicateCardInfoList() override;
    std::int32_t CalPinkFeatherByCardIdList(CardIds, bool limitProtect) override;
    void AddPlayedLiveClipList(CharacterCardId) override;
    void RemovePlayedLiveClipList(CharacterCardId) override;
    bool GetLiveClipIsPlayed(CharacterCardId) override;

private:
    // Returned by value; the class has no CardRules field that could go stale between two calls.
    CardRules Rules() const;
    /// Throws for cards that the player doesn't have.
    const CharacterCardInfo& Owned(CharacterCardId id) const;
    std::uint32_t CountOf(ItemId id) const;
    bool IsKnown(CharacterCardId id) const;
    CardState StateOf(const CardData& card) const;
    std::vector<CardState> StatesOf(const Cards& cards) const;

    /// Runs a rule. Should the master data lack what it needs, the player is told, and it throws all the
    /// same.
    template <class F>
    auto Reporting(CharacterCardId id, F rule) const
    {
        // The result of the rule is passed on as it is. Since the return type is plain auto, a
        // rule that returns a reference has its result copied.
        try {
            return rule();
        } catch (const std::exception&) {
            // Comes before the rethrow, so the player is told even if a caller further up swallows
            // the exception. The catch doesn't tell causes apart: any std::exception out of the
            // rule is reported as missing data, also one from Owned if the rule calls it.
            ReportMissingTable(id);
            // A bare throw passes on the same exception object with its real type; throwing a
            // caught base by value would cut it down to std::exception.
            throw;
        }
    }
    // Const, because the const Reporting calls it on its way to the rethrow.
    void ReportMissingTable(CharacterCardId id) const;

    using FindStep = CardStep (CardRules::*)(const CharacterCardInfo&) const;
    // The pointer names a const member of CardRules that finds a step for a card the player has,
    // so one function can serve several kinds of enhancement. It needs an object to be called on,
    // as in (rules.*find)(card). Unlike ItemsOf, this one isn't const and can't be called from a
    // const member.
    EnhanceStep StepOf(CharacterCardId id, FindStep find, int conditionText);
    // Takes the same kind of rule as StepOf. Giving both the same pointer keeps the list of items
    // in step with the check whether the enhancement is possible.
    ItemCounts ItemsOf(CharacterCardId id, FindStep find, std::string_view what) const;

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<IEventUtil> eventUtil;
    Inject<IErrorPopUps> errorPopUps;
};

} // namespace k7n
