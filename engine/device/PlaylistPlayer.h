#pragma once

#include "engine/device/MusicPlayer.h"

#include <memory>
#include <optional>
#include <vector>

namespace engine {

/// Plays one piece of music at a time, for a `PlaylistPlayer`.
class MusicOutput : public Object
{
public:
    /// Takes the place of the piece before and stands at its start, silent. Gives its length in milliseconds;
    /// throws with the reason when it can't be played.
    virtual Task<std::int64_t> Load(std::string address) = 0;
    virtual void SetPlaying(bool isPlaying) = 0;
    virtual void SeekTo(std::int64_t milliseconds) = 0;
    virtual std::int64_t Position() const = 0;
    virtual bool HasEnded() const = 0;
    virtual void SetVolume(float volume) = 0;
};

/// The list, its order and its states, over any output.
class PlaylistPlayer : public MusicPlayer
{
public:
    explicit PlaylistPlayer(Own<MusicOutput> output) : output(std::move(output)) {}

    void Initialize() override;
    bool IsInitialized() const override { return isInitialized; }
    void CreatePlayer() override {}
    void Release() override;

    void AddMediaItem(int index, Item item) override;
    void RemoveMediaItem(int index) override;
    void Prepare() override;
    void Play() override;
    void PlayAtIndex(int index) override;
    void Pause() override;
    void Stop() override;
    void SeekTo(std::int64_t milliseconds) override;
    void Previous() override { Step(-1); }
    void Next() override { Step(1); }
    bool HasPrevious() const override { return Neighbour(-1).has_value(); }
    bool HasNext() const override { return Neighbour(1).has_value(); }

    void SetVolume(float value) override;
    float GetVolume() const override { return volume; }
    void SetRepeatMode(Repeat mode) override;
    Repeat GetRepeatMode() const override { return repeat; }
    void SetShuffleMode(bool isOn) override;
    bool GetShuffleMode() const override { return isShuffled; }

    int GetCurrentMediaItemIndex() const override { return current; }
    std::int64_t GetCurrentPosition() const override { return isLoaded ? output->Position() : 0; }
    std::int64_t GetDuration() const override { return isLoaded ? duration : 0; }
    bool IsPlaying() const override { return isPlaying; }
    bool IsLoading() const override { return isLoading; }

    void Tick() override;

protected:
    const std::vector<Item>& Items() const { return items; }

private:
    Task<> LoadCurrent();
    /// The one before or after the current one in the list's order.
    std::optional<int> Neighbour(int direction) const;
    /// Goes there; false at the list's end.
    bool Step(int direction);
    void Select(int index);
    void SetPlaying(bool value);
    void SetLoading(bool value);
    void Order();

    Own<MusicOutput> output;
    std::vector<Item> items;
    std::vector<int> order; ///< In which the items are played.
    int current = 0;
    bool isInitialized = false;
    bool isLoaded = false;
    bool isLoading = false;
    bool isPlaying = false; ///< Or will, once it is loaded.
    std::int64_t duration = 0;
    float volume = 1;
    Repeat repeat = Repeat::Off;
    bool isShuffled = false;
    CancellationSource load;
};

} // namespace engine
