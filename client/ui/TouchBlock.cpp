/*
 * Counts who wants touches blocked and keeps a cover up while the count is above zero. A blocker
 * puts it up at once; when the last one is gone, removal waits for the next frame and for the end
 * of a rest period. Rest keeps the cover up for a moment without counting.
 */
#include "client/ui/TouchBlock.h"

#include "engine/core/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Pointer.h"

#include <algorithm>

namespace k7n {

REGISTER_COMPONENT(TouchBlockCanvas, Component, image)

void TouchBlockCanvas::Init()
{
    image->SetActive(false);
}

void TouchBlockCanvas::Activate()
{
    lastActiveRequest = true;
    image->SetActive(true);
}

Task<> TouchBlockCanvas::Deactivate()
{
    lastActiveRequest = false;
    co_await engine::NextFrame(DestroyToken());
    co_await engine::WaitUntil(
        [this] { return lastActiveRequest || engine::Loop::Get().UnscaledTime() >= restUntil; },
        DestroyToken());
    // Applies the latest request instead of a plain false, since a blocker may have come back
    // during the waits.
    image->SetActive(lastActiveRequest);
}

void TouchBlockCanvas::StayActive(double seconds)
{
    restUntil = engine::Loop::Get().UnscaledTime() + seconds;
    // A cover that is already requested needs nothing more here: its later Deactivate waits for
    // restUntil.
    if (lastActiveRequest)
        return;
    image->SetActive(true);
    Deactivate().Forget();
}

TouchBlock& TouchBlock::Instance()
{
    static TouchBlock instance;
    return instance;
}

void TouchBlock::Initialize()
{
    if (engine::Input::Exists())
        engine::Input::Get().SetMultiTouchEnabled(false);
    count = 0;
    Canvas().Init();
}

/// Screens that are opened by themselves, for a look at them, block touches, too.
TouchBlockCanvas& TouchBlock::Canvas()
{
    if (!canvas) {
        engine::Node* root = engine::SceneManager::Get().Persistent().AddRoot("TouchBlock");
        canvas = engine::Instantiate("touchBlock", root)->Get<TouchBlockCanvas>();
        canvas->Init();
    }
    return *canvas;
}

void TouchBlock::AddBlocker()
{
    ++count;
    Canvas().Activate();
}

void TouchBlock::ReduceBlocker()
{
    // A surplus release stops at zero, so the next blocker still counts as one.
    count = std::max(count - 1, 0);
    if (count == 0)
        Canvas().Deactivate().Forget();
}

void TouchBlock::Rest()
{
    Canvas().StayActive(LongestDoubleClick);
}

void TouchBlock::Reset()
{
    count = 0;
    Canvas().Deactivate().Forget();
}

} // namespace k7n
