#pragma once

#include <string>
#include <string_view>

namespace engine {

/// All texts are UTF-8. The game's limits and counters count UTF-16 units, as its server does: a character
/// beyond U+FFFF counts two.

/// Takes the first character off the text, which must not be empty. A broken byte reads as U+FFFD.
char32_t TakeCharacter(std::string_view& text);
void AppendUtf8(std::string& text, char32_t character);

std::u32string ToUtf32(std::string_view text);
std::string ToUtf8(std::u32string_view text);

int Utf16Length(std::string_view text);
/// The longest beginning that has no more than so many units. It never cuts through a character.
std::string_view TakeUtf16(std::string_view text, int units);

} // namespace engine
