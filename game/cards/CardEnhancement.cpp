/*
 * Tells whether a card can be enhanced, under which condition and for which items. StepOf and
 * ItemsOf do the shared work: each takes a member function of CardRules that finds the next step
 * for the user's card, and the public methods differ in the rule, the text or the table name they
 * pass. Limit breaks go their own way, with copies or with an item. The broader questions, up to
 * IsAnyCardEnhanceable, are put together from these answers.
 */
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Log.h"
#include "game/cards/CardUtil.h"
#include "schema/Constants.h"

#include <algorithm>

namespace k7n {

// What a card can take next

EnhanceStep CardUtil::StepOf(CharacterCardId id, FindStep find, int conditionText)
{
    // The rules work on the user's own state of the card, so a card he doesn't have gets an empty
    // answer.
    const auto card = userData->UserCharacterCardTable->FindById(id);
    if (!card)
        return {};
    CardStep step;
    try {
        // Calls the rule that the caller chose. If it throws, the gap is reported and the step
        // comes back empty, so one incomplete card doesn't stop a check over many.
        step = (Rules().*find)(*card);
    } catch (const std::exception&) {
        ReportMissingTable(id);
        return {};
    }
    // The step learns through the callback how many of an item the user holds. A condition of 0
    // means there is none, and no text is made for it.
    EnhanceStep described{.isEnhanceable = step.IsPossible([this](ItemId item) { return CountOf(item); }),
                          .costCoin = step.costCoin,
                          .hasCondition = step.condition > 0};
    // A condition of 40 puts "40" in place of "{0}" in the text.
    if (described.hasCondition)
        described.condition =
            Util::ReplaceAll(textUtil->GetText(conditionText), "{0}", std::to_string(step.condition));
    return described;
}

EnhanceStep CardUtil::IsRevisionEnhanceable(CharacterCardId id)
{
    return StepOf(id, &CardRules::NextRevision, 60200027);
}

EnhanceStep CardUtil::IsAutoSkillLevelUpEnhanceable(CharacterCardId id)
{
    return StepOf(id, &CardRules::NextAutoSkillLevel, 60200033);
}

EnhanceStep CardUtil::IsSpSkillLevelUpEnhanceable(CharacterCardId id)
{
    return StepOf(id, &CardRules::NextSpSkillLevel, 60200033);
}

EnhanceStep CardUtil::IsCombinationLevelUpEnhanceable(CharacterCardId id)
{
    return StepOf(id, &CardRules::NextCombinationLevel, 60200072);
}

bool CardUtil::IsSomeSkillLevelUpEnhanceable(CharacterCardId id)
{
    // Stops at the first kind that can be raised.
    return IsAutoSkillLevelUpEnhanceable(id) || IsSpSkillLevelUpEnhanceable(id) ||
           IsCombinationLevelUpEnhanceable(id);
}

LimitBreakWithCard CardUtil::IsLimitBreakWithCardEnhanceable(CharacterCardId id)
{
    const auto card = userData->UserCharacterCardTable->FindById(id);
    const bool hasCopies = card && card->DuplicatedCardCount > 0;
    // The second value tells that there are copies even when the limit is reached, so a caller can
    // tell the two reasons apart.
    return {hasCopies && card->LimitBreakCount < CharacterCardConstants::MaxLimitBreakCount, hasCopies};
}

LimitBreakWithItem CardUtil::IsLimitBreakWithItemEnhanceable(CharacterCardId id)
{
    const auto card = userData->UserCharacterCardTable->FindById(id);
    if (!card)
        return {};
    const auto [item, cost] = Rules().LimitBreakItem(id);
    const std::uint32_t count = CountOf(item);
    // Worked out apart from the limit: with 12 items at a cost of 10 a fully broken card still has
    // enough, but can't be enhanced.
    const bool hasEnough = count >= cost;
    return {hasEnough && card->LimitBreakCount < CharacterCardConstants::MaxLimitBreakCount, hasEnough, count,
            cost};
}

bool CardUtil::IsLimitBreakWithItemOrCardEnhanceable(CharacterCardId id)
{
    return IsLimitBreakWithCardEnhanceable(id) || IsLimitBreakWithItemEnhanceable(id);
}

bool CardUtil::IsCardEnhanceable(CharacterCardId id)
{
    // IsKnown and ownership come first. The check for limit breaks with an item asks the rules
    // outside a try block, so an exception there would reach the caller.
    return IsKnown(id) && userData->UserCharacterCardTable->FindById(id) &&
           (IsRevisionEnhanceable(id) || IsSomeSkillLevelUpEnhanceable(id) ||
            IsLimitBreakWithItemOrCardEnhanceable(id));
}

bool CardUtil::IsAnyCardEnhanceable()
{
    return std::ranges::any_of(userData->UserCharacterCardTable->GetAllData(),
                               [this](const auto& card) { return IsCardEnhanceable(card->CharacterCardId); });
}

// What it takes

ItemCounts CardUtil::ItemsOf(CharacterCardId id, FindStep find, std::string_view what) const
{
    const auto card = userData->UserCharacterCardTable->FindById(id);
    if (!card)
        return {};
    // Unlike StepOf, this lets an exception from the rules pass on to the caller.
    const CardStep step = (Rules().*find)(*card);
    // A step without an item list is logged under the given table name and yields an empty list. A
    // card the user doesn't have yields the same, but without a log entry.
    if (!step.items)
        engine::LogWarning("未登録データエラー：" + std::string(what) + "「カードId：" + EnumText(id) + "」");
    return step.items.value_or(ItemCounts{});
}

ItemCounts CardUtil::GetRevisionItemList(CharacterCardId id)
{
    return ItemsOf(id, &CardRules::NextRevision, "MstItemCardRevisionTable");
}

ItemCounts CardUtil::GetAutoSkillLevelUpItemList(CharacterCardId id)
{
    return ItemsOf(id, &CardRules::NextAutoSkillLevel, "MstItemCardAutoSkillLevelUpTable");
}

ItemCounts CardUtil::GetSpSkillLevelUpItemList(CharacterCardId id)
{
    return ItemsOf(id, &CardRules::NextSpSkillLevel, "MstItemCardSpSkillLevelUpTable");
}

ItemCounts CardUtil::GetCombinationLevelUpItemList(CharacterCardId id)
{
    return ItemsOf(id, &CardRules::NextCombinationLevel, "MstItemCardCombinationLevelUpTable");
}

ItemCounts CardUtil::GetLimitBreakItemList(CharacterCardId id)
{
    // One entry, taken from the rules by id alone; the user needn't have the card.
    return {Rules().LimitBreakItem(id)};
}

} // namespace k7n
