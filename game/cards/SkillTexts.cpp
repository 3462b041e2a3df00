/*
 * Turns a skill description with marks into the text to show. The values are filled in first, then
 * the combo marks are written in the caller's style, and last the text marks are replaced by what
 * they hold.
 */
#include "game/cards/SkillTexts.h"

#include "client/frame/UtilText.h"

#include <optional>

namespace k7n {

namespace {

std::string FillValues(std::string_view text, const std::array<std::uint32_t, 6>& values,
                       const SkillTextStyle& style)
{
    constexpr std::string_view key = "_value";
    struct Kind
    {
        std::string_view name;
        std::function<std::string(std::uint32_t)> write;
    };
    const std::array<Kind, 3> kinds{{{"skill", [](std::uint32_t value) { return std::to_string(value); }},
                                     {"piece", style.piece},
                                     {"attribute", style.attribute}}};
    std::string result;
    for (std::size_t at = text.find(key); at != std::string_view::npos; at = text.find(key)) {
        const std::string_view before = text.substr(0, at);
        const std::size_t end = at + key.size();
        // The digit counts from one, so '1' gives 0. A character below '1' wraps to a huge number,
        // and a missing one gives 6; both fail the range check below.
        const std::size_t number = end < text.size() ? static_cast<std::size_t>(text[end] - '1') : 6;
        const Kind* kind = nullptr;
        for (const Kind& one : kinds) {
            if (before.ends_with(one.name))
                kind = &one;
        }
        // With 30 as the second value, "Deals skill_value2 damage" becomes "Deals 30 damage": the
        // kind's name, the key and the digit all go.
        if (kind && number < values.size()) {
            result += before.substr(0, before.size() - kind->name.size());
            result += kind->write(values[number]);
            text.remove_prefix(end + 1);
        } else {
            // An unknown mark stays as written. Stepping past the key keeps the loop from finding
            // it again.
            result += text.substr(0, end);
            text.remove_prefix(end);
        }
    }
    return result += text;
}

/// Each mark is written with what it holds itself.
std::string WriteMarks(std::string_view text, std::string_view mark, std::string_view format)
{
    std::string result;
    for (std::size_t at = text.find(mark); at != std::string_view::npos; at = text.find(mark)) {
        const std::size_t start = at + mark.size();
        const std::size_t end = text.find('}', start);
        // Without a closing brace the rest of the text is kept unchanged.
        if (end == std::string_view::npos)
            break;
        result += text.substr(0, at);
        result += Util::ReplaceAll(std::string(format), "{0}", text.substr(start, end - start));
        text.remove_prefix(end + 1);
    }
    return result += text;
}

} // namespace

std::string FillSkillText(std::string_view description, const std::array<std::uint32_t, 6>& values,
                          const SkillTextStyle& style)
{
    const std::string filled = FillValues(description, values, style);
    // The order matters: a value can stand inside a mark, as in combo:{skill_value1}, and the
    // combo style may itself bring in text marks, which the outer call resolves.
    return WriteMarks(WriteMarks(filled, "combo:{", style.combo), "text:{", "{0}");
}

} // namespace k7n
