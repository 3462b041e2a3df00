#pragma once

#include <algorithm>
#include <cstddef>
#include <initializer_list>
#include <stdexcept>
#include <utility>
#include <vector>

namespace engine {

/// Pairs in the order in which they came, each key once. Knows "none" from "empty", as the wire does.
///
/// For the few dozen entries that messages and saved documents carry: finding a key walks the entries.
template <class K, class V>
class Dictionary
{
public:
    using Entry = std::pair<K, V>;

    Dictionary() = default;
    Dictionary(std::nullptr_t) {}
    Dictionary(std::initializer_list<Entry> entries) : present(true)
    {
        for (const Entry& entry : entries)
            Add(entry.first, entry.second);
    }

    bool IsNull() const { return !present; }
    bool empty() const { return entries.empty(); }
    std::size_t size() const { return entries.size(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

    V* Find(const K& key)
    {
        const auto found = std::find_if(entries.begin(), entries.end(),
                                        [&](const Entry& entry) { return entry.first == key; });
        return found == entries.end() ? nullptr : &found->second;
    }
    const V* Find(const K& key) const { return const_cast<Dictionary*>(this)->Find(key); }
    bool Contains(const K& key) const { return Find(key); }
    /// The key's value, which is added when there is none yet.
    V& operator[](const K& key)
    {
        if (V* value = Find(key))
            return *value;
        present = true;
        return entries.emplace_back(key, V{}).second;
    }
    void Add(K key, V value)
    {
        if (Contains(key))
            throw std::invalid_argument("the dictionary has this key already");
        present = true;
        entries.emplace_back(std::move(key), std::move(value));
    }
    bool Remove(const K& key)
    {
        return std::erase_if(entries, [&](const Entry& entry) { return entry.first == key; }) > 0;
    }
    void clear()
    {
        entries.clear();
        present = true;
    }

    /// All entries at once; false, and nothing taken, when a key comes twice.
    bool Assign(std::vector<Entry> all)
    {
        // Sorting keeps a hostile document with many entries from costing the square of their number.
        std::vector<const K*> keys;
        keys.reserve(all.size());
        for (const Entry& entry : all)
            keys.push_back(&entry.first);
        std::sort(keys.begin(), keys.end(), [](const K* a, const K* b) { return *a < *b; });
        const auto twice =
            std::adjacent_find(keys.begin(), keys.end(), [](const K* a, const K* b) { return *a == *b; });
        if (twice != keys.end())
            return false;
        entries = std::move(all);
        present = true;
        return true;
    }

    friend bool operator==(const Dictionary&, const Dictionary&) = default;

private:
    std::vector<Entry> entries;
    bool present = false;
};

} // namespace engine
