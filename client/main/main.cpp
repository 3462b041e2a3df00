/*
 * Starts the game from the command line and turns the outcome into an exit code. `main` parses the
 * options, then Play sets up the app, the random numbers, the settings and the root scope, in that
 * order, before it opens the first scene. From there a run either goes on by itself in `app.Run`
 * or, headless or for a screenshot, is stepped frame by frame and judged by its logged errors.
 */
#include "client/app/RootLifetimeScope.h"
#include "client/frame/Settings.h"
#include "client/main/Help.h"
#include "client/main/Options.h"
#include "engine/app/App.h"
#include "engine/core/Log.h"
#include "engine/core/Seed.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"
#include "engine/math/Random.h"
#include "engine/scene/Templates.h"

#include <cstdio>
#include <cstdlib>

namespace {

using engine::App;
using k7n::Options;

// A variable that is set but empty counts as not set. Without either one the folder lies below the
// current directory.
std::filesystem::path DefaultDataFolder()
{
    if (const char* folder = std::getenv("XDG_DATA_HOME"); folder && *folder)
        return std::filesystem::path(folder) / "k7n";
    const char* home = std::getenv("HOME");
    return std::filesystem::path(home && *home ? home : ".") / ".local/share/k7n";
}

// The name is taken by value because the coroutine may go on after the caller's string is gone. A
// failure is logged here, so the task still finishes and the waiting loop in Play ends.
engine::Task<> OpenFirstScene(App& app, std::string firstScene)
{
    try {
        co_await app.Scenes().LoadAsync(firstScene, engine::LoadSceneMode::Single);
    } catch (const std::exception& e) {
        engine::LogError(firstScene + " can't be opened: " + e.what());
    }
}

int Play(const Options& options)
{
    const bool isStepped = options.isHeadless || !options.screenshot.empty();
    App app({.version = K7N_VERSION,
             .data = options.data.empty() ? DefaultDataFolder() : options.data,
             .width = options.width,
             .height = options.height,
             .isHeadless = options.isHeadless,
             .isStepped = isStepped,
             .drawing = isStepped ? App::Drawing::OnDemand : App::Drawing::EveryFrame});
    if (isStepped)
        engine::RepeatSeeds(1); // Such a run is the same each time.
    // Has to follow RepeatSeeds, or a stepped run would draw different numbers each time.
    engine::Random::Common() = engine::Random(engine::NewSeed());
    k7n::Settings& settings = k7n::Settings::Get();
    settings.Read(engine::ContentPath("settings.json"));
    // Comes after the file is read, so that the command line has the last word.
    if (!options.server.empty())
        settings.UseServer(options.server);
    settings.hasDebugMenu = options.hasDebugMenu;
    const k7n::RootLifetimeScope root;
    const auto opened = OpenFirstScene(app, options.scene.empty() ? "Splash" : options.scene);
    if (!app.GetLoop().IsStepped()) {
        app.Run();
        return EXIT_SUCCESS;
    }
    // Loading isn't counted in `--seconds`: the time asked for starts once the first scene is open
    // or has failed.
    while (!opened.IsDone())
        app.StepFrames(1);
    app.Step(options.seconds);
    // It logs what can't be drawn, whether somebody wants the picture or not.
    engine::Renderer::Get().DrawFrame();
    if (!options.screenshot.empty())
        app.SaveScreenshot(options.screenshot);
    // Logged before the errors are counted, so a missing field alone makes a stepped run fail.
    for (const std::string& field : engine::TakeMissingFields())
        engine::LogError("a file doesn't give " + field);
    return engine::LoggedErrorCount() == 0 ? EXIT_SUCCESS : EXIT_FAILURE;
}

} // namespace

int main(int count, char** arguments)
{
    Options options;
    try {
        options = Options::Parse({arguments + 1, arguments + count});
    } catch (const std::invalid_argument& e) {
        std::fprintf(stderr, "%s\n\n%s", e.what(), k7n::Help);
        return EXIT_FAILURE;
    }
    if (options.showsHelp) {
        std::fputs(k7n::Help, stdout);
        return EXIT_SUCCESS;
    }
    try {
        return Play(options);
    } catch (const std::exception& e) {
        std::fprintf(stderr, "k7n can't start: %s\n", e.what());
        if (!options.isHeadless)
            std::fputs("Without a display: ./run --headless --screenshot picture.png\n", stderr);
        return EXIT_FAILURE;
    }
}
