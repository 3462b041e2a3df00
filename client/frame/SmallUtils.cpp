/*
 * Small services behind interfaces: waiting, word of new pop-ups, the clipboard.
 * RegisterSmallUtils enters them as single instances, which PopUpUtil depends on: who waits and
 * who reports must share one source.
 */
#include "client/frame/SmallUtils.h"

#include "client/frame/PausableUtil.h"
#include "engine/device/Phone.h"

namespace k7n {

namespace {

class DelayUtil : public IDelayUtil
{
public:
    Task<> Delay(engine::TimeSpan time, CancellationToken token) override
    {
        // Whole milliseconds, cut off and not rounded: 1.5 s gives 1500, 0.0019 s gives 1. They
        // have to fit an int, which ends at about 24 days.
        return engine::Delay(static_cast<int>(time.TotalSeconds() * 1000), token);
    }
    Task<> Yield(CancellationToken token) override { return engine::NextFrame(token); }
};

class PopUpUtil : public IPopUpUtil
{
public:
    Task<> GetCreateNewPopUpTask() override { return utcsAtCreateNewPopUp.GetTask(); }
    void OnCompleteCreateNewPopUp() override
    {
        // Who waits may ask for the next one at once.
        std::exchange(utcsAtCreateNewPopUp, {}).TrySetResult();
    }

private:
    engine::CompletionSource<> utcsAtCreateNewPopUp;
};

class ClipboardUtil : public IClipboardUtil
{
public:
    std::string Copy(std::string text) override
    {
        engine::Phone::Get().system->CopyText(text);
        return text;
    }
};

} // namespace

void RegisterSmallUtils(Container& builder)
{
    using engine::Lifetime;
    builder.Register<DelayUtil, IDelayUtil>(Lifetime::Single);
    builder.Register<PopUpUtil, IPopUpUtil>(Lifetime::Single);
    builder.Register<ClipboardUtil, IClipboardUtil>(Lifetime::Single);
    // Has no pure virtual methods of its own, so the interface is registered as its own
    // implementation.
    builder.Register<IDebugUtil, IDebugUtil>(Lifetime::Single);
    builder.Register<PausableUtil, IPausableUtil>(Lifetime::Single);
}

} // namespace k7n
