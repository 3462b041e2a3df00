#pragma once

#include "engine/scene/Component.h"
#include "game/puzzle/rules/play/Part.h"

namespace k7n::Puzzle {

/// How much of the song has been played, below the board.
class SessionBar final : public engine::Component, public engine::IUpdate
{
    COMPONENT(SessionBar)

public:
    void Init(Play* newPlay);
    void Update() override;

private:
    Ref<Play> play;
    Ref<engine::Node> bar;
    Ref<engine::Node> edge;
};

} // namespace k7n::Puzzle
