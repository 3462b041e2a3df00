/*
 * Shows a stretch of an index's pointer array as a sequence of `R`, forwards or backwards. The
 * view holds the start of the array, two inclusive bounds and a direction; indexing and iterators
 * turn these into addresses, and reversing changes the direction alone. The pointers have lost
 * their type, so `R` has to be the type of the records behind them.
 */
#pragma once

#include "schema/runtime/Index.h"

#include <compare>
#include <cstddef>
#include <iterator>

namespace k7n {

[[noreturn]] void ThrowOutsideRange(int index, int count);

/// A read-only view of some records of a table in one of its orders. It copies nothing and stays good for as
/// long as its table lives.
template <class R>
class RecordRange
{
public:
    RecordRange() = default;
    RecordRange(std::span<const void* const> records, Run run, bool ascendant = true)
        : records(records.data()), left(run.left), right(run.right), ascendant(ascendant)
    {
    }

    class Iterator
    {
    public:
        using iterator_category = std::random_access_iterator_tag;
        using value_type = R;
        using difference_type = std::ptrdiff_t;
        using pointer = const R*;
        using reference = const R&;

        Iterator() = default;
        Iterator(const void* const* at, std::ptrdiff_t step) : at(at), step(step) {}

        reference operator*() const { return *static_cast<const R*>(*at); }
        pointer operator->() const { return static_cast<const R*>(*at); }
        reference operator[](difference_type n) const { return *(*this + n); }
        Iterator& operator+=(difference_type n)
        {
            at += n * step;
            return *this;
        }
        Iterator& operator-=(difference_type n) { return *this += -n; }
        Iterator& operator++() { return *this += 1; }
        Iterator& operator--() { return *this += -1; }
        Iterator operator++(int) { return std::exchange(*this, *this + 1); }
        Iterator operator--(int) { return std::exchange(*this, *this - 1); }
        friend Iterator operator+(Iterator i, difference_type n) { return i += n; }
        friend Iterator operator+(difference_type n, Iterator i) { return i += n; }
        friend Iterator operator-(Iterator i, difference_type n) { return i -= n; }
        // Counts in the direction of the walk: with step -1, from slot 5 to slot 3 is (3 - 5) * -1
        // = 2. Both iterators have to come from views of the same array and direction.
        friend difference_type operator-(Iterator a, Iterator b) { return (a.at - b.at) * a.step; }
        friend bool operator==(Iterator a, Iterator b) { return a.at == b.at; }
        friend std::strong_ordering operator<=>(Iterator a, Iterator b) { return a - b <=> 0; }

    private:
        const void* const* at = nullptr;
        std::ptrdiff_t step = 1;
    };

    // Both bounds are inclusive: 2 and 4 give 3 records, and the default 0 and -1 give none.
    int Count() const { return right < left ? 0 : right - left + 1; }
    bool Any() const { return Count() > 0; }
    const R& operator[](int index) const
    {
        if (index < 0 || index >= Count())
            ThrowOutsideRange(index, Count());
        return *static_cast<const R*>(records[ascendant ? left + index : right - index]);
    }
    const R& First() const { return (*this)[0]; }
    // An empty view asks for index 0, which throws just as `First` does.
    const R& Last() const { return (*this)[Any() ? Count() - 1 : 0]; }
    /// The same records from the other end.
    RecordRange Reverse() const
    {
        RecordRange reversed = *this;
        reversed.ascendant = !ascendant;
        return reversed;
    }

    /// Where the first and the last record of this view stand in the table's order.
    int FirstIndex() const { return ascendant ? left : right; }
    int LastIndex() const { return ascendant ? right : left; }

    /// The place of this very record, or -1.
    int IndexOf(const R& record) const
    {
        // Compares addresses, not contents, so an equal copy of a record isn't found. The search
        // is linear.
        for (int i = 0; i < Count(); ++i)
            if (&(*this)[i] == &record)
                return i;
        return -1;
    }
    bool Contains(const R& record) const { return IndexOf(record) >= 0; }

    Iterator begin() const
    {
        // Two default iterators are equal, so a loop over an empty view ends at once, even without
        // an array.
        if (!Any())
            return {};
        // Reversed, bounds 2 and 4 start at slot 4.
        return ascendant ? Iterator(records + left, 1) : Iterator(records + left + Count() - 1, -1);
    }
    Iterator end() const { return begin() + Count(); }

private:
    const void* const* records = nullptr;
    int left = 0;
    int right = -1;
    bool ascendant = true;
};

} // namespace k7n
