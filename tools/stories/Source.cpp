/*
 * Reads story texts into one flat list of steps, and the names that stories may use into lookup
 * tables. Reader goes through a file line by line; a line that goes on with speech changes the
 * last step instead of adding one, so the order of lines matters. An included file is read on the
 * spot into the same list, each step keeping the place it came from. Bad lines are noted in
 * `mistakes`, and reading goes on.
 */
#include "tools/stories/Source.h"

#include "engine/io/Files.h"

#include <algorithm>
#include <sstream>

namespace k7n::stories {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view Further = "    ";
constexpr std::string_view Reading = "    > ";

/// Takes the part before a sign off a text; without the sign all of it.
std::string_view TakeUntil(std::string_view& text, std::string_view sign)
{
    // "Mira: Hello" with the sign ": " returns "Mira" and leaves "Hello". Without the sign both
    // ends are capped at the length, so `text` becomes empty.
    const std::size_t end = std::min(text.find(sign), text.size());
    const std::string_view part = text.substr(0, end);
    text.remove_prefix(std::min(end + sign.size(), text.size()));
    return part;
}

/// Whether the synthesiser can speak it: kana and marks for pauses.
bool IsKana(std::string_view text)
{
    constexpr std::size_t bytes = 3; // Of each such character.
    constexpr std::string_view marks = "、。！？";
    while (!text.empty()) {
        if (text.front() == ' ') {
            text.remove_prefix(1);
            continue;
        }
        // Compares bytes, which in UTF-8 sort like the characters themselves, so one range covers
        // hiragana and katakana up to the long vowel mark. The pause marks lie outside it and are
        // looked up apart. A Latin letter sorts below the range and fails.
        const std::string_view character = text.substr(0, bytes);
        if ((character < "ぁ" || character > "ー") && marks.find(character) == std::string_view::npos)
            return false;
        text.remove_prefix(character.size());
    }
    return true;
}

class Reader
{
public:
    Reader(const fs::path& file, StoryMistakes& mistakes) : mistakes(mistakes) { Read(file, 0); }
    std::vector<Step> steps;

private:
    void Read(const fs::path& file, int depth)
    {
        std::istringstream text(engine::ReadTextFile(file));
        const std::string name = file.stem().string();
        // Starts anew for each file, included ones too. Cue names are made from these numbers, so
        // a reading put in between shifts the cues of all later ones in the file.
        int voiced = 0;
        Place at{name, 0};
        for (std::string line; std::getline(text, line);) {
            ++at.line;
            if (line.empty() || line.starts_with('#'))
                continue;
            // A reading begins with four blanks too, so it has to be tested before a plain further
            // line.
            if (line.starts_with(Reading))
                AddReading(at, line.substr(Reading.size()), voiced);
            else if (line.starts_with(Further))
                AddLine(at, line.substr(Further.size()));
            else if (line.starts_with("@include "))
                Include(at, file, line.substr(9), depth);
            else
                AddStep(at, line, depth > 0);
        }
    }

    void AddStep(const Place& at, std::string_view line, bool isIncluded)
    {
        if (line.starts_with('@')) {
            line.remove_prefix(1);
            std::string name(TakeUntil(line, " "));
            // What a file says of itself is no part of the one that includes it.
            if (!isIncluded || (name != "title" && name != "summary" && name != "puzzle"))
                steps.push_back({.place = at, .name = std::move(name), .rest = std::string(line)});
        } else if (line.find(": ") != std::string_view::npos) {
            // Splits at the first ": ", so the speech itself may contain more of them.
            std::string speaker(TakeUntil(line, ": "));
            steps.push_back(
                {.place = at, .isSpeech = true, .name = std::move(speaker), .rest = std::string(line)});
        } else {
            mistakes.Add(at, "this is neither \"NAME: text\" nor a direction with @");
        }
    }

    Step* SpeechAbove(const Place& at)
    {
        // The file is compared because an include may have put its own steps last: a further line
        // behind it must not run on into the included file's speech.
        if (!steps.empty() && steps.back().isSpeech && steps.back().place.file == at.file)
            return &steps.back();
        mistakes.Add(at, "a line with four blanks goes on with speech, and there is none above it");
        return nullptr;
    }
    void AddLine(const Place& at, const std::string& line)
    {
        if (Step* speech = SpeechAbove(at))
            speech->rest += "\n" + line;
    }
    void AddReading(const Place& at, std::string kana, int& voiced)
    {
        if (!IsKana(kana))
            mistakes.Add(at, "a reading is written in kana");
        if (Step* speech = SpeechAbove(at)) {
            speech->kana = std::move(kana);
            speech->number = ++voiced;
        }
    }

    void Include(const Place& at, const fs::path& from, const std::string& name, int depth)
    {
        constexpr int deepest = 3;
        const fs::path file = from.parent_path() / (name + ".txt");
        // The text itself has depth 0, so includes reach down to depth 3, and one inside a file at
        // that depth is refused. This also ends the circle when files include each other.
        if (!fs::exists(file) || depth == deepest)
            return mistakes.Add(at, "\"" + name + "\" can't be included");
        Read(file, depth + 1);
    }

    StoryMistakes& mistakes;
};

} // namespace

std::vector<std::string> Step::Words() const
{
    std::istringstream text(rest);
    std::vector<std::string> words;
    for (std::string word; text >> word;)
        words.push_back(word);
    return words;
}

void StoryMistakes::Add(const Place& place, std::string_view text)
{
    all += (all.empty() ? "" : "\n") + place.Text() + ": " + std::string(text);
}

std::vector<Step> ReadSteps(const fs::path& file, StoryMistakes& mistakes)
{
    return Reader(file, mistakes).steps;
}

Names Names::Read(const fs::path& file)
{
    Names names;
    std::istringstream text(engine::ReadTextFile(file));
    std::string section;
    for (std::string line; std::getline(text, line);) {
        if (line.starts_with('[')) {
            section = line.substr(1, line.find(']') - 1);
        } else if (!line.empty() && !line.starts_with('#')) {
            std::string_view note = line;
            const std::string name(TakeUntil(note, " "));
            // The whole note is stored before the cast takes it apart. Under "[cast]", "Mira mira
            // 12" gives the note "mira 12", then the model "mira" and the id 12. An id that is
            // missing or no number becomes 0, and a repeated name replaces the earlier one.
            names.sections[section][name] = note;
            if (section == "cast") {
                const std::string model(TakeUntil(note, " "));
                names.cast[name] = {model, std::atoi(std::string(note).c_str())};
            }
        }
    }
    return names;
}

const Names::Person* Names::Cast(std::string_view name) const
{
    const auto found = cast.find(name);
    return found == cast.end() ? nullptr : &found->second;
}

bool Names::Has(std::string_view section, std::string_view name) const
{
    const auto found = sections.find(section);
    return found != sections.end() && found->second.contains(name);
}

// Empty for an unknown name as well as for one with nothing behind it; Has tells them apart. The
// view points into this object and must not outlive it.
std::string_view Names::Note(std::string_view section, std::string_view name) const
{
    return Has(section, name) ? sections.find(section)->second.find(name)->second : std::string_view();
}

} // namespace k7n::stories
