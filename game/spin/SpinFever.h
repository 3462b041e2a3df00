#pragma once

#include <algorithm>
#include <cstdint>

namespace k7n::Spin {

/// The fever: hits fill a gauge, and a full one starts turns that the server has drawn for it. There is none
/// without such turns: then the gauge stays full until the next play.
struct SpinFever
{
    static constexpr int Full = 100;

    int gauge = 0;
    bool isOn = false;
    std::uint32_t remaining = 0;    ///< Turns that the server has granted,
    std::uint32_t continuation = 0; ///< and those by which it goes on.
    int progress = 0;               ///< Of these, how many were played.
    int drawn = 0;                  ///< How many there are films for.
    int block = 0;                  ///< Turns after which it may go on or end; 0: there are none.

    int Left() const
    {
        const std::int64_t granted = std::int64_t{remaining} + continuation;
        return static_cast<int>(std::min<std::int64_t>(granted, drawn)) - progress;
    }
    /// As a play begins, or goes on after an interruption.
    void Begin() { isOn = gauge >= Full && Left() > 0; }
    bool Fill(int addition)
    {
        gauge += addition;
        Begin();
        return isOn;
    }
    /// Turns left in this block, a whole one at its start.
    int LeftInBlock() const
    {
        const int left = Left();
        return block > 0 && left > 0 && left % block == 0 ? block : block > 0 ? left % block : left;
    }
    int Block() const { return block > 0 ? block : std::max(Left(), 1); }

    enum class Turn
    {
        Goes,
        Continues, ///< Into another block.
        Ends
    };
    Turn EndTurn()
    {
        ++progress;
        const int left = Left();
        if (left <= 0) {
            gauge = 0;
            isOn = false;
            return Turn::Ends;
        }
        return block > 0 && left % block == 0 ? Turn::Continues : Turn::Goes;
    }
};

} // namespace k7n::Spin
