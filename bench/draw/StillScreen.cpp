// What a frame costs on a screen of a thousand visible elements: in processor time beside the graphics
// driver's, in memory taken, and in draw calls.

#include "bench/Allocations.h"
#include "bench/Ratios.h"
#include "engine/app/App.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"

#include <filesystem>

using namespace engine;

namespace {

constexpr int Elements = 1000;

/// Cards with a box, an icon, a name, a figure and a gauge, as lists have them.
struct Screen
{
    // The builder must be set before the scene is loaded, as it makes the content. The 30 frames
    // let loading and first layout pass before anything is measured.
    Screen()
    {
        app.Scenes().SetBuilder([this](Scene& scene) {
            Node* canvas = scene.AddRoot("Screen");
            canvas->AddComponent<Canvas>();
            root = canvas->AddChild("Cards");
            // Counts again after each card and stops at the first that reaches 1,000, so the last
            // card may take the number a little above it.
            for (int i = 0; CountGraphics() < Elements; ++i)
                AddCard(i);
        });
        app.Scenes().LoadAsync("Screen", LoadSceneMode::Single).Forget();
        app.StepFrames(30);
    }

    void AddCard(int i)
    {
        Node* card = Instantiate("entry", root);
        card->SetSize({190, 50});
        // Eight cards a row: card 10 is in column 2 of row 1, at 2 * 196 - 700 = -308 and 54 - 420
        // = -366.
        card->SetAnchoredPosition(
            {static_cast<float>(i % 8 * 196 - 700), static_cast<float>(i / 8 * 54 - 420)});
        const char* icons[] = {"gem", "coin", "bolt", "star"};
        Instantiate("itemIcon", card, {{"icon", icons[i % 4]}, {"count", "×" + std::to_string(i)}})
            ->SetAnchoredPosition({-60, 0});
        Node* name = Instantiate("label", card, {});
        name->Get<Label>()->SetText("ミッション" + std::to_string(i));
        texts.push_back(name->Get<Label>());
        Instantiate("gauge", card, {{"value", "0.4"}});
    }
    std::size_t CountGraphics() const { return root->AllInChildren<Graphic>(true).size(); }

    // Frames pass only through StepFrames, and none is drawn by the graphics driver.
    App app{{.data = std::filesystem::temp_directory_path() / "k7n_bench",
             .isHeadless = true,
             .isStepped = true,
             .drawing = App::Drawing::Never}};
    Node* root = nullptr;
    std::vector<Label*> texts;
};

/// Steps frames, each after a change to the screen.
template <class F>
void Measure(benchmark::State& state, F change)
{
    Screen screen;
    long taken = 0;
    int frame = 0;
    for (auto _ : state) {
        // Stands before the count is read, so memory taken by the change itself isn't counted,
        // though its time is.
        change(screen, frame++);
        const long before = allocations;
        screen.app.StepFrames(1);
        taken += allocations - before;
    }
    const auto drawn = Renderer::Get().LastFrame();
    state.counters["elements"] = drawn.graphics;
    state.counters["draw_calls"] = drawn.drawCalls;
    // Divided by the number of rounds: 50 allocations in 100 frames show as 0.5.
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(taken), benchmark::Counter::kAvgIterations);
}

void Still(benchmark::State& state)
{
    Measure(state, [](Screen&, int) {});
}
void OneTextCounts(benchmark::State& state)
{
    // The frame number gives a new text each time, while all other elements stay the same.
    Measure(state, [](Screen& screen, int frame) { screen.texts[0]->SetText(std::to_string(frame)); });
}
void EverythingMoves(benchmark::State& state)
{
    // Switches between 0.99 and 1, so every frame changes the node above all cards.
    Measure(state, [](Screen& screen, int frame) { screen.root->SetScale(frame % 2 ? 1 : 0.99F); });
}

// Registered first, so the still screen is the 1.0 that the other ratios refer to.
BENCHMARK(Still)->Unit(benchmark::kMicrosecond);
BENCHMARK(OneTextCounts)->Unit(benchmark::kMicrosecond);
BENCHMARK(EverythingMoves)->Unit(benchmark::kMicrosecond);

} // namespace

int main(int count, char** arguments)
{
    return RunWithRatios(count, arguments);
}
