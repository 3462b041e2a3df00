#pragma once

#include "engine/core/Task.h"

namespace k7n {

/// The game's haptic patterns. Each screen that uses them has its own.
class IVibrationUtil : public engine::Object
{
public:
    virtual void PlayTerminalVibration() = 0;
    virtual void GachaVibration(int count) = 0;
    virtual engine::Task<> PlayPuzzleSpMaxVibration() = 0;
    virtual engine::Task<> PlayPuzzleTargetVibration() = 0;
};

/// One pattern at a time: what comes while another one runs is left out. Only those of the gacha go by
/// themselves.
class VibrationUtil : public IVibrationUtil
{
public:
    void PlayTerminalVibration() override { Play(30, 1).Forget(); }
    void GachaVibration(int count) override { Repeat(count).Forget(); }
    engine::Task<> PlayPuzzleSpMaxVibration() override { return Play(500, 1); }
    engine::Task<> PlayPuzzleTargetVibration() override { return Play(30, 2); }

private:
    engine::Task<> Play(int milliseconds, int count);
    engine::Task<> Repeat(int count);

    bool isVibrating = false;
};

} // namespace k7n
