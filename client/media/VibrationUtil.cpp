/*
 * Runs vibration patterns as tasks that start a pulse and wait before the next. Play drops a call
 * while another is running; Repeat doesn't touch that flag.
 */
#include "client/media/VibrationUtil.h"

#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"

namespace k7n {

engine::Task<> VibrationUtil::Play(int milliseconds, int count)
{
    if (isVibrating)
        co_return;
    isVibrating = true;
    // Clears the flag even when the wait ends by an exception.
    const engine::Finally release([this] { isVibrating = false; });
    for (int i = 0; i < count; ++i) {
        engine::Phone::Get().system->Vibrate(milliseconds);
        co_await engine::Delay(milliseconds);
    }
}

engine::Task<> VibrationUtil::Repeat(int count)
{
    constexpr int defaultLength = 400;
    engine::SystemServices& device = *engine::Phone::Get().system;
    for (int i = 0; i < count && device.CanVibrate(); ++i) {
        device.Vibrate(defaultLength);
        // Counted from the pulse's start: 400 of vibration leave 200 of rest.
        co_await engine::Delay(600);
    }
}

} // namespace k7n
