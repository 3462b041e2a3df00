#pragma once

#include "game/puzzle/rules/board/PuzzleUtil.h"

#include <algorithm>
#include <array>
#include <cassert>

namespace k7n::Puzzle {

/// A list that never needs more room than the board has cells, and so takes no memory of its own.
template <class T>
class CellListOf
{
public:
    void push_back(T value)
    {
        assert(count < items.size());
        items[count++] = value;
    }
    void clear() { count = 0; }
    void resize(std::size_t size) { count = size; }
    T* erase(T* from, T* to)
    {
        count = static_cast<std::size_t>(std::move(to, end(), from) - begin());
        return from;
    }
    std::size_t size() const { return count; }
    int Size() const { return static_cast<int>(count); }
    bool empty() const { return count == 0; }
    T& operator[](std::size_t index) { return items[index]; }
    const T& operator[](std::size_t index) const { return items[index]; }
    T& front() { return items[0]; }
    T* begin() { return items.data(); }
    T* end() { return items.data() + count; }
    const T* begin() const { return items.data(); }
    const T* end() const { return items.data() + count; }
    bool Contains(const T& value) const { return std::find(begin(), end(), value) != end(); }

private:
    std::array<T, PuzzleUtil::mapSize> items;
    std::size_t count = 0;
};

/// Of cells, or of the pieces' places in the pool.
using CellList = CellListOf<int>;

} // namespace k7n::Puzzle
