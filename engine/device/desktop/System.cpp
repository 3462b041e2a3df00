/*
 * Answers questions about the machine through SDL and POSIX calls, and passes on requests such as
 * copying text or opening a browser. The clipboard and the screen saver need SDL's video part, so
 * they ask HasWindow first; without it, text is kept in memory and the screen saver is left alone.
 * What the system doesn't tell becomes a default value or an empty optional, not an exception.
 */
#include "engine/core/Log.h"
#include "engine/device/desktop/DesktopPhone.h"
#include "engine/io/Files.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>

#include <memory>

namespace engine::desktop {

namespace {

class DesktopSystem final : public SystemServices
{
public:
    explicit DesktopSystem(const DesktopPhoneSettings& settings) : settings(settings) {}

    void CopyText(std::string_view text) override
    {
        // Without a window there is no clipboard to share with other programs.
        copied = text;
        if (HasWindow())
            SDL_SetClipboardText(copied.c_str());
    }
    std::string PasteText() override
    {
        if (!HasWindow())
            return copied;
        // SDL allocates the text, so it has to go back through SDL_free, which happens once the
        // returned string is made.
        const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
        return text ? text.get() : "";
    }

    bool CanVibrate() const override { return false; }
    void Vibrate(int) override {}

    float BatteryLevel() const override
    {
        int percent = -1;
        SDL_GetPowerInfo(nullptr, &percent);
        // SDL gives -1 for an unknown charge, which counts as a full battery here. Otherwise 57
        // percent becomes 0.57.
        return percent < 0 ? 1 : static_cast<float>(percent) / 100;
    }
    BatteryState Battery() const override;
    NetworkKind Network() const override;
    std::optional<std::int64_t> FreeSpace() const override;

    void SetScreenSleep(bool isAllowed) override
    {
        if (HasWindow())
            isAllowed ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver();
    }
    ScreenInsets Insets() const override { return {}; }

    std::string SystemText() const override;
    std::string DeviceModel() const override;
    std::string AppVersion() const override { return settings.appVersion; }

protected:
    void OpenBrowser(const std::string& address) override
    {
        if (settings.isHeadless)
            LogInfo("would open " + address);
        else if (SDL_OpenURL(address.c_str()) != 0)
            LogWarning("no browser opened " + address + ": " + SDL_GetError());
    }

private:
    // Tests whether SDL's video subsystem is running, not whether a window is open.
    static bool HasWindow() { return SDL_WasInit(SDL_INIT_VIDEO) != 0; }

    DesktopPhoneSettings settings;
    std::string copied;
};

BatteryState DesktopSystem::Battery() const
{
    switch (SDL_GetPowerInfo(nullptr, nullptr)) {
    case SDL_POWERSTATE_ON_BATTERY:
        return BatteryState::Discharging;
    case SDL_POWERSTATE_CHARGING:
        return BatteryState::Charging;
    case SDL_POWERSTATE_CHARGED:
        return BatteryState::Full;
    case SDL_POWERSTATE_NO_BATTERY:
        return BatteryState::NotCharging;
    default:
        return BatteryState::Unknown;
    }
}

NetworkKind DesktopSystem::Network() const
{
    ifaddrs* list = nullptr;
    if (getifaddrs(&list) != 0)
        return NetworkKind::None;
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> guard(list, freeifaddrs);
    auto kind = NetworkKind::None;
    for (const ifaddrs* entry = list; entry; entry = entry->ifa_next) {
        const unsigned wanted = IFF_UP | IFF_RUNNING;
        // IFF_LOOPBACK is in the mask but not in the expected value, so it must be unset: the
        // entry has to be up, running and not loopback. Entries can also come without an address.
        if ((entry->ifa_flags & (wanted | IFF_LOOPBACK)) != wanted || !entry->ifa_addr)
            continue;
        const std::string_view name = entry->ifa_name;
        const bool isMobile = name.starts_with("ww") || name.starts_with("ppp");
        // The highest enumerator found wins, so the result depends on the order within
        // NetworkKind. An interface that is listed once for each of its addresses changes nothing.
        kind = std::max(kind, isMobile ? NetworkKind::Mobile : NetworkKind::LocalArea);
    }
    return kind;
}

std::optional<std::int64_t> DesktopSystem::FreeSpace() const
{
    std::error_code error;
    const auto space = std::filesystem::space(settings.data, error);
    // The available space is what an ordinary process may use, which can be less than the free
    // space.
    return error ? std::nullopt : std::optional(static_cast<std::int64_t>(space.available));
}

std::string DesktopSystem::SystemText() const
{
    // Zeroed, so that both names are empty strings if uname fails.
    utsname names{};
    uname(&names);
    return std::string(names.sysname) + " " + names.release;
}

std::string DesktopSystem::DeviceModel() const
{
    try {
        std::string model = ReadTextFile("/sys/class/dmi/id/product_name");
        // Cuts the line break and other blanks from the end. Without the cast, bytes of UTF-8
        // letters would be negative where char is signed, and would be cut off too.
        while (!model.empty() && static_cast<unsigned char>(model.back()) <= ' ')
            model.pop_back();
        if (!model.empty())
            return model;
    } catch (const std::exception&) {
        // Some machines don't tell.
    }
    return "PC";
}

} // namespace

Own<SystemServices> MakeSystem(const DesktopPhoneSettings& settings)
{
    return New<DesktopSystem>(settings);
}

} // namespace engine::desktop
