#include "engine/app/App.h"

#include "engine/app/Window.h"
#include "engine/core/Log.h"
#include "engine/device/Phone.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/PreparedTexture.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "engine/scene/Templates.h"
#include "engine/sound/Sound.h"
#include "engine/ui/Pointer.h"

#include <malloc.h>
#include <unistd.h>

#include <cassert>
#include <chrono>
#include <cmath>
#include <fstream>

namespace engine {

namespace {

using Clock = std::chrono::steady_clock;

App* current = nullptr;

/// Later than this, time rather stands still than makes everything jump: after a dialog, or a machine's
/// sleep.
constexpr double LongestFrame = 0.34;
constexpr double StepLength = 1.0 / 60;
constexpr int BackgroundWait = 100;

/// A picture takes some ten megabytes while it is read. Fresh memory for each would cost more than the
/// reading. So freed memory is kept, and all threads share it. The system gets it back when the player turns to
/// something else, or when a screen has gone and much has come together.
class FreedMemory
{
public:
    FreedMemory()
    {
        constexpr int limit = 32 << 20;
        mallopt(M_MMAP_THRESHOLD, limit);
        mallopt(M_TRIM_THRESHOLD, 4 * limit);
        mallopt(M_ARENA_MAX, 1);
    }
    void GiveBack()
    {
        malloc_trim(0);
        least = Resident();
    }
    /// This takes some frames' time, which nobody notices while the next screen comes.
    void GiveBackMuch()
    {
        constexpr std::size_t Much = 192 << 20;
        if (Resident() > least + Much)
            GiveBack();
    }

private:
    static std::size_t Resident()
    {
        std::size_t all = 0;
        std::size_t resident = 0;
        std::ifstream("/proc/self/statm") >> all >> resident;
        return resident * static_cast<std::size_t>(sysconf(_SC_PAGESIZE));
    }
    std::size_t least = 0; ///< After the last time.
};

/// The services are there before anything asks for them, the folders before the services.
struct UseFolders
{
    explicit UseFolders(const App::Settings& settings)
    {
        if (!settings.content.empty())
            Folders::Get().content = settings.content;
        Folders::Get().data = std::filesystem::absolute(settings.data); // Who opens a file needs no more.
        std::filesystem::create_directories(settings.data);
    }
};

Own<Phone> MakePhone(const App::Settings& settings)
{
    if (settings.makePhone)
        return settings.makePhone();
    return MakeDesktopPhone(
        {.data = settings.data, .appVersion = settings.version, .isHeadless = settings.isHeadless});
}

Own<Renderer> MakeRenderer(const App::Settings& settings)
{
    SetPicturesLate(settings.drawing != App::Drawing::EveryFrame);
    return Renderer::Make({.title = settings.title,
                           .width = settings.width,
                           .height = settings.height,
                           .isHeadless = settings.isHeadless,
                           .isDrawing = settings.drawing != App::Drawing::Never});
}

} // namespace

struct App::Parts
{
    explicit Parts(const Settings& settings)
        : folders(settings), loop(settings.isStepped ? Loop::Drive::Stepped : Loop::Drive::RealTime),
          store(New<Store>(settings.data / "settings")), phone(MakePhone(settings)),
          renderer(MakeRenderer(settings)),
          window(settings.isHeadless ? nullptr : std::make_unique<Window>(*input)),
          sound(AudioSystem::Make(settings.isHeadless || settings.isStepped ? AudioSystem::Driver::Silent
                                                                            : AudioSystem::Driver::Device))
    {
    }
    ~Parts()
    {
        scenes->Clear();
        loop.End();
    }

