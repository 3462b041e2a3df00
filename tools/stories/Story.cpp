/*
 * Compiles one text into its script and the voice lines that go with it, and names the bank these
 * voices belong to. Compile reads the steps, has the Director make the script of them, then picks
 * out the voiced speeches; the number a step got while reading ends up in its cue name.
 */
#include "tools/stories/Story.h"

#include "tools/stories/Director.h"

#include <algorithm>
#include <sstream>

namespace k7n::stories {

std::string CueName(const std::string& story, int number)
{
    return story + "_" + std::to_string(number);
}

Story Compile(const std::filesystem::path& file, const Names& names)
{
    StoryMistakes mistakes;
    const std::vector<Step> steps = ReadSteps(file, mistakes);
    const std::string name = file.stem().string();
    if (VoiceSheetName(name).empty())
        mistakes.Add({name, 0}, "the file's name belongs to no story");
    Story story{Director(names, mistakes).Direct(steps, name.starts_with("puzzle_")), {}};
    for (const Step& step : steps) {
        const auto* speaker = names.Cast(step.name);
        // Included files count their speeches from 1 as well and are not this story's own, so
        // their voices are left out here.
        if (step.number == 0 || step.place.file != name)
            continue;
        if (speaker)
            story.voices.push_back({CueName(name, step.number), speaker->model, step.rest, step.kana});
        else
            mistakes.Add(step.place, step.name + " has no voice");
    }
    // Thrown only at the end, so that mistakes of reading, directing and voices are told together.
    if (!mistakes.IsEmpty())
        throw mistakes;
    return story;
}

/// Tutorials have a sheet for each file. "main_1_2_3", "puzzle_main_1_2_3_1" and "main_1_2_3_clear" belong to
/// thread 1, chapter 2, section 3; "personal_1_12_3" to character 12; "card_8_2_3" and "event_8_3" have no
/// such number before the others.
std::string VoiceSheetName(const std::string& story)
{
    std::string_view name = story;
    if (name.starts_with("puzzle_"))
        name.remove_prefix(7);
    std::istringstream parts{std::string(name)};
    std::string kind;
    std::getline(parts, kind, '_');
    std::vector<std::string> numbers;
    for (std::string part; std::getline(parts, part, '_');) {
        // Leaves out words such as "clear". Numbers beyond those used below, like the last in
        // "puzzle_main_1_2_3_1", are collected but have no effect.
        if (part.find_first_not_of("0123456789") == std::string::npos && !part.empty())
            numbers.push_back(part);
    }
    constexpr std::string_view kinds[] = {"main", "personal", "card", "event"};
    if (std::ranges::find(kinds, kind) == std::end(kinds))
        return "voice_story_" + story;
    if (numbers.size() < (kind == "event" ? 2U : 3U))
        return {};
    const auto sheet = [](const std::string& base, const std::string& chapter, const std::string& section) {
        return "voice_story_" + base + "_" + chapter + "_" + section;
    };
    if (kind == "main")
        return sheet(numbers[0], numbers[1], numbers[2]);
    // The second number goes first: "personal_1_12_3" becomes "voice_story_12_1_3".
    if (kind == "personal")
        return sheet(numbers[1], numbers[0], numbers[2]);
    // The middle number is not used: "card_8_2_3" becomes "voice_story_0_8_3".
    if (kind == "card")
        return sheet("0", numbers[0], numbers[2]);
    return sheet("0", numbers[0], numbers[1]);
}

std::string VoiceSheet(const std::vector<VoiceLine>& voices)
{
    std::string cues;
    for (const VoiceLine& voice : voices)
        cues += "    <cue name=\"" + voice.cue + "\"><speech by=\"" + voice.speaker + "\">" + voice.kana +
                "</speech></cue>\n";
    return "<bank category=\"voices\">\n" + cues + "</bank>\n";
}

} // namespace k7n::stories
