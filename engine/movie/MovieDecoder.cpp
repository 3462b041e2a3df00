/*
 * Decodes movies on a thread of its own and passes them to the owner as a queue of timed steps.
 * The worker goes through the files, converts each frame to RGBA, adds the cue points passed and a
 * newly opened sound track, and waits while the queue is full; an end or error step comes last.
 * The owner looks at the front step, then takes it, which makes room, and can return bitmaps for
 * reuse. What both sides change lies in one block under one lock. The thread shares ownership of
 * that block, so it can outlive the decoder object.
 */
#include "engine/movie/MovieDecoder.h"

#include "engine/core/Loop.h"
#include "engine/sound/MediaFile.h"

extern "C" {
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <cmath>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>

namespace engine {

namespace {

/// Enough to bridge a slow picture; more would only take memory.
constexpr std::size_t PicturesAhead = 4;
// At this limit a picture takes 4096 * 4096 * 4 bytes, or 64 MiB, and several are held at once.
constexpr int LargestSide = 4096;

} // namespace

struct MovieDecoder::Shared
{
    Settings settings;
    std::mutex lock;
    std::condition_variable changed;
    std::deque<MovieStep> steps;
    std::vector<Bitmap> spare;
    bool isStopping = false;

    void Put(MovieStep step)
    {
        std::unique_lock guard(lock);
        // Stopping lifts the limit as well, so a worker waiting for room gets free although nobody
        // takes steps any more.
        changed.wait(guard, [this] { return isStopping || steps.size() < PicturesAhead; });
        steps.push_back(std::move(step));
        changed.notify_all();
    }
    bool IsStopping()
    {
        const std::lock_guard guard(lock);
        return isStopping;
    }
    Bitmap TakeSpare()
    {
        const std::lock_guard guard(lock);
        if (spare.empty())
            return {};
        Bitmap picture = std::move(spare.back());
        spare.pop_back();
        return picture;
    }
    std::filesystem::path File(std::size_t index)
    {
        // Gives a copy, since Append may move the list's contents in memory once the lock is
        // released.
        const std::lock_guard guard(lock);
        return settings.files.at(index);
    }
    /// What plays after a file, or none.
    std::optional<std::size_t> After(std::size_t index)
    {
        // Asked only when a file has ended, so files appended meanwhile are found. With two files
        // and looping the order is 0, 1, 1, 1, until a third is appended.
        const std::lock_guard guard(lock);
        if (index + 1 < settings.files.size())
            return index + 1;
        return settings.loops ? std::optional(index) : std::nullopt;
    }
};

/// What the thread does.
class MovieDecoder::Worker
{
public:
    explicit Worker(Shared& shared) : shared(shared), packet(av_packet_alloc()), frame(av_frame_alloc()) {}
    ~Worker() { sws_freeContext(scaler); }
    Worker(const Worker&) = delete;
    Worker& operator=(const Worker&) = delete;

    void Run()
    {
        std::optional<std::size_t> index = 0;
        for (int first = shared.settings.firstPicture; index && !shared.IsStopping();
             index = shared.After(*index))
            PlayFile(*index, std::exchange(first, 0));
        // Cue points behind the last picture have no picture to travel with, so they go with the
        // end.
        MovieStep step;
        step.kind = MovieStep::Kind::End;
        step.time = offset;
        step.cuePoints = std::move(passed);
        shared.Put(std::move(step));
    }

private:
    void PlayFile(std::size_t index, int firstPicture)
    {
        // A file that loops is still open and only needs rewinding. Its sound track was handed out
        // in the first round and isn't opened again.
        const bool isNew = openIndex != index;
        if (isNew)
            Open(index);
        if (!isNew || firstPicture > 0)
            GoTo(firstPicture);
        const double start = firstPicture / framesPerSecond;
        // Cue points before the start are skipped: starting at 2 seconds leaves out one at 1999 ms
        // and keeps one at 2000.
        nextCue = std::ranges::lower_bound(cuePoints, std::llround(start * 1000), {}, &MovieCuePoint::time);
        const double end = Decode(firstPicture, start);
        passed.insert(passed.end(), nextCue, cuePoints.cend());
        // A round from 2 to 10 seconds adds 8. If the start lies behind the last picture the
        // difference is negative, and one picture's length is added so that time still moves on.
        offset += std::max(end - start, 1 / framesPerSecond);
    }

    void Open(std::size_t index)
    {
        const std::filesystem::path path = shared.File(index);
        file.emplace(path);
        openIndex = index;
        stream = file->Find(AVMEDIA_TYPE_VIDEO);
        if (!stream)
            throw std::runtime_error("there are no pictures in it");
        decoder = MediaFile::OpenDecoder(*stream);
        if (decoder->width <= 0 || decoder->height <= 0 || decoder->width > LargestSide ||
            decoder->height > LargestSide)
            throw std::runtime_error("its pictures have an impossible size");
        const AVRational rate = av_guess_frame_rate(file->Get(), stream, nullptr);
        // The rate is a divisor in many places, so an unknown one becomes 30 and the others are
        // kept within bounds.
        framesPerSecond = rate.num > 0 && rate.den > 0 ? std::clamp(av_q2d(rate), 1.0, 240.0) : 30;
        origin = stream->start_time == AV_NOPTS_VALUE ? 0 : stream->start_time;
        ReadCuePoints();
        if (shared.settings.hasSound && file->Find(AVMEDIA_TYPE_AUDIO))
            sound = OpenAudioFile(path);
    }

    void ReadCuePoints()
    {
        cuePoints.clear();
        for (unsigned i = 0; i < file->Get()->nb_chapters; ++i) {
            const AVChapter& chapter = *file->Get()->chapters[i];
            const AVDictionaryEntry* title = av_dict_get(chapter.metadata, "title", nullptr, 0);
            const std::int64_t milliseconds = av_rescale_q(chapter.start, chapter.time_base, {1, 1000});
            cuePoints.push_back({title ? title->value : "", milliseconds, 1000});
        }
        // Both the search for the first cue point and the walk from picture to picture rely on
        // this order.
        std::ranges::sort(cuePoints, {}, &MovieCuePoint::time);
    }

    /// To the last picture before this one that can be decoded on its own.
    void GoTo(int picture)
    {
        // In the stream's units: picture 50 at 25 per second is 2 seconds, which is 25600 at a
        // time base of 1/12800.
        const double time = picture / framesPerSecond / av_q2d(stream->time_base);
        av_seek_frame(file->Get(), stream->index, origin + std::llround(time), AVSEEK_FLAG_BACKWARD);
        // Drops frames from before the jump, and lets a decoder that was drained at the file's end
        // take packets again.
        avcodec_flush_buffers(decoder.get());
    }

    /// Gives the time at which the file ends.
    double Decode(int firstPicture, double start)
    {
        std::optional<double> end;
        for (bool isDrained = false; !shared.IsStopping();) {
            // Frames are fetched until the decoder has none, then it gets another packet. After
            // the last packet the loop goes on until the frames held back are out as well.
            if (avcodec_receive_frame(decoder.get(), frame.get()) == 0) {
                const double time =
                    frame->best_effort_timestamp == AV_NOPTS_VALUE ? end.value_or(start) : TimeOfFrame();
                const auto number = static_cast<int>(std::lround(time * framesPerSecond));
                end = time + 1 / framesPerSecond;
                // Earlier pictures are decoded only because later ones may build on them; they
                // still count for the end time.
                if (number >= firstPicture)
                    PutPicture(number, time, start);
            } else if (isDrained) {
                break;
            } else {
                isDrained = !SendPacket();
            }
        }
        // Such a movie would loop for ever without a picture.
        if (!end && !shared.IsStopping())
            throw std::runtime_error("none of its pictures can be read");
        return end.value_or(start);
    }

    double TimeOfFrame() const
    {
        return static_cast<double>(frame->best_effort_timestamp - origin) * av_q2d(stream->time_base);
    }

    /// False at the end of the file. A broken packet only costs its own picture.
    bool SendPacket()
    {
        while (av_read_frame(file->Get(), packet.get()) >= 0) {
            const bool isOurs = packet->stream_index == stream->index;
            if (isOurs)
                avcodec_send_packet(decoder.get(), packet.get());
            av_packet_unref(packet.get());
            if (isOurs)
                return true;
        }
        // An empty packet tells the decoder that nothing more follows, so it gives out the frames
        // it still holds.
        avcodec_send_packet(decoder.get(), nullptr);
        return false;
    }

    void PutPicture(int number, double time, double start)
    {
        MovieStep step;
        // A frame at 2.04 in a file started at 2.0, after rounds of 10 seconds, is due at 10.04.
        // Rounding may put the first one just before the start, hence the lower bound.
        step.time = offset + std::max(time - start, 0.0);
        step.number = number;
        step.picture = Convert();
        // Only the first picture after opening carries the track; moving it out leaves none for
        // the others. It is then set to the time of that picture.
        step.sound = std::move(sound);
        if (step.sound)
            step.sound->Seek(std::llround(time * step.sound->SamplingRate()));
        // Times in files are rounded to their units.
        for (; nextCue != cuePoints.cend() && static_cast<double>(nextCue->time) <= time * 1000 + 1;
             ++nextCue)
            passed.push_back(*nextCue);
        step.cuePoints = std::exchange(passed, {});
        shared.Put(std::move(step));
    }

    Bitmap Convert()
    {
        const int width = frame->width;
        const int height = frame->height;
        Bitmap picture = shared.TakeSpare();
        picture.width = width;
        picture.height = height;
        const std::size_t size = static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4;
        // The scaler writes whole blocks, and with the last one goes beyond a width that isn't a multiple.
        constexpr std::size_t block = 256;
        picture.pixels.resize(size + block);
        // A file may change its pictures' form on the way.
        scaler = sws_getCachedContext(scaler, width, height, static_cast<AVPixelFormat>(frame->format), width,
                                      height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
        if (!scaler || width > LargestSide || height > LargestSide)
            throw std::runtime_error("its pictures have an unknown form");
        std::uint8_t* to = picture.pixels.data();
        const int stride = width * 4;
        sws_scale(scaler, frame->data, frame->linesize, 0, height, &to, &stride);
        // Cuts off the extra block, so the bitmap has exactly four bytes a pixel.
        picture.pixels.resize(size);
        return picture;
    }

    Shared& shared;
    std::optional<std::size_t> openIndex;
    std::optional<MediaFile> file;
    AVStream* stream = nullptr;
    DecoderPtr decoder;
    PacketPtr packet;
    FramePtr frame;
    SwsContext* scaler = nullptr;
    double framesPerSecond = 30;
    std::int64_t origin = 0;
    double offset = 0; ///< What the rounds before this one took.
    std::unique_ptr<WaveReader> sound;
    std::vector<MovieCuePoint> cuePoints;
    // Points into `cuePoints`, so it must be set anew whenever that list is refilled, as PlayFile
    // does.
    std::vector<MovieCuePoint>::const_iterator nextCue;
    std::vector<MovieCuePoint> passed;
};

MovieDecoder::MovieDecoder(Settings settings) : shared(std::make_shared<Shared>())
{
    shared->settings = std::move(settings);
    thread = std::thread([shared = shared] {
        try {
            Worker(*shared).Run();
        } catch (const std::exception& e) {
            // An exception must not leave the thread, as that would end the program; it becomes
            // the last step instead.
            MovieStep step;
            step.kind = MovieStep::Kind::Error;
            step.error = e.what();
            shared->Put(std::move(step));
        }
    });
}

MovieDecoder::~MovieDecoder()
{
    {
        const std::lock_guard guard(shared->lock);
        shared->isStopping = true;
    }
    shared->changed.notify_all();
    if (!Loop::Exists()) {
        thread.join();
        return;
    }
    // It may be in the middle of a picture, which nobody needs to wait for here.
    const auto ending = std::make_shared<std::thread>(std::move(thread));
    // A thread that is still joinable must not be destroyed, so a pool task keeps it and waits for
    // its end.
    Loop::Get().RunOnPool([ending] { ending->join(); });
}

const MovieStep* MovieDecoder::Next(bool waits)
{
    // The pointer holds until the step is taken. After an end or error step nothing follows, so
    // waiting again would never return.
    std::unique_lock guard(shared->lock);
    if (waits)
        shared->changed.wait(guard, [this] { return !shared->steps.empty(); });
    // The thread only adds at the other end, which leaves this one where it is.
    return shared->steps.empty() ? nullptr : &shared->steps.front();
}

MovieStep MovieDecoder::Take()
{
    // Needs a step in front, so Next must have given one before.
    const std::lock_guard guard(shared->lock);
    MovieStep step = std::move(shared->steps.front());
    shared->steps.pop_front();
    shared->changed.notify_all();
    return step;
}

void MovieDecoder::Recycle(Bitmap picture)
{
    const std::lock_guard guard(shared->lock);
    if (shared->spare.size() < PicturesAhead)
        shared->spare.push_back(std::move(picture));
}

void MovieDecoder::Append(std::filesystem::path path)
{
    // To be played, a file must arrive before the worker has asked what follows its last one.
    const std::lock_guard guard(shared->lock);
    shared->settings.files.push_back(std::move(path));
}

} // namespace engine
