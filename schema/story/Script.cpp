/*
 * Turns the bytes of a story's script into typed commands, and the texts in their fields into
 * values. LoadStory unpacks and reads the whole record once; GetCommandClass then finds a
 * command's class through the story's own dictionary and the catalogue, makes it and fills its
 * fields. Helpers throw when something is wrong, and these two functions turn that into a log
 * entry and a null result.
 */
#include "schema/story/Script.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "schema/runtime/Document.h"
#include "schema/story/Catalogue.h"

#include <cmath>

namespace k7n::StoryEngine {

namespace {

/// Scripts have a few hundred commands: one that claims to be larger than this is broken.
constexpr std::size_t LargestScript = std::size_t{16} << 20;

/// The whole text has to be the number, with blanks around it and a sign before it.
template <class T>
bool ParseNumber(std::string_view text, T& value)
{
    // Zero comes first, so that each false return below leaves a plain value behind.
    value = {};
    text = engine::Trim(text);
    // The plus stays where a minus follows: without it "+-5" would turn into "-5" and pass.
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    const auto number = engine::ToNumber<T>(text);
    if (!number)
        return false;
    if constexpr (std::is_floating_point_v<T>) {
        if (!std::isfinite(*number))
            return false;
    }
    value = *number;
    return true;
}

void ReplaceAll(std::string& text, std::string_view code, std::string_view with)
{
    // The search goes on behind what was put in. A name that holds the code itself would otherwise
    // be replaced without end.
    for (std::size_t at = text.find(code); at != std::string::npos; at = text.find(code, at + with.size()))
        text.replace(at, code.size(), with);
}

const CommandClass& FindClass(const StoryInfo& info, const CommandInfo& command)
{
    // The key is type and name joined with nothing between them. The story maps it to the full
    // name, by which the catalogue knows the class.
    const std::string key = command.CommandType + command.CommandName;
    const engine::Text* name = info.CommandTypeDict.Find(key);
    if (!name)
        throw std::runtime_error("the script doesn't tell what " + key + " is");
    const CommandClass* found = K7NCommandTypePool::FindClass(*name);
    if (!found)
        throw std::runtime_error("there is no command " + *name);
    return *found;
}

} // namespace

engine::Shared<StoryInfo> LoadStory(std::span<const std::uint8_t> bytes)
{
    // No bytes give null without a log entry.
    if (bytes.empty())
        return nullptr;
    try {
        // The reader works on a view of this, so it has to outlive the reader.
        const engine::codec::Unwrapped plain(bytes, LargestScript);
        engine::codec::Reader reader(plain.View());
        engine::Shared<StoryInfo> info;
        Read(reader, info);
        return info;
    } catch (const std::exception& e) {
        engine::LogError(std::string("a story's script can't be read: ") + e.what());
        return nullptr;
    }
}

engine::List<engine::Text> GetResourceList(const StoryInfo& info, ParamResourceType kind)
{
    const auto* files = info.ResourceDict.Find(kind);
    return files ? *files : engine::List<engine::Text>();
}

std::unique_ptr<Command> GetCommandClass(const StoryInfo& info, const CommandInfo& command)
{
    try {
        const CommandClass& found = FindClass(info, command);
        auto made = found.make();
        // Null values are fine for a command without fields, and the loop below doesn't run then.
        if (command.prms.IsNull() && !found.fields.empty())
            throw std::runtime_error("a command " + std::string(found.fullName) + " has no values");
        // The catalogue's fields lead, not the script's keys: a key that the class lacks is passed
        // over silently. A missing key only warns, and the field keeps its default. A text of the
        // wrong type doesn't stop the command either.
        for (const CommandField& field : found.fields) {
            if (const engine::Text* text = command.prms.Find(std::string(field.name)))
                field.set(*made, *text);
            else
                engine::LogWarning(std::string(field.name) +
                                   "というキーが存在しません。キー追加漏れのおそれがあります。");
        }
        return made;
    } catch (const std::exception& e) {
        engine::LogError(e.what());
        return nullptr;
    }
}

StoryCommandId GetNextCommandId(const CommandInfo& command, int selectionNum)
{
    const auto& next = command.NextCommand;
    if (next.empty())
        return StoryCommandId::None;
    // Negative answers count as 0. With two successors, 1 gives the second, while -1 and 2 give
    // the first.
    const auto index = static_cast<std::size_t>(std::max(selectionNum, 0));
    return index < next.size() ? next[index] : next[0];
}

std::string ReplaceNameCode(std::string_view text, std::string_view lastname, std::string_view firstname,
                            std::string_view nickname)
{
    std::string result(text);
    ReplaceAll(result, "<SelfLastName>", lastname);
    ReplaceAll(result, "<SelfFirstName>", firstname);
    ReplaceAll(result, "<SelfNickName>", nickname);
    return result;
}

bool ConvertStringToObject(const engine::Text& text, std::string& value)
{
    value = text;
    return true;
}

bool ConvertStringToObject(const engine::Text& text, std::vector<std::string>& value)
{
    value.clear();
    if (text.IsNull())
        return true;
    const auto parts = engine::Split(text, ":");
    value.assign(parts.begin(), parts.end());
    return true;
}

bool ConvertStringToObject(const engine::Text& text, float& value)
{
    return ParseNumber<float>(text, value);
}

std::optional<float> ReadNumber(std::string_view text)
{
    float value = 0;
    // Tells "0" from a text that is no number, which ParseNumber both leaves as 0.
    return ParseNumber(text, value) ? std::optional(value) : std::nullopt;
}

bool ConvertStringToObject(const engine::Text& text, int& value)
{
    return ParseNumber<int>(text, value);
}

bool ConvertStringToObject(const engine::Text& text, bool& value)
{
    // Only an empty text and exactly "False" are false; "0" and "false" count as true.
    value = !text.empty() && text != "False";
    return true;
}

bool ConvertStringToObject(const engine::Text& text, engine::Vec2& value)
{
    value = {0.5F, 0.5F};
    if (text.IsNull())
        return true;
    const std::string_view all = text;
    const std::size_t middle = all.find('#');
    engine::Vec2 place;
    // The height ends at a second "#" or at the end of the text, so "0.5#0.25#1" gives (0.5,
    // 0.25). Both parts must parse before value changes: "0.7#x" leaves the middle, not half a
    // place.
    if (middle == std::string_view::npos || !ParseNumber(all.substr(0, middle), place.x) ||
        !ParseNumber(all.substr(middle + 1, all.find('#', middle + 1) - middle - 1), place.y)) {
        engine::LogWarning("this is no place on the screen: " + text);
        return false;
    }
    value = place;
    return true;
}

} // namespace k7n::StoryEngine
