/*
 * Keeps the one Phone that Get returns, passes its tick on to notifications and music, and hands
 * only web addresses to the browser. The Phone must exist before Get is called.
 */
#include "engine/device/Phone.h"

#include "engine/core/Log.h"

#include <algorithm>
#include <cassert>
#include <cctype>

namespace engine {

namespace {

Phone* current = nullptr;

bool IsWebAddress(std::string_view address)
{
    const auto startsWith = [address](std::string_view scheme) {
        return address.size() > scheme.size() &&
               std::ranges::equal(address.substr(0, scheme.size()), scheme, {},
                                  [](unsigned char c) { return std::tolower(c); });
    };
    // Blanks and control characters are refused anywhere in the address.
    const bool isPrintable =
        std::ranges::none_of(address, [](unsigned char c) { return c <= ' ' || c == 0x7F; });
    return isPrintable && (startsWith("https://") || startsWith("http://"));
}

} // namespace

Phone::Phone()
{
    assert(!current);
    current = this;
}

Phone::~Phone()
{
    current = nullptr;
}

Phone& Phone::Get()
{
    assert(current);
    return *current;
}

void Phone::Tick()
{
    notifications->Tick();
    music->Tick();
}

void SystemServices::OpenUrl(std::string_view address)
{
    if (IsWebAddress(address))
        OpenBrowser(std::string(address));
    else
        LogWarning("not opened, for it is no web address: " + std::string(address));
}

} // namespace engine
