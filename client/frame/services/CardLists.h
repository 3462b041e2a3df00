#pragma once

#include "client/frame/CardData.h"
#include "client/frame/SortFilterData.h"

#include <concepts>
#include <deque>
#include <string>
#include <vector>

namespace k7n {

/// Sorts and filters the player's cards, by the settings that each list keeps.
class ICardLists : public engine::Object
{
public:
    using Cards = std::vector<Own<CardData>>;

    struct SortFilterState
    {
        Card::SortType sortType{};
        bool isFiltered = false;
    };
    /// A card with the id 0 comes first.
    virtual SortFilterState SortAndFilter(Cards&, Card::SortFilterWinType) = 0;
    template <std::derived_from<CardData> T>
    SortFilterState SortAndFilter(std::vector<Own<T>>& list, Card::SortFilterWinType type)
    {
        Cards cards(list.begin(), list.end());
        const SortFilterState state = SortAndFilter(cards, type);
        list.clear();
        for (const auto& card : cards)
            list.emplace_back(static_cast<T*>(card.Get()));
        return state;
    }
    /// Whether these settings leave none of the player's cards.
    virtual bool CheckSortAndFilterEmpty(const SortFilterData&) = 0;
    virtual void ResetSortAndFilterIfEmpty(Card::SortFilterWinType) = 0;

    virtual Own<SortFilterData> LoadSortFilterData(Card::SortFilterWinType) = 0;
    virtual void SaveSortFilterData(const SortFilterData&, Card::SortFilterWinType) = 0;
    virtual void UpdateSortFilterDesc(Card::SortFilterWinType, bool isDesc) = 0;
    /// Of all lists.
    virtual void DeleteSortFilterData() = 0;
    /// The words that were searched for, the oldest first.
    virtual std::deque<std::string> LoadFreeWordHistoryData() = 0;
    virtual void SaveFreeWordHistoryData(const std::deque<std::string>&) = 0;
};

} // namespace k7n
