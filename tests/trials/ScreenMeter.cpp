#include "tests/trials/ScreenMeter.h"

#include "client/frame/HistoryManager.h"
#include "engine/draw/Renderer.h"
#include "tests/harness/WorkTime.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>

namespace k7n {

namespace {

/// The value below which this part of all lies.
float Quantile(std::vector<float> values, double part)
{
    if (values.empty())
        return 0;
    const auto at =
        values.begin() + static_cast<std::ptrdiff_t>(part * static_cast<double>(values.size() - 1));
    std::ranges::nth_element(values, at);
    return *at;
}

} // namespace

ScreenMeter::ScreenMeter(bool isDrawing)
    : isDrawing(isDrawing),
      handler(engine::Loop::Get().AddHandler(engine::Phase::EndOfFrame, 1000, [this] { EndFrame(); }))
{
    Resume();
}

ScreenMeter::~ScreenMeter()
{
    engine::Loop::Get().RemoveHandler(handler);
}

void ScreenMeter::Resume()
{
    processorTime = WorkTime();
    realTime = std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

void ScreenMeter::NoteTouch()
{
    wait = 0;
}

void ScreenMeter::EndFrame()
{
    constexpr double FrameLength = 1.0 / 60;
    const double usedBefore = processorTime;
    const double before = realTime;
    Resume();
    if (wait >= 0)
        wait += std::max(realTime - before, FrameLength);
    if (!HistoryManager::IsSceneLoadEnd())
        return;
    const std::string& now = HistoryManager::GetLastLoadedSceneName();
    if (now != shown) {
        shown = now;
        if (wait >= 0)
            screens[shown].waits.push_back(static_cast<float>(wait));
        wait = -1;
    }
    Screen& screen = screens[shown];
    screen.frames.push_back(static_cast<float>((processorTime - usedBefore) * 1000));
    if (isDrawing)
        DrawSometimes(screen);
}

/// Several frames in a row, as the game does: the first ones bring what is new and find out what stands
/// still. Of the last two, one may be cheaper than the other, so their mean counts.
void ScreenMeter::DrawSometimes(Screen& screen)
{
    constexpr std::size_t FramesForADrawing = 60;
    constexpr std::size_t InARow = 16;
    const std::size_t turn = screen.frames.size() % FramesForADrawing;
    if (turn >= InARow)
        return;
    const float cost = Draw();
    if (turn == InARow - 2)
        screen.drawings.push_back(cost / 2);
    else if (turn == InARow - 1)
        screen.drawings.back() += cost / 2;
    Resume();
}

/// Until the whole picture is there: then it can be read, which costs something itself. The software driver
/// uses all processors: this is their time together.
float ScreenMeter::Draw() const
{
    engine::Renderer& renderer = engine::Renderer::Get();
    const std::clock_t start = std::clock();
    renderer.DrawFrame();
    renderer.Capture();
    const std::clock_t end = std::clock();
    renderer.Capture();
    const std::clock_t reading = std::clock() - end;
    return static_cast<float>(end - start - reading) * 1000 / CLOCKS_PER_SEC;
}

void ScreenMeter::Print() const
{
    std::vector<std::pair<float, std::string>> order;
    for (const auto& [name, screen] : screens)
        order.emplace_back(Quantile(screen.frames, 0.5), name);
    std::ranges::sort(order, std::greater());
    std::printf("%-40s %8s %8s %8s %8s %8s %8s\n", "screen", "own ms", "95%", "frames", "drawing", "wait, s",
                "visits");
    for (const auto& [median, name] : order) {
        const Screen& screen = screens.at(name);
        std::printf("%-40s %8.2f %8.2f %8zu %8.1f %8.2f %8zu\n", name.c_str(), median,
                    Quantile(screen.frames, 0.95), screen.frames.size(), Quantile(screen.drawings, 0.2),
                    Quantile(screen.waits, 0.5), screen.waits.size());
    }
}

} // namespace k7n
