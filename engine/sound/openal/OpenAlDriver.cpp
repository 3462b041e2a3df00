/*
 * Plays the mix through OpenAL from a thread of its own, and tells the main thread which frame is
 * being heard. Run feeds an Output, whose queue of small buffers is refilled as the device uses
 * them up. If the device disappears, Void renders into nothing at the pace of the clock while a
 * new one is opened in the background. After each round Note stores the place and the time under
 * the lock, and Update estimates from these where the sound is now. The mixer must outlive the
 * driver, as the thread renders from it until it is joined.
 */
#include "engine/core/Log.h"
#include "engine/sound/AudioDriver.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <future>
#include <optional>
#include <stdexcept>
#include <thread>
#include <vector>

namespace engine {

namespace {

using Clock = std::chrono::steady_clock;

/// One stream of sound on the default device.
class Output
{
public:
    /// Opens the device, which may take a while.
    explicit Output(Mixer& mixer) : mixer(mixer)
    {
        device = alcOpenDevice(nullptr);
        if (!device)
            throw std::runtime_error("there is no device for sound");
        const std::array<ALCint, 3> attributes{ALC_FREQUENCY, Mixer::SamplingRate, 0};
        context = alcCreateContext(device, attributes.data());
        if (!context || !alcMakeContextCurrent(context) || !alIsExtensionPresent("AL_EXT_FLOAT32")) {
            // The destructor doesn't run for an object whose constructor throws, so the device is
            // given back here.
            Close();
            throw std::runtime_error("the device for sound can't be used");
        }
        if (alIsExtensionPresent("AL_SOFT_source_latency"))
            getOffset = reinterpret_cast<LPALGETSOURCEI64VSOFT>(alGetProcAddress("alGetSourcei64vSOFT"));
        buffers.resize(BufferCount());
        alGenSources(1, &source);
        alGenBuffers(static_cast<ALsizei>(buffers.size()), buffers.data());
    }
    ~Output() { Close(); }
    Output(const Output&) = delete;
    Output& operator=(const Output&) = delete;

    void Start()
    {
        // Taken before the first Fill, which moves the mixer on. An Output that replaces a lost
        // one thus counts on from where the mix has come to. This is also why starting is apart
        // from opening: Void may still render while the device opens.
        base = mixer.Position();
        for (const ALuint buffer : buffers)
            Fill(buffer);
        alSourcePlay(source);
    }
    /// Gives the device more. False when it is gone.
    bool Feed()
    {
        // Without the extension a loss can't be noticed, and the device counts as connected.
        ALCint isConnected = 1;
        if (alcIsExtensionPresent(device, "ALC_EXT_disconnect"))
            alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
        if (!isConnected)
            return false;
        ALint played = 0;
        for (alGetSourcei(source, AL_BUFFERS_PROCESSED, &played); played > 0; --played) {
            ALuint buffer = 0;
            alSourceUnqueueBuffers(source, 1, &buffer);
            // The device counts its offset from the first buffer still queued. Each one taken off
            // moves that start by 512 frames, so base has to move along or the place would jump
            // back.
            base += bufferFrames;
            Fill(buffer);
        }
        ALint state = 0;
        alGetSourcei(source, AL_SOURCE_STATE, &state);
        if (state != AL_PLAYING) // It ran dry, or the app comes back from the background.
            alSourcePlay(source);
        return true;
    }
    void Pause() { alSourcePause(source); }

    /// The output frame that leaves the device now.
    std::int64_t Heard() const
    {
        if (!getOffset) {
            ALint offset = 0;
            alGetSourcei(source, AL_SAMPLE_OFFSET, &offset);
            return base + offset;
        }
        // The offset has its whole frames in the upper 32 bits; the latency is in nanoseconds. At
        // 48000 frames per second, a latency of 20 ms takes off 960 frames. Just after the start
        // the result can lie before base.
        std::array<ALint64SOFT, 2> offsetAndLatency{};
        getOffset(source, AL_SAMPLE_OFFSET_LATENCY_SOFT, offsetAndLatency.data());
        return base + (offsetAndLatency[0] >> 32) - offsetAndLatency[1] * Mixer::SamplingRate / 1'000'000'000;
    }

private:
    static constexpr int bufferFrames = 512;

    /// A device may take two of its periods at once, and always finds another. Together they are at least
    /// some 40 ms: a thread that is held up for a moment isn't heard.
    std::size_t BufferCount() const
    {
        ALCint periodsPerSecond = 0;
        alcGetIntegerv(device, ALC_REFRESH, 1, &periodsPerSecond);
        // The lower bound of 10 also covers a device that reports nothing, where the 0 would
        // divide.
        const int period = Mixer::SamplingRate / std::max(periodsPerSecond, 10);
        // Room for three periods, rounded up. At 48000 frames per second and 50 periods, one is
        // 960 frames: 2880 / 512 + 1 gives 6 buffers. At 100 periods it would be 3, and the
        // minimum of 4 holds.
        return static_cast<std::size_t>(std::max(4, 3 * period / bufferFrames + 1));
    }

    void Fill(ALuint buffer)
    {
        std::array<float, bufferFrames * 2> samples;
        mixer.Render(samples.data(), bufferFrames);
        alBufferData(buffer, AL_FORMAT_STEREO_FLOAT32, samples.data(), sizeof samples, Mixer::SamplingRate);
        alSourceQueueBuffers(source, 1, &buffer);
    }
    void Close()
    {
        // Zero when the constructor gave up before making it. The source goes before its buffers,
        // because a buffer that is still queued can't be deleted.
        if (source) {
            alSourceStop(source);
            alDeleteSources(1, &source);
            alDeleteBuffers(static_cast<ALsizei>(buffers.size()), buffers.data());
        }
        // A context mustn't be current when it is destroyed, and the device can be closed only
        // after its context is gone.
        alcMakeContextCurrent(nullptr);
        if (context)
            alcDestroyContext(context);
        alcCloseDevice(device);
    }

