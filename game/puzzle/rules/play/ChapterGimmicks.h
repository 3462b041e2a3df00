#pragma once

#include "engine/core/Delegate.h"
#include "game/puzzle/rules/board/BarLineRowInfo.h"
#include "game/puzzle/rules/play/Part.h"

#include <span>

namespace k7n::Puzzle {

/// A chapter in which every block goes at once.
class PuzzleFeverController final : public Part
{
public:
    using Part::Part;
    bool isFever = false;
    void StartFever();
    void EndFever();
};

/// What a chapter tells its boss.
class ChapterGimmickController final : public Part
{
public:
    using Part::Part;
    /// The boss's state, then its period in milliseconds, then how many clouds it makes at a time.
    void StartChapterGimmick(int gimmickId, int mainSeekBarAxis, std::span<const int> params);
    /// The stage is completed.
    void ClearChapterGimmick();

private:
    int chapterGimmickId = 0;
};

/// Bars that do more than delete.
class SeekBarGimmickController final : public Part
{
public:
    using Part::Part;
    void CheckSeekBarGimmickOnPositionChanged(const BarLineRowInfo& info);
    float GetSeekBarAddScoreGimmickCoef(int seekBarType);
    engine::Event<float> scoreMultiplied;
};

} // namespace k7n::Puzzle
