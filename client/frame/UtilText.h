#pragma once

#include "engine/core/DateTime.h"
#include "schema/runtime/Enum.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace k7n::Util {

/// The card id that marks an empty slot of a list.
inline constexpr int party_null_card = -1;

/// The entries of "[1, 2,,3]", empty ones too.
std::vector<std::string> SplitArryString(std::string_view text);
/// What is no number is left out.
std::vector<int> GetIntListFromString(std::string_view ids);
/// The values that are named there, or given by number; others are left out.
template <class T>
requires std::is_enum_v<T> std::vector<T> GetEnumListFromString(std::string_view ids)
{
    std::vector<T> values;
    for (const std::string& part : SplitArryString(ids)) {
        T value{};
        if (TryParseEnum(part, value))
            values.push_back(value);
        else if (const std::vector<int> number = GetIntListFromString(part); !number.empty())
            values.push_back(static_cast<T>(number.front()));
    }
    return values;
}
/// The member with this value, or the zero value.
template <class T>
requires std::is_enum_v<T> T GetEnumValueFromInt(int value)
{
    return EnumName(static_cast<T>(value)).empty() ? T{} : static_cast<T>(value);
}
/// True when one of the texts doesn't begin with an ASCII letter or digit.
bool CheckString(const std::vector<std::string>& texts);
/// "2025/3/7" and "2025/3/7 09:05".
std::string ConvertDateTimeShort(engine::DateTime date);
std::string ConvertDateTimeLong(engine::DateTime date);
/// The suffix of backgrounds by this device's hour: "_1" by day, "_2" in the evening, "_3" at night.
std::string_view GetBGTimeString(int hour = engine::DateTime::LocalNow().Hour());
void RemoveNullId(std::vector<int>& ids);
/// The numbers below `count` in a random order, drawn one by one.
std::vector<int> GetRandomInt(int count);
/// "{ColorCode}" becomes the colour, with its "#".
std::string ReplaceColorCodeTagsInString(std::string_view target, std::string_view colorCode);
/// Puts a value in the place of every such piece of a text: "<val>", "{0}".
std::string ReplaceAll(std::string text, std::string_view piece, std::string_view value);
/// A whole number with blanks around it, or else the default.
int ParseToInt(std::string_view text, int defaultValue);
/// An id that a player typed: without the gaps in which it is shown, and with wide digits as plain ones.
std::string TypedId(std::string_view text);
/// "1,234,567".
std::string GroupDigits(std::int64_t number);

/// Texts that only this app has, from this number on. The server's texts have smaller ones.
inline constexpr int FirstOwnText = 2'000'000'000;
/// A text that ships with the app: its own ones, and those of the system's pop-ups for the time before there
/// is master data. Empty for any other id.
std::string_view LocalConstantText(std::uint32_t textId);

/// Where a text that is typed out pauses, and the mouth of who says it.
inline constexpr std::u32string_view PauseChars = U"。、\n…\r─”『』！？";

/// UTF-16 units, which is how servers and counters measure a text that a player typed.
std::size_t TextLength(std::string_view text);

} // namespace k7n::Util
