#pragma once

#include "engine/anim/Tween.h"
#include "engine/scene/Component.h"
#include "game/puzzle/rules/Part.h"

#include <string_view>

namespace engine {
class CanvasGroup;
class Label;
} // namespace engine

namespace k7n::Puzzle {

/// Large words over the board: what is about to begin, and how it has ended.
class Announcement : public engine::Component
{
    COMPONENT(Announcement)

public:
    /// Ends when the word has gone.
    Task<> Show(std::string_view word, std::string_view note, float seconds);

private:
    Ref<engine::CanvasGroup> band;
    Ref<engine::Label> WordText;
    Ref<engine::Label> NoteText;
    int shown = 0;
};

} // namespace k7n::Puzzle
