#pragma once

#include "engine/core/Values.h"
#include "schema/enums/Stories.h"
#include "schema/story/Commands.h"

#include <memory>
#include <span>
#include <string_view>
#include <vector>

namespace k7n::StoryEngine {

/// Where somebody who writes a script enters a value.
enum class ParamInputType : std::int32_t
{
    InputField = 0,
    Dropdown = 1,
    PosInput = 2,
    Chat = 3,
    InputArray = 4,
    DropdownArray = 5,
    Toggle = 6
};

/// What a field of a command may hold.
struct CommandParam
{
    ParamInputType InputType = ParamInputType::InputField;
    std::string_view Name = {}; ///< A caption, where the field's name says too little.
    std::span<const std::string_view> DropdownParam = {};
    bool isNullable = false; ///< May be empty.
    bool IsToLower = false;
    ParamResourceType resourceType = ParamResourceType::None; ///< It names such a file.
    /// A name on the stage: a new one, or of what is there already.
    enum class SystemName
    {
        None,
        New,
        Existing
    } systemName = SystemName::None;
};

/// A command's field: it sets itself from the text that a script gives.
struct CommandField
{
    std::string_view name;
    CommandParam param;
    /// False when the text is not of the field's type; the field has a plain value then.
    bool (*set)(Command& command, const engine::Text& text);
};

struct CommandClass
{
    std::string_view name;
    std::string_view fullName; ///< As scripts store it.
    std::unique_ptr<Command> (*make)();
    std::vector<CommandField> fields;
    bool isPlayed = true; ///< The player knows some that it only passes over.
    int successors = 1;   ///< How many ways lead on.

    const CommandField* FindField(std::string_view field) const;
};

struct CommandType
{
    std::string_view Name;
    std::vector<CommandClass> Commands;

    const CommandClass* GetCommandNameInfo(std::string_view commandName) const;
};

/// All commands by their categories.
class K7NCommandTypePool
{
public:
    static const std::vector<CommandType>& CommandTypes();
    static const CommandType* GetCommandType(std::string_view commandTypeName);
    /// By the name that scripts store.
    static const CommandClass* FindClass(std::string_view fullName);
};

} // namespace k7n::StoryEngine
