// What a frame costs in which a list moves on by a row: the length of the list must not matter, and a row
// that comes in takes no memory.

#include "bench/Allocations.h"
#include "bench/Ratios.h"
#include "client/ui/lists/MultiSizeList.h"
#include "engine/app/App.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Graphic.h"
#include "engine/scene/Templates.h"
#include "engine/ui/ScrollView.h"

#include <filesystem>
#include <numeric>

using engine::Node;

namespace {

constexpr float Height = 110;
constexpr float Gap = 14;

} // namespace

namespace k7n {

// Adds nothing of its own; it is the component by which the list knows a row, and ContentSetInfo
// gives the row its look.
class RowContent : public LoopContentBase<int>
{
    COMPONENT(RowContent)
};
REGISTER_COMPONENT(RowContent, LoopContentBase<int>)

/// Rows with an icon and a gauge, whose colours tell their numbers.
template <class TList>
class RowList : public TList
{
public:
    // Sets by hand the nodes and sizes that the list works with. Init has to come last, when all
    // of them are in place.
    void SetUp(Node& view, int count)
    {
        this->scroll = view.AddComponent<engine::ScrollView>();
        this->contentsParent = view.AddChild("Content");
        this->scroll->content = this->contentsParent;
        this->contentBasePrefab = view.AddChild("Row");
        this->contentBasePrefab->SetSize({1000, Height});
        this->verticalSpace = Gap;
        std::vector<int> numbers(static_cast<std::size_t>(count));
        std::iota(numbers.begin(), numbers.end(), 0);
        this->Init(std::move(numbers));
    }
    /// There and back, a row each time.
    void MoveOn()
    {
        // Looks one step of 124 ahead and turns round if that would leave the content at either
        // end. The list has to be at least a step longer than the view, or the step after turning
        // would leave it too.
        const float next = this->Offset() + way * (Height + Gap);
        if (next < 0 || next > this->ContentLength() - this->ViewLength())
            way = -way;
        this->SetOffset(this->Offset() + way * (Height + Gap));
    }

protected:
    // Makes a row of several parts, so that moving one costs about what it does in a real list.
    LoopContent* MakeContent(Node& parent) override
    {
        Node* row = engine::Instantiate("entry", &parent);
        engine::Instantiate("itemIcon", row, {{"icon", "gem"}, {"count", "×30"}});
        engine::Instantiate("gauge", row, {{"value", "0.4"}});
        return row->AddComponent<RowContent>();
    }
    void ContentSetInfo(LoopContentBase<int>& item, const int& number) override
    {
        // The number itself is the colour, so a row that is used again for another number really
        // changes, and 10,000 rows have 10,000 colours.
        item.template Get<engine::Graphic>()->SetColor(
            engine::Color::FromRgb(static_cast<std::uint32_t>(number)));
    }

private:
    float way = 1;
};

// clang-format off
class EvenList : public RowList<ContentLoopVertical<int>> { COMPONENT(EvenList) };
// Differs from EvenList only in its base, so both get the same rows and the same walk.
class UnevenList : public RowList<MultiSizeContentLoopVertical<int>> { COMPONENT(UnevenList) };
REGISTER_COMPONENT(EvenList, RowList<ContentLoopVertical<int>>)
REGISTER_COMPONENT(UnevenList, RowList<MultiSizeContentLoopVertical<int>>)
// clang-format on

} // namespace k7n

namespace {

template <class TList>
void Scroll(benchmark::State& state)
{
    engine::App app{{.data = std::filesystem::temp_directory_path() / "k7n_bench",
                     .isHeadless = true,
                     .isStepped = true,
                     .drawing = engine::App::Drawing::Never}};
    // Set by the builder while the scene loads, so it can be used only after the frames below have
    // been stepped.
    TList* list = nullptr;
    app.Scenes().SetBuilder([&](engine::Scene& scene) {
        Node* canvas = scene.AddRoot("Screen");
        canvas->AddComponent<engine::Canvas>();
        Node* view = canvas->AddChild("List");
        view->SetSize({1000, 700});
        list = view->AddComponent<TList>();
        list->SetUp(*view, static_cast<int>(state.range(0)));
    });
    app.Scenes().LoadAsync("Screen", engine::LoadSceneMode::Single).Forget();
    app.StepFrames(30);
    // Warms up, so that rows and buffers exist before allocations are counted. 100 rows are about
    // 12,386 long, and some 94 moves lead to the end of a view of 700, so the short list has been
    // there and back.
    for (int i = 0; i < 200; ++i) {
        list->MoveOn();
        app.StepFrames(1);
    }

    // Read after the warm-up; the difference covers both the move and its frame, and is shown per
    // round.
    const long before = allocations;
    for (auto _ : state) {
        list->MoveOn();
        app.StepFrames(1);
    }
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
}

// Each list runs with 100 and with 10,000 rows, so a cost that grows with the length shows as a
// gap within the pair. The first of these four is the 1.0 of the ratios.
BENCHMARK(Scroll<k7n::EvenList>)->Arg(100)->Arg(10'000)->Unit(benchmark::kMicrosecond);
BENCHMARK(Scroll<k7n::UnevenList>)->Arg(100)->Arg(10'000)->Unit(benchmark::kMicrosecond);

} // namespace

int main(int count, char** arguments)
{
    return RunWithRatios(count, arguments);
}
