#pragma once

#include "engine/scene/Component.h"
#include "game/puzzle/rules/play/Part.h"
#include "game/puzzle/screen/Track.h"

#include <vector>

namespace engine {
class Label;
}

namespace k7n::Puzzle {

/// The numbers on the board's counters.
class CounterTexts final : public engine::Component
{
    COMPONENT(CounterTexts)

public:
    /// Counts up to it. `pid` is the counter's place in the pool.
    void Show(int pid, int count, double now);
    void Hide(int pid);
    void Place(int pid, Vec2 position, double now);

private:
    struct Text
    {
        int pid = -1; ///< Free.
        int shown = -1;
        Track count;
        Ref<engine::Label> label;
    };
    Text* Find(int pid);

    std::vector<Text> texts;
    Ref<engine::Label> countText; ///< The others are copies of it.
};

} // namespace k7n::Puzzle
