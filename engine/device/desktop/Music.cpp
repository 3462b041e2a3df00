/*
 * Plays a music file through the game's own sound system, as the output under a `PlaylistPlayer`.
 * `Load` brings the whole file into memory, and a player is made from it only when sound is first
 * wanted. Seeking drops that player and notes the new start, from which the next one begins.
 */
#include "engine/device/PlaylistPlayer.h"
#include "engine/device/desktop/DesktopPhone.h"
#include "engine/io/Files.h"
#include "engine/io/Http.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundSource.h"

#include <stdexcept>

namespace engine::desktop {

namespace {

/// Plays whole music files beside the game's own sounds.
class SoundOutput final : public MusicOutput
{
public:
    Task<std::int64_t> Load(std::string address) override;
    void SetPlaying(bool value) override;
    void SeekTo(std::int64_t milliseconds) override;
    // The player counts from its own beginning: 5000 ms after a seek to 60000 the position is
    // 65000.
    std::int64_t Position() const override { return start + (player ? player->TimeMs() : 0); }
    bool HasEnded() const override { return player && player->Status() == PlayerStatus::PlayEnd; }
    void SetVolume(float value) override;

private:
    Bytes file;
    std::int64_t start = 0; ///< Where in the music the player began.
    float volume = 1;
    Own<AudioPlayer> player; ///< From the first sound on until the next seek or load.
    CancellationSource load;
};

Task<Bytes> Fetch(std::string address, CancellationToken token)
{
    if (!address.starts_with("https://") && !address.starts_with("http://"))
        co_return co_await ReadFileAsync(address);
    HttpRequest request;
    request.url = address;
    request.stallSeconds = 10;
    HttpResponse response = co_await Send(std::move(request), std::move(token));
    // The exception leaves through `Load`, which owes its caller the reason.
    if (response.outcome != HttpOutcome::Success)
        throw std::runtime_error(address + ": " + response.error);
    co_return std::move(response.body);
}

Task<std::int64_t> SoundOutput::Load(std::string address)
{
    player = nullptr;
    start = 0;
    const CancellationToken token = load.Renew();
    // Kept apart from `file` at first: reading from disk takes no token, so a load that was
    // overtaken still gets here and mustn't replace the newer piece.
    Bytes fetched = co_await Fetch(std::move(address), token);
    token.ThrowIfCancellationRequested(); // Another piece was chosen meanwhile.
    file = std::move(fetched);
    const auto reader = OpenAudioFile(file);
    // 441000 samples at 44100 a second give 10000 ms; a negative length counts as 0.
    co_return std::max<std::int64_t>(reader->Length(), 0) * 1000 / reader->SamplingRate();
}

void SoundOutput::SetPlaying(bool value)
{
    if (player)
        return player->Pause(!value);
    if (!value)
        return;
    auto reader = OpenAudioFile(file);
    // From milliseconds to samples: a start of 1500 at 44100 a second is sample 66150.
    reader->Seek(start * reader->SamplingRate() / 1000);
    player = AudioSystem::Get().MakePlayer();
    player->SetSource(std::move(reader));
    player->SetVolume(volume);
    player->Start();
}

void SoundOutput::SeekTo(std::int64_t milliseconds)
{
    // Asked before the player goes. A paused or ended piece stays silent after the seek, and the
    // next `SetPlaying(true)` starts it at the new place.
    const bool isPlaying = player && !player->IsPaused() && !HasEnded();
    player = nullptr;
    start = milliseconds;
    SetPlaying(isPlaying);
}

void SoundOutput::SetVolume(float value)
{
    // Remembered as well, because each seek or load leads to a new player.
    volume = value;
    if (player)
        player->SetVolume(value);
}

} // namespace

Own<MusicPlayer> MakeMusicPlayer()
{
    return New<PlaylistPlayer>(New<SoundOutput>());
}

} // namespace engine::desktop
