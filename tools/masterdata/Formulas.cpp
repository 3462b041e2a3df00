/*
 * Fills $name and $(formula) into the text of tokens, and multiplies a record over ranges of
 * numbers. Repeat takes the ranges off the front of a record, and RepeatOver runs through their
 * combinations, keeping the current numbers in one shared Values. For each combination it calls
 * Fill, which passes every token's text through Filled; that looks up names itself and leaves
 * parentheses to Formula. Errors are thrown as exceptions, so Repeat returns either all records or
 * none.
 */
#include "tools/masterdata/Formulas.h"

#include "engine/core/Strings.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <optional>
#include <stdexcept>

namespace k7n {

namespace {

// Both ends belong to the range; if first is greater than last, it yields no records.
struct Range
{
    std::string name;
    std::int64_t first;
    std::int64_t last;
};

/// `1..21`; nothing for any other text.
std::optional<Range> ReadRange(const std::string& name, const std::string& text)
{
    Range range{name, 0, 0};
    const char* end = text.data() + text.size();
    const auto first = std::from_chars(text.data(), end, range.first);
    // For 1..21, the first number stops at the dots, and the second has to reach the end of the
    // text, so 1..21x is no range. Numbers too large for 64 bits are refused too.
    if (first.ec != std::errc() || std::string_view(first.ptr, end).substr(0, 2) != "..")
        return std::nullopt;
    const auto last = std::from_chars(first.ptr + 2, end, range.last);
    if (last.ec != std::errc() || last.ptr != end)
        return std::nullopt;
    return range;
}

// Letters and digits only: in $card_1 the name is card, and _1 stays as text. The result is 0 if
// the text starts with anything else.
std::size_t LengthOfName(std::string_view text)
{
    return static_cast<std::size_t>(
        std::ranges::find_if_not(text, [](unsigned char c) { return std::isalnum(c); }) - text.begin());
}

/// Whole numbers, names, `+ - * / %` and parentheses, with the usual order.
class Formula
{
public:
    Formula(std::string_view text, const Values& values) : text(text), values(values) {}

    // Sum stops at the first sign it can't use, so whatever is left over is an error. Spaces
    // aren't skipped: (card+1) can be read, (card + 1) can't.
    std::int64_t Value()
    {
        const std::int64_t value = Sum();
        if (!text.empty())
            Fail();
        return value;
    }

private:
    [[noreturn]] void Fail() const
    {
        throw std::runtime_error("the formula can't be read from \"" + std::string(text) + "\" on");
    }
    // Steps over the next character if it is one of the signs, and otherwise returns 0, which ends
    // the loops in Sum and Product.
    char Take(std::string_view signs)
    {
        if (text.empty() || signs.find(text[0]) == std::string_view::npos)
            return 0;
        const char sign = text[0];
        text.remove_prefix(1);
        return sign;
    }
    // Works from left to right, so 10-2-3 is 5. Each operand is a whole Product, which is why * /
    // % bind more tightly.
    std::int64_t Sum()
    {
        std::int64_t value = Product();
        while (const char sign = Take("+-"))
            value += sign == '+' ? Product() : -Product();
        return value;
    }
    std::int64_t Product()
    {
        std::int64_t value = Single();
        while (const char sign = Take("*/%")) {
            const std::int64_t other = Single();
            // Checked before the division, as dividing an integer by 0 is undefined. Division
            // drops the fraction: 7/2*2 is 6.
            if (sign != '*' && other == 0)
                throw std::runtime_error("a formula divides by 0");
            value = sign == '*' ? value * other : sign == '/' ? value / other : value % other;
        }
        return value;
    }
    std::int64_t Single()
    {
        if (Take("(")) {
            const std::int64_t value = Sum();
            if (!Take(")"))
                Fail();
            return value;
        }
        const std::size_t length = LengthOfName(text);
        // Values are looked up before the word is read as a number, and the text found has to be a
        // whole number itself. A sign in front isn't taken, so (-1) fails, while (0-1) works.
        const auto named = values.find(text.substr(0, length));
        const std::string_view word = named == values.end() ? text.substr(0, length) : named->second;
        const auto value = engine::ToNumber<std::int64_t>(word);
        if (!value)
            Fail();
        // The length is that of the word in the formula, not of the value put in its place.
        text.remove_prefix(length);
        return *value;
    }

    std::string_view text;
    const Values& values;
};

/// The end of the formula in parentheses that `text` starts with.
std::size_t LengthOfFormula(std::string_view text)
{
    // Expects an opening parenthesis first. In (a*(b+1))c, the depth is back at 0 on the ninth
    // character, so the length is 9, with the closing parenthesis included.
    int depth = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        depth += text[i] == '(' ? 1 : text[i] == ')' ? -1 : 0;
        if (depth == 0)
            return i + 1;
    }
    throw std::runtime_error("a formula has no )");
}

std::string Filled(std::string_view text, const Values& values)
{
    std::string result;
    // With card at 3, x$(card*2+1)y becomes x7y. What is put in goes straight to the result and
    // isn't searched again, so a $ within a value stays as it is.
    for (std::size_t at = text.find('$'); at != std::string::npos; at = text.find('$')) {
        result += text.substr(0, at);
        text.remove_prefix(at + 1);
        const bool isFormula = text.starts_with('(');
        const std::string_view what = text.substr(0, isFormula ? LengthOfFormula(text) : LengthOfName(text));
        if (isFormula)
            result += std::to_string(Formula(what, values).Value());
        else if (const auto value = values.find(what); value != values.end())
            result += value->second;
        else
            throw std::runtime_error("there is nothing to put in place of $" + std::string(what));
        text.remove_prefix(what.size());
    }
    return result.append(text);
}

void RepeatOver(std::span<const Range> ranges, Values& values, std::span<const Token> record,
                std::vector<std::vector<Token>>& records)
{
    if (ranges.empty()) {
        records.push_back(Fill(record, values));
        return;
    }
    for (std::int64_t number = ranges[0].first; number <= ranges[0].last; ++number) {
        values[ranges[0].name] = std::to_string(number);
        RepeatOver(ranges.subspan(1), values, record, records);
    }
}

} // namespace

// Only the text changes; a token keeps its kind, even if a word now holds a number.
std::vector<Token> Fill(std::span<const Token> tokens, const Values& values)
{
    std::vector<Token> filled(tokens.begin(), tokens.end());
    for (Token& token : filled)
        token.text = Filled(token.text, values);
    return filled;
}

std::vector<std::vector<Token>> Repeat(std::span<const Token> record)
{
    std::vector<Range> ranges;
    // The first three tokens that aren't a name, = and a range begin the record itself. Ranges are
    // read before anything is filled in, so 1..$n doesn't count as one.
    while (record.size() > 2 && record[1].IsSign('=')) {
        const auto range = ReadRange(record[0].text, record[2].text);
        if (!range)
            break;
        ranges.push_back(*range);
        record = record.subspan(3);
    }
    if (ranges.empty() || record.empty())
        throw std::runtime_error("a repeated record starts with a range: each card=1..3");
    std::vector<std::vector<Token>> records;
    Values values;
    RepeatOver(ranges, values, record, records);
    return records;
}

} // namespace k7n
