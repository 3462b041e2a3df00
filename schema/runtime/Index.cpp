/*
 * Holds records and keys in two parallel arrays, where one position means the same record in both.
 * The constructor sorts them together, and the lookups rely on that order to search by halving.
 */
#include "schema/runtime/Index.h"

#include <algorithm>
#include <utility>

namespace k7n {

template <class K>
Index<K>::Index(std::vector<const void*> records, std::vector<K> keys)
    : records(std::move(records)), keys(std::move(keys))
{
    // Most secondary keys begin the primary one, and their records come in order.
    if (std::is_sorted(this->keys.begin(), this->keys.end()))
        return;
    std::vector<std::pair<K, const void*>> pairs;
    pairs.reserve(this->keys.size());
    for (std::size_t i = 0; i < this->keys.size(); ++i)
        pairs.emplace_back(std::move(this->keys[i]), this->records[i]);
    std::stable_sort(pairs.begin(), pairs.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    for (std::size_t i = 0; i < pairs.size(); ++i) {
        this->keys[i] = std::move(pairs[i].first);
        this->records[i] = pairs[i].second;
    }
}

template <class K>
int Index<K>::Find(const K& key) const
{
    int low = 0;
    int high = Count() - 1;
    while (low <= high) {
        const int middle = low + (high - low) / 2;
        // With keys 1, 2, 2, 2, 3 a search for 2 stops at position 2, not at the first match.
        if (KeyAt(middle) == key)
            return middle;
        if (KeyAt(middle) < key)
            low = middle + 1;
        else
            high = middle - 1;
    }
    return -1;
}

template <class K>
int Index<K>::Closest(const K& key, bool selectLower) const
{
    if (records.empty())
        return -1;
    if (const int found = Find(key); found >= 0)
        return found;
    // For keys 10, 20, 30 and a search for 25 this is 2, so the lower neighbour is 1. For 5 the
    // results are -1 and 0, for 35 they are 2 and 3.
    const int above = static_cast<int>(std::lower_bound(keys.begin(), keys.end(), key) - keys.begin());
    return selectLower ? above - 1 : above;
}

template <class K>
Run Index<K>::Between(const K& min, const K& max) const
{
    if (max < min)
        return {};
    // With keys 10, 20, 20, 30, the range 20 to 20 gives {1, 2}, and 25 to 25 gives {3, 2}, an
    // empty run.
    const auto first = std::lower_bound(keys.begin(), keys.end(), min);
    const auto last = std::upper_bound(first, keys.end(), max);
    return {static_cast<int>(first - keys.begin()), static_cast<int>(last - keys.begin()) - 1};
}

template class Index<NarrowKey>;
template class Index<WideKey>;
template class Index<TextKey>;

} // namespace k7n
