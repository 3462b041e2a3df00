/*
 * Joins the game's side of the sound to a mixer that a driver keeps running. Once per frame Update
 * asks the driver how far the output has been heard, takes the mix events up to there and hands
 * each to the player of its channel. Sheets and global labels are kept here for the players to
 * look up. Make must have succeeded before Get is called, and the latest system made is the one
 * that Get returns.
 */
#include "engine/sound/System.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/sound/Player.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

System* current = nullptr;

/// Before the components' updates, so that a beat is seen in the very frame in which it is heard.
constexpr int UpdateOrder = -1000;

} // namespace

Own<AudioSystem> AudioSystem::Make(Driver driver)
{
    if (driver == Driver::Device) {
        try {
            // The driver is made in the constructor's initializer, so a missing device shows as an
            // exception here, before a handler or `current` has been set.
            return New<System>(MakeOpenAlDriver);
        } catch (const std::exception& e) {
            LogWarning(std::string("no sound: ") + e.what());
        }
    }
    return New<System>(MakeSilentDriver);
}

AudioSystem& AudioSystem::Get()
{
    if (!current)
        throw std::logic_error("there is no sound system");
    return *current;
}

System::System(DriverFactory makeDriver) : driver(makeDriver(mixer))
{
    handler = Loop::Get().AddHandler(Phase::Update, UpdateOrder, [this] { Update(); });
    current = this;
}

System::~System()
{
    // A newer system may have taken the place already, and must keep it.
    if (current == this)
        current = nullptr;
}

void System::OnDestroy()
{
    // At the app's end the loop may have gone first.
    if (Loop::Exists())
        Loop::Get().RemoveHandler(handler);
    driver->SetSuspended(true);
    // Without entries, events still waiting in a running Update find no player and are skipped.
    players.clear();
}

Own<CueSheet> System::AddCueSheet(std::string_view name, std::vector<std::uint8_t> bank,
                                  std::vector<std::uint8_t> stream)
{
    std::shared_ptr<const Bank> read;
    try {
        // Broken data throws here, while an older sheet of that name is still registered and stays
        // so.
        read = Bank::Read(std::move(bank), std::move(stream));
    } catch (const std::exception& e) {
        throw std::runtime_error("cue sheet \"" + std::string(name) + "\": " + e.what());
    }
    return AddCueSheet(name, std::move(read));
}

Own<CueSheet> System::AddCueSheet(std::string_view name, std::shared_ptr<const Bank> bank)
{
    const auto sheet = New<Sheet>(std::string(name), std::move(bank));
    RemoveCueSheet(name);
    // A bank's labels are only defaults: one that is already set, by the game or an earlier bank,
    // isn't overwritten.
    for (const BankSelector& selector : sheet->GetBank()->selectors)
        labels.try_emplace(selector.name, selector.label);
    sheets.push_back(sheet);
    return sheet;
}

void System::RemoveCueSheet(std::string_view name)
{
    const auto found = std::ranges::find(sheets, name, [](const auto& sheet) { return sheet->Name(); });
    if (found == sheets.end())
        return;
    // A reference of its own, because erasing the entry could otherwise drop the last one before
    // Destroy.
    const Own<Sheet> sheet = *found;
    sheets.erase(found);
    sheet->Destroy();
}

Sheet* System::FindSheet(std::string_view name) const
{
    const auto found = std::ranges::find(sheets, name, [](const auto& sheet) { return sheet->Name(); });
    return found == sheets.end() ? nullptr : found->Get();
}

Sheet* System::FindSheet(std::string_view name, std::string_view cue) const
{
    if (!name.empty())
        return FindSheet(name);
    // Where several sheets have the cue, the one registered first wins. A replaced sheet moves to
    // the end of that order.
    const auto found = std::ranges::find_if(sheets, [cue](const auto& sheet) { return sheet->Find(cue); });
    return found == sheets.end() ? nullptr : found->Get();
}

Own<AudioPlayer> System::MakePlayer()
{
    auto player = New<Player>(*this);
    // The map holds a plain pointer and doesn't keep the player alive; Forget has to remove it
    // before the player is gone.
    players.emplace(player->Channel(), player.Get());
    return player;
}

void System::SetCategoryVolume(int category, float volume)
{
    // Throws for an unknown category, a negative one included, before the mixer hears of it.
    volumes.at(static_cast<std::size_t>(category)) = volume;
    mixer.SetCategoryVolume(category, volume);
}

void System::SetGlobalSelectorLabel(std::string_view selector, std::string_view label)
{
    labels.insert_or_assign(std::string(selector), std::string(label));
    for (const auto& [channel, player] : players)
        player->FollowLabels();
}

std::string System::GlobalSelectorLabel(std::string_view selector) const
{
    const auto found = labels.find(selector);
    return found == labels.end() ? std::string() : found->second;
}

void System::Update()
{
    // Set before any event is delivered, so that a listener who asks for the time gets this
    // frame's.
    heard = driver->Update();
    events.clear();
    mixer.TakeEvents(heard, events);
    // Keeps the system alive until the loop is through, even if a listener lets go of it.
    const KeepAlive keep(this);
    for (const MixEvent& event : events) {
        // Listeners may end any player, and this system with them.
        const auto player = players.find(event.channel);
        if (player == players.end())
            continue;
        try {
            player->second->Receive(event);
        } catch (const std::exception& e) {
            // The next beat must come all the same.
            LogError(std::string("a listener to the music failed: ") + e.what());
        }
    }
}

} // namespace engine
