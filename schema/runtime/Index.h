#pragma once

#include "schema/runtime/Key.h"

#include <span>
#include <vector>

namespace k7n {

/// A run of positions in an index, both ends included; empty when the first lies behind the last.
struct Run
{
    int left = 0;
    int right = -1;
};

/// A table's records in the order of one of its keys.
template <class K>
class Index
{
public:
    Index() = default;
    /// Records whose keys are equal keep the order in which they are given.
    Index(std::vector<const void*> records, std::vector<K> keys);

    std::span<const void* const> Records() const { return records; }
    const K& KeyAt(int position) const { return keys[static_cast<std::size_t>(position)]; }
    int Count() const { return static_cast<int>(records.size()); }

    /// The position of a record with this key, or -1. Of several it is the one that halving meets first.
    int Find(const K& key) const;
    /// The key's position or else its neighbour's: the next lower, or the next higher. -1 or the count when
    /// there is none on that side, and -1 for an empty index.
    int Closest(const K& key, bool selectLower) const;
    Run Equal(const K& key) const { return Between(key, key); }
    Run Between(const K& min, const K& max) const;

private:
    std::vector<const void*> records;
    std::vector<K> keys;
};

extern template class Index<NarrowKey>;
extern template class Index<WideKey>;
extern template class Index<TextKey>;

} // namespace k7n
