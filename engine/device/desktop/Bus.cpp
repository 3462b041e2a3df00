/*
 * Shares one connection to the session's bus and hands each good reply to its callback while
 * `Process` runs.
 */
#include "engine/device/desktop/Bus.h"

namespace engine::desktop {

std::shared_ptr<Bus> Bus::Connect()
{
    // Doesn't keep the bus alive: it closes with its last holder, and the next call connects anew.
    static std::weak_ptr<Bus> shared;
    auto bus = shared.lock();
    if (!bus)
        shared = bus = std::make_shared<Bus>();
    return bus;
}

Bus::Bus()
{
    if (sd_bus_open_user(&bus) < 0)
        bus = nullptr;
}

Bus::~Bus()
{
    sd_bus_flush_close_unref(bus);
}

void Bus::Process()
{
    while (bus) {
        const int result = sd_bus_process(bus, nullptr);
        if (result == 0)
            return;
        if (result < 0) // The desktop has gone, and its bus with it.
            bus = sd_bus_close_unref(bus);
    }
}

int Bus::OnAnswer(sd_bus_message* message, void* context, sd_bus_error*)
{
    if (!sd_bus_message_is_method_error(message, nullptr))
        (*static_cast<std::function<void(sd_bus_message*)>*>(context))(message);
    return 0;
}

// Frees the callback when its slot goes, whether or not an answer came.
void Bus::DeleteContext(void* context)
{
    delete static_cast<std::function<void(sd_bus_message*)>*>(context);
}

} // namespace engine::desktop
