#pragma once

#include "schema/files/Scripts.h"
#include "schema/story/Catalogue.h"
#include "tools/stories/Source.h"

#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace k7n::stories {

/// Puts commands one after another into a script. What the catalogue doesn't allow is a mistake; fields that
/// are left out get plain values.
class ScriptWriter
{
public:
    ScriptWriter(const Names& names, StoryMistakes& mistakes) : names(names), mistakes(mistakes) {}

    using Value = std::pair<std::string_view, std::string>;
    /// By category and name: "Chara.Show".
    void Add(const Place& place, std::string_view command, const std::vector<Value>& values = {});
    /// The same as it stands in a text: "systemName=bg time=0.5".
    void AddText(const Place& place, std::string_view command, std::string_view values);

    /// What follows belongs to the first answer, then to the next ones, until the ways meet again.
    void BeginBranches(const Place& place, const std::string& paramName, int answers);
    void NextBranch();
    void EndBranches();

    StoryEngine::StoryInfo Finish(std::string title);

private:
    /// A way that leads on from a command, and where to is still open.
    struct Way
    {
        std::size_t command;
        std::size_t successor;
    };
    const StoryEngine::CommandClass* Find(const Place& place, std::string_view command);
    engine::Text Check(const Place& place, const StoryEngine::CommandClass& command,
                       const StoryEngine::CommandField& field, const std::string* given);
    void CheckName(const Place& place, const StoryEngine::CommandParam& param, const std::string& value);
    void Need(ParamResourceType kind, const std::string& value);
    void NeedCloseUps(const StoryEngine::CommandInfo& cutIn);

    const Names& names;
    StoryMistakes& mistakes;
    StoryEngine::StoryInfo info;
    std::vector<Way> open;
    std::vector<Way> ends; ///< Of the branches that are written.
    std::size_t branching = 0;
    std::size_t branch = 0;
    std::set<std::string, std::less<>> shown; ///< Names on the stage.
};

} // namespace k7n::stories
