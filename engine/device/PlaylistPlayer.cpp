/*
 * Keeps a list of items with a current one and drives an output that loads and plays it. Select
 * and Prepare start LoadCurrent, which runs on by itself and applies the wanted volume and play
 * state once the output has loaded. A separate order maps play positions to item indices, so
 * shuffling leaves the items where they are. Tick notices the end of an item and repeats it, steps
 * on or stops.
 */
#include "engine/device/PlaylistPlayer.h"

#include "engine/math/Random.h"

#include <algorithm>
#include <numeric>

namespace engine {

void PlaylistPlayer::Initialize()
{
    isInitialized = true;
}

void PlaylistPlayer::Release()
{
    Stop();
    items.clear();
    order.clear();
    current = 0;
    isInitialized = false;
}

void PlaylistPlayer::AddMediaItem(int index, Item item)
{
    const int size = static_cast<int>(items.size());
    index = std::clamp(index, 0, size);
    items.insert(items.begin() + index, std::move(item));
    if (index <= current && size > 0)
        ++current; // What plays now has moved up.
    Order();
}

void PlaylistPlayer::RemoveMediaItem(int index)
{
    if (index < 0 || index >= static_cast<int>(items.size()))
        return;
    const bool isCurrent = index == current;
    items.erase(items.begin() + index);
    // With three items and current 2, removing 0 makes it 1; removing 2 itself leaves two items,
    // so current falls back to 1, the new last.
    if (index < current || current == static_cast<int>(items.size()))
        current = std::max(current - 1, 0);
    Order();
    if (items.empty())
        Stop();
    else if (isCurrent && (isLoaded || isLoading))
        Select(current);
}

// Builds the play order afresh, so with shuffle on, each added or removed item mixes it again.
// Current must be a valid index by then.
void PlaylistPlayer::Order()
{
    order.resize(items.size());
    std::iota(order.begin(), order.end(), 0);
    if (!isShuffled || order.empty())
        return;
    // What plays now comes first, so that all others are still to come.
    std::swap(order.front(), order[static_cast<std::size_t>(current)]);
    Random::Common().Mix(order | std::views::drop(1));
}

void PlaylistPlayer::Prepare()
{
    if (!isLoaded && !isLoading)
        LoadCurrent().Forget();
}

Task<> PlaylistPlayer::LoadCurrent()
{
    // A later load or Stop renews the token again, so that the check after the await drops this
    // outdated result.
    const CancellationToken token = load.Renew();
    isLoaded = false;
    SetLoading(true);
    if (current >= static_cast<int>(items.size())) {
        SetLoading(false);
        co_return;
    }
    std::string error;
    std::int64_t length = 0;
    try {
        length = co_await output->Load(items[static_cast<std::size_t>(current)].address);
    } catch (const std::exception& e) {
        error = e.what();
    }
    if (token.IsCancellationRequested() || IsDestroyed())
        co_return; // Another item was chosen meanwhile.
    SetLoading(false);
    if (!error.empty()) {
        SetPlaying(false);
        failed(error);
        co_return;
    }
    duration = length;
    isLoaded = true;
    output->SetVolume(volume);
    // Play, Pause or SetVolume may have come during the load; their wishes reach the loaded item
    // here.
    output->SetPlaying(isPlaying);
    stateChanged("ON_READY");
    stateChanged("ON_PREPARED");
}

void PlaylistPlayer::Play()
{
    if (items.empty())
        return;
    SetPlaying(true);
    Prepare();
}

void PlaylistPlayer::PlayAtIndex(int index)
{
    if (index < 0 || index >= static_cast<int>(items.size()))
        return;
    Select(index);
    SetPlaying(true);
}

void PlaylistPlayer::Pause()
{
    SetPlaying(false);
}

void PlaylistPlayer::Stop()
{
    // Ends the claim of a load still under way, which would otherwise report ready after the stop.
    load.Renew();
    SetLoading(false);
    SetPlaying(false);
    isLoaded = false;
}

void PlaylistPlayer::SeekTo(std::int64_t milliseconds)
{
    if (isLoaded)
        output->SeekTo(std::clamp<std::int64_t>(milliseconds, 0, duration));
}

void PlaylistPlayer::Select(int index)
{
    if (isLoaded)
        output->SetPlaying(false);
    current = index;
    LoadCurrent().Forget();
}

std::optional<int> PlaylistPlayer::Neighbour(int direction) const
{
    // With order {2, 0, 1} and current 1, a step of 1 gives place 3: the end, or under Repeat::All
    // (3 + 3) % 3 = 0, which is item 2. Adding size keeps place -1 from a negative remainder.
    const auto place = std::ranges::find(order, current) - order.begin() + direction;
    const auto size = static_cast<std::ptrdiff_t>(order.size());
    if (size == 0 || ((place < 0 || place >= size) && repeat != Repeat::All))
        return std::nullopt;
    return order[static_cast<std::size_t>((place + size) % size)];
}

bool PlaylistPlayer::Step(int direction)
{
    const auto next = Neighbour(direction);
    if (next)
        Select(*next);
    return next.has_value();
}

void PlaylistPlayer::Tick()
{
    if (!isLoaded || !isPlaying || !output->HasEnded())
        return;
    // Neighbour doesn't know Repeat::One, so it is handled before stepping.
    if (repeat == Repeat::One) {
        output->SeekTo(0);
        output->SetPlaying(true);
    } else if (!Step(1)) {
        SetPlaying(false);
        output->SeekTo(0);
        stateChanged("ON_COMPLETE");
    }
}

void PlaylistPlayer::SetVolume(float value)
{
    volume = std::clamp(value, 0.0F, 1.0F);
    output->SetVolume(volume);
}

void PlaylistPlayer::SetRepeatMode(Repeat mode)
{
    repeat = mode;
    stateChanged("ON_REPEAT_MODE_CHANGED_" + std::to_string(static_cast<int>(mode)));
}

void PlaylistPlayer::SetShuffleMode(bool isOn)
{
    isShuffled = isOn;
    Order();
    stateChanged(isOn ? "ON_SHUFFLE_MODE_CHANGED_1" : "ON_SHUFFLE_MODE_CHANGED_0");
}

void PlaylistPlayer::SetPlaying(bool value)
{
    if (isLoaded)
        output->SetPlaying(value);
    // The new value is stored before the event, and setting the same value again tells nobody.
    if (std::exchange(isPlaying, value) != value)
        stateChanged(value ? "ON_IS_PLAYING_CHANGED_TRUE" : "ON_IS_PLAYING_CHANGED_FALSE");
}

void PlaylistPlayer::SetLoading(bool value)
{
    if (std::exchange(isLoading, value) != value)
        stateChanged(value ? "ON_IS_LOADING_CHANGED_TRUE" : "ON_IS_LOADING_CHANGED_FALSE");
}

} // namespace engine
