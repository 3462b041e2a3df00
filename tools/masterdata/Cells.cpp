/*
 * Turns the tokens of one master-data cell into its encoded bytes, and notes on the way which ids
 * of other tables it mentions. ReadCell makes a CellReader for a single cell; Value goes down
 * through the list levels, Single handles one element by its kind, and Integer takes the kinds
 * without a case of their own. The token span belongs to the caller and shrinks as tokens are
 * read, so the next cell can be read from where this one ended. After an exception, it may already
 * have moved into the cell.
 */
#include "tools/masterdata/Cells.h"

#include "engine/codec/Writer.h"
#include "engine/core/Strings.h"

#include <optional>
#include <stdexcept>

namespace k7n {

namespace {

using Kind = MetaType::Kind;

[[noreturn]] void Fail(const std::string& what)
{
    throw std::runtime_error(what);
}

// On failure, the value keeps what it held before, and the result is false.
template <class T>
bool Parse(std::string_view text, T& value)
{
    const auto number = engine::ToNumber<T>(text);
    value = number.value_or(value);
    return number.has_value();
}

engine::DateTime ParseTime(const std::string& text)
{
    const std::optional<engine::DateTime> time = engine::DateTime::Parse(text);
    if (!time)
        Fail("\"" + text + "\" is no time: write 2024-01-31 or 2024-01-31T04:00:00");
    return *time;
}

// Good for one Run only, which moves the cell out. It keeps references to the type and the span,
// so both have to outlive it.
class CellReader
{
public:
    CellReader(const MetaType& type, std::span<const Token>& tokens) : type(type), tokens(tokens) {}

    Cell Run()
    {
        Value(type.listDepth);
        cell.bytes = writer.ToBytes();
        return std::move(cell);
    }

private:
    Token Next()
    {
        if (tokens.empty())
            Fail("a value is missing");
        const Token token = tokens[0];
        tokens = tokens.subspan(1);
        return token;
    }
    // Steps over the sign only if it comes next. At the end of the tokens the answer is false, so
    // that an unclosed list ends in an error rather than a read past the end.
    bool Take(char sign)
    {
        const bool isNext = !tokens.empty() && tokens[0].IsSign(sign);
        if (isNext)
            tokens = tokens.subspan(1);
        return isNext;
    }

    // The depth counts the list levels still to open: at 2, [[1, 2], [3]] is an array of two
    // arrays. A list may also be none, which is written as nil, unlike [], an array of 0.
    void Value(int depth)
    {
        if (depth == 0)
            return Single(Next());
        if (!Take('[')) {
            if (const Token token = Next(); token.kind != Token::Kind::Word || token.text != "none")
                Fail("a list is written like [1, 2], not " + token.text);
            return writer.Nil();
        }
        // The elements are written aside, as their count comes first.
        engine::codec::Writer outer = std::exchange(writer, {});
        std::size_t count = 0;
        while (!Take(']')) {
            if (count > 0 && !Take(','))
                Fail("expected , or ] in the list");
            Value(depth - 1);
            ++count;
        }
        // After the swap, the writer has again what came before this list, and outer has its
        // elements; only then can the count and the elements be appended in that order.
        std::swap(outer, writer);
        writer.Array(count);
        writer.Raw(outer.View());
    }

    void Single(const Token& token)
    {
        if (token.kind == Token::Kind::Sign)
            Fail("a value is missing before " + token.text);
        // An unquoted none passes here for every kind, and the cases below decide: nil for a text,
        // a default DateTime for a time, an error for a Bool. In a text cell, a quoted "none" is
        // an ordinary text.
        if ((token.kind == Token::Kind::Text) != (type.kind == Kind::Text) && token.text != "none")
            Fail(type.kind == Kind::Text ? "a text stands in quotes, not like " + token.text
                                         : "\"" + token.text + "\" is a text, where none belongs");
        switch (type.kind) {
        case Kind::Text:
            cell.text = token.kind == Token::Kind::Word ? "" : token.text;
            return token.kind == Token::Kind::Word ? writer.Nil() : writer.String(token.text);
        case Kind::Time:
            return writer.Time(token.text == "none" ? engine::DateTime() : ParseTime(token.text));
        case Kind::Bool:
            if (token.text != "true" && token.text != "false")
                Fail("expected true or false, not " + token.text);
            cell.number = token.text == "true";
            return writer.Bool(cell.number);
        case Kind::F64: {
            double number = 0;
            if (!Parse(token.text, number))
                Fail("\"" + token.text + "\" is not a number");
            return writer.F64(number);
        }
        default:
            Integer(token.text);
        }
    }

    void Integer(const std::string& text)
    {
        const std::span<const EnumMember> members =
            type.members ? type.members() : std::span<const EnumMember>();
        std::int64_t number = 0;
        // Member names go first, then plain numbers; a member's value has to pass the range check
        // as well.
        if (const EnumMember* member = FindMember(members, text))
            number = member->value;
        else if (!Parse(text, number))
            Fail("\"" + text + (type.members ? "\" is neither a member nor a number" : "\" is not a number"));
        // The number is held in 64 bits, so 256 for a U8 or -1 for an unsigned kind is still seen
        // as such and refused instead of wrapping around.
        const std::int64_t minimum = type.kind == Kind::I32 ? INT32_MIN : 0;
        const std::int64_t maximum = type.kind == Kind::U8    ? UINT8_MAX
                                     : type.kind == Kind::I32 ? INT32_MAX
                                                              : UINT32_MAX;
        if (number < minimum || number > maximum)
            Fail(text + " is out of range: " + std::to_string(minimum) + " to " + std::to_string(maximum));
        // Id 0 refers to nothing, so no record is asked for. In a list, each element adds its own
        // reference, while number and text keep just the last one.
        if (type.target && number != 0)
            cell.references.push_back({type.target, number});
        cell.number = number;
        cell.text = std::to_string(number);
        writer.I64(number);
    }

    const MetaType& type;
    std::span<const Token>& tokens;
    engine::codec::Writer writer;
    Cell cell;
};

} // namespace

Cell ReadCell(const MetaType& type, std::span<const Token>& tokens)
{
    return CellReader(type, tokens).Run();
}

} // namespace k7n
