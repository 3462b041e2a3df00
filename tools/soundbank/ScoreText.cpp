/*
 * Turns the text of a score into a ScoreText, and reads the notations within it: bars, syllables,
 * numbers and lists of singers. Reader joins continued lines into statements and sends each to the
 * head, the open section or the open groove, whichever was opened last. Lines of music stay plain
 * text there; ReadBars and Syllables split such text into timed signs and singable units when
 * called. Mistakes are thrown, so reading stops at the first one, and Reader puts the line number
 * in front.
 */
#include "tools/soundbank/ScoreText.h"

#include "engine/core/Strings.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

namespace k7n::soundbank {

using engine::Trim;
using engine::Words;

namespace {

/// Takes the first word off.
std::string_view TakeWord(std::string_view& text)
{
    text = Trim(text);
    const auto end = std::min(text.find_first_of(" \t"), text.size());
    const std::string_view word = text.substr(0, end);
    text = Trim(text.substr(end));
    return word;
}

// Keeps the result and the place where the next line goes. It is good for one text only, since
// Read moves the result out.
class Reader
{
public:
    ScoreText Read(std::string_view lines)
    {
        int number = 0;
        std::string joined;
        int joinedNumber = 0;
        // A statement is read only when the next one begins, because a line with a bar may still
        // belong to it. Mistakes carry the number of its first line.
        const auto finish = [&] {
            if (joined.empty())
                return;
            try {
                ReadLine(joined);
            } catch (const std::exception& e) {
                throw std::runtime_error("line " + std::to_string(joinedNumber) + ": " + e.what());
            }
            joined.clear();
        };
        while (!lines.empty()) {
            const auto end = std::min(lines.find('\n'), lines.size());
            std::string_view line = lines.substr(0, end);
            // The last line may lack a newline; end + 1 then lies past the text, further than
            // remove_prefix may go.
            lines.remove_prefix(std::min(end + 1, lines.size()));
            ++number;
            // The comment is cut first, so that the blanks before it are trimmed too. A line with
            // only a comment becomes empty and still ends the statement above it.
            line = Trim(line.substr(0, line.find("//")));
            // A line that starts with a bar goes on with the one before.
            if (line.starts_with('|')) {
                joined += line;
                continue;
            }
            finish();
            joined = line;
            joinedNumber = number;
        }
        finish();
        return std::move(text);
    }

private:
    void ReadLine(std::string_view rest)
    {
        const std::string_view word = TakeWord(rest);
        if (word == "section" || word == "groove") {
            const std::string name(TakeWord(rest));
            // From here on exactly one of the two pointers is set, so nothing of the head can
            // follow. Elements of a std::map stay in place when others are added, which keeps the
            // pointers valid. A name opened again goes on with what it has.
            writing = word == "section" ? &text.sections[name] : nullptr;
            groove = word == "groove" ? &text.grooves[name] : nullptr;
            // "section second = first" starts with a full copy, so "first" has to stand above, and
            // later changes to it don't reach "second".
            if (writing && rest.starts_with('=')) {
                *writing = FindNamed(text.sections, Trim(rest.substr(1)));
                inheritsWords = true;
            }
        } else if (word == "form") {
            // Form and loop are matched before the open section or groove is asked, so they may
            // stand anywhere and don't close it.
            text.form = ReadForm(rest);
        } else if (word == "loop") {
            text.loop = ReadForm(rest);
            text.head.loops = text.loop.empty();
        } else if (groove) {
            (*groove)[std::string(word)] = rest;
        } else if (writing) {
            AddLine(word, rest);
        } else {
            ReadHead(word, rest);
        }
    }

    static std::vector<std::string> ReadForm(std::string_view names)
    {
        const auto entries = Words(names, " \t");
        return {entries.begin(), entries.end()};
    }

