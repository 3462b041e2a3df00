/*
 * Answers questions about a card's level, story level and training rank, and lists the rewards of
 * the ranks. The arithmetic lies in CardRules. Methods beginning with Cal mostly take experience
 * or limit breaks from the caller, which allows a preview, while those beginning with Get mostly
 * read them from the user's own card through Owned. The level lists and the reward dictionary are
 * built on these single answers.
 */
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "game/cards/CardUtil.h"
#include "schema/Constants.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Items.h"

#include <algorithm>

namespace k7n {

// Levels

std::uint32_t CardUtil::CalCardLv(CharacterCardId id, std::uint32_t cardTotalExp, LimitBreakCount count)
{
    // The result depends on the given experience and limit breaks, not on the user's card, so a
    // growth that hasn't happened yet can be tried out.
    return Reporting(id, [&] { return Rules().Level(id, cardTotalExp, count); });
}

std::uint32_t CardUtil::CalCardMaxLevel(CharacterCardId id, LimitBreakCount count)
{
    return Rules().MaxLevel(id, count);
}

CardRules::LevelBounds CardUtil::CalCardNextLvData(CharacterCardId id, std::uint32_t cardTotalExp,
                                                   LimitBreakCount count)
{
    return Reporting(id, [&] { return Rules().BoundsOfLevel(id, cardTotalExp, count); });
}

std::uint32_t CardUtil::CalRemainExpToCardNextLv(CharacterCardId id, std::uint32_t cardLevelTotalExp)
{
    // The goal is the next level, but not above the maximum: at level 12 of 40 it is 13, at level
    // 40 it stays 40. Level and maximum come from the user's card; just the experience is the
    // caller's.
    return Rules().ExpToLevel(std::min(GetCardLv(id) + 1, GetCardMaxLevel(id)), cardLevelTotalExp);
}

std::uint32_t CardUtil::CalRemainExpToCardMaxLv(CharacterCardId id, std::uint32_t cardLevelTotalExp)
{
    // The maximum is that of the user's present limit breaks, so it moves up with the next one.
    return Rules().ExpToLevel(GetCardMaxLevel(id), cardLevelTotalExp);
}

std::uint32_t CardUtil::GetCardLv(CharacterCardId id)
{
    return Reporting(id, [&] {
        // Owned is called inside the lambda, so a failure to find the card goes through Reporting
        // just like one in the rules.
        const CharacterCardInfo& card = Owned(id);
        return Rules().Level(id, card.CardLevelTotalExp, card.LimitBreakCount);
    });
}

std::uint32_t CardUtil::GetCardMaxLevel(CharacterCardId id)
{
    return Rules().MaxLevel(id, Owned(id).LimitBreakCount);
}

std::uint32_t CardUtil::GetRemainExpToCardNextLv(CharacterCardId id)
{
    // Hands the card's real experience to the method that otherwise takes a preview.
    return CalRemainExpToCardNextLv(id, Owned(id).CardLevelTotalExp);
}

std::uint32_t CardUtil::GetRemainExpToCardMaxLv(CharacterCardId id)
{
    return CalRemainExpToCardMaxLv(id, Owned(id).CardLevelTotalExp);
}

bool CardUtil::CheckCardIsLvMax(CharacterCardId id)
{
    // Full means the maximum for the present limit breaks; a further limit break can make the same
    // card not full again.
    return GetCardLv(id) == GetCardMaxLevel(id);
}

bool CardUtil::UserCardIsMaxCardLevelInLimitBreak4(CharacterCardId id)
{
    // Measured against the maximum with all limit breaks. If that were 60, a card at its present
    // maximum of 40 wouldn't count here, though CheckCardIsLvMax says yes.
    return GetCardLv(id) >= CalCardMaxLevel(id, CharacterCardConstants::MaxLimitBreakCount);
}

std::vector<CharacterCardId> CardUtil::GetLevelMaxCardIdList()
{
    std::vector<CharacterCardId> ids;
    for (const auto& card : userData->UserCharacterCardTable->GetAllData()) {
        // IsKnown is asked first, so the level check isn't run for cards it rejects. Those stand
        // neither in this list nor in that of GetLevelNotMaxCardIdList.
        if (IsKnown(card->CharacterCardId) && CheckCardIsLvMax(card->CharacterCardId))
            ids.push_back(card->CharacterCardId);
    }
    return ids;
}

std::vector<CharacterCardId> CardUtil::GetLevelNotMaxCardIdList()
{
    std::vector<CharacterCardId> ids;
    for (const auto& card : userData->UserCharacterCardTable->GetAllData()) {
        if (IsKnown(card->CharacterCardId) && !CheckCardIsLvMax(card->CharacterCardId))
            ids.push_back(card->CharacterCardId);
    }
    return ids;
}

// Story levels

std::uint8_t CardUtil::CalCardStoryLv(CharacterCardId id, std::uint32_t cardTotalStoryExp)
{
    // Story levels have their own experience and, unlike card levels, don't depend on limit
    // breaks.
    return Reporting(id, [&] { return Rules().StoryLevel(id, cardTotalStoryExp); });
}

CardRules::LevelBounds CardUtil::CalCardNextStoryLvData(CharacterCardId id, std::uint32_t cardTotalStoryExp)
{
    return Reporting(id, [&] { return Rules().BoundsOfStoryLevel(id, cardTotalStoryExp); });
}

std::uint32_t CardUtil::CalRemainExpToCardStoryMaxLv(CharacterCardId id, std::uint32_t cardTotalStoryExp)
{
    return Rules().ExpToMaxStoryLevel(id, cardTotalStoryExp);
}

std::uint8_t CardUtil::GetCardStoryLv(CharacterCardId id)
{
    // Reads the user's experience and leaves the rest to the preview method, so both give the same
    // level for the same experience.
    return CalCardStoryLv(id, Owned(id).CardStoryLevelTotalExp);
}

std::uint8_t CardUtil::GetCardStoryMaxLevel(CharacterCardId id)
{
    return Rules().MaxStoryLevel(id);
}

// Training ranks

RevisionRank CardUtil::GetCardRevisionRank(CharacterCardId id)
{
    return Owned(id).RevisionRank;
}

RevisionRank CardUtil::GetCardRevisionMaxRank(CharacterCardId id)
{
    // The highest rank depends on limit breaks; the other overload answers it for a count the user
    // hasn't reached.
    return GetCardRevisionMaxRank(id, Owned(id).LimitBreakCount);
}

RevisionRank CardUtil::GetCardRevisionMaxRank(CharacterCardId id, LimitBreakCount count)
{
    return Rules().MaxRevisionRank(id, count);
}

std::uint32_t CardUtil::CardRevisionConditionLvCheck(CharacterCardId id)
{
    // The rank the user has now decides which level is asked for.
    return Rules().LevelForNextRank(id, Owned(id).RevisionRank);
}

std::vector<GeneralRewardContent> CardUtil::GetRevisionRewardList(CharacterCardId id, RevisionRank rank)
{
    // The target is a template parameter because card ids and reward targets have different types;
    // both end up as a RewardTargetId.
    const auto reward = [](RewardTypeCode type, auto target, std::uint32_t count, ExtraRewardType extra) {
        GeneralRewardContent content;
        content.RewardTypeCode = type;
        content.RewardTargetId = static_cast<RewardTargetId>(target);
        content.RewardCount = count;
        content.ExtraRewardType = extra;
        return content;
    };
    const auto* row = table->MstCharacterCardRevisionTable->TryFindByCharacterCardIdAndRevisionRank(id, rank);
    // No row, or a rank beyond what all limit breaks allow, gives an empty list. The user's own
    // limit breaks don't matter, so rewards still out of his reach are listed as well.
    if (!row || rank > GetCardRevisionMaxRank(id, CharacterCardConstants::MaxLimitBreakCount))
        return {};
    std::vector<GeneralRewardContent> rewards;
    // This rank lets the card move and speak.
    if (rank == RevisionRank::Three) {
        // Both come ahead of the direct rewards. They have a default reward type and the card
        // itself as target, so ExtraRewardType is what tells them apart.
        for (const ExtraRewardType extra : {ExtraRewardType::LiveClip, ExtraRewardType::HomeVoice})
            rewards.push_back(reward({}, id, 1, extra));
    }
    for (const MstDirectReward& one :
         table->MstDirectRewardTable->FindByDirectRewardGroupId(row->DirectRewardGroupId))
        rewards.push_back(
            reward(one.RewardTypeCode, one.RewardTargetId, one.RewardCount, ExtraRewardType::None));
    return rewards;
}

engine::Dictionary<RevisionRank, std::vector<GeneralRewardContent>>
CardUtil::GetRevisionRewardAllList(CharacterCardId id)
{
    engine::Dictionary<RevisionRank, std::vector<GeneralRewardContent>> all;
    // The upper end assumes all limit breaks, whatever the user has.
    const auto last =
        static_cast<int>(GetCardRevisionMaxRank(id, CharacterCardConstants::MaxLimitBreakCount));
    // Ranks count from 1, and a rank without rewards still gets its key with an empty list: a
    // highest rank of 3 gives three entries.
    for (int rank = 1; rank <= last; ++rank)
        all.Add(static_cast<RevisionRank>(rank), GetRevisionRewardList(id, static_cast<RevisionRank>(rank)));
    return all;
}

} // namespace k7n