    FreedMemory freedMemory; // Before there are other threads.
    UseFolders folders;
    Loop loop;
    Own<Store> store;
    Own<Phone> phone;
    Own<Renderer> renderer;
    Own<Input> input = Input::Make();
    std::unique_ptr<Window> window;
    Own<AudioSystem> sound;
    Own<SceneManager> scenes = New<SceneManager>();
    Clock::duration frameLength{};
    bool hasLostScreen = false; ///< In this frame.
};

App::App(const Settings& settings) : parts(std::make_unique<Parts>(settings))
{
    assert(!current);
    current = this;
    Parts& p = *parts;
    p.scenes->SetBuilder(BuildScene);
    p.loop.RunOnPool([data = settings.data] { RemoveTemporaryFiles(data); });
    p.loop.AddHandler(Phase::Update, -1000, [&p] { p.phone->Tick(); });
    if (settings.drawing == Drawing::OnDemand)
        p.loop.AddHandler(Phase::Render, 0, Canvas::FitAll);
    else
        p.loop.AddHandler(Phase::Render, 0, [&p] { p.renderer->DrawFrame(); });
    p.scenes->sceneUnloaded.Add(Lasting([&p](Scene*) { p.hasLostScreen = true; }));
    p.loop.AddHandler(Phase::EndOfFrame, 1000, [&p] {
        if (std::exchange(p.hasLostScreen, false))
            p.freedMemory.GiveBackMuch();
    });
    SetTargetFrameRate(60, true);
    if (p.window) {
        p.window->quit = [this] { Quit(); };
        p.window->setPaused = [this](bool paused) { SetPaused(paused); };
    }
}

App::~App()
{
    parts = nullptr;
    current = nullptr;
}

App& App::Get()
{
    assert(current);
    return *current;
}

Loop& App::GetLoop()
{
    return parts->loop;
}

SceneManager& App::Scenes()
{
    return *parts->scenes;
}

void App::Run()
{
    auto last = Clock::now();
    while (!quits) {
        if (parts->window)
            parts->window->Pump(isPaused ? BackgroundWait : 0);
        if (isPaused) {
            RunInBackground();
            last = Clock::now();
            continue;
        }
        // The display's own beat comes with the frame's drawing; this only holds back what would be faster.
        parts->loop.RunPostedUntil(last + parts->frameLength - std::chrono::milliseconds(1));
        const auto now = Clock::now();
        const double seconds = std::chrono::duration<double>(now - last).count();
        last = now;
        parts->loop.Frame(std::min(seconds, LongestFrame));
    }
}

void App::RunInBackground()
{
    Loop& loop = parts->loop;
    if (!parts->phone->music->IsPlaying()) {
        loop.RunPosted();
        parts->phone->Tick();
        return;
    }
    // Music that goes on needs the frames, though the game's own time stands still.
    const double scale = loop.TimeScale();
    loop.SetTimeScale(0);
    loop.Frame(BackgroundWait / 1000.0);
    loop.SetTimeScale(scale);
}

void App::Step(double seconds)
{
    StepFrames(static_cast<int>(std::lround(seconds / StepLength)));
}

void App::StepFrames(int count)
{
    for (int i = 0; i < count && !quits; ++i)
        parts->loop.Frame(StepLength);
}

void App::SetTargetFrameRate(int framesPerSecond, bool verticalSync)
{
    parts->frameLength =
        std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(1.0 / framesPerSecond));
    parts->renderer->SetVerticalSync(verticalSync);
}

void App::SetPaused(bool paused)
{
    if (std::exchange(isPaused, paused) == paused)
        return;
    if (paused)
        parts->input->CancelPointers();
    else
        parts->sound->SetSuspended(false);
    parts->scenes->NotifyAppPause(paused);
    if (!paused)
        return;
    if (!parts->phone->music->IsPlaying())
        parts->sound->SetSuspended(true);
    try {
        parts->store->Flush();
    } catch (const std::exception& e) {
        LogError(std::string("the settings are not saved: ") + e.what());
    }
    parts->freedMemory.GiveBack();
}

void App::SaveScreenshot(const std::filesystem::path& file) const
{
    parts->renderer->DrawFrame();
    WriteFile(file, parts->renderer->Capture().EncodePng());
}

} // namespace engine
