#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace k7n::soundbank {

/// A written piece of music. SCORES.md tells how the text looks. Times are counted in beats.
struct Score
{
    enum class Role
    {
        Tune,   ///< Plays written notes.
        Chords, ///< Plays the tones of the chord that is written above it.
        Bass,
        Drums
    };

    struct Note
    {
        double start = 0;
        double length = 1;
        int pitch = 60; ///< A MIDI number. Of drums: the place in `drums`.
        float strength = 0.7F;
        int place = 0;        ///< Within a chord: the how many-th tone from below.
        std::string syllable; ///< What is sung, in kana,
        int cast = 0;         ///< and by whom.
        double End() const { return start + length; }
    };

    struct Part
    {
        std::string name;
        std::string instrument;
        Role role = Role::Tune;
        float volume = -8; ///< How loud it is heard, in dB against a singer in front.
        float pan = 0;     ///< -100: left, 100: right.
        float octave = 0;
        float duck = 0;   ///< How far it steps back at each kick, in percent.
        float echo = 0;   ///< In percent.
        float room = -1;  ///< In percent; -1: as the instrument likes it.
        float voices = 4; ///< Tones of a chord.
        float strum = 0;  ///< Milliseconds between them.
        float late = 0;   ///< Milliseconds behind the beat.
        int cast = 0;     ///< Who sing it: a place in `casts`.
        std::vector<Note> notes;
    };

    struct Chord
    {
        double start = 0;
        double end = 0;
        int root = 0; ///< MIDI numbers, from the octave of the middle C.
        int bass = 0;
        std::vector<int> tones; ///< Above the root.
    };

    struct Section
    {
        std::string name;
        double start = 0;
        int key = 0; ///< Of the major scale with the same notes, above C.
    };

    /// A moment with a name, or a line of the words.
    struct Mark
    {
        double at = 0;
        std::string text;
    };

    std::string title;
    double tempo = 120;
    int beatsPerBar = 4;
    double length = 0;
    bool loops = false;
    float room = 1.7F; ///< Seconds until it is silent.
    std::vector<Part> parts;
    std::vector<std::string> drums;                  ///< Those that its grooves name.
    std::vector<std::vector<std::string>> casts{{}}; ///< Who sing together; the first one leads.
    std::vector<Chord> chords;
    std::vector<Section> sections;
    std::vector<Mark> markers;
    std::vector<Mark> words;

    double Seconds(double beats) const { return beats * 60 / tempo; }
    int Bars() const { return static_cast<int>(length / beatsPerBar + 0.5); }

    /// Throws with the line and what is wrong. A song may have a shorter form for where it goes round and
    /// round.
    static Score Read(std::string_view text, bool isLooped = false);
};

} // namespace k7n::soundbank
