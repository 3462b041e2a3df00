#pragma once

#include "client/frame/Mvp.h"
#include "client/player/MediaItem.h"
#include "engine/device/MusicPlayer.h"

#include <string>
#include <string_view>
#include <vector>

namespace k7n::BackgroundAudio {

using RepeatMode = engine::MusicPlayer::Repeat;

/// What the system's player tells of itself, as events.
struct MediaEvents
{
    engine::Event<> onChanged; ///< After any of the others, but for downloads.
    engine::Event<bool> onInitialized;
    engine::Event<bool> onIsPlayingChanged;
    engine::Event<bool> onIsLoadingChanged;
    engine::Event<bool> onIsBufferingChanged;
    engine::Event<> onMetadataReady;
    engine::Event<> onPrepared;
    engine::Event<> onComplete;
    engine::Event<RepeatMode> onRepeatModeChanged;
    engine::Event<bool> onShuffleModeEnabled;
    engine::Event<const std::string&> onError;
    engine::Event<const std::string&, float> onDownloadProgress; ///< A file, and how much of it has come.

    /// Takes the name of a state.
    void OnNativeMessage(std::string_view state);
    /// "FILE_PROGRESS"; the file's name may have such a line itself.
    void OnDownloadProgress(std::string_view fileNameAndProgress);

private:
    bool Tell(std::string_view state) const;
};

/// The system's player as the game uses it. There is one, with several playlists if need be; the current one
/// is what that player holds. Nothing sounds before a `Play`. While it isn't initialised, commands do
/// nothing. Times are seconds.
class MediaPlayer : public engine::Object
{
public:
    MediaPlayer();

    MediaEvents Events;

    /// False when the system's player doesn't come in time.
    Task<bool> Initialize(std::vector<Playlist> playlists, int startPlaylistIndex = 0);
    bool IsInitialized() const { return static_cast<bool>(player); }
    /// Gives an initialised player another playlist.
    void Prepare(Playlist playlist);
    void Release();

    const Playlist& CurrentPlaylist() const;
    /// None when the playlist is empty.
    const MediaItem* CurrentMediaItem() const;
    /// At the end without an index. False when it doesn't fit into the list.
    bool AddMediaItem(MediaItem item, int index = -1);
    void RemoveMediaItem(int index);

    void Play() { Tell(&Player::Play); }
    void Play(int mediaItemIndex) { Tell(&Player::PlayAtIndex, mediaItemIndex); }
    /// Adds it to the playlist if it isn't there.
    void Play(const MediaItem& item);
    void PlayRemoteUrl(std::string remoteUrl) { PlayFrom(UriType::RemoteURL, std::move(remoteUrl)); }
    void PlayPackagedAsset(std::string fileName) { PlayFrom(UriType::PackagedAssets, std::move(fileName)); }
    void PlayLocalAsset(std::string fileName) { PlayFrom(UriType::LocalAsset, std::move(fileName)); }
    void Pause() { Tell(&Player::Pause); }
    void Stop() { Tell(&Player::Stop); }
    void Next() { Tell(&Player::Next); }
    void Previous() { Tell(&Player::Previous); }
    void FastForward() { Next(); } ///< The system's player knows no faster way.
    void Rewind() { Previous(); }
    void SeekTo(float time) { Tell(&Player::SeekTo, static_cast<std::int64_t>(time * 1000)); }

    bool IsPlaying() const { return Ask(&Player::IsPlaying); }
    bool IsLoading() const { return Ask(&Player::IsLoading); }
    float GetCurrentPosition() const { return Seconds(Ask(&Player::GetCurrentPosition)); }
    float GetDuration() const { return Seconds(Ask(&Player::GetDuration)); }
    bool HasNextMediaItem() const { return Ask(&Player::HasNext); }
    bool HasPreviousMediaItem() const { return Ask(&Player::HasPrevious); }
    int CurrentMediaItemIndex() const { return Ask(&Player::GetCurrentMediaItemIndex); }

    float Volume() const { return Ask(&Player::GetVolume, 1.0F); }
    void SetVolume(float volume) { Tell(&Player::SetVolume, volume); }
    BackgroundAudio::RepeatMode RepeatMode() const { return Ask(&Player::GetRepeatMode); }
    void SetRepeatMode(BackgroundAudio::RepeatMode mode) { Tell(&Player::SetRepeatMode, mode); }
    bool ShuffleModeEnabled() const { return Ask(&Player::GetShuffleMode); }
    void SetShuffleMode(bool enabled) { Tell(&Player::SetShuffleMode, enabled); }

    /// Whether it plays on while the game is in the background, and shows its buttons there.
    static bool BackgroundPlayEnabled();
    static void SetBackgroundMode(bool enabled);
    static void SetBackgroundControls(bool enabled);

private:
    using Player = engine::MusicPlayer;
    template <class... P>
    void Tell(void (Player::*command)(P...), P... arguments)
    {
        if (player)
            (player.Get()->*command)(arguments...);
    }
    template <class R>
    R Ask(R (Player::*question)() const, R fallback = {}) const
    {
        return player ? (player.Get()->*question)() : fallback;
    }
    static float Seconds(std::int64_t milliseconds) { return static_cast<float>(milliseconds) / 1000; }

    void PlayFrom(UriType type, std::string address);
    Task<bool> Connect();
    void Upload();
    void Send(const MediaItem& item);

    std::vector<Playlist> playlists;
    std::size_t currentPlaylistIndex = 0;
    int sent = 0;       ///< How many items the system's player holds.
    Ref<Player> player; ///< The system's, while it is initialised.
    Ref<Player> coming; ///< The same, until then.
    engine::CancellationSource connection;
};

} // namespace k7n::BackgroundAudio