    void AddLine(std::string_view word, std::string_view rest)
    {
        if (word == "words") {
            // New words take the place of those that came with a copy.
            if (std::exchange(inheritsWords, false))
                writing->words.clear();
            writing->words.emplace_back(rest);
            return;
        }
        // Apart from the fixed names only parts from the head are known, so a part has to be told
        // before the first section.
        if (word != "chords" && word != "level" && word != "marker" && word != "by" && !FindPart(word))
            throw std::runtime_error("there is no part \"" + std::string(word) + "\"");
        // A name with nothing after it takes the line away, which lets a section drop what came
        // with a copy.
        if (rest.empty())
            writing->lines.erase(std::string(word));
        else
            writing->lines[std::string(word)] = rest;
    }

    void ReadHead(std::string_view word, std::string_view rest)
    {
        // The place in this list becomes the Score::Role, so both must keep the same order.
        constexpr std::array roles{"tune", "chords", "bass", "drums"};
        if (const auto* role = std::ranges::find(roles, word); role != roles.end()) {
            ReadPart(static_cast<Score::Role>(role - roles.begin()), rest);
        } else if (word == "title") {
            text.head.title = rest;
        } else if (word == "tempo") {
            text.head.tempo = static_cast<double>(ReadNumber(rest));
        } else if (word == "meter") {
            text.head.beatsPerBar = static_cast<int>(ReadNumber(rest));
        } else if (word == "room") {
            text.head.room = ReadNumber(rest);
        } else if (word == "swing") {
            // "swing 66 sixteenths" puts the middle at 0.66 of a pair of half a beat. Without the
            // second word a pair takes one beat.
            text.swing = static_cast<double>(ReadNumber(TakeWord(rest))) / 100;
            text.swingPair = rest == "sixteenths" ? 0.5 : 1;
        } else if (word == "key") {
            ReadKey(rest);
        } else if (!word.empty()) {
            throw std::runtime_error("\"" + std::string(word) + "\" says nothing here");
        }
    }

    /// "Eb", or "Cm", whose notes are those of Eb.
    void ReadKey(std::string_view name)
    {
        // The place of a letter is its distance from C in semitones: E is at 4, F at 5, B at 11.
        // The blanks fill the steps between, so a blank must not pass as a key.
        constexpr std::string_view letters = "C D EF G A B";
        const auto letter = name.empty() ? std::string_view::npos : letters.find(name[0]);
        if (letter == std::string_view::npos || name[0] == ' ')
            throw std::runtime_error("there is no key \"" + std::string(name) + "\"");
        // "Eb" gives 4 - 1 = 3 and "Cm" 0 + 3 = 3. The sum isn't folded into one octave: "Bm"
        // gives 14.
        text.key = static_cast<int>(letter);
        name.remove_prefix(1);
        for (const char sign : name)
            text.key += sign == '#' ? 1 : sign == 'b' ? -1 : sign == 'm' ? 3 : 0;
    }

    void ReadPart(Score::Role role, std::string_view rest)
    {
        // Initializers in braces run from left to right, so the first word is the name and the
        // second the instrument.
        Score::Part part{
            .name = std::string(TakeWord(rest)), .instrument = std::string(TakeWord(rest)), .role = role};
        // These pointers lead into the local part, which may therefore be moved away only after
        // the last setting is read.
        const std::pair<std::string_view, float*> settings[] = {
            {"volume", &part.volume}, {"pan", &part.pan},     {"octave", &part.octave},
            {"duck", &part.duck},     {"echo", &part.echo},   {"room", &part.room},
            {"voices", &part.voices}, {"strum", &part.strum}, {"late", &part.late},
        };
        while (!rest.empty()) {
            const std::string_view name = TakeWord(rest);
            if (name == "by") {
                part.cast = AddCast(text.head, TakeWord(rest));
                continue;
            }
            const auto* setting =
                std::ranges::find(settings, name, &std::pair<std::string_view, float*>::first);
            if (setting == std::end(settings))
                throw std::runtime_error("parts have no \"" + std::string(name) + "\"");
            *setting->second = ReadNumber(TakeWord(rest));
        }
        text.head.parts.push_back(std::move(part));
    }

    Score::Part* FindPart(std::string_view name)
    {
        // The pointer leads into a vector and is good only until another part is added.
        const auto found = std::ranges::find(text.head.parts, name, &Score::Part::name);
        return found == text.head.parts.end() ? nullptr : &*found;
    }

