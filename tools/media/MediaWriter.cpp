/*
 * Encodes pictures and stereo sound with FFmpeg's libraries and collects the finished file in a
 * memory buffer. The constructor opens the encoders, adds the cues as chapters and writes the
 * head; pictures and sound then pass through their encoder into the shared container. Sound is
 * held back until it fills an encoder's frame. Finish sends what is left, empties the encoders and
 * hands over the bytes, so it comes last and only once.
 */
#include "tools/media/MediaWriter.h"

extern "C" {
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <cmath>
#include <utility>

namespace k7n {

using engine::MediaError;

namespace {

// FFmpeg's functions report failure as a negative number; zero and above are success.
void Check(int result, const char* what)
{
    if (result < 0)
        throw MediaError(what, result);
}

/// The first that the encoder takes and `PutSamples` can write.
AVSampleFormat SampleFormatFor(const AVCodec& encoder)
{
    // The encoder's list ends with AV_SAMPLE_FMT_NONE. An encoder without a list ends up at the
    // exception too.
    for (const auto* format = encoder.sample_fmts; format && *format != AV_SAMPLE_FMT_NONE; ++format) {
        if (*format == AV_SAMPLE_FMT_FLTP || *format == AV_SAMPLE_FMT_S16)
            return *format;
    }
    throw std::runtime_error(std::string("samples can't be written for ") + encoder.name);
}

// Expects interleaved stereo with two floats for each of the frame's nb_samples. FLTP keeps each
// side in a plane of its own, so left and right are pulled apart; S16 is interleaved already and
// keeps the order.
void PutSamples(AVFrame& frame, std::span<const float> samples)
{
    const auto count = static_cast<std::size_t>(frame.nb_samples);
    if (frame.format == AV_SAMPLE_FMT_FLTP) {
        for (std::size_t side = 0; side < 2; ++side) {
            auto* to = reinterpret_cast<float*>(frame.data[side]);
            for (std::size_t i = 0; i < count; ++i)
                to[i] = samples[i * 2 + side];
        }
        return;
    }
    auto* to = reinterpret_cast<std::int16_t*>(frame.data[0]);
    // Clamped before scaling, as a sample beyond full scale wouldn't fit 16 bits: 1.5 becomes
    // 32767 and -1.5 becomes -32767.
    for (std::size_t i = 0; i < count * 2; ++i)
        to[i] = static_cast<std::int16_t>(std::lround(std::clamp(samples[i], -1.0F, 1.0F) * 32767));
}

// The width stays 0, so the writer opens no picture track.
std::vector<std::uint8_t> EncodeSound(std::span<const float> samples, int rate, const char* container,
                                      const char* codec)
{
    MediaWriter::Settings settings;
    settings.container = container;
    settings.soundCodec = codec;
    settings.samplingRate = rate;
    MediaWriter writer(settings);
    writer.AddSound(samples);
    return writer.Finish();
}

} // namespace

MediaWriter::MediaWriter(const Settings& value) : settings(value)
{
    // This level holds for the whole process, not just for this writer.
    av_log_set_level(AV_LOG_ERROR);
    Check(avformat_alloc_output_context2(&context, nullptr, settings.container.c_str(), nullptr),
          "can't write this kind of file");
    // Keeps library versions and other changing data out of the file, so that the same input can
    // give the same bytes.
    context->flags |= AVFMT_FLAG_BITEXACT;
    if (settings.width > 0) {
        OpenTrack(pictures, "libx264", [this](AVCodecContext& encoder) {
            encoder.width = settings.width;
            encoder.height = settings.height;
            encoder.pix_fmt = AV_PIX_FMT_YUV420P;
            encoder.time_base = {1, settings.framesPerSecond};
            encoder.framerate = {settings.framesPerSecond, 1};
            // A key picture comes at least once a second, so a jump has at most that much to
            // decode.
            encoder.gop_size = settings.framesPerSecond; // Loops jump back: that must be quick.
            av_opt_set(encoder.priv_data, "preset", "veryfast", 0);
            av_opt_set_int(encoder.priv_data, "crf", settings.quality, 0);
        });
        // The size stays the same; only the colours are converted, from four bytes a pixel to the
        // planes that the encoder takes.
        scaler = sws_getContext(settings.width, settings.height, AV_PIX_FMT_RGB0, settings.width,
                                settings.height, AV_PIX_FMT_YUV420P, SWS_BILINEAR, nullptr, nullptr, nullptr);
    }
    if (!settings.soundCodec.empty()) {
        OpenTrack(sound, settings.soundCodec.c_str(), [this](AVCodecContext& encoder) {
            encoder.sample_rate = settings.samplingRate;
            encoder.sample_fmt = SampleFormatFor(*encoder.codec);
            encoder.time_base = {1, settings.samplingRate};
            av_channel_layout_default(&encoder.ch_layout, 2);
            // Asks for constant quality in place of a bit rate. FF_QP2LAMBDA is the unit of this
            // field, so the quality is 5.
            encoder.flags |= AV_CODEC_FLAG_QSCALE;
            encoder.global_quality = 5 * FF_QP2LAMBDA;
        });
    }
    // Streams and chapters must be in the context before the head is written, as it describes
    // them.
    AddCues();
    Check(avio_open_dyn_buf(&context->pb), "can't write into memory");
    Check(avformat_write_header(context, nullptr), "can't write the file's head");
}

MediaWriter::~MediaWriter()
{
    // Finish takes `pb` away, so the buffer is released here only if the file was never finished.
    if (context->pb) {
        std::uint8_t* buffer = nullptr;
        avio_close_dyn_buf(context->pb, &buffer);
        av_free(buffer);
    }
    avformat_free_context(context);
    sws_freeContext(scaler);
}

// The order matters: settings and flags count only if they are set before avcodec_open2, and the
// stream's parameters are copied after it, because opening creates the codec's header data.
void MediaWriter::OpenTrack(Track& track, const char* codecName, auto setUp)
{
    const AVCodec* codec = avcodec_find_encoder_by_name(codecName);
    if (!codec)
        throw std::runtime_error(std::string("no encoder ") + codecName);
    track.encoder.reset(avcodec_alloc_context3(codec));
    track.frame.reset(av_frame_alloc());
    setUp(*track.encoder);
    track.encoder->flags |= AV_CODEC_FLAG_BITEXACT;
    // Such containers hold the codec's header once in the file's head, so the encoder mustn't put
    // it into the packets.
    if (context->oformat->flags & AVFMT_GLOBALHEADER)
        track.encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    Check(avcodec_open2(track.encoder.get(), codec, nullptr), codecName);
    track.stream = avformat_new_stream(context, codec);
    // Only a wish: writing the head may change the stream's time base, which is why Encode
    // converts the times.
    track.stream->time_base = track.encoder->time_base;
    track.stream->avg_frame_rate = track.encoder->framerate;
    Check(avcodec_parameters_from_context(track.stream->codecpar, track.encoder.get()), codecName);
}

void MediaWriter::AddCues()
{
    if (settings.cues.empty())
        return;
    // Allocated with FFmpeg's own functions, since avformat_free_context releases the chapters
    // together with the context.
    context->chapters = static_cast<AVChapter**>(av_calloc(settings.cues.size(), sizeof(AVChapter*)));
    for (const MovieCue& cue : settings.cues) {
        auto* chapter = static_cast<AVChapter*>(av_mallocz(sizeof(AVChapter)));
        chapter->id = context->nb_chapters + 1;
        chapter->time_base = {1, 1000};
        // In milliseconds, matching the time base above: a cue at 1.5 seconds becomes 1500. Start
        // and end are equal, as a cue is a moment.
        chapter->start = chapter->end = std::llround(cue.seconds * 1000);
        av_dict_set(&chapter->metadata, "title", cue.name.c_str(), 0);
        context->chapters[context->nb_chapters++] = chapter;
    }
}

void MediaWriter::AddPicture(std::span<const std::uint8_t> pixels)
{
    // sws_scale gets a bare pointer and would read past a picture that is too small. 640 by 360
    // pixels need 921600 bytes.
    if (pixels.size() !=
        static_cast<std::size_t>(settings.width) * static_cast<std::size_t>(settings.height) * 4)
        throw std::invalid_argument("a picture of the movie has another size");
    // Encode clears the frame after sending it, so size and format are set anew each time, before
    // the buffer is requested.
    AVFrame& frame = *pictures.frame;
    frame.width = settings.width;
    frame.height = settings.height;
    frame.format = AV_PIX_FMT_YUV420P;
    Check(av_frame_get_buffer(&frame, 0), "no memory for a picture");
    const std::uint8_t* from = pixels.data();
    const int stride = settings.width * 4;
    sws_scale(scaler, &from, &stride, 0, settings.height, frame.data, frame.linesize);
    // The time base is one picture, so the count is the time: at 30 pictures a second, number 45
    // is shown at 1.5 seconds.
    frame.pts = pictures.next++;
    Encode(pictures, &frame);
}

void MediaWriter::AddSound(std::span<const float> samples)
{
    waiting.insert(waiting.end(), samples.begin(), samples.end());
    const int wanted = sound.encoder->frame_size;
    // A frame size of 0 means that the encoder takes any length. Sizes here count samples for each
    // side, hence the factors of 2.
    const auto step = static_cast<std::size_t>(wanted > 0 ? wanted : 4096);
    std::size_t at = 0;
    for (; waiting.size() / 2 - at >= step; at += step)
        SendSound({waiting.data() + at * 2, step * 2});
    // With a step of 4096, 10000 waiting pairs give two frames, and 1808 pairs stay for the next
    // call or for Finish.
    waiting.erase(waiting.begin(), waiting.begin() + static_cast<std::ptrdiff_t>(at * 2));
}

void MediaWriter::SendSound(std::span<const float> samples)
{
    AVFrame& frame = *sound.frame;
    frame.nb_samples = static_cast<int>(samples.size() / 2);
    frame.format = sound.encoder->sample_fmt;
    frame.sample_rate = settings.samplingRate;
    av_channel_layout_default(&frame.ch_layout, 2);
    Check(av_frame_get_buffer(&frame, 0), "no memory for sound");
    PutSamples(frame, samples);
    frame.pts = sound.next;
    // Time is counted in samples, so the next frame starts right where this one ends.
    sound.next += frame.nb_samples;
    Encode(sound, &frame);
}

// Sends one frame and writes the packets that are ready, which may be none or several. A null
// frame tells the encoder that no more will come, and the loop then fetches all it has held back.
void MediaWriter::Encode(Track& track, AVFrame* frame)
{
    Check(avcodec_send_frame(track.encoder.get(), frame), "can't encode");
    // The encoder holds its own reference to the data, so the frame can be cleared for the next
    // use.
    if (frame)
        av_frame_unref(frame);
    const engine::PacketPtr packet(av_packet_alloc());
    while (avcodec_receive_packet(track.encoder.get(), packet.get()) >= 0) {
        av_packet_rescale_ts(packet.get(), track.encoder->time_base, track.stream->time_base);
        packet->stream_index = track.stream->index;
        // Takes over the packet's data and leaves it blank, ready for the next round. It also
        // sorts pictures and sound by time.
        Check(av_interleaved_write_frame(context, packet.get()), "can't write");
    }
}

std::vector<std::uint8_t> MediaWriter::Finish()
{
    // The remainder may be shorter than the encoder's frame size, which is allowed only for the
    // last frame.
    if (!waiting.empty())
        SendSound(waiting);
    for (Track* track : {&pictures, &sound}) {
        if (track->encoder)
            Encode(*track, nullptr);
    }
    Check(av_write_trailer(context), "can't write the file's end");
    std::uint8_t* buffer = nullptr;
    // `pb` is set to null so that the destructor doesn't close the buffer a second time. The bytes
    // belong to the caller from here on, hence the copy and av_free.
    const int size = avio_close_dyn_buf(std::exchange(context->pb, nullptr), &buffer);
    std::vector<std::uint8_t> file(buffer, buffer + size);
    av_free(buffer);
    return file;
}

std::vector<std::uint8_t> EncodeOgg(std::span<const float> samples, int samplingRate)
{
    return EncodeSound(samples, samplingRate, "ogg", "libvorbis");
}

// FFmpeg's FLAC encoder takes no float samples, so they are rounded to 16 bits first.
std::vector<std::uint8_t> EncodeFlac(std::span<const float> samples, int samplingRate)
{
    return EncodeSound(samples, samplingRate, "flac", "flac");
}

} // namespace k7n
