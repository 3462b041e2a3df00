/*
 * Stores compressed sound as one block with a table of its packets, and plays it from any frame.
 * `FromFile` collects the packets of a media file and has `Measure` correct their lengths; `Write`
 * and `Read` turn the result into a block and back. `EncodedReader` adds up the table to learn
 * where each packet starts and sends that place along as the timestamp. The decoder hands it back
 * with the samples, which tells the reader where they belong, even after a seek or a broken
 * packet.
 */
#include "engine/sound/EncodedSound.h"

#include "engine/codec/Reader.h"
#include "engine/codec/Writer.h"
#include "engine/sound/MediaFile.h"

extern "C" {
#include <libavutil/intreadwrite.h>
#include <libswresample/swresample.h>
}

#include <algorithm>
#include <cstring>

namespace engine {

namespace {

/// Codecs whose packets can be decoded from anywhere, after some others before them.
struct Codec
{
    std::string_view name;
    AVCodecID id;
    int lead; ///< How many packets it needs before its output is exact.
};
// The names must be those that `avcodec_get_name` gives, because `FromFile` stores these and they
// are looked up here.
constexpr Codec Codecs[] = {
    {"vorbis", AV_CODEC_ID_VORBIS, 3}, {"opus", AV_CODEC_ID_OPUS, 8}, {"flac", AV_CODEC_ID_FLAC, 0},
    {"mp3", AV_CODEC_ID_MP3, 10},      {"aac", AV_CODEC_ID_AAC, 3},
};

const Codec& FindCodec(std::string_view name)
{
    const auto* found = std::ranges::find(Codecs, name, &Codec::name);
    if (found == std::end(Codecs))
        throw std::runtime_error("sound in the unknown form \"" + std::string(name) + "\"");
    return *found;
}

using SwrPtr = std::unique_ptr<SwrContext, FreeAv<swr_free>>;

// Wraps one FFmpeg decoder: packets go in with `Send`, frames come out of `Receive` until it gives
// none. There is a single frame object, so a received frame is valid only until the next
// `Receive`.
class Decoder
{
public:
    explicit Decoder(const EncodedSound& sound) : packet(av_packet_alloc()), frame(av_frame_alloc())
    {
        const AVCodec* codec = avcodec_find_decoder(FindCodec(sound.codec).id);
        if (!codec)
            throw std::runtime_error("no decoder for " + sound.codec);
        context.reset(avcodec_alloc_context3(codec));
        context->sample_rate = sound.samplingRate;
        av_channel_layout_default(&context->ch_layout, sound.channels);
        // The context frees this memory itself, so it must come from FFmpeg's allocator. The
        // zeroed padding is there because decoders may read a little past the end.
        context->extradata =
            static_cast<std::uint8_t*>(av_mallocz(sound.head.size() + AV_INPUT_BUFFER_PADDING_SIZE));
        context->extradata_size = static_cast<int>(sound.head.size());
        std::ranges::copy(sound.head, context->extradata);
        // Timestamps count frames of the sound, so no conversion is needed between `Send` and
        // `Receive`.
        context->pkt_timebase = {1, sound.samplingRate};
        if (const int result = avcodec_open2(context.get(), codec, nullptr); result < 0)
            throw MediaError("can't decode " + sound.codec, result);
    }

