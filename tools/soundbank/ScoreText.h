#pragma once

#include "tools/soundbank/Score.h"

#include <map>
#include <stdexcept>

namespace k7n::soundbank {

/// A written score before anything of it is played. SCORES.md tells how the text looks.
struct ScoreText
{
    struct Section
    {
        /// What each part plays, by its name; "chords" and the like, too.
        std::map<std::string, std::string, std::less<>> lines;
        std::vector<std::string> words;
    };
    using Groove = std::map<std::string, std::string>; ///< A bar for each drum.

    Score head;           ///< All that is told before the sections.
    int key = 0;          ///< Of the major scale with the same notes, above C.
    double swing = 0.5;   ///< Where the middle of a pair is played,
    double swingPair = 1; ///< which takes so many beats.
    std::map<std::string, Section, std::less<>> sections;
    std::map<std::string, Groove, std::less<>> grooves;
    std::vector<std::string> form; ///< The sections in their order: "chorus", or "chorus+2".
    std::vector<std::string> loop; ///< The form of a song that goes round.

    /// Throws with the line and what is wrong.
    static ScoreText Read(std::string_view text);
};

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

/// Blanks divide a bar evenly, and signs what lies between two blanks.
std::vector<Bar> ReadBars(std::string_view text, int beatsPerBar);
/// What one note can carry. "+" puts a syllable on the note of the one before, "~" lets one go on to a
/// further note.
std::vector<std::string> Syllables(std::string_view kana);
/// Adds "akane,midori" to those who sing together, and tells their place.
int AddCast(Score& score, std::string_view names);
/// Throws if it is anything else.
float ReadNumber(std::string_view text);

template <class T>
const T& FindNamed(const std::map<std::string, T, std::less<>>& all, std::string_view name)
{
    const auto found = all.find(name);
    if (found == all.end())
        throw std::runtime_error("there is no \"" + std::string(name) + "\"");
    return found->second;
}

} // namespace k7n::soundbank
