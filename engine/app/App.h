#pragma once

#include "engine/core/Loop.h"
#include "engine/scene/Scene.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

namespace engine {

class Phone;

/// The engine as a whole: clock, scenes, drawing, input, sound, store, phone, in the order in which they need
/// each other. The game's program and the tests both make one; they differ in the settings only.
class App
{
public:
    enum class Drawing
    {
        EveryFrame,
        OnDemand, ///< Only what a screenshot shows: for tests that play long.
        Never     ///< Needs no way to draw; sizes, order and touches work all the same.
    };
    struct Settings
    {
        std::string title = "k7n";
        std::string version = "0.0.0";
        std::filesystem::path content; ///< Empty: found beside the program.
        std::filesystem::path data;
        int width = 1600;
        int height = 900;
        bool isHeadless = false;
        bool isStepped = false; ///< Time passes only by `Step`.
        Drawing drawing = Drawing::EveryFrame;
        /// Another phone than the desktop's own.
        std::function<Own<Phone>()> makePhone;
    };

    /// Throws with the reason when there is no display, or no way to draw.
    explicit App(const Settings& settings);
    ~App();
    App(const App&) = delete;
    App& operator=(const App&) = delete;
    static App& Get();

    /// Runs frames in real time until the window is closed or `Quit` is called.
    void Run();
    /// Runs frames for this much time, at 60 a second.
    void Step(double seconds);
    void StepFrames(int count);
    void Quit() { quits = true; }
    void SetTargetFrameRate(int framesPerSecond, bool verticalSync);

    /// Sends the app to the background, or back to the front. The window does it when it is minimised.
    void SetPaused(bool paused);
    bool IsPaused() const { return isPaused; }

    /// Writes what is seen now to a PNG file.
    void SaveScreenshot(const std::filesystem::path& file) const;

    Loop& GetLoop();
    SceneManager& Scenes();

private:
    void RunInBackground();

    struct Parts;
    std::unique_ptr<Parts> parts;
    bool quits = false;
    bool isPaused = false;
};

} // namespace engine
