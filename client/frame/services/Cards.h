#pragma once

#include "client/frame/CardData.h"
#include "engine/math/Math.h"
#include "schema/messages/Player.h"

#include <array>
#include <functional>
#include <string>
#include <utility>
#include <vector>

/// The rules about cards, characters and costumes. What nobody has taken over yet answers with nothing.
namespace k7n {

/// A card's level, parameters, skills and bonuses.
class ICardUtil : public engine::Object
{
public:
    using Cards = std::vector<Own<CardData>>;
    /// Aura, visual and charisma.
    using Params = std::array<std::uint32_t, 3>;

    virtual std::string GetCardTitleName(CharacterCardId) { return {}; }
    virtual std::string GetCardFullName(CharacterCardId) { return {}; }
    virtual std::uint8_t CalCardLv(CharacterCardId, std::uint32_t /*cardTotalExp*/, LimitBreakCount)
    {
        return 1;
    }
    virtual bool CheckCardIsLvMax(CharacterCardId) { return false; }
    virtual RevisionRank GetCardRevisionMaxRank(CharacterCardId, LimitBreakCount)
    {
        return RevisionRank::Four;
    }
    virtual std::uint8_t GetCardStoryLv(CharacterCardId) { return 1; }
    virtual AutoSkillLevel GetCardAutoSkillLv(CharacterCardId) { return AutoSkillLevel{1}; }
    virtual CombinationLevel GetCardCombinationLv(CharacterCardId) { return CombinationLevel{1}; }
    /// Of the player's own card.
    virtual Params GetAllCardParam(CharacterCardId) { return {}; }
    virtual Params CalAllCardParam(CharacterCardId, std::uint32_t /*cardTotalExp*/, RevisionRank,
                                   LimitBreakCount)
    {
        return {};
    }
    /// The three sums over the cards, and the sum of all.
    virtual std::array<std::uint32_t, 4> CalTotalParam(const Cards&) { return {}; }
    virtual std::uint32_t CalTotalStageAttributeBonus(CardAttributeCode, const Cards&) { return 0; }
    /// In percent.
    virtual std::uint32_t CalcEventBonus(EventId, CharacterCardId) { return 0; }
    virtual bool IsValidEventCard(CharacterCardId, EventId) { return false; }
    virtual bool IsAnyValidEventCard(CharacterCardId) { return false; }
    virtual bool IsAnyCardEnhanceable() { return false; }

    // A card's skills, or none.
    virtual Own<LeaderSkillData> TryGetCardLeaderSkillDetails(CharacterCardId) { return {}; }
    virtual Own<SpSkillData> TryGetCardSpSkillDetails(CharacterCardId, SpSkillLevel) { return {}; }
    virtual Own<AutoSkillData> TryGetCardAutoSkillDetails(CharacterCardId, AutoSkillLevel) { return {}; }
    virtual Own<CombinationData> TryGetCardCombinationDetails(CharacterCardId) { return {}; }
    virtual Own<SpSkillWithCombiData> TryGetCardSpSkillWithCombiDetails(CharacterCardId) { return {}; }
    /// The combinations that are active among these cards.
    virtual std::vector<CombinationContentData> GetCombinationContentDataList(const Cards&) { return {}; }

    /// The player's cards that are released by now.
    virtual std::vector<engine::Shared<CharacterCardInfo>> GetOnlyReleaseDateCharacterCardInfos()
    {
        return {};
    }
    virtual void DeleteSortFilterData() {}
    /// Where a moving card picture stands, so that it always fills its frame.
    virtual engine::Vec2 CalcCardIllustAnimationPos(engine::Vec2 /*centerPos*/, float scale,
                                                    engine::Vec2 /*resolutions*/, engine::Vec2 targetPos,
                                                    bool /*shouldAdjust*/)
    {
        return targetPos * scale;
    }
};

class ICharacterUtil : public engine::Object
{
public:
    virtual const MstCharacter* GetMstCharacter(CharacterId) { return nullptr; }
    virtual std::string GetCharacterJpnName(CharacterId) { return {}; }
    virtual std::string GetCharacterJpnName(CharacterCardId) { return {}; }
    /// With the spacing of its letters.
    virtual std::pair<std::string, float> GetKernedCharacterEngName(CharacterId) { return {}; }
    virtual std::string GetCharacterAffiliation(CharacterGroupCode) { return {}; }
    virtual std::string GetCharacterAffiliation(CharacterId) { return {}; }
    virtual engine::Color GetCharacterColor(CharacterId) { return {}; }
    virtual engine::Color GetCharacterGroupColor(CharacterGroupCode) { return {}; }
    virtual std::vector<CharacterId> GetCharacterIdsInGroup(CharacterGroupCode) { return {}; }
    virtual std::string GetPuppetFilename(CostumeModelId) { return {}; }
    /// Whose birthday is now, within a day on either side; 0 for nobody.
    virtual CharacterId CharacterBirthDayExists() { return {}; }
};

class ICostumeUtil : public engine::Object
{
public:
    virtual std::string GetCostumeName(CostumeModelId, bool /*isSetFormat*/) { return "-"; }
    virtual std::string GetCostumeMiniName(CostumeMiniId, bool /*isSetFormat*/) { return "-"; }
    virtual const MstCostumeModel* GetMstFirstCostumeModel(CharacterId) { return nullptr; }
    virtual const MstCostumeModel* GetMstCostumeModel(CharacterCardId) { return nullptr; }
    virtual const MstCostumeMini* GetMstCostumeMini(CharacterCardId) { return nullptr; }
    virtual bool UserHasCostumeModel(CharacterCardId) { return false; }
};

/// Presents new cards, one after another.
class ICardGetUtil : public engine::Object
{
public:
    using OpenPopUp = std::function<void(CharacterCardId)>;
    virtual Task<> PlayCardGetDirecting(std::vector<CharacterCardId> /*cardIds*/,
                                        OpenPopUp /*openCardGetPopUp*/,
                                        std::function<void()> onFinishCardGetDirecting)
    {
        if (onFinishCardGetDirecting)
            onFinishCardGetDirecting();
        return {};
    }
    virtual void ContinueProcess(OpenPopUp /*openCardGetPopUp*/,
                                 std::function<void()> onFinishCardGetDirecting)
    {
        if (onFinishCardGetDirecting)
            onFinishCardGetDirecting();
    }
};

} // namespace k7n
