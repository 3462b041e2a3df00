#pragma once

#include <array>
#include <cstdint>

/// The forms of numbers that aren't negative, as tables: in real data the form changes from one number to the
/// next, and a wrongly guessed jump costs more than everything else about the number.
namespace engine::codec {

/// By a value's first byte: how long it is if it is such a number of up to 32 bits, else 0.
constexpr std::array<std::uint8_t, 256> NumberLength = [] {
    std::array<std::uint8_t, 256> lengths{};
    for (int code = 0; code < 0x80; ++code)
        lengths[static_cast<std::size_t>(code)] = 1;
    lengths[0xcc] = 2;
    lengths[0xcd] = 3;
    lengths[0xce] = 5;
    return lengths;
}();
/// By that length: the bits that are the number's.
constexpr std::array<std::uint32_t, 6> NumberMask = {0, 0x7f, 0xff, 0xffff, 0, 0xffff'ffff};

struct NumberForm
{
    std::uint8_t code;  ///< 0 where the number is its own code.
    std::uint8_t bytes; ///< That follow the code.
};
/// By how many bits the number has.
constexpr std::array<NumberForm, 33> NumberForms = [] {
    std::array<NumberForm, 33> forms{};
    for (std::size_t bits = 8; bits <= 32; ++bits)
        forms[bits] = bits == 8    ? NumberForm{0xcc, 1}
                      : bits <= 16 ? NumberForm{0xcd, 2}
                                   : NumberForm{0xce, 4};
    return forms;
}();

} // namespace engine::codec
