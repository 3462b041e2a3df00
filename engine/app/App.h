#pragma once

#include "engine/core/Container.h"
#include "engine/core/Loop.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Store.h"
#include "engine/scene/Scene.h"
#include "engine/sound/Sound.h"
#include "engine/ui/Pointer.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

namespace engine {

/// The engine as a whole: clock, scenes, drawing, input, sound, store, in the order in which they need each
/// other. The game's program and the tests both make one; they differ in the settings only.
class App
{
public:
    struct Settings
    {
        std::string title = "k7n";
        std::filesystem::path content;
        std::filesystem::path data;
        int width = 1600;
        int height = 900;
        bool isHeadless = false;
        bool isStepped = false; ///< Time passes only by `Step`.
        bool isDrawing = true;  ///< Logic tests need no pictures.
    };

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

    Loop& GetLoop();
    SceneManager& Scenes();

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
    bool quits = false;
};

} // namespace engine
