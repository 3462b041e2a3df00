#pragma once

#include "schema/files/Scripts.h"
#include "schema/story/Commands.h"

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

/// Reading a story's script.
namespace k7n::StoryEngine {

/// None for a file that holds no script; what is wrong with it has been logged.
engine::Shared<StoryInfo> LoadStory(std::span<const std::uint8_t> bytes);

engine::List<engine::Text> GetResourceList(const StoryInfo& info, ParamResourceType kind);
/// The command as its player takes it. None if it can't be understood; that has been logged.
std::unique_ptr<Command> GetCommandClass(const StoryInfo& info, const CommandInfo& command);
/// What comes after an answer; its first successor where the answer has none of its own.
StoryCommandId GetNextCommandId(const CommandInfo& command, int selectionNum);

/// Scripts leave places for the player's names.
std::string ReplaceNameCode(std::string_view text, std::string_view lastname, std::string_view firstname,
                            std::string_view nickname);

// What a field's text stands for. They give false, and a plain value, for a text of another type.
bool ConvertStringToObject(const engine::Text& text, std::string& value);
bool ConvertStringToObject(const engine::Text& text, std::vector<std::string>& value);
bool ConvertStringToObject(const engine::Text& text, float& value);
bool ConvertStringToObject(const engine::Text& text, int& value);
bool ConvertStringToObject(const engine::Text& text, bool& value);
/// "0.5#0.25"; anything else is the middle of the screen.
bool ConvertStringToObject(const engine::Text& text, engine::Vec2& value);
/// The number that a text, or a part of one, stands for.
std::optional<float> ReadNumber(std::string_view text);

/// From a part of the screen to units from its middle.
inline engine::Vec2 GetPosbyInputVector(engine::Vec2 place, engine::Vec2 screen)
{
    return (place - engine::Vec2{0.5F, 0.5F}) * screen;
}
/// The way back. Heights stay as they are, since models count theirs from the middle.
inline engine::Vec2 GetScreenPosition(engine::Vec2 position, engine::Vec2 screen)
{
    return {position.x / screen.x + 0.5F, position.y / screen.y};
}

} // namespace k7n::StoryEngine