    Mixer& mixer;
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    ALuint source = 0;
    std::vector<ALuint> buffers;
    LPALGETSOURCEI64VSOFT getOffset = nullptr;
    std::int64_t base = 0; ///< The first output frame of the queue.
};

/// Keeps the mixer going in real time while there is no device, so that a music's beats go on.
class Void
{
public:
    explicit Void(Mixer& mixer) : mixer(mixer) {}
    void Feed()
    {
        const auto now = Clock::now();
        const std::chrono::duration<double> passed = now - last;
        last = now;
        std::array<float, 2048> samples;
        // The buffer holds 1024 stereo frames, so a longer time is rendered in parts: 2500 frames
        // as 1024, 1024 and 452.
        for (auto left = static_cast<int>(passed.count() * Mixer::SamplingRate); left > 0; left -= 1024)
            mixer.Render(samples.data(), std::min(left, 1024));
    }

private:
    Mixer& mixer;
    Clock::time_point last = Clock::now();
};

class OpenAlDriver final : public AudioDriver
{
public:
    explicit OpenAlDriver(Mixer& mixer)
        : mixer(mixer), output(std::make_unique<Output>(mixer)), thread([this] { Run(); })
    {
    }
    ~OpenAlDriver() override
    {
        // The loop sees this after its current round. Joining comes before any member is
        // destroyed, since the thread uses them all.
        isStopping = true;
        thread.join();
    }

    std::int64_t Update() override
    {
        const std::lock_guard guard(lock);
        // The device tells its place in steps; between them time goes on evenly.
        std::int64_t now = heard;
        if (!isSuspended) {
            const std::chrono::duration<double> since = Clock::now() - heardAt;
            // At most 50 ms are added to the last known place, so the time doesn't run away if the
            // thread is held up.
            now += static_cast<std::int64_t>(std::min(since.count(), 0.05) * Mixer::SamplingRate);
        }
        // Nothing can be heard that hasn't been rendered, and a device that restarts or corrects
        // its latency mustn't turn the time back.
        return told = std::max(told, std::min(now, mixer.Position()));
    }
    void SetSuspended(bool suspended) override { isSuspended = suspended; }

private:
    void Run()
    {
        output->Start();
        while (!isStopping) {
            if (isSuspended) {
                if (output)
                    output->Pause();
                else
                    nothing.emplace(mixer);
            } else if (output && !output->Feed()) {
                LogWarning("the device for sound is gone; the app goes on without");
                output.reset();
                // Whenever there is no output there must be a Void, as the next round uses it
                // unasked.
                nothing.emplace(mixer);
                nextTry = Clock::now() + std::chrono::seconds(1);
            } else if (!output) {
                nothing->Feed();
                TryAgain();
            }
            Note();
            // Short against a buffer, which lasts over 10 ms at 48000 frames per second, so used
            // ones are refilled in time.
            std::this_thread::sleep_for(std::chrono::milliseconds(4));
        }
        output.reset();
    }

    /// The beats don't wait for a device that opens.
    void TryAgain()
    {
        using namespace std::chrono_literals;
        if (!opening.valid()) {
            // Opening runs on another thread and is looked at once per round, without waiting.
            // Only one attempt is under way at a time: the future stays valid until its result is
            // taken.
            if (Clock::now() >= nextTry)
                opening = std::async(std::launch::async, [this] { return std::make_unique<Output>(mixer); });
            return;
        }
        if (opening.wait_for(0s) != std::future_status::ready)
            return;
        // Set before the result is taken, so that a failure, which get() throws, is followed by a
        // second's pause.
        nextTry = Clock::now() + 1s;
        try {
            output = opening.get();
            output->Start();
        } catch (const std::exception&) {
            // Still none.
        }
    }

    void Note()
    {
        // Asked outside the lock, so that a slow device doesn't hold up the main thread in Update.
        const std::int64_t now = output ? output->Heard() : mixer.Position();
        const std::lock_guard guard(lock);
        // An unchanged place keeps its old time, and Update goes on counting from when it was
        // first seen. While suspended the time is renewed all the same, or the sound would seem to
        // leap ahead on its return.
        if (now == heard && !isSuspended)
            return;
        heard = now;
        heardAt = Clock::now();
    }

    Mixer& mixer;
    std::unique_ptr<Output> output;
    std::optional<Void> nothing;
    // Its destructor waits for an attempt that is still running, so the driver's end may take as
    // long as opening a device.
    std::future<std::unique_ptr<Output>> opening;
    Clock::time_point nextTry;

    std::mutex lock;
    std::int64_t heard = 0;
    Clock::time_point heardAt = Clock::now();
    std::int64_t told = 0; ///< What the main thread knows: it never goes back.

    std::atomic<bool> isStopping = false;
    std::atomic<bool> isSuspended = false;
    // Must stay the last member: the thread starts in the constructor and uses the others at once.
    std::thread thread;
};

} // namespace

// Throws when no device can be opened at the start; a loss later on is handled by the thread.
std::unique_ptr<AudioDriver> MakeOpenAlDriver(Mixer& mixer)
{
    return std::make_unique<OpenAlDriver>(mixer);
}

} // namespace engine
