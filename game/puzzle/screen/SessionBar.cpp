/*
 * Sets the width of a bar and the place of its edge from the session's progress, on each update
 * once Init has stored the play.
 */
#include "game/puzzle/screen/SessionBar.h"

#include "engine/draw/Image.h"
#include "engine/scene/Node.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/SessionManager.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(SessionBar, engine::Component, bar, edge)

void SessionBar::Init(Play* newPlay)
{
    play = newPlay;
    auto* box = bar->Get<engine::BoxGraphic>();
    if (!box || !play->isCoinStage)
        return;
    box->fill = {1, 0.75F, 0.18F, 0.25F};
    box->fillEnd = {1, 0.89F, 0.54F, 1};
    box->SetDirty();
}

void SessionBar::Update()
{
    if (!play)
        return;
    const Vec2 size = GetNode().Size();
    const float length = size.x * play->session->Progress();
    // Kept at least as wide as high: at a size of 500 by 20 and a progress of 0.02 the bar is 20
    // wide, while the edge stands at 10.
    bar->SetSize({std::max(length, size.y), size.y});
    edge->SetAnchoredPosition({length, 0});
}

} // namespace k7n::Puzzle
