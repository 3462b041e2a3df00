#include "engine/sound/Bank.h"
#include "engine/sound/MediaFile.h"
#include "engine/sound/SoundSource.h"

extern "C" {
#include <libswresample/swresample.h>
}

#include <algorithm>
#include <cstring>

namespace engine {

namespace {

class PcmWave final : public WaveReader
{
public:
    explicit PcmWave(const BankWave& wave) : wave(wave) {}

    int SamplingRate() const override { return wave.samplingRate; }
    std::int64_t Length() const override { return wave.frames; }
    void Seek(std::int64_t frame) override { at = std::clamp<std::int64_t>(frame, 0, wave.frames); }

    int Read(float* out, int frames) override
    {
        const auto count = static_cast<int>(std::min<std::int64_t>(frames, wave.frames - at));
        const std::uint8_t* from = wave.data.data() + at * wave.channels * 2;
        const int second = wave.channels == 2 ? 2 : 0;
        for (int i = 0; i < count; ++i, from += wave.channels * 2) {
            *out++ = Sample(from);
            *out++ = Sample(from + second);
        }
        at += count;
        return count;
    }

private:
    static float Sample(const std::uint8_t* from)
    {
        std::int16_t value;
        std::memcpy(&value, from, sizeof value);
        return static_cast<float>(value) / 32768;
    }

    BankWave wave;
    std::int64_t at = 0;
};

using SwrPtr = std::unique_ptr<SwrContext, FreeAv<swr_free>>;

class DecodedWave final : public WaveReader
{
public:
    explicit DecodedWave(std::span<const std::uint8_t> bytes)
        : file(bytes), stream(file.Find(AVMEDIA_TYPE_AUDIO)), packet(av_packet_alloc()),
          frame(av_frame_alloc())
    {
        if (!stream)
            throw std::runtime_error("there is no sound in it");
        decoder = MediaFile::OpenDecoder(*stream);
        if (decoder->sample_rate <= 0 || decoder->ch_layout.nb_channels <= 0)
            throw std::runtime_error("its sound has no sampling rate or no channels");
        origin = stream->start_time == AV_NOPTS_VALUE ? 0 : stream->start_time;
        samplingRate = decoder->sample_rate;
    }

    int SamplingRate() const override { return samplingRate; }
    std::int64_t Length() const override
    {
        return stream->duration == AV_NOPTS_VALUE ? -1 : ToFrames(stream->duration);
    }

    void Seek(std::int64_t target) override
    {
        target = std::max<std::int64_t>(target, 0);
        const auto held = static_cast<std::int64_t>(samples.size() / 2);
        if (target < first || target >= first + held) {
            // Codecs need some packets before their output is exact.
            constexpr std::int64_t lead = 8192;
            const AVRational frames{1, samplingRate};
            const std::int64_t from = std::max<std::int64_t>(target - lead, 0);
            av_seek_frame(file.Get(), stream->index, origin + av_rescale_q(from, frames, stream->time_base),
                          AVSEEK_FLAG_BACKWARD);
            avcodec_flush_buffers(decoder.get());
            samples.clear();
            isFirstSinceSeek = true;
            isDrained = false;
        }
        at = target;
    }

    int Read(float* out, int frames) override
    {
        int done = 0;
        while (done < frames) {
            const std::int64_t offset = at - first;
            const std::int64_t left = static_cast<std::int64_t>(samples.size() / 2) - offset;
            if (left <= 0) {
                if (!DecodeMore())
                    break;
                continue;
            }
            if (offset < 0) {
                at = first; // The file has a hole here.
                continue;
            }
            const auto count = static_cast<int>(std::min<std::int64_t>(left, frames - done));
            std::copy_n(samples.begin() + offset * 2, count * 2, out + done * 2);
            done += count;
            at += count;
        }
        return done;
    }

private:
    std::int64_t ToFrames(std::int64_t time) const
    {
        return av_rescale_q(time, stream->time_base, {1, samplingRate});
    }

