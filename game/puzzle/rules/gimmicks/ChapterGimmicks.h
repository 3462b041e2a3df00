#pragma once

#include "game/puzzle/rules/Part.h"
#include "game/puzzle/rules/session/BarLineRowInfo.h"

#include <span>

namespace k7n::Puzzle {

/// A chapter in which every block goes at once.
class PuzzleFeverController final : public Part
{
public:
    using Part::Part;
    void StartFever() {}
    void EndFever() {}
};

/// What a chapter tells its boss.
class ChapterGimmickController final : public Part
{
public:
    using Part::Part;
    void StartChapterGimmick(int /*gimmickId*/, int /*mainSeekBarAxis*/, std::span<const int> /*params*/) {}
    void ClearChapterGimmick() {}
};

/// Bars that do more than delete.
class SeekBarGimmickController final : public Part
{
public:
    using Part::Part;
    void CheckSeekBarGimmickOnPositionChanged(const BarLineRowInfo&) {}
    float GetSeekBarAddScoreGimmickCoef(int /*seekBarType*/) { return 1; }
};

} // namespace k7n::Puzzle