    // Needed before a jump, so that nothing of the old place is mixed into the new one, and after
    // `SendEnd`, since a drained decoder takes no more packets until then.
    void Flush() { avcodec_flush_buffers(context.get()); }
    /// A broken packet is left out: those after it may be good.
    void Send(std::span<const std::uint8_t> data, std::int64_t place)
    {
        // The packet gets a buffer of its own with padding behind it; in `data` the next packet
        // may follow at once.
        if (av_new_packet(packet.get(), static_cast<int>(data.size())) < 0)
            return;
        std::ranges::copy(data, packet->data);
        packet->pts = place;
        // The result is ignored on purpose: a refused packet gives no frames, and
        // `EncodedReader::Read` fills the hole with silence.
        avcodec_send_packet(context.get(), packet.get());
        av_packet_unref(packet.get());
    }
    void SendEnd() { avcodec_send_packet(context.get(), nullptr); }
    /// The next decoded frame, or none.
    AVFrame* Receive()
    {
        // Wanting more data, being at the end and failing all give null here; `DecodeMore` reacts
        // to each by sending the next packet.
        return avcodec_receive_frame(context.get(), frame.get()) == 0 ? frame.get() : nullptr;
    }

private:
    DecoderPtr context;
    PacketPtr packet;
    FramePtr frame;
};

/// Turns whatever a decoder gives into interleaved stereo floats.
class Converter
{
public:
    void Run(AVFrame& frame, int samplingRate, std::vector<float>& out)
    {
        if (!context || frame.format != format || frame.ch_layout.nb_channels != channels)
            Prepare(frame, samplingRate);
        out.resize(static_cast<std::size_t>(frame.nb_samples) * 2);
        auto* to = reinterpret_cast<std::uint8_t*>(out.data());
        // Interleaved output has a single plane, so one pointer is enough. The rate is the same on
        // both sides, so as many frames come out as go in.
        const int count =
            swr_convert(context.get(), &to, frame.nb_samples,
                        const_cast<const std::uint8_t**>(frame.extended_data), frame.nb_samples);
        // A failed conversion gives a negative count and leaves `out` empty.
        out.resize(static_cast<std::size_t>(std::max(count, 0)) * 2);
    }

private:
    /// Also needed on the way: damaged data may change its form.
    void Prepare(AVFrame& frame, int samplingRate)
    {
        format = frame.format;
        channels = frame.ch_layout.nb_channels;
        AVChannelLayout stereo;
        av_channel_layout_default(&stereo, 2);
        SwrContext* made = nullptr;
        int result = swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_FLT, samplingRate, &frame.ch_layout,
                                         static_cast<AVSampleFormat>(format), samplingRate, 0, nullptr);
        // Taken over before the result is looked at, so that the context is freed even when the
        // setup fails.
        context.reset(made);
        if (result >= 0)
            result = swr_init(made);
        if (result < 0)
            throw MediaError("can't convert the sound", result);
    }

    SwrPtr context;
    int format = -1;
    int channels = 0;
};

// Holds one decoded frame at a time: `samples` covers the places from `first` up to `first +
// Held()`, while `at` is where the next `Read` goes on. `Seek` only picks the packet to start
// from; the decoding happens in `Read`.
class EncodedReader final : public WaveReader
{
public:
    explicit EncodedReader(EncodedSound value) : sound(std::move(value)), decoder(sound)
    {
        // Counting starts below zero, so that place 0 is the first frame that is heard. With a
        // skip of 312 and packets of 1024 frames, the packets start at -312, 712 and 1736.
        std::int64_t frame = -sound.skip;
        std::size_t offset = 0;
        std::size_t longest = 0;
        places.reserve(sound.packets.size());
        for (const EncodedSound::Packet& packet : sound.packets) {
            places.push_back({frame, offset});
            frame += packet.frames;
            offset += packet.size;
            longest = std::max(longest, static_cast<std::size_t>(packet.frames));
        }
        // Room for the longest packet in stereo, so that playing seldom has to allocate.
        samples.reserve(longest * 2);
    }

    int SamplingRate() const override { return sound.samplingRate; }
    std::int64_t Length() const override { return sound.frames; }

    void Seek(std::int64_t target) override
    {
        at = std::clamp<std::int64_t>(target, 0, sound.frames);
        // A short jump within the held samples costs no decoding.
        if (at >= first && at < first + Held())
            return;
        const auto after = std::ranges::upper_bound(places, at, {}, &Place::frame);
        // One step back from the first packet that starts after `at` gives the packet that
        // contains it; the codec's lead goes further back. For "aac" with packets at -1024, 0,
        // 1024 and so on, frame 5000 lies in packet 5, and decoding starts at packet 2. Near the
        // front it starts at packet 0.
        next = static_cast<std::size_t>(
            std::max<std::ptrdiff_t>(after - places.begin() - 1 - FindCodec(sound.codec).lead, 0));
        decoder.Flush();
        // With nothing held at `at`, `Read` decodes first. An older `first` beyond `at` would look
        // like a hole and be filled with silence.
        first = at;
        samples.clear();
        isDrained = false;
    }