    ScoreText text;
    ScoreText::Section* writing = nullptr;
    ScoreText::Groove* groove = nullptr;
    // Up from a copy until the next line of words.
    bool inheritsWords = false;
};

} // namespace

ScoreText ScoreText::Read(std::string_view text)
{
    return Reader().Read(text);
}

float ReadNumber(std::string_view text)
{
    const auto number = engine::ToNumber<float>(text);
    if (!number)
        throw std::runtime_error("\"" + std::string(text) + "\" is no number");
    return *number;
}

int AddCast(Score& score, std::string_view names)
{
    // Equal lists aren't merged: singers written twice get two places.
    const auto split = Words(names, ", ");
    score.casts.emplace_back(split.begin(), split.end());
    return static_cast<int>(score.casts.size()) - 1;
}

// With four beats, "a a - cd" has four groups of one beat each. The last holds two signs, so c is
// at 3 and d at 3.5, each 0.5 long.
std::vector<Bar> ReadBars(std::string_view text, int beatsPerBar)
{
    std::vector<Bar> bars;
    for (const std::string_view written : Words(text, "|")) {
        const auto groups = Words(written, " \t");
        if (groups.empty())
            continue;
        Bar& bar = bars.emplace_back();
        const double groupLength = static_cast<double>(beatsPerBar) / static_cast<double>(groups.size());
        for (std::size_t g = 0; g < groups.size(); ++g) {
            std::vector<Sign> signs;
            int sharp = 0;
            for (const char letter : groups[g]) {
                if (letter == '#' || letter == 'b') {
                    // These stand before their note and add up until it comes, so a small b is
                    // never a note itself.
                    sharp += letter == '#' ? 1 : -1;
                } else if ((letter == '\'' || letter == ',') && !signs.empty()) {
                    signs.back().octave += letter == '\'' ? 1 : -1;
                } else {
                    signs.push_back({.what = letter, .sharp = sharp});
                    sharp = 0;
                }
            }
            // A group of nothing but # or b has no signs. The 1 avoids dividing by zero, and the
            // group still takes its time.
            const double length = groupLength / static_cast<double>(std::max<std::size_t>(signs.size(), 1));
            for (std::size_t i = 0; i < signs.size(); ++i) {
                signs[i].at = static_cast<double>(g) * groupLength + static_cast<double>(i) * length;
                signs[i].length = length;
                // 1 / length is the number of signs in a beat. It is flagged if it isn't whole or
                // is a multiple of three: lengths 1/3 (3) and 2/3 (1.5) are, 1/2 (2) and 1/4 (4)
                // are not. The 0.01 allows for rounding.
                signs[i].isTriplet =
                    std::abs(std::remainder(1 / length, 1.0)) > 0.01 || std::lround(1 / length) % 3 == 0;
                bar.push_back(signs[i]);
            }
        }
    }
    if (bars.empty())
        throw std::runtime_error("has no bars");
    return bars;
}

std::vector<std::string> Syllables(std::string_view kana)
{
    // Small kana sound together with the one before: "きゃ" is one syllable. "っ", "ん" and "ー" aren't
    // listed and get their own.
    constexpr std::string_view small = "ゃゅょぁぃぅぇぉャュョァィゥェォ";
    std::vector<std::string> syllables;
    bool joins = false;
    for (std::size_t at = 0; at < kana.size();) {
        if (kana[at] == '+' || kana[at] == ' ') {
            joins = joins || kana[at] == '+';
            ++at;
            continue;
        }
        // Kana take three bytes each in UTF-8, so apart from "+", "~" and blanks the text may hold
        // nothing else.
        const std::size_t size = kana[at] == '~' ? 1 : 3;
        const std::string_view letter = kana.substr(at, size);
        at += size;
        if (!syllables.empty() && (joins || (size == 3 && small.find(letter) != std::string_view::npos)))
            syllables.back() += letter;
        else
            syllables.emplace_back(letter);
        joins = false;
    }
    return syllables;
}

} // namespace k7n::soundbank
