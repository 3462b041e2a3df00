#pragma once

#include "tools/masterdata/Lexer.h"

#include <map>
#include <span>

namespace k7n {

using Values = std::map<std::string, std::string, std::less<>>;

/// The tokens with what `$card` and `$(100+level*20)` stand for.
std::vector<Token> Fill(std::span<const Token> tokens, const Values& values);

/// A record with ranges at its front, `card=1..3 level=1..5`, once for each combination of their numbers.
std::vector<std::vector<Token>> Repeat(std::span<const Token> record);

} // namespace k7n
