#include "tools/soundbank/Score.h"

#include "engine/core/Strings.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <map>
#include <stdexcept>
#include <utility>

namespace k7n::soundbank {

using engine::Trim;
using engine::Words;

namespace {

/// One sign of a written bar: a note, a rest, or "-", which lets the last note sound on.
struct Sign
{
    char what = '.';
    int sharp = 0;
    int octave = 0;
    double at = 0;
    double length = 0;
    bool isTriplet = false;
    double End() const { return at + length; }
};
using Bar = std::vector<Sign>;

/// What a section's text says, before it is played.
struct Written
{
    std::map<std::string, std::string, std::less<>> lines;
    std::vector<std::string> words;
};

struct Quality
{
    std::string_view name;
    std::vector<int> tones;
};
const std::vector<Quality>& Qualities()
{
    static const std::vector<Quality> all{
        {"", {0, 4, 7}},           {"m", {0, 3, 7}},           {"7", {0, 4, 7, 10}},
        {"M7", {0, 4, 7, 11}},     {"m7", {0, 3, 7, 10}},      {"mM7", {0, 3, 7, 11}},
        {"6", {0, 4, 7, 9}},       {"m6", {0, 3, 7, 9}},       {"9", {0, 4, 7, 10, 14}},
        {"M9", {0, 4, 7, 11, 14}}, {"m9", {0, 3, 7, 10, 14}},  {"69", {0, 4, 7, 9, 14}},
        {"13", {0, 4, 7, 10, 21}}, {"m11", {0, 3, 7, 10, 17}}, {"add9", {0, 4, 7, 14}},
        {"madd9", {0, 3, 7, 14}},  {"s2", {0, 2, 7}},          {"s4", {0, 5, 7}},
        {"7s4", {0, 5, 7, 10}},    {"9s4", {0, 5, 7, 10, 14}}, {"7b9", {0, 4, 7, 10, 13}},
        {"7b13", {0, 4, 10, 20}},  {"o", {0, 3, 6}},           {"o7", {0, 3, 6, 9}},
        {"m7b5", {0, 3, 6, 10}},   {"+", {0, 4, 8}},           {"5", {0, 7}}};
    return all;
}

constexpr std::array Degrees{"I", "II", "III", "IV", "V", "VI", "VII"};
constexpr std::array Steps{0, 2, 4, 5, 7, 9, 11};

/// Takes the first word off.
std::string_view TakeWord(std::string_view& text)
{
    text = Trim(text);
    const auto end = std::min(text.find_first_of(" \t"), text.size());
    const std::string_view word = text.substr(0, end);
    text = Trim(text.substr(end));
    return word;
}

float ToNumber(std::string_view text)
{
    float value = 0;
    const auto result = std::from_chars(text.data(), text.data() + text.size(), value);
    if (result.ec != std::errc() || result.ptr != text.data() + text.size())
        throw std::runtime_error("\"" + std::string(text) + "\" is no number");
    return value;
}

/// Blanks divide a bar evenly, and signs what lies between two blanks.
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
                    sharp += letter == '#' ? 1 : -1;
                } else if ((letter == '\'' || letter == ',') && !signs.empty()) {
                    signs.back().octave += letter == '\'' ? 1 : -1;
                } else {
                    signs.push_back({.what = letter, .sharp = sharp});
                    sharp = 0;
                }
            }
            const double length = groupLength / static_cast<double>(std::max<std::size_t>(signs.size(), 1));
            for (std::size_t i = 0; i < signs.size(); ++i) {
                signs[i].at = static_cast<double>(g) * groupLength + static_cast<double>(i) * length;
                signs[i].length = length;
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

/// What one note can carry. "+" puts a syllable on the note of the one before, "~" lets one go on to a
/// further note.
std::vector<std::string> Syllables(std::string_view kana)
{
    constexpr std::string_view small = "ゃゅょぁぃぅぇぉャュョァィゥェォ";
    std::vector<std::string> syllables;
    bool joins = false;
    for (std::size_t at = 0; at < kana.size();) {
        if (kana[at] == '+' || kana[at] == ' ') {
            joins = joins || kana[at] == '+';
            ++at;
            continue;
        }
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

class Reader
{
public:
    Score Read(std::string_view text, bool isLooped)
    {
        int number = 0;
        std::string joined;
        int joinedNumber = 0;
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
        while (!text.empty()) {
            const auto end = std::min(text.find('\n'), text.size());
            std::string_view line = text.substr(0, end);
            text.remove_prefix(std::min(end + 1, text.size()));
            ++number;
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
        if (isLooped && !loop.empty())
            form = loop;
        score.loops = score.loops || isLooped;
        if (form.empty())
            throw std::runtime_error("the score has no form");
        for (const std::string& entry : form)
            Play(entry);
        score.length = now;
        for (Score::Part& part : score.parts)
            std::ranges::stable_sort(part.notes, {}, &Score::Note::start);
        return std::move(score);
    }

private:
    void ReadLine(std::string_view rest)
    {
        const std::string_view word = TakeWord(rest);
        if (word == "section" || word == "groove") {
            const std::string name(TakeWord(rest));
            writing = word == "section" ? &sections[name] : nullptr;
            groove = word == "groove" ? &grooves[name] : nullptr;
            if (writing && rest.starts_with('=')) {
                *writing = Find(sections, Trim(rest.substr(1)));
                inheritsWords = true;
            }
        } else if (word == "form") {
            form = ReadForm(rest);
        } else if (word == "loop") {
            loop = ReadForm(rest);
            score.loops = loop.empty();
        } else if (groove) {
            (*groove)[std::string(word)] = rest;
        } else if (writing) {
            AddLine(word, rest);
        } else {
            ReadHead(word, rest);
        }
    }

    static std::vector<std::string> ReadForm(std::string_view text)
    {
        const auto entries = Words(text, " \t");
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
        if (word != "chords" && word != "level" && word != "marker" && word != "by" && !FindPart(word))
            throw std::runtime_error("there is no part \"" + std::string(word) + "\"");
        if (rest.empty())
            writing->lines.erase(std::string(word));
        else
            writing->lines[std::string(word)] = rest;
    }

    void ReadHead(std::string_view word, std::string_view rest)
    {
        constexpr std::array roles{"tune", "chords", "bass", "drums"};
        if (const auto* role = std::ranges::find(roles, word); role != roles.end()) {
            ReadPart(static_cast<Score::Role>(role - roles.begin()), rest);
        } else if (word == "title") {
            score.title = rest;
        } else if (word == "tempo") {
            score.tempo = static_cast<double>(ToNumber(rest));
        } else if (word == "meter") {
            score.beatsPerBar = static_cast<int>(ToNumber(rest));
        } else if (word == "room") {
            score.room = ToNumber(rest);
        } else if (word == "swing") {
            swing = static_cast<double>(ToNumber(TakeWord(rest))) / 100;
            swingPair = rest == "sixteenths" ? 0.5 : 1;
        } else if (word == "key") {
            ReadKey(rest);
        } else if (!word.empty()) {
            throw std::runtime_error("\"" + std::string(word) + "\" says nothing here");
        }
    }

    /// "Eb", or "Cm", whose notes are those of Eb.
    void ReadKey(std::string_view text)
    {
        constexpr std::string_view letters = "C D EF G A B";
        const auto letter = text.empty() ? std::string_view::npos : letters.find(text[0]);
        if (letter == std::string_view::npos || text[0] == ' ')
            throw std::runtime_error("there is no key \"" + std::string(text) + "\"");
        key = static_cast<int>(letter);
        text.remove_prefix(1);
        for (const char sign : text)
            key += sign == '#' ? 1 : sign == 'b' ? -1 : sign == 'm' ? 3 : 0;
    }

    void ReadPart(Score::Role role, std::string_view rest)
    {
        Score::Part part{
            .name = std::string(TakeWord(rest)), .instrument = std::string(TakeWord(rest)), .role = role};
        const std::pair<std::string_view, float*> settings[] = {
            {"volume", &part.volume}, {"pan", &part.pan},     {"octave", &part.octave},
            {"duck", &part.duck},     {"echo", &part.echo},   {"room", &part.room},
            {"voices", &part.voices}, {"strum", &part.strum}, {"late", &part.late},
        };
        while (!rest.empty()) {
            const std::string_view name = TakeWord(rest);
            if (name == "by") {
                part.cast = ReadCast(TakeWord(rest));
                continue;
            }
            const auto* setting =
                std::ranges::find(settings, name, &std::pair<std::string_view, float*>::first);
            if (setting == std::end(settings))
                throw std::runtime_error("parts have no \"" + std::string(name) + "\"");
            *setting->second = ToNumber(TakeWord(rest));
        }
        score.parts.push_back(std::move(part));
    }

    /// "akane,midori"
    int ReadCast(std::string_view names)
    {
        const auto split = Words(names, ", ");
        score.casts.emplace_back(split.begin(), split.end());
        return static_cast<int>(score.casts.size()) - 1;
    }

    Score::Part* FindPart(std::string_view name)
    {
        const auto found = std::ranges::find(score.parts, name, &Score::Part::name);
        return found == score.parts.end() ? nullptr : &*found;
    }

    template <class T>
    static const T& Find(const std::map<std::string, T, std::less<>>& all, std::string_view name)
    {
        const auto found = all.find(name);
        if (found == all.end())
            throw std::runtime_error("there is no \"" + std::string(name) + "\"");
        return found->second;
    }

    /// "chorus" or "chorus+2", which is two semitones higher.
    void Play(std::string_view entry)
    {
        const auto sign = entry.find_first_of("+-");
        const std::string name(entry.substr(0, sign));
        transposed = 0;
        if (sign != std::string_view::npos)
            transposed = static_cast<int>(ToNumber(entry.substr(sign + (entry[sign] == '+' ? 1 : 0))));
        try {
            PlaySection(name, Find(sections, name));
        } catch (const std::exception& e) {
            throw std::runtime_error("section " + name + ": " + e.what());
        }
    }

    void PlaySection(const std::string& name, const Written& section)
    {
        score.sections.push_back({name, now, (key + transposed + 24) % 12});
        sectionStart = now;
        ReadChords(Find(section.lines, "chords"));
        const int bars = static_cast<int>(std::lround((score.chords.back().end - now) / score.beatsPerBar));
        sectionEnd = now + bars * score.beatsPerBar;
        ReadLevel(section);
        if (const auto marker = section.lines.find("marker"); marker != section.lines.end())
            score.markers.push_back({now, marker->second});
        const auto by = section.lines.find("by");
        cast = by == section.lines.end() ? 0 : ReadCast(by->second);
        for (Score::Part& part : score.parts) {
            const auto line = section.lines.find(part.name);
            if (line == section.lines.end() || line->second.starts_with('='))
                continue;
            try {
                part.role == Score::Role::Drums ? PlayDrums(part, line->second, bars)
                                                : PlayLine(part, line->second, bars);
            } catch (const std::exception& e) {
                throw std::runtime_error(part.name + ": " + e.what());
            }
        }
        Sing(section);
        for (Score::Part& part : score.parts) {
            const auto line = section.lines.find(part.name);
            if (line != section.lines.end() && line->second.starts_with('='))
                GoAlong(part, static_cast<int>(ToNumber(Trim(std::string_view(line->second).substr(1)))));
        }
        now = sectionEnd;
    }

    void ReadLevel(const Written& section)
    {
        levels = {1, 1};
        if (const auto line = section.lines.find("level"); line != section.lines.end()) {
            const auto parts = Words(line->second, "> ");
            levels = {ToNumber(parts.front()) / 100, ToNumber(parts.back()) / 100};
        }
    }

    float LevelAt(double beat) const
    {
        return std::lerp(levels.first, levels.second,
                         static_cast<float>((beat - sectionStart) / (sectionEnd - sectionStart)));
    }

    void ReadChords(std::string_view text)
    {
        double bar = now;
        for (const std::string_view written : Words(text, "|")) {
            const auto names = Words(written, " \t");
            if (names.empty())
                continue;
            const double length = static_cast<double>(score.beatsPerBar) / static_cast<double>(names.size());
            for (std::size_t i = 0; i < names.size(); ++i) {
                const double start = bar + static_cast<double>(i) * length;
                if (names[i] == "-") {
                    score.chords.back().end = start + length;
                    continue;
                }
                Score::Chord chord = ReadChord(names[i]);
                chord.start = start;
                chord.end = start + length;
                score.chords.push_back(std::move(chord));
            }
            bar += score.beatsPerBar;
        }
    }

    /// Takes the degree off, "bVI" for instance, and tells how far it lies above the key.
    static int TakeDegree(std::string_view& text)
    {
        int shift = 0;
        for (; !text.empty() && (text[0] == 'b' || text[0] == '#'); text.remove_prefix(1))
            shift += text[0] == '#' ? 1 : -1;
        const auto end = std::min(text.find_first_not_of("IV"), text.size());
        const auto* degree = std::ranges::find(Degrees, text.substr(0, end));
        if (degree == Degrees.end())
            throw std::runtime_error("chords start with a degree from I to VII, not \"" + std::string(text) +
                                     "\"");
        text.remove_prefix(end);
        return Steps[static_cast<std::size_t>(degree - Degrees.begin())] + shift;
    }

    Score::Chord ReadChord(std::string_view text) const
    {
        const std::string name(text);
        Score::Chord chord;
        const int tonic = 60 + key + transposed;
        chord.root = chord.bass = tonic + TakeDegree(text);
        const auto slash = std::min(text.find('/'), text.size());
        const auto quality = std::ranges::find(Qualities(), text.substr(0, slash), &Quality::name);
        if (quality == Qualities().end())
            throw std::runtime_error("there is no chord \"" + name + "\"");
        chord.tones = quality->tones;
        if (slash < text.size()) {
            text.remove_prefix(slash + 1);
            chord.bass = tonic + TakeDegree(text);
        }
        return chord;
    }

    const Score::Chord& ChordAt(double beat) const
    {
        const auto next = std::ranges::upper_bound(score.chords, beat + 0.001, {}, &Score::Chord::start);
        return next == score.chords.begin() ? score.chords.front() : *(next - 1);
    }

    /// Off-beats come late when the piece swings. Triplets are where they are.
    double Swung(double beat, bool isTriplet) const
    {
        if (isTriplet || swing == 0.5)
            return beat;
        const double pair = std::floor(beat / swingPair + 1e-6);
        const double within = beat / swingPair - pair;
        const double bent = within < 0.5 ? within * 2 * swing : swing + (within - 0.5) * 2 * (1 - swing);
        return (pair + bent) * swingPair;
    }

    /// Beats that carry the bar are played a little stronger.
    float Accent(double at) const
    {
        const double beat = std::fmod(at - sectionStart, score.beatsPerBar);
        if (std::abs(beat - std::round(beat)) > 0.01)
            return 0.62F;
        return std::lround(beat) == 0                             ? 0.78F
               : std::lround(beat) == 2 && score.beatsPerBar == 4 ? 0.72F
                                                                  : 0.68F;
    }

    void Add(Score::Part& part, const Sign& sign, double bar, int pitch, float strength, int place = 0)
    {
        const double start = Swung(bar + sign.at, sign.isTriplet);
        part.notes.push_back({.start = start,
                              .length = Swung(bar + sign.End(), sign.isTriplet) - start,
                              .pitch = pitch,
                              .strength = strength * LevelAt(bar + sign.at),
                              .place = place,
                              .cast = &part == score.parts.data() && cast > 0 ? cast : part.cast});
    }

    void PlayLine(Score::Part& part, std::string_view text, int barCount)
    {
        const std::vector<Bar> bars = ReadBars(text, score.beatsPerBar);
        if (bars.size() > static_cast<std::size_t>(barCount))
            throw std::runtime_error("has " + std::to_string(bars.size()) + " bars, the chords " +
                                     std::to_string(barCount));
        std::size_t last = part.notes.size();
        for (int i = 0; i < barCount; ++i) {
            const double bar = now + i * score.beatsPerBar;
            for (const Sign& sign : bars[static_cast<std::size_t>(i) % bars.size()]) {
                if (sign.what == '-') {
                    for (std::size_t n = last; n < part.notes.size(); ++n)
                        part.notes[n].length = Swung(bar + sign.End(), sign.isTriplet) - part.notes[n].start;
                } else if (sign.what == '.') {
                    last = part.notes.size();
                } else {
                    last = part.notes.size();
                    PlaySign(part, sign, bar);
                }
            }
        }
    }

    void PlaySign(Score::Part& part, const Sign& sign, double bar)
    {
        const float strength = Accent(bar + sign.at) + (sign.what == 'X' ? 0.18F : 0);
        // ">" comes before its chord.
        const Score::Chord& chord = ChordAt(bar + (sign.what == '>' ? sign.End() + 0.01 : sign.at));
        const bool isDigit = sign.what >= '0' && sign.what <= '9';
        if (part.role == Score::Role::Tune) {
            if (sign.what < '1' || sign.what > '7')
                throw std::runtime_error(std::string("has a note '") + sign.what + "'");
            const int tonic = 60 + (key > 6 ? key - 12 : key) + transposed;
            Add(part, sign, bar,
                tonic + Steps[static_cast<std::size_t>(sign.what - '1')] + sign.sharp +
                    (sign.octave + static_cast<int>(part.octave)) * 12,
                strength);
        } else if (part.role == Score::Role::Bass) {
            Add(part, sign, bar, BassPitch(part, chord, sign, bar), strength);
        } else if (isDigit) {
            const int root = Near(chord.root, 57 + static_cast<int>(part.octave * 12));
            Add(part, sign, bar, root + ToneOf(chord, sign.what) + sign.octave * 12, strength);
        } else {
            int place = 0;
            for (const int pitch : Voiced(part, chord))
                Add(part, sign, bar, pitch, sign.what == 'o' ? strength * 0.6F : strength, place++);
        }
    }

    static int Near(int pitch, int target)
    {
        return pitch + static_cast<int>(std::lround((target - pitch) / 12.0 - 0.01)) * 12;
    }

    /// "3" is the chord's third, also where the chord has a fourth in its place.
    static int ToneOf(const Score::Chord& chord, char digit)
    {
        const auto tone = [&](std::size_t index, int missing) {
            return index < chord.tones.size() ? chord.tones[index] : missing;
        };
        switch (digit) {
        case '1':
            return 0;
        case '2':
        case '9':
            return tone(4, 14) - (digit == '2' ? 12 : 0);
        case '3':
            return tone(1, 7);
        case '5':
            return tone(2, 12);
        case '7':
            return tone(3, 12);
        case '8':
            return 12;
        case '0':
            return tone(1, 7) + 12;
        default:
            throw std::runtime_error(std::string("chords have no tone '") + digit + "'");
        }
    }

    int BassPitch(const Score::Part& part, const Score::Chord& chord, const Sign& sign, double bar) const
    {
        const int lowest = 28 + static_cast<int>(part.octave * 12);
        const auto root = [&](const Score::Chord& of) {
            return lowest + ((of.bass - lowest) % 12 + 12) % 12;
        };
        const int own = root(chord);
        if (sign.what == 'a') {
            // From the nearer side to where the bass goes next.
            const int next = root(ChordAt(bar + sign.End() + 0.01));
            return next > own ? next - 1 : next + 1;
        }
        if (sign.what == 'x' || sign.what == 'X' || sign.what == '>')
            return own;
        const int above = sign.what == '5' && chord.bass != chord.root ? 7 : ToneOf(chord, sign.what);
        const int pitch = own + above + sign.octave * 12;
        return above < 12 && sign.octave == 0 && pitch > lowest + 16 ? pitch - 12 : pitch;
    }

    /// The chord's tones where the hand finds them with the least movement.
    std::vector<int> Voiced(const Score::Part& part, const Score::Chord& chord)
    {
        const int centre = 62 + static_cast<int>(part.octave * 12);
        if (part.voices == 2 && part.octave < 0) {
            const int low = Near(chord.bass, 45);
            return {low, low + 7};
        }
        std::vector<int> tones = chord.tones;
        // The bass has the root already, and nobody misses a fifth.
        while (tones.size() > static_cast<std::size_t>(part.voices))
            tones.erase(tones.size() > 4 && tones[2] == 7 ? tones.begin() + 2 : tones.begin());
        for (int& tone : tones)
            tone = (chord.root + tone) % 12;
        std::ranges::sort(tones);
        std::vector<int>& before = hands[part.name];
        std::vector<int> best;
        double bestCost = 1e9;
        for (std::size_t turn = 0; turn < tones.size(); ++turn) {
            for (int octave = 2; octave < 7; ++octave) {
                std::vector<int> tried;
                for (std::size_t i = 0; i < tones.size(); ++i) {
                    int pitch = tones[(turn + i) % tones.size()] + octave * 12;
                    while (!tried.empty() && pitch <= tried.back())
                        pitch += 12;
                    tried.push_back(pitch);
                }
                double cost = 0;
                for (std::size_t i = 0; i < tried.size(); ++i) {
                    cost += std::abs(tried[i] - centre) * 0.35;
                    if (!before.empty())
                        cost += std::abs(tried[i] - before[std::min(i, before.size() - 1)]);
                }
                if (cost < bestCost) {
                    bestCost = cost;
                    best = tried;
                }
            }
        }
        return before = best;
    }

    /// One groove a bar; "+" plays two at once, "*3" a bar three times.
    void PlayDrums(Score::Part& part, std::string_view text, int barCount)
    {
        std::vector<std::string_view> order;
        for (const std::string_view entry : Words(text, " \t|")) {
            const auto star = entry.find('*');
            const int count =
                star == std::string_view::npos ? 1 : static_cast<int>(ToNumber(entry.substr(star + 1)));
            order.insert(order.end(), static_cast<std::size_t>(count), entry.substr(0, star));
        }
        if (order.empty() || order.size() > static_cast<std::size_t>(barCount))
            throw std::runtime_error("has " + std::to_string(order.size()) + " bars, the chords " +
                                     std::to_string(barCount));
        for (int i = 0; i < barCount; ++i) {
            for (const std::string_view name :
                 Words(order[static_cast<std::size_t>(i) % order.size()], "+")) {
                for (const auto& [drum, pattern] : Find(grooves, name))
                    Hit(part, drum, pattern, now + i * score.beatsPerBar);
            }
        }
    }

    void Hit(Score::Part& part, const std::string& drum, std::string_view pattern, double bar)
    {
        const auto known = std::ranges::find(score.drums, drum);
        const int number = static_cast<int>(known - score.drums.begin());
        if (known == score.drums.end())
            score.drums.push_back(drum);
        const Bar signs = ReadBars(pattern, score.beatsPerBar).front();
        for (const Sign& sign : signs) {
            const float strength = sign.what == 'X'   ? 1
                                   : sign.what == 'x' ? 0.78F
                                   : sign.what == 'o' ? 0.55F
                                   : sign.what == 'g' ? 0.3F
                                                      : 0;
            if (strength > 0)
                Add(part, sign, bar, number, strength);
        }
    }

    void Sing(const Written& section)
    {
        if (section.words.empty() || score.parts.empty())
            return;
        std::vector<Score::Note>& notes = score.parts.front().notes;
        auto note = std::ranges::lower_bound(notes, sectionStart - 0.001, {}, &Score::Note::start);
        std::string counts;
        std::size_t needed = 0;
        const auto available = static_cast<std::size_t>(notes.end() - note);
        for (const std::string& line : section.words) {
            const auto equals = std::min(line.find('='), line.size());
            const auto syllables =
                Syllables(Trim(std::string_view(line).substr(std::min(equals + 1, line.size()))));
            counts += " " + std::to_string(syllables.size());
            if (note != notes.end())
                score.words.push_back(
                    {note->start, std::string(Trim(std::string_view(line).substr(0, equals)))});
            needed += syllables.size();
            for (const std::string& syllable : syllables) {
                if (note != notes.end())
                    (note++)->syllable = syllable;
            }
        }
        if (needed != available)
            throw std::runtime_error("its words have" + counts + " syllables, the tune " +
                                     std::to_string(available) + " notes: " + Phrases(notes, available));
    }

    /// Plays the section's tune so many steps of the scale higher or lower. What lasts belongs to the chord.
    void GoAlong(Score::Part& part, int steps)
    {
        const std::vector<Score::Note>& tune = score.parts.front().notes;
        const int tonic = key + transposed;
        const auto inKey = [&](int pitch) {
            return std::ranges::find(Steps, ((pitch - tonic) % 12 + 12) % 12) != Steps.end();
        };
        std::vector<Score::Note> along;
        for (auto note = std::ranges::lower_bound(tune, sectionStart - 0.001, {}, &Score::Note::start);
             note != tune.end(); ++note) {
            int pitch = note->pitch;
            const int direction = steps < 0 ? -1 : 1;
            for (int step = 0; step != steps; step += direction) {
                do
                    pitch += direction;
                while (!inKey(pitch));
            }
            // A note that comes before its chord belongs to that one.
            if (note->length > 0.9 || std::abs(note->start - std::round(note->start)) < 0.01)
                pitch = Consonant(pitch, note->pitch,
                                  note->start + note->length * (note->length > 0.9 ? 0.5 : 0), direction);
            along.push_back(*note);
            along.back().pitch = pitch + static_cast<int>(part.octave) * 12;
            along.back().strength *= 0.9F;
            along.back().cast = part.cast;
        }
        part.notes.insert(part.notes.end(), along.begin(), along.end());
    }

    int Consonant(int pitch, int tune, double at, int direction) const
    {
        const Score::Chord& chord = ChordAt(at);
        const auto fits = [&](int tried) {
            return std::abs(tried - tune) > 2 && std::ranges::any_of(chord.tones, [&](int tone) {
                       return ((chord.root + tone - tried) % 12 + 12) % 12 == 0;
                   });
        };
        for (const int shift : {0, direction, -direction, 2 * direction, -2 * direction, 3 * direction}) {
            if (fits(pitch + shift))
                return pitch + shift;
        }
        return pitch;
    }

    /// How many notes lie between the tune's rests.
    static std::string Phrases(const std::vector<Score::Note>& notes, std::size_t count)
    {
        std::string text;
        int phrase = 0;
        for (std::size_t i = notes.size() - count; i < notes.size(); ++i) {
            ++phrase;
            if (i + 1 == notes.size() || notes[i + 1].start > notes[i].End() + 0.01) {
                text += std::to_string(phrase) + " ";
                phrase = 0;
            }
        }
        return text;
    }

    Score score;
    int key = 0;
    double swing = 0.5;
    double swingPair = 1;
    std::map<std::string, Written, std::less<>> sections;
    std::map<std::string, std::map<std::string, std::string>, std::less<>> grooves;
    Written* writing = nullptr;
    std::map<std::string, std::string>* groove = nullptr;
    bool inheritsWords = false;
    std::vector<std::string> form;
    std::vector<std::string> loop;                 ///< The form of a song that goes round.
    std::map<std::string, std::vector<int>> hands; ///< Where each part's hand lies.

    double now = 0;
    int cast = 0; ///< Who sings the section, if it says so.
    int transposed = 0;
    double sectionStart = 0;
    double sectionEnd = 0;
    std::pair<float, float> levels{1, 1};
};

} // namespace

Score Score::Read(std::string_view text, bool isLooped)
{
    return Reader().Read(text, isLooped);
}

} // namespace k7n::soundbank