    int Read(float* out, int frames) override
    {
        // Cuts off what the last packet holds beyond the sound's length.
        frames = static_cast<int>(std::min<std::int64_t>(frames, sound.frames - at));
        int done = 0;
        while (done < frames) {
            // Also passes over the lead packets after a seek: their samples end before `at`, so
            // they are replaced until a frame reaches it.
            if (at >= first + Held()) {
                if (!DecodeMore())
                    break;
                continue;
            }
            if (at < first) { // A broken packet has left a hole.
                // If `at` is 2048 and the next samples start at 3072, 1024 frames of silence keep
                // the rest at its right time.
                const auto gap = static_cast<int>(std::min<std::int64_t>(first - at, frames - done));
                std::fill_n(out + done * 2, gap * 2, 0.0F);
                done += gap;
                at += gap;
                continue;
            }
            const auto count = static_cast<int>(std::min<std::int64_t>(first + Held() - at, frames - done));
            // The held frame may start before `at`, as after a seek; its first `at - first` frames
            // are left out.
            std::copy_n(samples.begin() + (at - first) * 2, count * 2, out + done * 2);
            done += count;
            at += count;
        }
        return done;
    }

private:
    struct Place
    {
        std::int64_t frame;
        std::size_t offset;
    };

    std::int64_t Held() const { return static_cast<std::int64_t>(samples.size() / 2); }

    /// Replaces the held samples by the next ones.
    bool DecodeMore()
    {
        while (true) {
            // Asks for output before sending more, since one packet may give several frames and a
            // full decoder refuses new ones.
            if (AVFrame* frame = decoder.Receive()) {
                // Without a timestamp the samples can't be placed.
                if (frame->pts == AV_NOPTS_VALUE)
                    continue;
                first = frame->pts;
                converter.Run(*frame, sound.samplingRate, samples);
                return true;
            }
            if (next < sound.packets.size()) {
                decoder.Send(sound.data.subspan(places[next].offset, sound.packets[next].size),
                             places[next].frame);
                ++next;
            } else if (!std::exchange(isDrained, true)) {
                // Sent once, after the last packet, to get the frames that the decoder still holds
                // back. Once these are out too, the reader is at its end until `Seek` clears
                // `isDrained`.
                decoder.SendEnd();
            } else {
                return false;
            }
        }
    }

    // Must stand before `decoder`, which is built from it.
    EncodedSound sound;
    Decoder decoder;
    Converter converter;
    std::vector<Place> places;
    std::size_t next = 0;
    std::int64_t at = 0;
    std::int64_t first = 0; ///< Where the held samples start.
    std::vector<float> samples;
    bool isDrained = false;
};

/// Sets the packets' lengths to what really comes out of them. Most codecs only give less at the start; with
/// Vorbis, whose packets differ in length, files don't tell it right.
void Measure(EncodedSound& sound)
{
    Decoder decoder(sound);
    std::size_t offset = 0;
    for (EncodedSound::Packet& packet : sound.packets) {
        decoder.Send(sound.data.subspan(offset, packet.size), 0);
        offset += packet.size;
        const AVFrame* frame = decoder.Receive();
        // For other codecs only the packets before the first output get the length 0; from here on
        // the file's lengths stay. Vorbis goes on to the last packet.
        if (frame && sound.codec != "vorbis")
            return;
        packet.frames = frame ? static_cast<std::uint32_t>(frame->nb_samples) : 0;
    }
}

} // namespace

std::vector<std::uint8_t> EncodedSound::Write() const
{
    codec::Writer out;
    // The number and order of these eight parts must match `Read`.
    out.Array(8);
    out.String(codec);
    out.I32(samplingRate);
    out.I32(channels);
    out.I64(skip);
    out.I64(frames);
    out.Binary(head);
    // A flat list with two numbers for each packet: 10 packets make 20 entries, which `Read`
    // halves again.
    out.Array(packets.size() * 2);
    for (const Packet& packet : packets) {
        out.U32(packet.size);
        out.U32(packet.frames);
    }
    out.Binary(data);
    return {out.View().begin(), out.View().end()};
}

