#pragma once

#include "game/puzzle/rules/board/BeatShift.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"
#include "game/puzzle/rules/play/Part.h"

#include <array>
#include <string>
#include <string_view>

namespace k7n::Puzzle {

/// Plays the sounds that belong to the music. The plain one is silent.
class IMusicActions : public engine::Object
{
public:
    /// Starts a cue in time with the music.
    virtual void PlayAction(std::string_view /*cue*/) {}
    /// A cue that plays its sounds in turn starts again with the first.
    virtual void ResetCueTypeState(std::string_view /*cue*/) {}
    virtual void SetBGMSelector(std::string_view /*selector*/, std::string_view /*label*/) {}
    virtual std::string GetSelectorLabelName(std::string_view /*selector*/) { return {}; }
};

/// The sounds of combos, claps and matches. Their cues wait for their place in the cell and follow the song's
/// key. In one cell each place is taken once, and what is deleted there shares it, so that many deletions
/// make a rhythm.
class BeatSounds final : public Part
{
public:
    explicit BeatSounds(Play* play);

    Own<IMusicActions> music;

    /// The names of a chapter's cues follow from the beats that a cell takes.
    void StartChapter(float bpc, bool canShiftBack);
    /// All places are free again.
    void StartCell();
    /// Quarters of cells since the chapter began.
    void SetPlace(int value) { quarter = value; }

    /// The sound of a block that is marked now, and where in the cell it is deleted. With `isArgA` many may
    /// be marked at once, and `EndCurrentDeleteFlow` plays for all of them.
    BeatShift PlayComboSe(bool isArgA);
    void EndCurrentDeleteFlow();
    BeatShift PlayClapPieceSe(PieceId id);
    void PlayMatchSe();

    /// Which instrument plays, from the melody's beginning on.
    void SwitchTone(std::string_view selectorLabelName);
    /// The melody of combos begins anew.
    void ResetComboSeSequence();

private:
    /// A row of cues: for combos or claps, and for a cell's quarters or its eighths. Their names end with a
    /// percentage.
    enum Row
    {
        Combo,
        Clap
    };
    using Names = std::array<std::string, 4>;

    bool& Taken(BeatShift shift) { return taken[static_cast<std::size_t>(shift)]; }
    const std::string& ActionName(Row row, BeatShift shift) const;
    void Play(Row row, BeatShift shift);
    void PlayIfFree(Row row, BeatShift shift);
    void PlayIfTaken(Row row, BeatShift shift);
    BeatShift PlayNow(BeatShift shift, BeatShift result);

    std::array<Names, 2> names;
    std::array<Names, 2> halfNames;
    bool canShiftBack = true;
    int quarter = 0;
    std::array<bool, 7> taken{};
    bool latterSeisReserved = false; ///< In the latter half of a cell, one sound is enough.
    std::string beatSequenceSeNameHeader = "neon";
};

} // namespace k7n::Puzzle
