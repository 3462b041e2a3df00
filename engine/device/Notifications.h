#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Delegate.h"
#include "engine/core/Task.h"

#include <string>
#include <string_view>

namespace engine {

/// A message that the system shows at a time, whether the app runs or not.
struct Notification
{
    std::string title;
    std::string text;
    DateTime time; ///< On the device's own clock.
    bool isDaily = false;
};

class Notifications : public Object
{
public:
    /// The heading under which the player finds the app's notifications in the system's settings.
    virtual void RegisterChannel(std::string_view id, std::string_view name,
                                 std::string_view description) = 0;
    /// Gives a number by which it can be cancelled.
    virtual int Schedule(const Notification& notification) = 0;
    virtual void Cancel(int id) = 0;
    virtual void CancelScheduled() = 0;
    /// Takes away those that the system shows now.
    virtual void CancelDisplayed() = 0;

    /// Shows what is due, where the system doesn't do it by itself.
    virtual void Tick() {}
};

/// Messages that a server sends to the device.
class PushMessaging : public Object
{
public:
    enum class Status
    {
        Available,
        Unavailable
    };
    /// Events come only after a start that found the service available.
    virtual Task<Status> Start() = 0;

    Event<std::string_view> tokenReceived;
    Event<std::string_view> messageReceived; ///< With its sender.
};

} // namespace engine
