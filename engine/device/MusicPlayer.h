#pragma once

#include "engine/core/Delegate.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

/// The system's own player for lists of music: it goes on while the app is in the background, and the player
/// finds its buttons among the system's media controls.
class MusicPlayer : public Object
{
public:
    struct Item
    {
        std::string address; ///< A file's path or a web address.
        std::string title;
        std::string artist;
        std::string artwork; ///< A PNG picture as Base64 text.
    };
    enum class Repeat
    {
        Off,
        One,
        All
    };

    /// Takes a moment: ask `IsInitialized` until it is true, then create the player.
    virtual void Initialize() = 0;
    virtual bool IsInitialized() const = 0;
    virtual void CreatePlayer() = 0;
    virtual void Release() = 0;

    virtual void AddMediaItem(int index, Item item) = 0;
    /// When it is the current one, the next takes its place.
    virtual void RemoveMediaItem(int index) = 0;
    /// Loads the current item. Nothing sounds before `Play`.
    virtual void Prepare() = 0;
    virtual void Play() = 0;
    virtual void PlayAtIndex(int index) = 0;
    virtual void Pause() = 0;
    virtual void Stop() = 0;
    virtual void SeekTo(std::int64_t milliseconds) = 0;
    virtual void Previous() = 0;
    virtual void Next() = 0;
    virtual bool HasPrevious() const = 0;
    virtual bool HasNext() const = 0;

    virtual void SetVolume(float volume) = 0;
    virtual float GetVolume() const = 0;
    virtual void SetRepeatMode(Repeat mode) = 0;
    virtual Repeat GetRepeatMode() const = 0;
    virtual void SetShuffleMode(bool isOn) = 0;
    virtual bool GetShuffleMode() const = 0;

    virtual int GetCurrentMediaItemIndex() const = 0;
    virtual std::int64_t GetCurrentPosition() const = 0; ///< In milliseconds.
    virtual std::int64_t GetDuration() const = 0;
    virtual bool IsPlaying() const = 0;
    virtual bool IsLoading() const = 0;

    /// Follows its output, where that doesn't tell by itself.
    virtual void Tick() {}

    /// The names of states as they change: "ON_PREPARED", "ON_IS_PLAYING_CHANGED_TRUE", ...
    Event<std::string_view> stateChanged;
    Event<std::string_view> failed;
    /// A file's name, "_", and how much of it has come, 0 to 1.
    Event<std::string_view> downloadProgressed;
};

} // namespace engine
