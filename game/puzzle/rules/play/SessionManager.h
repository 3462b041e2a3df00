#pragma once

#include "engine/sound/Sound.h"
#include "game/puzzle/rules/board/BeatShift.h"
#include "game/puzzle/rules/board/Course.h"
#include "game/puzzle/rules/board/SeekBar.h"
#include "game/puzzle/rules/play/Part.h"

#include <string_view>
#include <vector>

namespace k7n::Puzzle {

class BeatSounds;

/// The puzzle's clock is the music. Its ticks, quarters of a beat, make cells (the bars move on by one),
/// sessions (one sweep of the main bar) and chapters, which set the bars anew: `Course` says how. With each
/// cell the board looks which blocks lie under the bars, with each step of a cell it deletes.
///
/// Who plays the music hands its beats and markers to `OnBeatSync` and `OnSequence`. Between two ticks the
/// clock goes on by itself, so that `Ticks` tells exactly what is heard.
class SessionManager final : public Part
{
public:
    explicit SessionManager(Play* play);
    ~SessionManager() override;

    /// `measure` is the number of beats in a bar.
    void Init(const PuzzlePrototype::Phase& phase, int bpm, int measure);

    /// The beats have to be ticks: the music's sheet says so.
    void OnBeatSync(const engine::BeatInfo& report);
    void OnSequence(std::string_view tag);
    /// The play is over, lost.
    void Finish();
    /// Or won.
    void Clear();

    bool isPlaying = false;
    bool isFinished = false;
    bool IsFever = false;
    bool ReachedEndTag = false; ///< The music has told that it comes to its end.
    bool IsPauseNode() const;   ///< The main bar stands still in this chapter.

    int CurrentSession() const { return place.session; }
    int CurrentComboSession = 1; ///< Counts turns.
    float bpc() const;           ///< Beats for each cell, now.
    int BPM() const { return bpm; }
    /// Of the whole course, from 0 to 1.
    float Progress() const;

    /// Since the first chapter began, with fractions. This is what the eye sees: it glides, and so may stand
    /// a little before or behind the beat that was just heard. Rules ask the tick itself.
    double Ticks() const;
    double SecondsOf(double ticks) const { return ticks * 15 / bpm; }

    /// The main one first.
    const std::vector<SeekBar>& SeekBars() const { return seekBars; }
    /// In cells from the board's lower or left edge.
    float PositionOf(const SeekBar& bar) const;
    /// What all bars cover now.
    CurrentBarLineRowInfoCollection CheckDeleteLinesAndRows();
    /// Whether some bar of this chapter does more than delete.
    bool HasBarEffects() const;

    // In seconds.

    /// Until the block that is marked now is deleted. Its sound is placed with it.
    float TimeToNextDelete(bool isArgA);
    float GetTimeToNextDeleteForSp() const;
    /// When the claps of a clap piece sound. The first of them is the last to sound.
    std::array<float, 3> GetTimesToPlayClapSE(BeatShift shift) const;

    Own<BeatSounds> sounds;

private:
    const Course::Chapter& Chapter() const
    {
        return course.chapters[static_cast<std::size_t>(place.chapter)];
    }
    void Synchronize(double ticks, double perSecond);
    /// Since the cell or the deletion step began that the last tick has told of: never less than none, and
    /// beyond its length as long as the next one isn't heard.
    double TicksInCell() const;
    double TicksInQuantum() const;
    double TicksPerQuantum() const;
    void Advance(int tick);
    void LookUnderMovedBars();
    void StartTurn();
    void StartChapter();
    void FinishFeverChapter();
    const PuzzlePrototype::Phase* phase = nullptr;
    Course course;
    Course::Place place;
    int bpm = 120;
    int totalCount = -1; ///< The last tick.
    std::vector<SeekBar> seekBars;
    std::vector<BarLineRowInfo> barLineRowInfos;
    std::vector<BarLineRowInfo> movedBars;

    /// Ticks at some moment, and how they go on from there.
    struct Clock
    {
        double ticks = 0;
        double at = 0;
        double perSecond = 0;
        double At(double now) const { return ticks + (now - at) * perSecond; }
    };
    Clock heard; ///< As the music has told it.
    Clock shown; ///< Without the small jumps of that.
};

} // namespace k7n::Puzzle
