// What a frame costs in which characters move, in processor time beside the graphics driver's.

#include "bench/Ratios.h"
#include "client/models/PuppetController.h"
#include "client/models/SkeletalManager.h"
#include "engine/app/App.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Renderer.h"
#include "engine/models/PuppetAsset.h"
#include "tools/cast/Look.h"
#include "tools/cast/Puppets.h"
#include "tools/cast/Skeletons.h"

#include <filesystem>

using namespace k7n;

namespace {

// An app with an empty canvas in the persistent scene, onto which each benchmark puts its
// characters. The five frames let the canvas settle before it is filled.
struct Screen
{
    Screen()
    {
        node = app.Scenes().Persistent().AddRoot("Screen");
        node->AddComponent<engine::Canvas>();
        app.StepFrames(5);
    }

    // Time moves on only through StepFrames, and nothing is drawn by the graphics driver.
    engine::App app{{.data = std::filesystem::temp_directory_path() / "k7n_bench",
                     .isHeadless = true,
                     .isStepped = true,
                     .drawing = engine::App::Drawing::Never}};
    engine::Node* node = nullptr;
};

template <class F>
void Measure(benchmark::State& state, F fill)
{
    Screen screen;
    // Filling and the 30 frames after it are untimed, so reading the models doesn't count, only
    // keeping them in motion.
    fill(screen);
    screen.app.StepFrames(30);
    for (auto _ : state)
        screen.app.StepFrames(1);
    state.counters["graphics"] = engine::Renderer::Get().LastFrame().graphics;
}

// Runs first, so the ratios of the others tell how many times an empty frame they cost.
void EmptyScreen(benchmark::State& state)
{
    Measure(state, [](Screen&) {});
}

/// They stand on a screen, breathe, blink and talk.
void LargeModels(benchmark::State& state)
{
    Measure(state, [&](Screen& screen) {
        PuppetManager& manager = PuppetManager::GetOrMake();
        manager.Initialize(false);
        for (int i = 0; i < state.range(0); ++i) {
            // Even numbers give one puppet and odd ones another, so two models on the screen are
            // different ones.
            PuppetController* puppet = manager.GeneratePuppet(
                engine::PuppetAsset::Read(cast::MakePuppet(i % 2 ? "itsuki_1" : "akane_2")), "model",
                screen.node, {0, 0}, PuppetScene::Home, false, false);
            puppet->Fade(1, 0.1F);
            // So large a value keeps the talking from ending while frames are measured.
            puppet->ReadText(1e9F);
        }
    });
}

void SmallCharacters(benchmark::State& state)
{
    Measure(state, [&](Screen& screen) {
        for (std::uint32_t i = 0; i < state.range(0); ++i) {
            auto asset = engine::SkeletonAsset::Read(
                cast::MakeSkeleton(std::string(cast::LookOf(i + 1).name) + "_mini_1"));
            // Ten characters stand 140 apart from -630 to 9 * 140 - 630 = 630, evenly about the
            // middle.
            SkeletalManager::Place(asset, screen.node, {static_cast<float>(i) * 140 - 630, -100}, 0.08F,
                                   "Dance_Loop", true);
        }
    });
}

BENCHMARK(EmptyScreen)->Unit(benchmark::kMicrosecond);
// The step from one model to two shows what a further model adds.
BENCHMARK(LargeModels)->Arg(1)->Arg(2)->Unit(benchmark::kMicrosecond);
BENCHMARK(SmallCharacters)->Arg(10)->Unit(benchmark::kMicrosecond);

} // namespace

int main(int count, char** arguments)
{
    return RunWithRatios(count, arguments);
}
