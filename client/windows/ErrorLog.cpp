/*
 * Fades a short text in, holds it and fades it out, then destroys its own node.
 */
#include "client/windows/ErrorLog.h"

#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"

namespace k7n {

REGISTER_COMPONENT(ErrorLog, Component, winImage, logDescription, displayTime)

void ErrorLog::SetWindow(std::string_view description, float time)
{
    if (description.empty())
        return;
    displayTime = time;
    logDescription->SetText(description);
    OpenWindow();
}

void ErrorLog::OpenWindow()
{
    GetNode().SetActive(true);
    Show().Forget();
}

Task<> ErrorLog::Show()
{
    // Not awaited, so it runs beside the fade, which takes the same 0.3 seconds.
    engine::Tweens::Scale(&GetNode(), 1, 0.3F);
    co_await engine::Tweens::Fade(winImage.Get(), 1, 0.3F).Wait();
    // Delay takes whole milliseconds: 1.5 seconds become 1500.
    co_await engine::Delay(static_cast<int>(displayTime * 1000), DestroyToken());
    co_await engine::Tweens::Fade(winImage.Get(), 0, 1).Wait();
    GetNode().Destroy();
}

} // namespace k7n
