#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// The samples of one sound.
struct BankWave
{
    enum class Format
    {
        Pcm16,  ///< Signed 16-bit samples, little-endian, interleaved: for short sounds that start often.
        Encoded ///< Compressed, as `EncodedSound` writes it: decoded while it plays.
    };
    Format format = Format::Pcm16;
    int samplingRate = 48000;
    int channels = 1;
    std::int64_t frames = 0;
    bool isStreamed = false; ///< Its data lies in the bank's second file.
    std::span<const std::uint8_t> data;
};

/// Holds where a selector stands on a label.
struct BankCondition
{
    std::string selector;
    std::string label;
};

/// A wave within a cue. Tracks sound together, or one of them for each start: see `BankCue::Order`.
struct BankTrack
{
    int wave = 0;
    std::int64_t start = 0;
    float volume = 1;
    std::vector<BankCondition> conditions; ///< Sounds only while all of them hold.
};

/// A named moment. One that names a selector sets its global label instead of telling the player.
struct BankMarker
{
    std::int64_t at = 0;
    std::string name;
    std::string selector;
};

/// What a cue does to a whole category when it starts.
struct BankAction
{
    enum class Kind
    {
        LowPass, ///< The highest frequency in hertz that passes; 0 lets all through.
        Volume
    };
    Kind kind = Kind::Volume;
    int category = 0;
    float value = 1;
    int milliseconds = 0;
};

/// Another cue that plays in this one's place where the conditions hold.
struct BankChoice
{
    std::string cue;
    std::vector<BankCondition> conditions;
};

/// A value of the player, by name, that changes how loud a cue is: from `low` at 0 to `high` at 1.
struct BankControl
{
    std::string name;
    float low = 0;
    float high = 1;
};

/// All places in a cue are counted in frames of its own sampling rate, which its waves share.
struct BankCue
{
    enum class Order
    {
        Together,
        InTurn,
        Random
    };

    int id = 0;
    std::string name;
    std::string userData;
    int category = 1;
    int samplingRate = 48000;
    std::int64_t length = 0;
    std::int64_t loopStart = 0;
    std::int64_t loopEnd = 0; ///< 0: plays once.
    float volume = 1;
    int releaseMs = 0;
    int limit = 0; ///< How many of it may sound at a time; the oldest gives way. 0: any number.
    Order order = Order::Together;
    std::vector<BankTrack> tracks;
    std::vector<BankMarker> markers; ///< Sorted by their moments.
    std::vector<BankAction> actions;
    std::vector<BankChoice> choices;
    std::vector<BankControl> controls;

    double bpm = 0; ///< Beats that are told to the player; 0: none.
    int beatsPerBar = 4;
    std::int64_t firstBeat = 0;

    /// Started on the beat of a music, it waits for the next multiple of so many beats, shifted by others.
    double everyBeats = 1;
    double shiftBeats = 0;

    double FramesPerBeat() const { return 60.0 * samplingRate / bpm; }
    /// Going round in less than a hundredth of a second is no sound, only work.
    static std::int64_t ShortestLoop(int samplingRate) { return samplingRate / 100; }
};

/// A selector and the label on which it stands at first.
struct BankSelector
{
    std::string name;
    std::string label;
};

/// The content of a bank file and of the second file that may hold its waves.
class Bank
{
public:
    std::vector<BankWave> waves;
    std::vector<BankCue> cues;
    std::vector<BankSelector> selectors;

    const BankCue* Find(std::string_view name) const;

    using Bytes = std::vector<std::uint8_t>;
    struct Files
    {
        Bytes bank;
        Bytes stream; ///< Empty when no wave is streamed.
    };
    Files Write() const;

    /// Checks everything, so that playing needs no checks. Throws with what is wrong.
    static std::shared_ptr<const Bank> Read(Bytes bank, Bytes stream = {});
    /// Throws if the parts don't fit together.
    void Check() const;

private:
    Bytes bankFile; ///< The waves' data lies in these.
    Bytes streamFile;
};

} // namespace engine