    /// Replaces the held samples by the next ones.
    bool DecodeMore()
    {
        while (true) {
            const int result = avcodec_receive_frame(decoder.get(), frame.get());
            if (result == 0) {
                Hold();
                return true;
            }
            if (result != AVERROR(EAGAIN) || isDrained)
                return false;
            SendPacket();
        }
    }

    void SendPacket()
    {
        while (av_read_frame(file.Get(), packet.get()) >= 0) {
            const bool isOurs = packet->stream_index == stream->index;
            // A broken packet is left out; the ones after it may be good.
            const bool isTaken = isOurs && avcodec_send_packet(decoder.get(), packet.get()) >= 0;
            av_packet_unref(packet.get());
            if (isTaken)
                return;
        }
        isDrained = true;
        avcodec_send_packet(decoder.get(), nullptr);
    }

    void Hold()
    {
        const std::int64_t next = first + static_cast<std::int64_t>(samples.size() / 2);
        // Only a jump needs the file's own times; between them counting is exact.
        first = isFirstSinceSeek && frame->best_effort_timestamp != AV_NOPTS_VALUE
                    ? ToFrames(frame->best_effort_timestamp - origin)
                    : next;
        isFirstSinceSeek = false;
        PrepareConverter();
        samples.resize(static_cast<std::size_t>(frame->nb_samples) * 2);
        auto* out = reinterpret_cast<std::uint8_t*>(samples.data());
        const int count =
            swr_convert(converter.get(), &out, frame->nb_samples,
                        const_cast<const std::uint8_t**>(frame->extended_data), frame->nb_samples);
        samples.resize(static_cast<std::size_t>(std::max(count, 0)) * 2);
    }

    /// A file may change its form on the way.
    void PrepareConverter()
    {
        if (converter && frame->format == format && frame->ch_layout.nb_channels == channels)
            return;
        format = frame->format;
        channels = frame->ch_layout.nb_channels;
        AVChannelLayout stereo;
        av_channel_layout_default(&stereo, 2);
        SwrContext* made = nullptr;
        int result = swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_FLT, samplingRate, &frame->ch_layout,
                                         static_cast<AVSampleFormat>(format), samplingRate, 0, nullptr);
        converter.reset(made);
        if (result >= 0)
            result = swr_init(made);
        if (result < 0)
            throw MediaError("can't convert the sound", result);
    }

    MediaFile file;
    AVStream* stream;
    PacketPtr packet;
    FramePtr frame;
    DecoderPtr decoder;
    SwrPtr converter;
    int format = -1;
    int channels = 0;
    int samplingRate = 0;
    std::int64_t origin = 0;
    std::int64_t at = 0;
    std::int64_t first = 0; ///< Where the held samples start.
    std::vector<float> samples;
    bool isFirstSinceSeek = true;
    bool isDrained = false;
};

/// A reader together with the bytes that it reads.
class OwningWave final : public WaveReader
{
public:
    explicit OwningWave(std::vector<std::uint8_t> file) : bytes(std::move(file)), wave(bytes) {}
    int SamplingRate() const override { return wave.SamplingRate(); }
    std::int64_t Length() const override { return wave.Length(); }
    void Seek(std::int64_t frame) override { wave.Seek(frame); }
    int Read(float* out, int frames) override { return wave.Read(out, frames); }

private:
    std::vector<std::uint8_t> bytes;
    DecodedWave wave;
};

} // namespace

std::unique_ptr<WaveReader> OpenWave(const BankWave& wave)
{
    if (wave.format == BankWave::Format::Pcm16)
        return std::make_unique<PcmWave>(wave);
    auto reader = std::make_unique<DecodedWave>(wave.data);
    if (reader->SamplingRate() != wave.samplingRate)
        throw std::runtime_error("its sampling rate is not what the bank says");
    return reader;
}

std::unique_ptr<WaveReader> OpenAudioFile(std::vector<std::uint8_t> file)
{
    return std::make_unique<OwningWave>(std::move(file));
}

} // namespace engine
