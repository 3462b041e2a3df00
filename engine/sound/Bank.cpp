/*
 * Turns a sound bank into bytes and back, and refuses banks whose values don't fit together. There
 * are two files, each opened by its mark: the first holds waves, cues and selectors, the second
 * the bytes of streamed waves. Waves have a fixed form in WriteWave and ReadWave, while cues and
 * selectors go through the Visit functions, which FieldWriter and FieldReader share, so that both
 * sides agree on the order of fields. Bank::Write checks before it writes, and Bank::Read checks
 * after all is read.
 */
#include "engine/sound/Bank.h"

#include "engine/codec/Reader.h"
#include "engine/codec/Writer.h"
#include "engine/sound/EncodedSound.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace engine {

namespace {

// The marks stand at the very start as plain characters without a closing zero. The second one
// counts in the places of streamed waves, so the first such wave starts at byte 17.
constexpr std::string_view BankMark = "k7n sound bank 1";
constexpr std::string_view StreamMark = "k7n sound waves 1";

// The order of the fields is the file's. New ones go to the end: older files then keep their defaults.
template <class F>
void Visit(F& fields, BankCondition& c)
{
    fields(c.selector, c.label);
}
template <class F>
void Visit(F& fields, BankTrack& t)
{
    fields(t.wave, t.start, t.volume, t.conditions);
}
template <class F>
void Visit(F& fields, BankMarker& m)
{
    fields(m.at, m.name, m.selector);
}
template <class F>
void Visit(F& fields, BankAction& a)
{
    fields(a.kind, a.category, a.value, a.milliseconds);
}
template <class F>
void Visit(F& fields, BankChoice& c)
{
    fields(c.cue, c.conditions);
}
template <class F>
void Visit(F& fields, BankControl& c)
{
    fields(c.name, c.low, c.high);
}
template <class F>
void Visit(F& fields, BankSelector& s)
{
    fields(s.name, s.label);
}
// The lists in a cue are written item by item, and each item that is a struct comes back to its
// own Visit.
template <class F>
void Visit(F& fields, BankCue& c)
{
    fields(c.id, c.name, c.userData, c.category, c.samplingRate, c.length, c.loopStart, c.loopEnd, c.volume,
           c.releaseMs, c.limit, c.order, c.tracks, c.markers, c.actions, c.choices, c.controls, c.bpm,
           c.beatsPerBar, c.firstBeat, c.everyBeats, c.shiftBeats);
}

// Writes each struct as an array of its fields. The length in front lets FieldReader cope with
// files that have fewer or more fields than it knows.
class FieldWriter
{
public:
    explicit FieldWriter(codec::Writer& out) : out(out) {}

    template <class... T>
    void operator()(T&... fields)
    {
        out.Array(sizeof...(fields));
        (Write(fields), ...);
    }
    // Whatever is none of the plain kinds must be a struct with a Visit; a list takes the overload
    // below. The reference isn't const because the same Visit also serves FieldReader, which
    // changes the fields.
    template <class T>
    void Write(T& value)
    {
        if constexpr (std::is_enum_v<T>)
            out.I32(static_cast<int>(value));
        else if constexpr (std::is_same_v<T, double>)
            out.F64(value);
        else if constexpr (std::is_same_v<T, float>)
            out.F32(value);
        else if constexpr (std::is_integral_v<T>)
            out.I64(value);
        else if constexpr (std::is_same_v<T, std::string>)
            out.String(value);
        else
            Visit(*this, value);
    }
    template <class T>
    void Write(std::vector<T>& list)
    {
        out.Array(list.size());
        for (T& item : list)
            Write(item);
    }

private:
    codec::Writer& out;
};

// The counterpart of FieldWriter. Its branches must know the same kinds of values, or a field
// would be read as something else than was written.
class FieldReader
{
public:
    explicit FieldReader(codec::Reader& in) : in(in) {}

