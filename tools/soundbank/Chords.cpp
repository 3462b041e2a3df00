/*
 * Reads chord names into pitches and spreads a chord's tones into notes for a part. ReadChord
 * takes the degree off the front, looks the rest up in a fixed table and, after a slash, takes a
 * second degree for the bass. The order of the tones in that table matters later: ToneOf picks
 * them by index, and Voiced drops them by index. What Voiced needs to know of the chord before
 * lies in the hand that its caller keeps.
 */
#include "tools/soundbank/Chords.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace k7n::soundbank {

namespace {

struct Quality
{
    std::string_view name;
    std::vector<int> tones;
};
// Built on the first call and kept until the program ends, so iterators into it stay valid. Names
// are compared whole, so "m" never hides "m7" and the entries may stand in any order.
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

/// Takes the degree off, "bVI" for instance, and tells how far it lies above the key.
int TakeDegree(std::string_view& text)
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
    return ScaleSteps[static_cast<std::size_t>(degree - Degrees.begin())] + shift;
}

} // namespace

Score::Chord ReadChord(std::string_view text, int tonic)
{
    const std::string name(text);
    Score::Chord chord;
    // With tonic 60, "bVI/V" gets the root 60 + 9 - 1 = 68 and, after the slash, the bass 67.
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

int Near(int pitch, int target)
{
    // The 0.01 settles a tie of six semitones in favour of the lower octave: pitch 60 stays 60 for
    // target 66 but becomes 48 for target 54.
    return pitch + static_cast<int>(std::lround((target - pitch) / 12.0 - 0.01)) * 12;
}

int ToneOf(const Score::Chord& chord, char digit)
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

std::vector<int> Voiced(const Score::Part& part, const Score::Chord& chord, std::vector<int>& hand)
{
    const int centre = 62 + static_cast<int>(part.octave * 12);
    // A low part with two voices plays the bass and the fifth above it, whatever the quality, and
    // leaves the hand where it was.
    if (part.voices == 2 && part.octave < 0) {
        const int low = Near(chord.bass, 45);
        return {low, low + 7};
    }
    // With four voices "9" loses its fifth; with three it then loses the root too, which leaves 4,
    // 10 and 14.
    std::vector<int> tones = chord.tones;
    // The bass has the root already, and nobody misses a fifth.
    while (tones.size() > static_cast<std::size_t>(part.voices))
        tones.erase(tones.size() > 4 && tones[2] == 7 ? tones.begin() + 2 : tones.begin());
    for (int& tone : tones)
        tone = (chord.root + tone) % 12;
    std::ranges::sort(tones);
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
            // A semitone away from where the hand lay costs 1, one away from the centre only 0.35,
            // so the hand moves little but does not drift off. For a first chord only the centre
            // counts. Tones beyond the hand's size are measured against its last one.
            double cost = 0;
            for (std::size_t i = 0; i < tried.size(); ++i) {
                cost += std::abs(tried[i] - centre) * 0.35;
                if (!hand.empty())
                    cost += std::abs(tried[i] - hand[std::min(i, hand.size() - 1)]);
            }
            if (cost < bestCost) {
                bestCost = cost;
                best = tried;
            }
        }
    }
    return hand = best;
}

} // namespace k7n::soundbank
