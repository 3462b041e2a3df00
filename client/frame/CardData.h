/*
 * Plain data objects that carry cards and skills to the views that draw them. Each card type adds
 * to CardData's id only the flags or numbers its kind of screen needs, and some add nothing, so
 * that the type alone tells them apart. The skill types share an icon and two texts through
 * SkillData, and CombinationContentData puts one card beside one skill. Nothing is looked up or
 * computed here: whoever creates an object fills it in.
 */
#pragma once

#include "client/frame/Mvp.h"
#include "engine/core/Values.h"
#include "schema/enums/Cards.h"
#include "schema/enums/Characters.h"
#include "schema/enums/Events.h"

#include <string>

namespace k7n {

struct FriendInfo;

/// A card as a screen shows it. Its class says where its numbers come from, the player's own card or
/// another's, and which frames and marks it gets. A tap gives back the very same object.
struct CardData : engine::Object
{
    // Has to be asked for, since the constructor below would otherwise suppress it.
    CardData() = default;
    explicit CardData(k7n::CharacterCardId id) : CharacterCardId(id) {}
    // Inside the struct this member hides the type of the same name, which is why the type is
    // written with k7n:: here.
    k7n::CharacterCardId CharacterCardId{}; ///< 0 is an empty slot.
};

// The inherited constructor sets only the id, and added members keep their defaults:
// CardListData(id) is unselected until someone sets the flag. The other card types work the same
// way.
struct CardListData : CardData
{
    using CardData::CardData;
    bool isSelected = false;
};
struct EnhanceCardData : CardData
{
    using CardData::CardData;
    std::uint32_t duplicatedCardCount = 0;
};
struct CardSelectorData : CardData
{
    using CardData::CardData;
    bool isSelected = false;
    bool isSetting = false;
    bool isLeader = false;
};
struct TeamSelectMemberCardData : CardData
{
    using CardData::CardData;
};
// Also counts as a TeamSelectMemberCardData, so code that tells the two apart by type must test
// for the leader first.
struct TeamSelectLeaderCardData : TeamSelectMemberCardData
{
    using TeamSelectMemberCardData::TeamSelectMemberCardData;
};
struct GachaCardData : CardData
{
    using CardData::CardData;
    bool isUpperR = false;
    bool isSelected = false;
};
struct GachaResultCardData : CardData
{
    using CardData::CardData;
    bool isNew = false;
};
struct HomeSettingCardData : CardData
{
    using CardData::CardData;
    bool isSelected = false;
    bool isHolding = false;
};
struct ProfileRecommendedCardData : CardData
{
    using CardData::CardData;
    bool isSelected = false;
    bool isOrganized = false;
    bool isProfileBackground = false;
};
struct NotShowAttributeCardData : CardData
{
    using CardData::CardData;
};
/// Another player's card, with that player's numbers.
struct SupportCardData : CardData
{
    using CardData::CardData;
    std::uint32_t supportCardTotalExp = 0;
    RevisionRank supportCardRevisionRank{};
    LimitBreakCount supportCardLimitBreakCount{};
    // Levels begin at 1, while the rank and the limit break count above begin at zero.
    SpSkillLevel supportCardSpSkillLevel{1};
    AutoSkillLevel supportCardAutoSkillLevel{1};
    CombinationLevel supportCardCombinationLevel{1};
    engine::Shared<k7n::FriendInfo> FriendInfo;
};
// Derives from SupportCardData and not from NotShowAttributeCardData, so a test for the latter
// doesn't match it.
struct NotShowAttributeSupportCardData : SupportCardData
{
    using SupportCardData::SupportCardData;
};
struct WaitingCardData : CardData
{
    using CardData::CardData;
    bool isCheck = false; ///< Marked for exchange.
};
struct PresentBoxCardData : CardData
{
    using CardData::CardData;
};
struct EventCardData : CardData
{
    using CardData::CardData;
    EventId eventId{};
    bool hasCard = false;
    std::uint32_t bonus = 0;
};
struct SpinCardListData : CardData
{
    using CardData::CardData;
    bool isSelected = false;
    bool isOrganized = false;
};
struct LoginBonusCardData : CardData
{
    using CardData::CardData;
};

/// A skill as its icon shows it.
struct SkillData : engine::Object
{
    std::string IconFileName;
    std::string Effect;
    std::string Description;
};
struct LeaderSkillData : SkillData
{
    k7n::LeaderSkillEffectId LeaderSkillEffectId{};
};
struct SpSkillData : SkillData
{
    k7n::SpSkillEffectId SpSkillEffectId{};
    // Starts at zero, not at 1 as in SupportCardData, so the creator has to set it.
    k7n::SpSkillLevel SpSkillLevel{};
    std::string Name;
    std::uint32_t Cost = 0;
    std::string MovieFileName;
};
struct AutoSkillData : SkillData
{
    k7n::AutoSkillEffectId AutoSkillEffectId{};
    k7n::AutoSkillLevel AutoSkillLevel{};
    AutoSkillCategoryCode FirstAutoSkillCategoryCode{};
    std::uint32_t Cost = 0;
};
struct CombinationData : SkillData
{
    k7n::CombinationEffectId CombinationEffectId{};
    CharacterId CombiCharacterId{}; ///< The partner.
    k7n::CombinationLevel CombinationLevel{};
    std::string CharacterNameJpn;
};
// Repeats fields of SpSkillData without deriving from it, so it can't be passed where that type is
// wanted; it has no level or name.
struct SpSkillWithCombiData : SkillData
{
    k7n::SpSkillEffectId SpSkillEffectId{};
    std::uint32_t Cost = 0;
    CharacterId CombiCharacterId{};
    std::string CharacterNameJpn;
    std::string MovieFileName;
};
/// A card beside its combination skill.
struct CombinationContentData
{
    Own<k7n::CardData> CardData;
    Own<k7n::CombinationData> CombinationData;
};

} // namespace k7n
