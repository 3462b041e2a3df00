/*
 * Keeps the game's playlists, gives the current one to the system's music player and turns that
 * player's text messages into typed events. Initialize waits in Connect until the player is ready,
 * and Upload then replaces what it holds. Connect fills `player` when that wait succeeds and
 * Release clears it; Tell and Ask look at it, so commands outside that span do nothing. `sent`
 * counts the items handed over and has to follow each change to them, since Upload clears by that
 * count.
 */
#include "client/player/MediaPlayer.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/io/Store.h"

#include <algorithm>
#include <charconv>
#include <utility>

namespace k7n::BackgroundAudio {

namespace {

constexpr double Patience = 2; ///< With the system's player, in seconds.

// The system's player reads them, too.
constexpr auto UseBackgroundMode = "USE_BACKGROUND_MODE";
constexpr auto UseBackgroundControls = "USE_BACKGROUND_CONTROLS";

void Save(const char* key, bool value)
{
    engine::Store::Get().SetInt(key, value);
    engine::Store::Get().Flush();
}

} // namespace

// Events

void MediaEvents::OnNativeMessage(std::string_view state)
{
    if (!Tell(state))
        return engine::LogError("[BGA/MediaEvents] Unknown state: " + std::string(state));
    onChanged();
}

// Tries the two-valued states, then the plain ones, then the repeat mode, and raises the event of
// the first that fits. False means that nothing was raised, so OnNativeMessage logs the text and
// leaves out onChanged.
bool MediaEvents::Tell(std::string_view state) const
{
    const struct
    {
        std::string_view name;
        const engine::Event<bool>& event;
        std::string_view on = "TRUE";
        std::string_view off = "FALSE";
    } switches[] = {{"ON_INIT_CHANGED_", onInitialized},
                    {"ON_IS_PLAYING_CHANGED_", onIsPlayingChanged},
                    {"ON_IS_LOADING_CHANGED_", onIsLoadingChanged},
                    {"ON_IS_BUFFERING_CHANGED_", onIsBufferingChanged},
                    {"ON_SHUFFLE_MODE_CHANGED_", onShuffleModeEnabled, "1", "0"}};
    const struct
    {
        std::string_view name;
        const engine::Event<>& event;
    } moments[] = {{"ON_READY", onMetadataReady}, {"ON_PREPARED", onPrepared}, {"ON_COMPLETE", onComplete}};
    constexpr std::string_view Repeat = "ON_REPEAT_MODE_CHANGED_";

    for (const auto& [name, event, on, off] : switches) {
        // "ON_IS_PLAYING_CHANGED_TRUE" leaves "TRUE" here. Another state's name gives an empty
        // value, which equals neither word, and the search goes on.
        const std::string_view value = state.starts_with(name) ? state.substr(name.size()) : "";
        if (value == on || value == off)
            return event(value == on), true;
    }
    for (const auto& [name, event] : moments)
        if (state == name)
            return event(), true;
    // Exactly one digit from 0 to 2 may follow: "ON_REPEAT_MODE_CHANGED_2" gives mode 2, while 3
    // or 12 is refused before the cast.
    if (!state.starts_with(Repeat) || state.size() != Repeat.size() + 1 || state.back() < '0' ||
        state.back() > '2')
        return false;
    onRepeatModeChanged(static_cast<RepeatMode>(state.back() - '0'));
    return true;
}

void MediaEvents::OnDownloadProgress(std::string_view fileNameAndProgress)
{
    // The last underscore splits the text, so "my_song_0.5" gives "my_song" and 0.5. Text without
    // one, or without a number after it, is dropped without an event.
    const std::size_t line = fileNameAndProgress.rfind('_');
    float progress = 0;
    const char* end = fileNameAndProgress.data() + fileNameAndProgress.size();
    if (line == std::string_view::npos ||
        std::from_chars(fileNameAndProgress.data() + line + 1, end, progress).ec != std::errc())
        return;
    onDownloadProgress(std::string(fileNameAndProgress.substr(0, line)), progress);
}

// Life

MediaPlayer::MediaPlayer()
{
    Player& system = *engine::Phone::Get().music;
    system.stateChanged.Add(Bind(this, [this](std::string_view state) { Events.OnNativeMessage(state); }));
    system.downloadProgressed.Add(
        Bind(this, [this](std::string_view text) { Events.OnDownloadProgress(text); }));
    system.failed.Add(Bind(this, [this](std::string_view error) {
        engine::LogError("the music player: " + std::string(error));
        Events.onError(std::string(error));
    }));
}

Task<bool> MediaPlayer::Initialize(std::vector<Playlist> value, int startPlaylistIndex)
{
    playlists = std::move(value);
    // A negative index turns into a huge one here, and CurrentPlaylist then answers with the empty
    // list.
    currentPlaylistIndex = static_cast<std::size_t>(startPlaylistIndex);
    if (!player && !co_await Connect())
        co_return false;
    Upload();
    co_return true;
}

Task<bool> MediaPlayer::Connect()
{
    const CancellationToken token = connection.Renew();
    Player& system = *engine::Phone::Get().music;
    // Release can reach the player through this while the wait runs; `player` stays empty until
    // then, so commands are still ignored.
    coming = &system;
    system.Initialize();
    // The game's own time may stand still.
    if (!co_await engine::WaitUntil([&system] { return system.IsInitialized(); },
                                    engine::Within::Unscaled(Patience), token)) {
        engine::LogError("WexoAndroidMusic : Initialization failed");
        system.Release();
        coming = nullptr;
        co_return false;
    }
    system.CreatePlayer();
    player = std::exchange(coming, nullptr);
    // Told after `player` is set, so that a listener that asks IsInitialized gets true.
    Events.OnNativeMessage("ON_INIT_CHANGED_TRUE");
    co_return true;
}

void MediaPlayer::Prepare(Playlist playlist)
{
    if (!player)
        return engine::LogError("BackgroundAudio has not been initiated. Call Initialize() first.");
    if (playlist.Count() == 0)
        return engine::LogError("BackgroundAudio.Prepare() : Playlist is null or empty.");
    playlists.push_back(std::move(playlist));
    currentPlaylistIndex = playlists.size() - 1;
    Upload();
}

void MediaPlayer::Release()
{
    connection.Renew();
    if (coming)
        coming->Release();
    coming = nullptr;
    // Has to come before `player` is cleared, as Tell does nothing without it. The count goes back
    // to 0 as well, else the next Upload would remove items that are no longer held.
    Tell(&Player::Release);
    player = nullptr;
    sent = 0;
    Events.onChanged();
}

// The playlist

void MediaPlayer::Upload()
{
    // Needs `player`, which the callers make sure of. Removing from the end keeps the remaining
    // indices still: with three sent, 2, 1 and 0 go in turn.
    player->Stop();
    while (sent > 0)
        player->RemoveMediaItem(--sent);
    for (const MediaItem& item : CurrentPlaylist().MediaItems())
        Send(item);
    player->Prepare();
}

void MediaPlayer::Send(const MediaItem& item)
{
    const MediaMetadata& data = item.MediaMetadata;
    player->AddMediaItem(item.Id, {.address = item.MediaUri,
                                   .title = data.Title,
                                   .artist = data.Artist,
                                   .artwork = data.ArtworkBase64});
    ++sent;
}

const Playlist& MediaPlayer::CurrentPlaylist() const
{
    static const Playlist none;
    return currentPlaylistIndex < playlists.size() ? playlists[currentPlaylistIndex] : none;
}

const MediaItem* MediaPlayer::CurrentMediaItem() const
{
    const auto& items = CurrentPlaylist().MediaItems();
    // A negative index becomes a huge one and finds nothing. Before initialisation Ask answers 0,
    // which means the first item, if there is one.
    const auto index = static_cast<std::size_t>(CurrentMediaItemIndex());
    return index < items.size() ? &items[index] : nullptr;
}

bool MediaPlayer::AddMediaItem(MediaItem item, int index)
{
    if (!player || currentPlaylistIndex >= playlists.size())
        return false;
    Playlist& playlist = playlists[currentPlaylistIndex];
    // With three items, both -1 and 7 come to place 3, the end.
    const int place = index < 0 ? playlist.Count() : std::min(index, playlist.Count());
    if (!playlist.AddMediaItem(place, std::move(item)))
        return false;
    // Read back from the list, since `item` has been moved into it.
    Send(playlist.MediaItems()[static_cast<std::size_t>(place)]);
    return true;
}

void MediaPlayer::RemoveMediaItem(int index)
{
    // Without a current playlist the count is 0, so that no index passes and the subscript below
    // stays within `playlists`.
    if (!player || index < 0 || index >= CurrentPlaylist().Count())
        return;
    playlists[currentPlaylistIndex].RemoveMediaItem(index);
    player->RemoveMediaItem(index);
    --sent;
}

void MediaPlayer::Play(const MediaItem& item)
{
    int index = CurrentPlaylist().GetIndex(item);
    if (index < 0 && AddMediaItem(item))
        index = CurrentPlaylist().Count() - 1;
    Play(index);
}

void MediaPlayer::PlayFrom(UriType type, std::string address)
{
    Play(MediaItem{.MediaUri = std::move(address), .UriType = type});
}

// In the background

bool MediaPlayer::BackgroundPlayEnabled()
{
    return engine::Store::Get().GetInt(UseBackgroundMode) == 1;
}

void MediaPlayer::SetBackgroundMode(bool enabled)
{
    Save(UseBackgroundMode, enabled);
}

void MediaPlayer::SetBackgroundControls(bool enabled)
{
    Save(UseBackgroundControls, enabled);
}

} // namespace k7n::BackgroundAudio
