#include "sandbox/assets/PuzzleSounds.h"

#include "schema/master/Music.h"
#include "tools/soundbank/Keys.h"

#include <algorithm>
#include <array>
#include <sstream>
#include <string_view>

namespace k7n {

namespace {

using soundbank::KeyName;
using soundbank::Tonality;

constexpr int KeyCount = 12;

/// The tones that players choose between. Their volumes make them equally loud.
struct Tone
{
    std::string_view ending; ///< Of the label.
    std::string_view instrument;
    std::string_view volume;
};
constexpr Tone Tones[] = {{"bell", "bell", "0.4"},
                          {"piano", "piano", "0.55"},
                          {"marimba", "marimba", "0.55"},
                          {"synth", "pluck", "1"},
                          {"drop", "drop", "0.85"}};

const Tone& ToneOf(std::string_view label)
{
    const auto found =
        std::ranges::find_if(Tones, [&](const Tone& tone) { return label.ends_with(tone.ending); });
    return found == std::end(Tones) ? Tones[0] : *found;
}

/// A combo climbs the scale that the music stands on, a step with each block.
void AddLadder(std::ostream& out, std::string_view label, int key)
{
    constexpr std::array pentatonic{0, 3, 5, 7, 10};
    constexpr int steps = 12;
    constexpr int lowest = 3 * KeyCount + 9; // A3, the root that belongs to C major.
    const Tone& tone = ToneOf(label);
    out << "<cue name=\"" << label << '_' << Tonality(key) << "\" volume=\"" << tone.volume
        << "\" order=\"turn\">";
    for (int step = 0; step < steps; ++step) {
        const int pitch = lowest + key + pentatonic[static_cast<std::size_t>(step % 5)] + step / 5 * KeyCount;
        out << "<track><notes play=\"" << tone.instrument << "\" length=\"0.2\">" << KeyName(pitch)
            << pitch / KeyCount << "</notes></track>";
    }
    out << "</cue>";
}

/// A cell of a seek bar has this many quarter beats when the names of its actions count `parts`.
constexpr int LongestCell = 64;
constexpr std::array CellParts{1, 2, 4, 8, 16, 32, 64};
constexpr std::array Percents{0, 25, 50, 75};

/// The same sound for each place in a cell at which it may be wanted.
void AddActions(std::ostream& out, std::string_view name, const std::string& content)
{
    for (const int parts : CellParts) {
        const int length = LongestCell / parts;
        for (const int percent : Percents)
            out << "<cue name=\"" << name << '_' << parts << '_' << percent << "\" volume=\"0.5\" every=\""
                << length << "\" shift=\"" << length * percent / 100.0 << "\">" << content << "</cue>";
    }
}

} // namespace

std::string PuzzleSheet(const MemoryDatabase& master, const std::string& name)
{
    if (name != "puzzle_music_central")
        return {};
    std::ostringstream out;
    std::string ladders;
    out << "<bank stream=\"true\" compressed=\"true\">";
    for (const MstToneInfo& tone : master.MstToneInfoTable().All()) {
        const std::string label = tone.SelectorLabelName.c_str();
        for (int key = 0; key < KeyCount; ++key) {
            AddLadder(out, label, key);
            ladders += "<choose cue=\"" + label + '_' + Tonality(key) + "\" when=\"combo_se_tone=" + label +
                       ",combo_se_tonality=" + Tonality(key) + "\"/>";
        }
    }
    AddActions(out, "combo_se_action", ladders);
    AddActions(out, "combo_se_clap_action", "<notes play=\"clap\">C4</notes>");
    out << "<cue name=\"match_se_action\" volume=\"0.3\" limit=\"2\">"
           "<notes play=\"marimba\" length=\"0.03\">G5</notes><notes play=\"shaker\" "
           "volume=\"0.5\">C5</notes>"
           "</cue></bank>";
    return out.str();
}

} // namespace k7n
