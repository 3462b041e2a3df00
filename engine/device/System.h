#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Object.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

enum class BatteryState
{
    Unknown,
    Discharging,
    Charging,
    NotCharging, ///< Plugged in all the same.
    Full
};

enum class NetworkKind
{
    None,
    Mobile,
    LocalArea ///< Wireless or cable.
};

/// Edges of the screen that something else covers, in pixels.
struct ScreenInsets
{
    int left = 0;
    int bottom = 0;
    int right = 0;
    int top = 0;
};

/// The small things that an app asks of the system it runs on.
class SystemServices : public Object
{
public:
    /// Opens a web page in the browser; any other kind of address is refused, and logged.
    void OpenUrl(std::string_view address);

    virtual void CopyText(std::string_view text) = 0;
    virtual std::string PasteText() = 0;

    virtual bool CanVibrate() const = 0;
    virtual void Vibrate(int milliseconds) = 0;

    virtual float BatteryLevel() const = 0; ///< 0 to 1; 1 for a machine without a battery.
    virtual BatteryState Battery() const = 0;
    virtual NetworkKind Network() const = 0;
    /// What the clock on the wall says where the player is.
    virtual DateTime LocalTime() const { return DateTime::LocalNow(); }
    /// Bytes that the player's folder may still take; none if nobody knows.
    virtual std::optional<std::int64_t> FreeSpace() const = 0;

    /// Whether the screen may go dark by itself.
    virtual void SetScreenSleep(bool isAllowed) = 0;
    virtual ScreenInsets Insets() const = 0;

    virtual std::string SystemText() const = 0; ///< "Linux 6.1.0"
    virtual std::string DeviceModel() const = 0;
    virtual std::string AppVersion() const = 0;

protected:
    virtual void OpenBrowser(const std::string& address) = 0;
};

} // namespace engine