EncodedSound EncodedSound::Read(std::span<const std::uint8_t> block)
{
    codec::Reader in(block);
    if (in.Array() != 8)
        throw std::runtime_error("no encoded sound");
    EncodedSound sound;
    sound.codec = in.String();
    sound.samplingRate = in.I32();
    sound.channels = in.I32();
    sound.skip = in.I64();
    sound.frames = in.I64();
    sound.head = in.Binary();
    // 64 bits, so that the sum of many 32-bit sizes can't wrap around and match by chance.
    std::uint64_t size = 0;
    for (std::uint32_t left = in.Array() / 2; left > 0; --left) {
        Packet& packet = sound.packets.emplace_back();
        packet.size = in.U32();
        packet.frames = in.U32();
        size += packet.size;
    }
    sound.data = in.Binary();
    // Called only because it throws on an unknown codec.
    FindCodec(sound.codec);
    // As the sizes add up to exactly the data, each packet that `EncodedReader` cuts out lies
    // within it.
    if (sound.samplingRate <= 0 || sound.channels < 1 || sound.channels > 8 || sound.skip < 0 ||
        sound.frames < 0 || size != sound.data.size())
        throw std::runtime_error("an encoded sound whose parts don't fit together");
    return sound;
}

EncodedSound EncodedSound::FromFile(const MediaFile& file, std::vector<std::uint8_t>& memory)
{
    const AVStream* stream = file.Find(AVMEDIA_TYPE_AUDIO);
    if (!stream)
        throw std::runtime_error("there is no sound in it");
    const AVCodecParameters& parameters = *stream->codecpar;
    EncodedSound sound;
    sound.codec = avcodec_get_name(parameters.codec_id);
    sound.samplingRate = parameters.sample_rate;
    sound.channels = parameters.ch_layout.nb_channels;
    const AVRational frameTime{1, sound.samplingRate};
    const auto headSize = static_cast<std::size_t>(parameters.extradata_size);
    memory.assign(parameters.extradata, parameters.extradata + headSize);
    const PacketPtr packet(av_packet_alloc());
    // Reads the file on to its end. The unref stands in the loop's head so that packets of other
    // streams are released too.
    for (; av_read_frame(file.Get(), packet.get()) >= 0; av_packet_unref(packet.get())) {
        if (packet->stream_index != stream->index)
            continue;
        std::size_t size = 0;
        const std::uint8_t* skipped = av_packet_get_side_data(packet.get(), AV_PKT_DATA_SKIP_SAMPLES, &size);
        // The side data starts with the number of frames to drop at the front, as a little-endian
        // 32-bit number. Only the first packet's counts.
        if (skipped && size >= 4 && sound.packets.empty())
            sound.skip = AV_RL32(skipped);
        memory.insert(memory.end(), packet->data, packet->data + packet->size);
        // A packet of 20 ms in a time base of 1/1000 becomes 960 frames at 48000 Hz.
        const auto frames = av_rescale_q(packet->duration, stream->time_base, frameTime);
        sound.packets.push_back(
            {static_cast<std::uint32_t>(packet->size), static_cast<std::uint32_t>(frames)});
        sound.frames += frames;
    }
    // The spans are made only now, because `memory` may have moved each time it grew.
    sound.head = std::span(memory).first(headSize);
    sound.data = std::span(memory).subspan(headSize);
    // Needs `head` and `data`, and must come before the sum below, since it changes the packets'
    // lengths. Its decoder also throws on a codec that isn't in the table.
    Measure(sound);
    // Counts as `EncodedReader` does: three packets of 1024 frames with a skip of 312 give 2760.
    sound.frames = -sound.skip;
    for (const Packet& each : sound.packets)
        sound.frames += each.frames;
    if (stream->duration != AV_NOPTS_VALUE)
        sound.frames = std::min(sound.frames, av_rescale_q(stream->duration, stream->time_base, frameTime));
    return sound;
}

std::unique_ptr<WaveReader> OpenEncodedSound(EncodedSound sound)
{
    return std::make_unique<EncodedReader>(std::move(sound));
}

} // namespace engine
