/*
 * Sorts and filters lists of cards by the settings of their window. SortAndFilter turns the cards
 * into entries that join master row and user state, orders them, removes what the filters leave
 * out and writes the rest back into the same list. The order comes from a Place, a tuple worked
 * out once per card and compared in ascending order. Filter codes name what is left out, not what
 * stays. CheckSortAndFilterEmpty runs the same filters over the user's whole collection to see
 * whether anything remains.
 */
#include "game/cards/CardLists.h"

#include "client/frame/services/Cards.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Log.h"
#include "game/cards/CardSkills.h"
#include "schema/ITable.h"
#include "schema/master/CardSkills.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"

#include <algorithm>
#include <tuple>

namespace k7n {

using Card::FilterType;
using Card::SortType;

/// A card of a list with what sorting and filtering look at.
struct CardLists::Entry
{
    Own<CardData> card;
    // Not null, since EntriesOf makes an entry just for cards with a master row.
    const MstCharacterCard* master;
    engine::Shared<CharacterCardInfo> info;

    CharacterCardId Id() const { return master->CharacterCardId; }
};

std::vector<CardLists::Entry> CardLists::EntriesOf(const Cards& cards) const
{
    std::vector<Entry> entries;
    entries.reserve(cards.size());
    for (const auto& card : cards) {
        const CharacterCardId id = card->CharacterCardId;
        const auto* master = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
        auto info = userData->UserCharacterCardTable->FindById(id);
        // A card the user doesn't have gets a fresh state with nothing but its id, so sorting and
        // filtering can read info without a null check.
        if (master)
            entries.push_back(
                {card, master, info ? std::move(info) : CharacterCardInfo{.CharacterCardId = id}});
        else
            engine::LogWarning("a list leaves out the unknown card " + EnumText(id));
    }
    return entries;
}

// Sorting

namespace {

std::uint64_t KeyOf(const MstCharacterCard& master, const CharacterCardInfo& info, SortType type,
                    const CardRules& rules)
{
    // A lambda, so the parameters are calculated just for the three sort types that need them.
    const auto param = [&](std::size_t which) { return rules.ParamsOf(CardState(info))[which]; };
    switch (type) {
    case SortType::Rarity:
        return static_cast<std::uint64_t>(master.CardRarityCode);
    case SortType::Level:
        return rules.Level(info.CharacterCardId, info.CardLevelTotalExp, info.LimitBreakCount);
    case SortType::Obtain:
        return static_cast<std::uint64_t>(info.FirstGotTime.ticks);
    case SortType::Character:
        return static_cast<std::uint64_t>(master.CharacterId);
    case SortType::TotalParam:
        return rules.TotalParams(std::array{CardState(info)})[3];
    case SortType::Aura:
        return param(0);
    case SortType::Visual:
        return param(1);
    case SortType::Charisma:
        return param(2);
    case SortType::StoryLv:
        return rules.StoryLevel(info.CharacterCardId, info.CardStoryLevelTotalExp);
    case SortType::RevisionRank:
        return static_cast<std::uint64_t>(info.RevisionRank);
    case SortType::LimitBreakCount:
        return static_cast<std::uint64_t>(info.LimitBreakCount);
    case SortType::SpSkillLv:
        return static_cast<std::uint64_t>(info.SpSkillLevel);
    case SortType::AutoSkillLv:
        return static_cast<std::uint64_t>(info.AutoSkillLevel);
    case SortType::CombinationlLv:
        return static_cast<std::uint64_t>(info.CombinationLevel);
    }
    // A stored sort type outside the enum gives the same key for all cards, which leaves the order
    // to the ids.
    return 0;
}

/// A card's place in the list: what stands first decides first, and no two cards have the same.
using Place = std::tuple<std::uint64_t, std::uint64_t, std::uint64_t>;

Place PlaceOf(const MstCharacterCard& master, const CharacterCardInfo& info, SortType type, bool isRevert,
              const CardRules& rules)
{
    // The id is part of each Place below, so cards with the same key still have a fixed order.
    const auto id = static_cast<std::uint64_t>(info.CharacterCardId);
    std::uint64_t key = 0;
    try {
        key = KeyOf(master, info, type, rules);
    } catch (const std::exception&) {
        // A gap in the master data doesn't cost the player the whole list.
    }
    // The highest comes first, but characters in the order of the cast.
    const bool isHighestFirst = (type != SortType::Character) != isRevert;
    // The sort is ascending, so flipping the bits turns the order round: of levels 5 and 9, ~9 is
    // the smaller and comes first. A key that failed stays 0 and so ranks as the lowest, last here
    // and first when the key isn't flipped.
    if (isHighestFirst)
        key = ~key;
    switch (type) {
    case SortType::Obtain:
        // Cards got at the same moment follow the direction too: the higher id comes first, or the
        // lower one when reverted.
        return {key, isRevert ? id : ~id, 0};
    case SortType::TotalParam:
        // Equal totals are ordered by ascending rarity code and then by id, in both directions.
        return {key, static_cast<std::uint64_t>(master.CardRarityCode), id};
    case SortType::CombinationlLv: {
        // Cards of the lowest rarity have no levels there: they come last either way.
        const bool isLast = master.CardRarityCode == CardRarityCode::R;
        // False sorts before true, which puts these cards behind the others. Their key is set to
        // 0, so among themselves they follow the id.
        return {isLast, isLast ? 0 : key, id};
    }
    default:
        return {key, id, 0};
    }
}

} // namespace

void CardLists::Sort(std::vector<Entry>& entries, const SortFilterData& settings) const
{
    const CardRules rules(*table);
    const auto type = static_cast<SortType>(settings.sortType);
    std::vector<std::pair<Place, Entry>> places;
    places.reserve(entries.size());
    // The places are worked out once up front, as the level and parameter keys ask the rules and a
    // comparison would repeat that many times. The entries are moved out here and back below, so
    // their number must not change in between.
    for (Entry& entry : entries) {
        const Place place = PlaceOf(*entry.master, *entry.info, type, settings.isRevert, rules);
        places.emplace_back(place, std::move(entry));
    }
    // Compares the Place alone; an Entry has no order of its own.
    std::ranges::stable_sort(places, {}, &std::pair<Place, Entry>::first);
    for (std::size_t i = 0; i < places.size(); ++i)
        entries[i] = std::move(places[i].second);
}

// Filters

namespace {

template <class T, class V>
bool Contains(const T& list, V value)
{
    return std::ranges::find(list, value) != list.end();
}

/// Whether all of a skill's kinds are left out.
template <class Codes>
bool ContainsAll(const std::vector<std::int32_t>& leftOut, const Codes& codes)
{
    // True for a skill without kinds, too; a caller that wants to keep such cards must check for
    // that first.
    return std::ranges::all_of(codes,
                               [&](auto code) { return Contains(leftOut, static_cast<std::int32_t>(code)); });
}

} // namespace

bool CardLists::IsLeftOutByEvents(CharacterCardId id, const std::vector<std::int32_t>& codes,
                                  const std::vector<EventId>& events)
{
    const auto hasBonus = [&](EventId event) { return cardUtil->IsValidEventCard(id, event); };
    // With code 1 a card goes when it has a bonus in all chosen events, with code 2 when it has
    // one in none. With two events, a card with a bonus in one of them stays either way. Without
    // events code 1 has no effect, while code 2 leaves out all cards.
    const bool leavesOutBonusCards = Contains(codes, 1) && !events.empty();
    return (leavesOutBonusCards && std::ranges::all_of(events, hasBonus)) ||
           (Contains(codes, 2) && std::ranges::none_of(events, hasBonus));
}

bool CardLists::IsLeftOut(const Entry& entry, const FilterKey& filter, const std::vector<EventId>& events)
{
    const CharacterCardInfo& info = *entry.info;
    const auto& codes = filter.filterList;
    // True means that the value stands among the codes to leave out, so returning it directly
    // removes the card.
    const auto has = [&](auto code) { return Contains(codes, static_cast<std::int32_t>(code)); };
    switch (static_cast<FilterType>(filter.key)) {
    case FilterType::Favorite:
        // Code 1 stands for favourites and code 2 for the rest; with both in the list no card
        // remains.
        return has(info.IsFavorite ? 1 : 2);
    case FilterType::Rarity:
        return has(entry.master->CardRarityCode);
    case FilterType::Attribute:
        return has(entry.master->CardAttributeCode);
    case FilterType::EventUp:
        return IsLeftOutByEvents(entry.Id(), codes, events);
    case FilterType::Affiliation: {
        const auto* character = table->MstCharacterTable->TryFindByCharacterId(entry.master->CharacterId);
        // A card whose character isn't in the table stays in the list.
        return character && has(character->CharacterGroupCode);
    }
    case FilterType::Story:
        // The codes are one higher than the levels: story level 0 is left out by code 1, level 3
        // by code 4. The training ranks below are shifted the same way.
        return has(CardRules(*table).StoryLevel(entry.Id(), info.CardStoryLevelTotalExp) + 1);
    case FilterType::Revision:
        return has(static_cast<int>(info.RevisionRank) + 1);
    case FilterType::SpSkillType: {
        // A level below One is raised to One, so cards the user doesn't have are judged by the
        // skill they would start with.
        const auto skill = SpSkillOf(*table, entry.Id(), std::max(info.SpSkillLevel, SpSkillLevel::One));
        // A card without such a skill is left out by this filter, and one with several kinds goes
        // when all of them are in the list.
        return !skill || ContainsAll(codes, skill.effect->SpSkillCategoryCodeList);
    }
    case FilterType::AutoSkillType: {
        const auto skill = AutoSkillOf(*table, entry.Id(), AutoSkillLevel::One);
        // Here it is the other way round from the filter above: a card without the skill, or with
        // a skill of no kind, stays.
        return skill && !skill.effect->AutoSkillCategoryCodeList.empty() &&
               ContainsAll(codes, skill.effect->AutoSkillCategoryCodeList);
    }
    }
    // A key that isn't a known filter removes nothing.
    return false;
}

bool CardLists::HasWord(CharacterCardId id, const std::string& word)
{
    // Looks for the word as an exact part of the text, so upper and lower case matter.
    const auto isIn = [&](const std::string& text) { return text.find(word) != std::string::npos; };
    const CardName name = cardUtil->GetCardName(id);
    // The names come first, as a hit there spares looking up and describing three skills.
    if (isIn(cardUtil->GetCardFullName(id)) || isIn(name.hiragana) || isIn(name.katakana))
        return true;
    const auto special = SpSkillOf(*table, id, cardUtil->GetCardSpSkillLv(id));
    const auto automatic = AutoSkillOf(*table, id, cardUtil->GetCardAutoSkillLv(id));
    const auto leader = LeaderSkillOf(*table, id);
    // One skill that contains the word is enough. The texts are searched as Describe returns them
    // for the user's skill levels, not as they stand in the tables.
    return (special && isIn(Describe(*cardUtil, *special.row, special.row->SkillDescription))) ||
           (automatic && isIn(Describe(*cardUtil, *automatic.row, automatic.effect->SkillDescription))) ||
           (leader && isIn(Describe(*cardUtil, *leader.row, leader.effect->SkillDescription)));
}

void CardLists::Filter(std::vector<Entry>& entries, const SortFilterData& settings)
{
    for (const FilterKey& filter : settings.filterList) {
        // A filter without codes must be skipped, not just for speed: the SpSkillType filter would
        // otherwise still remove cards without a skill. A card has to pass each filter that has
        // codes.
        if (!filter.filterList.empty())
            std::erase_if(entries, [&](const Entry& entry) {
                // The chosen events are the same for all filters, though just EventUp reads them.
                return IsLeftOut(entry, filter, settings.EventsFilter.filterEventIdList);
            });
    }
    if (!settings.freeWordFilter.empty())
        std::erase_if(entries,
                      [&](const Entry& entry) { return !HasWord(entry.Id(), settings.freeWordFilter); });
}

// Lists

namespace {

/// The lists for cards of one attribute only: that isn't the player's filter.
bool IsOfOneAttribute(Card::SortFilterWinType type)
{
    // Relies on the order of the enum: the types between these two must all be lists of one
    // attribute.
    return type >= Card::SortFilterWinType::ProfileSunSupport &&
           type <= Card::SortFilterWinType::ProfileStarSupport;
}

} // namespace

ICardLists::SortFilterState CardLists::SortAndFilter(Cards& cards, Card::SortFilterWinType type)
{
    const Own<SortFilterData> settings = LoadSortFilterData(type);
    Own<CardData> emptyPlace;
    // The entry for an empty place isn't a card to sort or filter, so it is taken out beforehand
    // and put back in front. One such entry is expected; emptyPlace stays null when there is none.
    const auto found = std::ranges::find(cards, CharacterCardId::NotSetCard, &CardData::CharacterCardId);
    if (found != cards.end()) {
        emptyPlace = *found;
        cards.erase(found);
    }

    std::vector<Entry> entries = EntriesOf(cards);
    Sort(entries, *settings);
    Filter(entries, *settings);

    // The entries hold the cards by now, so the caller's list can be emptied and filled again in
    // the new order.
    cards.clear();
    if (emptyPlace)
        cards.push_back(std::move(emptyPlace));
    for (Entry& entry : entries)
        cards.push_back(std::move(entry.card));

    const bool isFiltered = std::ranges::any_of(settings->filterList, [&](const FilterKey& filter) {
        // The attribute filter belongs to the window itself in these lists, so it alone doesn't
        // make the list count as filtered.
        const bool isOwn =
            static_cast<FilterType>(filter.key) == FilterType::Attribute && IsOfOneAttribute(type);
        return !isOwn && !filter.filterList.empty();
    });
    // A free word counts as a filter as well, whatever the lists above hold.
    return {static_cast<SortType>(settings->sortType), isFiltered || !settings->freeWordFilter.empty()};
}

bool CardLists::CheckSortAndFilterEmpty(const SortFilterData& settings)
{
    Cards cards;
    // Starts from all cards of the user and takes the settings from the caller, so a choice can be
    // tried out before it is applied. Sorting is left out because it can't change whether
    // something remains.
    for (const auto& card : userData->UserCharacterCardTable->GetAllData())
        cards.push_back(engine::New<CardData>(card->CharacterCardId));
    std::vector<Entry> entries = EntriesOf(cards);
    Filter(entries, settings);
    return entries.empty();
}

} // namespace k7n
