/*
 * Turns a parsed score into notes with times in beats. Score::Read gives the text to an Arranger,
 * which plays the entries of the form one after another and moves `now` from section to section.
 * Within a section the chords come first because they set its length, then the written parts, then
 * the words on the first part's notes, and last the parts that follow that tune. Signs become
 * notes through Add, which brings in swing, level and cast. An Arranger serves for one score, as
 * its result is moved out of it.
 */
#include "tools/soundbank/Score.h"

#include "engine/core/Strings.h"
#include "tools/soundbank/Chords.h"
#include "tools/soundbank/ScoreText.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>
#include <utility>

namespace k7n::soundbank {

using engine::Trim;
using engine::Words;

namespace {

/// Plays the sections of a written score one after another: the score has their notes then.
class Arranger
{
public:
    // The score starts from source.head, so source has to stay declared before score: members are
    // initialised in that order.
    explicit Arranger(ScoreText text) : source(std::move(text)), score(std::move(source.head)) {}

    Score Arrange(bool isLooped)
    {
        const auto& form = isLooped && !source.loop.empty() ? source.loop : source.form;
        score.loops = score.loops || isLooped;
        if (form.empty())
            throw std::runtime_error("the score has no form");
        for (const std::string& entry : form)
            Play(entry);
        score.length = now;
        // Grooves add their notes drum by drum, so a part need not be in order of time yet. The
        // stable sort keeps tones that start together in the order of their place.
        for (Score::Part& part : score.parts)
            std::ranges::stable_sort(part.notes, {}, &Score::Note::start);
        return std::move(score);
    }

private:
    /// "chorus" or "chorus+2", which is two semitones higher.
    void Play(std::string_view entry)
    {
        const auto sign = entry.find_first_of("+-");
        const std::string name(entry.substr(0, sign));
        // Reset first, or an entry without a sign would keep the shift of the one before. A plus
        // is skipped, while a minus stays in the text that is read as a number.
        transposed = 0;
        if (sign != std::string_view::npos)
            transposed = static_cast<int>(ReadNumber(entry.substr(sign + (entry[sign] == '+' ? 1 : 0))));
        try {
            PlaySection(name, FindNamed(source.sections, name));
        } catch (const std::exception& e) {
            throw std::runtime_error("section " + name + ": " + e.what());
        }
    }

    void PlaySection(const std::string& name, const ScoreText::Section& section)
    {
        // The 24 keeps the sum from going negative for shifts of up to two octaves down: key 2
        // with -5 gives 21 % 12 = 9.
        score.sections.push_back({name, now, (source.key + transposed + 24) % 12});
        sectionStart = now;
        ReadChords(FindNamed(section.lines, "chords"));
        // The last chord's end tells how many bars there are. Rounding removes the error of bars
        // split into thirds, and counting the end from whole bars puts the next section exactly on
        // a bar line.
        const int bars = static_cast<int>(std::lround((score.chords.back().end - now) / score.beatsPerBar));
        sectionEnd = now + bars * score.beatsPerBar;
        ReadLevel(section);
        if (const auto marker = section.lines.find("marker"); marker != section.lines.end())
            score.markers.push_back({now, marker->second});
        const auto by = section.lines.find("by");
        cast = by == section.lines.end() ? 0 : AddCast(score, by->second);
        for (Score::Part& part : score.parts) {
            const auto line = section.lines.find(part.name);
            // A part without a line rests here. One with "=" waits until Sing has set the
            // syllables, which GoAlong copies with the notes.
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
                GoAlong(part, static_cast<int>(ReadNumber(Trim(std::string_view(line->second).substr(1)))));
        }
        now = sectionEnd;
    }

    void ReadLevel(const ScoreText::Section& section)
    {
        levels = {1, 1};
        if (const auto line = section.lines.find("level"); line != section.lines.end()) {
            // "60 > 100" grows from 0.6 to 1, while a single number is both front and back and
            // stays level.
            const auto parts = Words(line->second, "> ");
            levels = {ReadNumber(parts.front()) / 100, ReadNumber(parts.back()) / 100};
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
                    // A dash lengthens the chord before it, also across a bar line, instead of
                    // adding one.
                    score.chords.back().end = start + length;
                    continue;
                }
                Score::Chord chord = ReadChord(names[i], 60 + source.key + transposed);
                chord.start = start;
                chord.end = start + length;
                score.chords.push_back(std::move(chord));
            }
            bar += score.beatsPerBar;
        }
    }

