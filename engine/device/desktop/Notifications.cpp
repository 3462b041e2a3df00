/*
 * Holds planned notifications in memory and sends them over the session's bus once they are due.
 * All of it moves with `Tick`, which first takes in the desktop's replies and then shows what is
 * due. The replies bring the desktop's own ids, which differ from those of `Schedule` and are
 * needed to take a shown notification away again. What is still planned when the program ends is
 * lost.
 */
#include "engine/device/desktop/Bus.h"
#include "engine/device/desktop/DesktopPhone.h"

#include <map>
#include <set>

namespace engine::desktop {

namespace {

constexpr const char* Service = "org.freedesktop.Notifications";
constexpr const char* Path = "/org/freedesktop/Notifications";

/// Shows notifications on the desktop while the program runs, in the background too.
class DesktopNotifications final : public Notifications
{
public:
    // Only the last channel's name is kept; it serves as the application's name and replaces an
    // empty title.
    void RegisterChannel(std::string_view, std::string_view name, std::string_view) override
    {
        channel = name;
    }
    int Schedule(const Notification& notification) override
    {
        scheduled.emplace(nextId, notification);
        return nextId++;
    }
    // Stops only what is still waiting; one already shown stays on the desktop.
    void Cancel(int id) override { scheduled.erase(id); }
    void CancelScheduled() override { scheduled.clear(); }
    void CancelDisplayed() override;
    void Tick() override;

private:
    void Show(const Notification& notification);

    std::shared_ptr<Bus> bus = Bus::Connect();
    std::string channel;
    std::map<int, Notification> scheduled;
    int nextId = 1;
    std::shared_ptr<std::set<std::uint32_t>> displayed = std::make_shared<std::set<std::uint32_t>>();
};

void DesktopNotifications::Tick()
{
    // Comes before the early return, since replies to earlier calls arrive even when nothing is
    // planned.
    bus->Process();
    if (scheduled.empty())
        return;
    const DateTime now = DateTime::LocalNow();
    for (auto i = scheduled.begin(); i != scheduled.end();) {
        Notification& notification = i->second;
        if (notification.time > now) {
            ++i;
            continue;
        }
        Show(notification);
        // Counted from the planned time, not from now: one for 9:00 that is shown two seconds late
        // is due at 9:00 again tomorrow.
        notification.time = notification.time + TimeSpan::FromDays(1);
        i = notification.isDaily ? std::next(i) : scheduled.erase(i);
    }
}

// In the argument types "as" and "a{sv}" are arrays, each passed as its count first; the two 0U
// after the text are those counts, for no buttons and no hints.
void DesktopNotifications::Show(const Notification& notification)
{
    // Holds the set itself and not `this`, because the bus is shared and a reply may come after
    // this object has gone.
    const auto remember = [displayed = displayed](sd_bus_message* answer) {
        std::uint32_t id = 0;
        if (sd_bus_message_read(answer, "u", &id) >= 0)
            displayed->insert(id);
    };
    const std::string& title = notification.title.empty() ? channel : notification.title;
    // Application, number of the one to replace, icon, title, text, buttons, hints, how long (as the desktop
    // likes).
    bus->Call(Service, Path, Service, "Notify", remember, "susssasa{sv}i", channel.c_str(), 0U, "",
              title.c_str(), notification.text.c_str(), 0U, 0U, -1);
}

void DesktopNotifications::CancelDisplayed()
{
    // The set is emptied before the calls go out, so each id is closed once. The replies carry
    // nothing of use.
    for (const std::uint32_t id : std::exchange(*displayed, {}))
        bus->Call(
            Service, Path, Service, "CloseNotification", [](sd_bus_message*) {}, "u", id);
}

} // namespace

Own<Notifications> MakeNotifications()
{
    return New<DesktopNotifications>();
}

} // namespace engine::desktop
