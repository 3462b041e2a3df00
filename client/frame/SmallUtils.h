#pragma once

#include "client/frame/Mvp.h"
#include "engine/core/DateTime.h"
#include "engine/core/Loop.h"

#include <string>

namespace k7n {

/// Waits on game time, which stands still while the game is paused.
class IDelayUtil : public engine::Object
{
public:
    virtual Task<> Delay(engine::TimeSpan time, CancellationToken token = {}) = 0;
    /// Until the next frame's update.
    virtual Task<> Yield(CancellationToken token = {}) = 0;
};

/// Tells open pop-ups that another one has come.
class IPopUpUtil : public engine::Object
{
public:
    /// Ends when the next pop-up is made.
    virtual Task<> GetCreateNewPopUpTask() = 0;
    virtual void OnCompleteCreateNewPopUp() = 0;
};

class IClipboardUtil : public engine::Object
{
public:
    /// Puts a text on the system's clipboard, and gives it back.
    virtual std::string Copy(std::string text) = 0;
};

/// What makers' tools ask for; the game itself needs nothing of it.
class IDebugUtil : public engine::Object
{
};

void RegisterSmallUtils(Container& builder);

} // namespace k7n
