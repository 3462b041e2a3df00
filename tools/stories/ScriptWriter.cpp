/*
 * Builds a script command by command, each checked against the catalogue. AddText splits a line
 * into fields and hands them to Add, which has Check test or fill each one and note the resources
 * and stage names it brings. `open` holds the links that lead nowhere yet; the next command closes
 * them, so commands must be added in the order they stand in the script. BeginBranches, NextBranch
 * and EndBranches rearrange these links for the answers of a choice. Problems go to `mistakes`
 * while the work goes on; Finish moves the script out, so it comes last.
 */
#include "tools/stories/ScriptWriter.h"

#include "engine/core/Strings.h"

#include <algorithm>

namespace k7n::stories {

using engine::Text;
using StoryEngine::CommandClass;
using StoryEngine::CommandField;
using StoryEngine::CommandParam;
using StoryEngine::K7NCommandTypePool;
using StoryEngine::ParamInputType;

namespace {

std::string Joined(std::span<const std::string_view> choices)
{
    std::string all;
    for (const std::string_view choice : choices)
        all += (all.empty() ? "" : ", ") + std::string(choice);
    return all;
}

/// What a field holds that nobody has filled; none where somebody has to.
const char* PlainValue(const CommandClass& command, const CommandField& field)
{
    const CommandParam& param = field.param;
    if (param.isNullable)
        return "";
    if (param.InputType == ParamInputType::Dropdown && !param.DropdownParam.empty())
        return param.DropdownParam[0].data();
    if (param.InputType == ParamInputType::PosInput)
        return "0.5#0.5";
    if (field.name == "scale" || field.name == "size")
        return "1";
    // An empty text is tried on a throwaway command. A field that refuses it is taken for a number
    // and gets "0"; for one that accepts it, nullptr makes Check report that it is missing.
    const bool isNumber = !field.set(*command.make(), "");
    return isNumber ? "0" : nullptr;
}

/// The place of the next "field=" in a text; its length if there is none.
std::size_t NextField(const CommandClass& command, std::string_view text, std::size_t from)
{
    std::size_t nearest = text.size();
    for (const CommandField& field : command.fields) {
        const std::string start = " " + std::string(field.name) + "=";
        nearest = std::min(nearest, text.find(start, from));
    }
    return nearest;
}

} // namespace

const CommandClass* ScriptWriter::Find(const Place& place, std::string_view command)
{
    const std::size_t dot = command.find('.');
    const auto* type = K7NCommandTypePool::GetCommandType(command.substr(0, dot));
    const CommandClass* found =
        type && dot != std::string_view::npos ? type->GetCommandNameInfo(command.substr(dot + 1)) : nullptr;
    // A command that nobody plays is still returned, so its fields get checked as well. An unknown
    // one, or a name without a dot, gives nullptr, and the callers add nothing.
    if (!found)
        mistakes.Add(place, "there is no command " + std::string(command));
    else if (!found->isPlayed)
        mistakes.Add(place, "nobody plays the command " + std::string(command));
    return found;
}

void ScriptWriter::Add(const Place& place, std::string_view command, const std::vector<Value>& values)
{
    const CommandClass* found = Find(place, command);
    if (!found)
        return;
    const std::size_t dot = command.find('.');
    StoryEngine::CommandInfo made{.Id = static_cast<StoryCommandId>(info.Commands.size()),
                                  .NextCommand = {StoryCommandId::None},
                                  .CommandType = command.substr(0, dot),
                                  .CommandName = command.substr(dot + 1),
                                  .prms = engine::Dictionary<Text, Text>{}};
    made.prms.clear();
    for (const auto& [name, value] : values) {
        if (!found->FindField(name))
            mistakes.Add(place, std::string(command) + " has no field " + std::string(name));
    }
    // Going through the catalogue's fields instead of `values` gives the command an entry for each
    // field and leaves unknown names out. Of a name given twice, the first value counts.
    for (const CommandField& field : found->fields) {
        const auto given = std::ranges::find(values, field.name, &Value::first);
        made.prms[std::string(field.name)] =
            Check(place, *found, field, given == values.end() ? nullptr : &given->second);
    }
    info.CommandTypeDict[made.CommandType + made.CommandName] = found->fullName;
    // Reads the finished fields, so it must stand after they are filled and before `made` is moved
    // away.
    if (made.CommandType == "CutIn")
        NeedCloseUps(made);

    // Points all open ways at this command and leaves its own first successor open. This works
    // because the Id is the index that push_back gives it below: with commands 0 and 1 written,
    // the next makes 2 the successor of 1 and leaves {2, 0} open.
    for (const Way& way : std::exchange(open, {{info.Commands.size(), 0}}))
        info.Commands[way.command]->NextCommand[way.successor] = made.Id;
    info.Commands.push_back(std::move(made));
}

void ScriptWriter::AddText(const Place& place, std::string_view command, std::string_view values)
{
    const CommandClass* found = Find(place, command);
    if (!found)
        return;
    // The blank in front lets the first field be found like the others, at 0. In "systemName=bg
    // time=0.5" the sign is then at 11 and the next field at 14, so the name is the 10 characters
    // from 1 and the value the 2 from 12.
    const std::string text = " " + std::string(values);
    std::vector<Value> list;
    std::size_t at = NextField(*found, text, 0);
    if (at != 0 && text.size() > 1)
        mistakes.Add(place, "\"" + std::string(values) + "\" begins with no field of this command");
    while (at < text.size()) {
        const std::size_t sign = text.find('=', at);
        const std::size_t end = NextField(*found, text, sign);
        list.emplace_back(std::string_view(text).substr(at + 1, sign - at - 1),
                          text.substr(sign + 1, end - sign - 1));
        at = end;
    }
    Add(place, command, list);
}

Text ScriptWriter::Check(const Place& place, const CommandClass& command, const CommandField& field,
                         const std::string* given)
{
    const CommandParam& param = field.param;
    const std::string name(field.name);
    if (!given) {
        const char* plain = PlainValue(command, field);
        if (!plain)
            mistakes.Add(place, std::string(command.name) + " needs a " + name);
        return plain ? Text(plain) : Text();
    }
    const std::string value = param.IsToLower ? engine::ToLower(*given) : *given;
    if (value.empty() && !param.isNullable)
        mistakes.Add(place, name + " can't be empty");
    if (value.empty())
        return value;
    if (!param.DropdownParam.empty() &&
        std::ranges::find(param.DropdownParam, value) == param.DropdownParam.end())
        mistakes.Add(place, name + " can't be \"" + value + "\": " + Joined(param.DropdownParam));
    else if (!field.set(*command.make(), value))
        mistakes.Add(place, name + " can't be \"" + value + "\"");
    CheckName(place, param, value);
    Need(param.resourceType, value);
    return value;
}

// A name counts as known from the command that brings it in, and nothing here takes it out again,
// so the result depends on the order of the calls to Add.
void ScriptWriter::CheckName(const Place& place, const CommandParam& param, const std::string& value)
{
    if (param.systemName == CommandParam::SystemName::New)
        shown.insert(value);
    else if (param.systemName == CommandParam::SystemName::Existing && !shown.contains(value))
        mistakes.Add(place, "nothing on the stage is called \"" + value + "\"");
    if (param.resourceType == ParamResourceType::Effect && !names.Has("effects", value) &&
        !names.Has("signs", value))
        mistakes.Add(place, "there is no effect \"" + value + "\"");
    if (param.resourceType == ParamResourceType::SE && !names.Has("sounds", value))
        mistakes.Add(place, "there is no sound \"" + value + "\"");
}

void ScriptWriter::Need(ParamResourceType kind, const std::string& value)
{
    if (kind == ParamResourceType::None)
        return;
    auto& files = info.ResourceDict[kind];
    if (const Text file = value; std::ranges::find(files, file) == files.end())
        files.push_back(file);
}

/// Their pictures are named after whom they show.
void ScriptWriter::NeedCloseUps(const StoryEngine::CommandInfo& cutIn)
{
    const std::string picture = "scenario_cutin_" + engine::ToLower(cutIn.CommandName) + "_";
    for (const std::string_view id : engine::Words(*cutIn.prms.Find("characterIds"), ":"))
        Need(ParamResourceType::Image, picture + std::string(id));
}

// Gives the condition one successor for each answer, all None until a branch fills them. There is
// one set of branching state, so a second call before EndBranches would drop the ends gathered so
// far.
void ScriptWriter::BeginBranches(const Place& place, const std::string& paramName, int answers)
{
    Add(place, "Condition.Param", {{"paramName", paramName}});
    branching = info.Commands.size() - 1;
    info.Commands[branching]->NextCommand.assign(static_cast<std::size_t>(answers), StoryCommandId::None);
    branch = 0;
    ends.clear();
    open = {{branching, branch}};
}

// Keeps the end of the branch just written and goes on from the condition's next successor. Three
// answers allow two calls, for successors 1 and 2. If a branch is empty, the condition's own link
// is kept as its end, and that answer leads straight to where the ways meet.
void ScriptWriter::NextBranch()
{
    ends.insert(ends.end(), open.begin(), open.end());
    open = {{branching, ++branch}};
}

// The last branch's end is still in `open` and joins those kept before. The next Add links them
// all to one command; without it they stay None.
void ScriptWriter::EndBranches()
{
    open.insert(open.end(), ends.begin(), ends.end());
    ends.clear();
}

StoryEngine::StoryInfo ScriptWriter::Finish(std::string title)
{
    info.FirstCommandId = info.Commands.empty() ? StoryCommandId::None : StoryCommandId{0};
    info.MainTitle = std::move(title);
    info.SubTitle = "";
    return std::move(info);
}

} // namespace k7n::stories
