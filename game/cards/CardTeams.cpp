/*
 * Works out the numbers of single cards and of whole teams. Cards are first turned into CardState,
 * which holds what CardRules needs, and the rules then do the sums. StatesOf keeps every place of
 * the team, empty ones too, so a place found by the rules also fits the list of cards it came
 * from.
 */
#include "client/user/CardNumbers.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "game/cards/CardUtil.h"
#include "schema/messages/Player.h"

namespace k7n {

CardRules::Params CardUtil::GetAllCardParam(CharacterCardId id)
{
    // An empty place has no parameters; without this check, Owned would throw for it.
    if (id == CharacterCardId::NotSetCard)
        return {};
    const CharacterCardInfo& card = Owned(id);
    return CalAllCardParam(id, card.CardLevelTotalExp, card.RevisionRank, card.LimitBreakCount);
}

CardRules::Params CardUtil::CalAllCardParam(CharacterCardId id, std::uint32_t cardTotalExp, RevisionRank rank,
                                            LimitBreakCount count)
{
    // The combination level isn't set and keeps its default, whereas StateOf fills it in for
    // teams.
    CardState card;
    card.id = id;
    card.totalExp = cardTotalExp;
    card.revisionRank = rank;
    card.limitBreakCount = count;
    return Reporting(id, [&] { return Rules().ParamsOf(card); });
}

CardState CardUtil::StateOf(const CardData& card) const
{
    // What the master data don't know counts like an empty place, so that the screen opens all the same.
    if (!IsKnown(card.CharacterCardId))
        return {};
    const CardNumbers numbers = NumbersOf(card, *userData);
    CardState state;
    // A known card without an owner also counts as an empty place.
    if (!numbers.hasOwner)
        return state;
    state.id = numbers.id;
    state.totalExp = numbers.totalExp;
    state.revisionRank = numbers.revisionRank;
    state.limitBreakCount = numbers.limitBreakCount;
    state.combinationLevel = numbers.combinationLevel;
    return state;
}

std::vector<CardState> CardUtil::StatesOf(const Cards& cards) const
{
    std::vector<CardState> states;
    // One state for each card, in the same order. Leaving out the empty ones would shift the
    // places that GetCombinationContentDataList relies on.
    for (const auto& card : cards)
        states.push_back(StateOf(*card));
    return states;
}

std::array<std::uint32_t, 4> CardUtil::CalTotalParam(const Cards& cards)
{
    return Rules().TotalParams(StatesOf(cards));
}

std::uint32_t CardUtil::CalTotalStageAttributeBonus(CardAttributeCode attribute, const Cards& cards)
{
    return Rules().StageAttributeBonus(attribute, StatesOf(cards));
}

std::uint32_t CardUtil::CalTotalLeaderBonus(CharacterCardId leader, CharacterCardId support,
                                            const Cards& cards)
{
    const CardRules rules = Rules();
    const std::vector<CardState> team = StatesOf(cards);
    // Both bonuses are measured against the same full team, so the states are built once and used
    // twice.
    return rules.LeaderBonus(leader, team) + rules.LeaderBonus(support, team);
}

std::uint32_t CardUtil::CalTotalCombinationBonus(const Cards& cards)
{
    return Rules().CombinationBonus(StatesOf(cards));
}

std::vector<CombinationContentData> CardUtil::GetCombinationContentDataList(const Cards& cards)
{
    const std::vector<CardState> team = StatesOf(cards);
    std::vector<CombinationContentData> pairs;
    // The rules give places, not cards; each one serves as an index into both team and cards.
    for (const std::size_t place : Rules().Combinations(team)) {
        const CardState& card = team[place];
        // A place whose details can't be found is skipped, so the list may be shorter than what
        // the rules gave.
        if (auto combination = TryGetCardCombinationDetails(card.id, card.combinationLevel))
            pairs.push_back({cards[place], std::move(combination)});
    }
    return pairs;
}

} // namespace k7n