    const Score::Chord& ChordAt(double beat) const
    {
        // Chords are appended in order of time, which this search needs. The margin lets a beat
        // that came out a hair too early still find its chord. The next section's chords are not
        // there yet, so looking past the end gives the last one.
        const auto next = std::ranges::upper_bound(score.chords, beat + 0.001, {}, &Score::Chord::start);
        return next == score.chords.begin() ? score.chords.front() : *(next - 1);
    }

    /// Off-beats come late when the piece swings. Triplets are where they are.
    double Swung(double beat, bool isTriplet) const
    {
        if (isTriplet || source.swing == 0.5)
            return beat;
        const double pair = std::floor(beat / source.swingPair + 1e-6);
        const double within = beat / source.swingPair - pair;
        // With swing 0.6 and pairs of one beat, 2.5 moves to 2.6 and 2.25 to 2.3: the first half
        // of the pair is stretched, the second squeezed.
        const double bent =
            within < 0.5 ? within * 2 * source.swing : source.swing + (within - 0.5) * 2 * (1 - source.swing);
        return (pair + bent) * source.swingPair;
    }

    /// Beats that carry the bar are played a little stronger.
    float Accent(double at) const
    {
        // In a bar of four the beats get 0.78, 0.68, 0.72 and 0.68, and what lies between them
        // 0.62. Sections begin on bar lines, so their start serves to find the place in the bar.
        const double beat = std::fmod(at - sectionStart, score.beatsPerBar);
        if (std::abs(beat - std::round(beat)) > 0.01)
            return 0.62F;
        return std::lround(beat) == 0                             ? 0.78F
               : std::lround(beat) == 2 && score.beatsPerBar == 4 ? 0.72F
                                                                  : 0.68F;
    }