    template <class... T>
    void operator()(T&... fields)
    {
        // `left` counts the values that the file still has for this struct. The fields are read
        // from left to right until it is 0, and the rest stay untouched: a track with two values
        // gets its wave and start and keeps its default volume and conditions.
        std::uint32_t left = in.EnterArray();
        ((left > 0 ? (--left, Read(fields)) : void()), ...);
        // Values beyond the known fields come from a newer form. They are passed over, so that
        // reading goes on at the right place after this struct.
        for (; left > 0; --left)
            in.Skip();
        in.Leave();
    }
    template <class T>
    void Read(T& value)
    {
        // An enum takes whatever number the file holds. CheckWave and CheckCue later turn away an
        // unknown format or order of tracks.
        if constexpr (std::is_enum_v<T>)
            value = static_cast<T>(in.I32());
        else if constexpr (std::is_same_v<T, double>)
            value = in.F64();
        else if constexpr (std::is_same_v<T, float>)
            value = in.F32();
        else if constexpr (std::is_same_v<T, std::int64_t>)
            value = in.I64();
        else if constexpr (std::is_integral_v<T>)
            value = in.I32();
        else if constexpr (std::is_same_v<T, std::string>)
            value = in.String();
        else
            Visit(*this, value);
    }
    template <class T>
    void Read(std::vector<T>& list)
    {
        // Grows by what is there: a count alone must not take memory.
        for (std::uint32_t left = in.EnterArray(); left > 0; --left)
            Read(list.emplace_back());
        in.Leave();
    }

private:
    codec::Reader& in;
};

// The sixth value depends on the fifth: a streamed wave has a pair of start and size there,
// another one its bytes. ReadWave must follow the same order.
void WriteWave(codec::Writer& out, const BankWave& wave, Bank::Bytes& stream)
{
    out.Array(6);
    out.I32(static_cast<int>(wave.format));
    out.I32(wave.samplingRate);
    out.I32(wave.channels);
    out.I64(wave.frames);
    out.Bool(wave.isStreamed);
    if (wave.isStreamed) {
        out.Array(2);
        // The start is the stream's size before this wave is added, so it must be written before
        // the insertion. With 17 bytes there and 1000 to add, this wave starts at 17 and the next
        // at 1017.
        out.U64(stream.size());
        out.U64(wave.data.size());
        stream.insert(stream.end(), wave.data.begin(), wave.data.end());
    } else {
        out.Binary(wave.data);
    }
}

// Gives a view into `stream` and copies nothing, so `stream` must live and stay unchanged as long
// as the wave is used.
std::span<const std::uint8_t> ReadStreamed(codec::Reader& in, const Bank::Bytes& stream)
{
    if (in.Array() != 2)
        throw std::runtime_error("a wave's place in the second file is broken");
    const std::uint64_t start = in.U64();
    const std::uint64_t size = in.U64();
    if (stream.empty())
        throw std::runtime_error("the second file with its waves is missing");
    // Written as a subtraction because start + size could overflow with numbers from a broken
    // file. The first test keeps the subtraction from going below zero. With 100 bytes, start 90
    // and size 20 fail, as only 10 are left.
    if (start > stream.size() || size > stream.size() - start)
        throw std::runtime_error("its second file is too short");
    return std::span(stream).subspan(start, size);
}

BankWave ReadWave(codec::Reader& in, const Bank::Bytes& stream)
{
    BankWave wave;
    // Unlike the structs with a Visit, a wave must have exactly this many values; a new one would
    // make older files unreadable.
    if (in.Array() != 6)
        throw std::runtime_error("a wave has not the six values that it needs");
    wave.format = static_cast<BankWave::Format>(in.I32());
    wave.samplingRate = in.I32();
    wave.channels = in.I32();
    wave.frames = in.I64();
    wave.isStreamed = in.Bool();
    wave.data = wave.isStreamed ? ReadStreamed(in, stream) : in.Binary();
    return wave;
}

/// Says what is wrong with which thing.
class Checker
{
public:
    explicit Checker(std::string what) : what(std::move(what)) {}
    // Throws at the first problem, with a text such as "wave 3: unknown format". Later checks may
    // therefore rely on the earlier ones.
    void Need(bool holds, const char* problem) const
    {
        if (!holds)
            throw std::runtime_error(what + ": " + problem);
    }

private:
    std::string what;
};

bool StartsWith(const Bank::Bytes& file, std::string_view mark)
{
    // The size is compared first, so that a file shorter than the mark isn't read past its end.
    return file.size() >= mark.size() && std::equal(mark.begin(), mark.end(), file.begin());
}

bool IsBetween(double value, double low, double high)
{
    return value >= low && value <= high; // False for what is no number.
}

constexpr int MinRate = 4000;
constexpr int MaxRate = 192'000;
// A day at the highest rate, about 16.6 billion frames. That is too much for 32 bits, but small
// enough that the byte counts computed from it fit in 64.
constexpr std::int64_t MaxFrames = std::int64_t{MaxRate} * 24 * 3600;

void CheckWave(const BankWave& wave, const Checker& check)
{
    using Format = BankWave::Format;
    check.Need(wave.format == Format::Pcm16 || wave.format == Format::Encoded, "unknown format");
    check.Need(IsBetween(wave.samplingRate, MinRate, MaxRate), "impossible sampling rate");
    check.Need(wave.channels == 1 || wave.channels == 2, "neither mono nor stereo");
    check.Need(wave.frames >= 0 && wave.frames <= MaxFrames, "impossible length");
    const auto size = static_cast<std::int64_t>(wave.data.size());
    // Two bytes for each sample: 48000 stereo frames need 192000 bytes. The product can't
    // overflow, since channels and frames were limited just above.
    check.Need(wave.format != Format::Pcm16 || size == wave.frames * wave.channels * 2,
               "length and data differ");
    // Encoded data carries its own sampling rate. It must match the bank's, because CheckTracks
    // compares cues with the bank's value alone.
    if (wave.format == Format::Encoded)
        check.Need(EncodedSound::Read(wave.data).samplingRate == wave.samplingRate,
                   "it has another sampling rate");
}

void CheckTracks(const BankCue& cue, const std::vector<BankWave>& waves, const Checker& check)
{
    for (const BankTrack& track : cue.tracks) {
        // Must come before the next check, which uses the number as an index.
        check.Need(track.wave >= 0 && static_cast<std::size_t>(track.wave) < waves.size(),
                   "a track has no wave");
        // With one rate for the cue and its waves, frames mean the same time in both, and a
        // track's start can be held against the cue's length.
        check.Need(waves[static_cast<std::size_t>(track.wave)].samplingRate == cue.samplingRate,
                   "a track's sampling rate is not the cue's");
        check.Need(track.start >= 0 && track.start <= cue.length, "a track starts outside the cue");
        check.Need(IsBetween(track.volume, 0, 16), "a track's volume is impossible");
    }
}

void CheckBeats(const BankCue& cue, const Checker& check)
{
    // A bpm of 0 passes as a case of its own. The other values are checked even then, so they need
    // possible values in a cue without beats too.
    check.Need(cue.bpm == 0 || IsBetween(cue.bpm, 1, 10'000), "impossible beats per minute");
    check.Need(IsBetween(cue.beatsPerBar, 1, 1000), "impossible beats per bar");
    check.Need(cue.firstBeat >= 0 && cue.firstBeat <= cue.length, "the first beat lies outside the cue");
    check.Need(IsBetween(cue.everyBeats, 1.0 / 256, 10'000) && IsBetween(cue.shiftBeats, 0, 10'000),
               "impossible beats to wait for");
}

void CheckCue(const BankCue& cue, const Bank& bank, const Checker& check)
{
    check.Need(IsBetween(cue.samplingRate, MinRate, MaxRate), "impossible sampling rate");
    check.Need(cue.length >= 0 && cue.length <= MaxFrames, "impossible length");
    // With a loopEnd of 0 the loop isn't checked at all, whatever loopStart says.
    check.Need(cue.loopEnd == 0 || (cue.loopStart >= 0 && cue.loopEnd <= cue.length &&
                                    cue.loopEnd - cue.loopStart >= BankCue::ShortestLoop(cue.samplingRate)),
               "the loop lies outside the cue or is too short");
    check.Need(IsBetween(cue.volume, 0, 16), "impossible volume");
    check.Need(IsBetween(cue.category, -1, 2), "unknown category");
    check.Need(cue.releaseMs >= 0 && cue.limit >= 0, "a negative release or limit");
    // Compares with the first and last of the allowed values, so an order added after Random would
    // be refused until this line names it.
    check.Need(cue.order >= BankCue::Order::Together && cue.order <= BankCue::Order::Random,
               "unknown order of tracks");
    CheckTracks(cue, bank.waves, check);
    CheckBeats(cue, check);
    // Must come before the next check: only in a sorted list are the first and last marker also
    // the lowest and highest. Two markers at the same place are fine.
    check.Need(std::ranges::is_sorted(cue.markers, {}, &BankMarker::at), "markers are not in order");
    check.Need(cue.markers.empty() || (cue.markers.front().at >= 0 && cue.markers.back().at <= cue.length),
               "a marker lies outside the cue");
    for (const BankAction& action : cue.actions)
        check.Need(IsBetween(action.category, 0, 2) && IsBetween(action.value, 0, 100'000) &&
                       action.milliseconds >= 0,
                   "an impossible action");
    for (const BankControl& control : cue.controls)
        check.Need(IsBetween(control.low, 0, 16) && IsBetween(control.high, 0, 16), "an impossible control");
    for (const BankChoice& choice : cue.choices) {
        // The target must exist and have no choices itself. If A leads to B and B has choices, A
        // fails; a cue that names itself fails in the same way.
        const BankCue* target = bank.Find(choice.cue);
        // One step is enough, and so cues can't send each other in circles.
        check.Need(target && target->choices.empty(), "a choice leads to no cue with sound");
    }
}

} // namespace

// Searches from the front, so the first of several cues with the same name wins. The pointer leads
// into `cues` and is valid only until that list changes.
const BankCue* Bank::Find(std::string_view name) const
{
    const auto found = std::ranges::find(cues, name, &BankCue::name);
    return found == cues.end() ? nullptr : &*found;
}

// Returns if all holds and throws at the first problem otherwise. Waves have no name to show, so
// their index stands in the message.
void Bank::Check() const
{
    for (std::size_t i = 0; i < waves.size(); ++i)
        CheckWave(waves[i], Checker("wave " + std::to_string(i)));
    for (const BankCue& cue : cues)
        CheckCue(cue, *this, Checker("cue \"" + cue.name + "\""));
}

Bank::Files Bank::Write() const
{
    // Comes first, so that a bank which Read would refuse for its values is never written.
    Check();
    Files files;
    files.stream.assign(StreamMark.begin(), StreamMark.end());
    codec::Writer out;
    out.Raw({reinterpret_cast<const std::uint8_t*>(BankMark.data()), BankMark.size()});
    out.Array(waves.size());
    for (const BankWave& wave : waves)
        WriteWave(out, wave, files.stream);
    FieldWriter fields(out);
    // Copies, because FieldWriter wants references that aren't const, and this method may not
    // change the bank.
    auto rest = std::pair(cues, selectors);
    fields.Write(rest.first);
    fields.Write(rest.second);
    files.bank = Bytes(out.View().begin(), out.View().end());
    // Only the mark is in it, so no wave added any bytes. Read accepts an empty second file as
    // long as no wave is streamed.
    if (files.stream.size() == StreamMark.size())
        files.stream.clear();
    return files;
}

std::shared_ptr<const Bank> Bank::Read(Bytes bankFile, Bytes streamFile)
{
    const auto bank = std::make_shared<Bank>();
    // The files move into the bank before anything is read, as ReadStreamed gives views into the
    // stream. Views into the parameters would dangle after the return.
    bank->bankFile = std::move(bankFile);
    bank->streamFile = std::move(streamFile);
    // Also makes sure that the file is at least as long as the mark, which the subspan below
    // needs.
    if (!StartsWith(bank->bankFile, BankMark))
        throw std::runtime_error("not a sound bank");
    if (!bank->streamFile.empty() && !StartsWith(bank->streamFile, StreamMark))
        throw std::runtime_error("its second file holds no waves");
    codec::Reader in(std::span(bank->bankFile).subspan(BankMark.size()));
    // Waves, cues, selectors: the same order as in Write, as nothing in the file names the parts.
    for (std::uint32_t left = in.Array(); left > 0; --left)
        bank->waves.push_back(ReadWave(in, bank->streamFile));
    FieldReader fields(in);
    fields.Read(bank->cues);
    fields.Read(bank->selectors);
    // Only now can it be checked, since a choice may lead to a cue that comes later in the file.
    bank->Check();
    return bank;
}

} // namespace engine
