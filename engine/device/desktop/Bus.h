#pragma once

#include <systemd/sd-bus.h>

#include <functional>
#include <memory>
#include <string>

namespace engine::desktop {

/// The desktop's message bus, by which programs talk to its notifications and media controls. Where there is
/// none, calls do nothing.
class Bus
{
public:
    /// The session's bus, connected at the first use and kept as long as somebody has it.
    static std::shared_ptr<Bus> Connect();

    Bus();
    Bus(const Bus&) = delete;
    Bus& operator=(const Bus&) = delete;
    ~Bus();

    /// None without a bus.
    sd_bus* Get() const { return bus; }
    /// Handles what has come in.
    void Process();

    /// Sends a call and doesn't wait; `answered` gets the reply if it is no error.
    template <class... A>
    void Call(const char* service, const char* path, const char* interface, const char* method,
              std::function<void(sd_bus_message*)> answered, const char* types, A... arguments)
    {
        if (!bus)
            return;
        auto* context = new std::function(std::move(answered));
        sd_bus_slot* slot = nullptr;
        if (sd_bus_call_method_async(bus, &slot, service, path, interface, method, OnAnswer, context, types,
                                     arguments...) < 0) {
            delete context;
            return;
        }
        sd_bus_slot_set_destroy_callback(slot, DeleteContext);
        sd_bus_slot_set_floating(slot, 1);
        sd_bus_slot_unref(slot);
    }

private:
    static int OnAnswer(sd_bus_message* message, void* context, sd_bus_error*);
    static void DeleteContext(void* context);

    sd_bus* bus = nullptr;
};

} // namespace engine::desktop
