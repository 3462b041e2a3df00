#pragma once

#include <string>
#include <vector>

namespace k7n {

/// A piece of a text file of the master data.
struct Token
{
    enum class Kind
    {
        Word, ///< `SSR`, `12`, `2024-01-31`
        Text, ///< In quotes, or the lines below a `|`.
        Sign, ///< One of `=[],`
    };
    Kind kind;
    std::string text;
    int line;
    bool startsRecord; ///< The first on a line that isn't indented.

    bool IsSign(char sign) const { return kind == Kind::Sign && text[0] == sign; }
};

/// A mistake at one line; the reader goes on with the next record.
struct TextMistake
{
    int line;
    std::string what;
};

/// Takes a file apart. What can't be taken apart is told in `mistakes` and left out.
std::vector<Token> Tokenize(const std::string& file, std::vector<TextMistake>& mistakes);

} // namespace k7n
