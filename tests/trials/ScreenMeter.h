#pragma once

#include "engine/core/Loop.h"

#include <map>
#include <string>
#include <vector>

namespace k7n {

/// Measures each screen while somebody plays: its frames' own processor time, and how long a player waits for
/// it after his touch. Others may use the same machine: so the waits are the shortest ones, and the times
/// those of this thread.
class ScreenMeter
{
public:
    /// With drawing, the own time lacks what prepares the drawing.
    explicit ScreenMeter(bool isDrawing);
    ~ScreenMeter();
    ScreenMeter(const ScreenMeter&) = delete;
    ScreenMeter& operator=(const ScreenMeter&) = delete;

    /// What the test does between two frames doesn't count.
    void Resume();
    void NoteTouch();
    /// The slowest first.
    void Print() const;

private:
    struct Screen
    {
        std::vector<float> frames; ///< Milliseconds, as the next ones.
        std::vector<float> drawings;
        std::vector<float> waits; ///< Seconds.
    };
    void EndFrame();
    void DrawSometimes(Screen& screen);
    float Draw() const;

    std::map<std::string, Screen> screens;
    bool isDrawing;
    std::string shown;
    double wait = -1; ///< Since the last touch; less than 0: for nothing.
    double processorTime = 0;
    double realTime = 0;
    int handler;
};

} // namespace k7n
