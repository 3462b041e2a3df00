/*
 * Sorts and filters lists of cards, and keeps the settings for each window along with the history
 * of free words. The private steps share one vector of Entry: EntriesOf makes it from the cards,
 * and Sort and Filter take it by reference to change it in place. IsLeftOut judges a single entry
 * against a filter key and a list of events.
 */
#pragma once

#include "client/frame/services/CardLists.h"
#include "schema/enums/Events.h"

#include <string>
#include <vector>

namespace k7n {

class ICardUtil;
class ITable;
class IUserData;

class CardLists : public ICardLists
{
public:
    // CardLists.cpp
    SortFilterState SortAndFilter(Cards&, Card::SortFilterWinType) override;
    bool CheckSortAndFilterEmpty(const SortFilterData&) override;

    // SortFilterSettings.cpp
    void ResetSortAndFilterIfEmpty(Card::SortFilterWinType) override;
    Own<SortFilterData> LoadSortFilterData(Card::SortFilterWinType) override;
    void SaveSortFilterData(const SortFilterData&, Card::SortFilterWinType) override;
    void UpdateSortFilterDesc(Card::SortFilterWinType, bool isDesc) override;
    void DeleteSortFilterData() override;
    std::deque<std::string> LoadFreeWordHistoryData() override;
    void SaveFreeWordHistoryData(const std::deque<std::string>&) override;

private:
    // Incomplete here, so code that includes this header can't look into an entry; whatever fills
    // or reads such a vector needs the full definition first.
    struct Entry;
    std::vector<Entry> EntriesOf(const Cards& cards) const;
    void Sort(std::vector<Entry>& entries, const SortFilterData& settings) const;
    void Filter(std::vector<Entry>& entries, const SortFilterData& settings);
    bool IsLeftOut(const Entry& entry, const FilterKey& filter, const std::vector<EventId>& events);
    bool IsLeftOutByEvents(CharacterCardId id, const std::vector<std::int32_t>& codes,
                           const std::vector<EventId>& events);
    /// Whether a word stands in its names or in what its skills do.
    bool HasWord(CharacterCardId id, const std::string& word);

    Inject<ICardUtil> cardUtil;
    Inject<IUserData> userData;
    Inject<ITable> table;
};

} // namespace k7n