    void Add(Score::Part& part, const Sign& sign, double bar, int pitch, float strength, int place = 0)
    {
        // Start and end are swung separately, so the note still meets the next one: 0.5 to 1 at
        // swing 0.6, in pairs of one beat, sounds from 0.6 to 1. Only the first part takes the
        // section's cast.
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
        // Marks the first note of the latest sign, so that "-" lengthens every tone of a chord,
        // also over the bar line. After a rest, and at the start of a section, it points past the
        // last note and "-" lengthens nothing.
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
            // Keys from 7 to 11 are taken an octave lower, so that the tonic stays near middle C:
            // key 9 gives 57, and the sign '3' there 57 + 4 = 61.
            const int tonic = 60 + (source.key > 6 ? source.key - 12 : source.key) + transposed;
            Add(part, sign, bar,
                tonic + ScaleSteps[static_cast<std::size_t>(sign.what - '1')] + sign.sharp +
                    (sign.octave + static_cast<int>(part.octave)) * 12,
                strength);
        } else if (part.role == Score::Role::Bass) {
            Add(part, sign, bar, BassPitch(part, chord, sign, bar), strength);
        } else if (isDigit) {
            const int root = Near(chord.root, 57 + static_cast<int>(part.octave * 12));
            Add(part, sign, bar, root + ToneOf(chord, sign.what) + sign.octave * 12, strength);
        } else {
            int place = 0;
            // The hand is kept under the part's name across sections and is empty at the first
            // chord. Voiced returns the tones from low to high, so place counts from below.
            for (const int pitch : Voiced(part, chord, hands[part.name]))
                Add(part, sign, bar, pitch, sign.what == 'o' ? strength * 0.6F : strength, place++);
        }
    }

    int BassPitch(const Score::Part& part, const Score::Chord& chord, const Sign& sign, double bar) const
    {
        const int lowest = 28 + static_cast<int>(part.octave * 12);
        // The remainder keeps its sign in C++, hence the 12 before the second one. Roots come to
        // lie in the octave from lowest: with 28, bass 60 becomes 36 and 67 becomes 31.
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
        // A tone that climbs more than 16 above lowest drops an octave: with lowest 28, 38 + 7 =
        // 45 becomes 33. Tones of an octave or more, and signs with an octave of their own, stay.
        return above < 12 && sign.octave == 0 && pitch > lowest + 16 ? pitch - 12 : pitch;
    }

    /// One groove a bar; "+" plays two at once, "*3" a bar three times.
    void PlayDrums(Score::Part& part, std::string_view text, int barCount)
    {
        // "a*3 b" becomes a, a, a, b, and a section of eight bars goes through that twice.
        std::vector<std::string_view> order;
        for (const std::string_view entry : Words(text, " \t|")) {
            const auto star = entry.find('*');
            const int count =
                star == std::string_view::npos ? 1 : static_cast<int>(ReadNumber(entry.substr(star + 1)));
            order.insert(order.end(), static_cast<std::size_t>(count), entry.substr(0, star));
        }
        if (order.empty() || order.size() > static_cast<std::size_t>(barCount))
            throw std::runtime_error("has " + std::to_string(order.size()) + " bars, the chords " +
                                     std::to_string(barCount));
        for (int i = 0; i < barCount; ++i) {
            for (const std::string_view name :
                 Words(order[static_cast<std::size_t>(i) % order.size()], "+")) {
                for (const auto& [drum, pattern] : FindNamed(source.grooves, name))
                    Hit(part, drum, pattern, now + i * score.beatsPerBar);
            }
        }
    }

    void Hit(Score::Part& part, const std::string& drum, std::string_view pattern, double bar)
    {
        const auto known = std::ranges::find(score.drums, drum);
        // For a new drum this is the place it is about to get. It must be taken before push_back,
        // which makes known invalid.
        const int number = static_cast<int>(known - score.drums.begin());
        if (known == score.drums.end())
            score.drums.push_back(drum);
        const Bar signs = ReadBars(pattern, score.beatsPerBar).front();
        for (const Sign& sign : signs) {
            // Signs other than these four give 0 and add no note. Accent plays no part for drums.
            const float strength = sign.what == 'X'   ? 1
                                   : sign.what == 'x' ? 0.78F
                                   : sign.what == 'o' ? 0.55F
                                   : sign.what == 'g' ? 0.3F
                                                      : 0;
            if (strength > 0)
                Add(part, sign, bar, number, strength);
        }
    }

    void Sing(const ScoreText::Section& section)
    {
        if (section.words.empty() || score.parts.empty())
            return;
        std::vector<Score::Note>& notes = score.parts.front().notes;
        // Later sections are not played yet, so the notes from here to the end are this section's
        // tune.
        auto note = std::ranges::lower_bound(notes, sectionStart - 0.001, {}, &Score::Note::start);
        std::string counts;
        std::size_t needed = 0;
        const auto available = static_cast<std::size_t>(notes.end() - note);
        for (const std::string& line : section.words) {
            // What stands before "=" becomes the mark at the line's first note, what follows it
            // the syllables. Both positions are capped at the line's size because substr throws
            // beyond it.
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
        // Lines are counted even after the notes run out, so the message can set the syllables of
        // each line against the notes of each phrase.
        if (needed != available)
            throw std::runtime_error("its words have" + counts + " syllables, the tune " +
                                     std::to_string(available) + " notes: " + Phrases(notes, available));
    }

    /// Plays the section's tune so many steps of the scale higher or lower. What lasts belongs to the chord.
    void GoAlong(Score::Part& part, int steps)
    {
        const std::vector<Score::Note>& tune = score.parts.front().notes;
        const int tonic = source.key + transposed;
        const auto inKey = [&](int pitch) {
            return std::ranges::find(ScaleSteps, ((pitch - tonic) % 12 + 12) % 12) != ScaleSteps.end();
        };
        std::vector<Score::Note> along;
        for (auto note = std::ranges::lower_bound(tune, sectionStart - 0.001, {}, &Score::Note::start);
             note != tune.end(); ++note) {
            int pitch = note->pitch;
            const int direction = steps < 0 ? -1 : 1;
            // Each step goes on by semitones until it meets a note of the scale: two steps up from
            // 64 in C give 65 and then 67.
            for (int step = 0; step != steps; step += direction) {
                do
                    pitch += direction;
                while (!inKey(pitch));
            }
            // A note that comes before its chord belongs to that one.
            if (note->length > 0.9 || std::abs(note->start - std::round(note->start)) < 0.01)
                pitch = Consonant(pitch, note->pitch,
                                  note->start + note->length * (note->length > 0.9 ? 0.5 : 0), direction);
            // The copy keeps the tune's time and syllable. The part's octave is added only after
            // Consonant, which measures the distance to the tune.
            along.push_back(*note);
            along.back().pitch = pitch + static_cast<int>(part.octave) * 12;
            along.back().strength *= 0.9F;
            along.back().cast = part.cast;
        }
        part.notes.insert(part.notes.end(), along.begin(), along.end());
    }

    // Moves a long note, or one on the beat, to a tone of the chord that is at least three
    // semitones from the tune. With tune 62 and pitch 65 over C major, going up, it tries 65, 66
    // and 64, then takes 67. Where nothing fits, the pitch stays.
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

    ScoreText source;
    Score score;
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
    return Arranger(ScoreText::Read(text)).Arrange(isLooped);
}

} // namespace k7n::soundbank
