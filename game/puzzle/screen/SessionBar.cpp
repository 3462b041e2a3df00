#include "game/puzzle/screen/SessionBar.h"

#include "engine/scene/Node.h"
#include "game/puzzle/rules/Play.h"
#include "game/puzzle/rules/session/SessionManager.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(SessionBar, engine::Component, bar, edge)

void SessionBar::Update()
{
    if (!play)
        return;
    const Vec2 size = GetNode().Size();
    const float length = size.x * play->session->Progress();
    bar->SetSize({std::max(length, size.y), size.y});
    edge->SetAnchoredPosition({length, 0});
}

} // namespace k7n::Puzzle
