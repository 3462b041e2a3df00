#include "client/frame/UtilText.h"

#include "engine/core/Strings.h"
#include "engine/io/Files.h"
#include "engine/math/Random.h"
#include "engine/text/Utf.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <numeric>
#include <sstream>
#include <utility>

namespace k7n::Util {

std::vector<std::string> SplitArryString(std::string_view text)
{
    constexpr std::string_view wideSpace = "\u3000";
    std::vector<std::string> parts;
    if (text.empty())
        return parts;
    parts.emplace_back();
    while (!text.empty()) {
        if (text.starts_with(wideSpace)) {
            text.remove_prefix(wideSpace.size());
            continue;
        }
        const char c = text.front();
        text.remove_prefix(1);
        if (c == ',')
            parts.emplace_back();
        else if (c != '[' && c != ']' && c != ' ')
            parts.back() += c;
    }
    return parts;
}

std::vector<int> GetIntListFromString(std::string_view ids)
{
    std::vector<int> numbers;
    for (const std::string& part : SplitArryString(ids)) {
        if (const auto number = engine::ToNumber<int>(part))
            numbers.push_back(*number);
    }
    return numbers;
}

bool CheckString(const std::vector<std::string>& texts)
{
    return std::ranges::any_of(texts, [](const std::string& text) {
        return text.empty() || static_cast<unsigned char>(text[0]) >= 0x80 || !std::isalnum(text[0]);
    });
}

std::string ConvertDateTimeShort(engine::DateTime date)
{
    return date.Format("yyyy/M/d");
}

std::string ConvertDateTimeLong(engine::DateTime date)
{
    return date.Format("yyyy/M/d HH:mm");
}

std::string_view GetBGTimeString(int hour)
{
    if (hour >= 6 && hour < 16)
        return "_1";
    return hour >= 16 && hour < 20 ? "_2" : "_3";
}

void RemoveNullId(std::vector<int>& ids)
{
    std::erase(ids, party_null_card);
}

std::vector<int> GetRandomInt(int count)
{
    std::vector<int> numbers(static_cast<std::size_t>(std::max(count, 0)));
    std::iota(numbers.begin(), numbers.end(), 0);
    engine::Random::Common().Mix(numbers);
    return numbers;
}

std::string ReplaceAll(std::string text, std::string_view piece, std::string_view value)
{
    if (piece.empty())
        return text;
    for (std::size_t at = 0; (at = text.find(piece, at)) != std::string::npos; at += value.size())
        text.replace(at, piece.size(), value);
    return text;
}

std::string ReplaceColorCodeTagsInString(std::string_view target, std::string_view colorCode)
{
    const std::string color(colorCode);
    return ReplaceAll(std::string(target), "{ColorCode}", color.starts_with('#') ? color : "#" + color);
}

int ParseToInt(std::string_view text, int defaultValue)
{
    text = engine::Trim(text);
    if (text.starts_with('+') && text.size() > 1 && text[1] != '-')
        text.remove_prefix(1);
    return engine::ToNumber<int>(text).value_or(defaultValue);
}

std::string TypedId(std::string_view text)
{
    std::u32string id;
    for (const char32_t letter : engine::ToUtf32(text)) {
        if (letter >= U'！' && letter <= U'～') // The wide form of each sign.
            id += U'!' + (letter - U'！');
        else if (letter != U' ' && letter != U'　')
            id += letter;
    }
    return engine::ToUtf8(id);
}

std::string GroupDigits(std::int64_t number)
{
    std::string text = std::to_string(number);
    const std::size_t first = number < 0 ? 1 : 0;
    for (std::size_t at = text.size(); at > first + 3;)
        text.insert(at -= 3, ",");
    return text;
}

/// A text a line, behind its number.
static std::map<std::uint32_t, std::string> ReadSystemTexts()
{
    const engine::Bytes file = engine::ReadContent("texts/system.txt");
    std::istringstream lines(std::string(file.begin(), file.end()));
    std::map<std::uint32_t, std::string> texts;
    std::uint32_t id = 0;
    for (std::string text; lines >> id && std::getline(lines >> std::ws, text);)
        texts[id] = ReplaceAll(text, "\\n", "\n");
    return texts;
}

std::string_view LocalConstantText(std::uint32_t textId)
{
    static const auto texts = ReadSystemTexts();
    const auto found = texts.find(textId);
    return found == texts.end() ? std::string_view() : std::string_view(found->second);
}

std::size_t TextLength(std::string_view text)
{
    std::size_t units = 0;
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        if ((byte & 0xC0) != 0x80)
            units += byte >= 0xF0 ? 2 : 1;
    }
    return units;
}

} // namespace k7n::Util
