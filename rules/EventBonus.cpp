/*
 * Works out the percentage that a card adds to an event's gains. EventMatch tests card, character
 * and attribute independently, and EventBonus adds up the rates of those that match, with the rate
 * of the rarity on top.
 */
#include "rules/EventBonus.h"

#include "schema/master/Cards.h"
#include "schema/master/Events.h"

#include <algorithm>

namespace k7n {

namespace {

template <class T, class V>
bool Contains(const T& list, V value)
{
    return std::ranges::find(list, value) != list.end();
}

std::uint32_t RateOfRarity(const MstEventA& event, CardRarityCode rarity)
{
    switch (rarity) {
    case CardRarityCode::R:
        return event.BonusIncreaseRateByR;
    case CardRarityCode::SR:
        return event.BonusIncreaseRateBySR;
    case CardRarityCode::SSR:
        return event.BonusIncreaseRateBySSR;
    }
    // A rarity that no case names adds nothing.
    return 0;
}

} // namespace

EventMatch::EventMatch(const MstEventA& event, const MstCharacterCard& owned)
    : card(Contains(event.CharacterCardIds, owned.CharacterCardId)),
      character(Contains(event.CharacterIds, owned.CharacterId)),
      attribute(event.CardAttributeCode == owned.CardAttributeCode)
{
}

std::uint32_t EventBonus(const MstEventA& event, const MstCharacterCard& card)
{
    const EventMatch match(event, card);
    // Rarity alone earns nothing: one of the three matches has to come first.
    if (!match)
        return 0;
    // Matches add up: 20 for the character, 10 for the attribute and 5 for the rarity make 35.
    return (match.character ? event.BonusIncreaseRateByCharacter : 0) +
           (match.card ? event.BonusIncreaseRateByCharacterCard : 0) +
           (match.attribute ? event.BonusIncreaseRateByAttribute : 0) +
           RateOfRarity(event, card.CardRarityCode);
}

} // namespace k7n
