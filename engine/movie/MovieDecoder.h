#pragma once

#include "engine/draw/Texture.h"
#include "engine/sound/SoundSource.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <thread>
#include <vector>

namespace engine {

/// A named moment in a movie, in units of which there are `unit` to a second.
struct MovieCuePoint
{
    std::string name;
    std::int64_t time = 0;
    int unit = 1000;
};

/// What comes out of a movie, one after another.
struct MovieStep
{
    enum class Kind
    {
        Picture,
        End,
        Error
    };
    Kind kind = Kind::Picture;
    double time = 0; ///< Seconds since the first picture, over all rounds and files.
    int number = 0;  ///< The picture's, within its file.
    Bitmap picture;
    std::vector<MovieCuePoint> cuePoints; ///< Those since the picture before.
    std::unique_ptr<WaveReader> sound;    ///< Starts with this picture.
    std::string error;
};

/// Reads movies on a thread of its own, a few pictures ahead.
class MovieDecoder
{
public:
    struct Settings
    {
        std::vector<std::filesystem::path> files; ///< One after another, without a gap.
        bool loops = false;                       ///< The last one starts again.
        bool hasSound = true;
        int firstPicture = 0;
    };

    explicit MovieDecoder(Settings settings);
    ~MovieDecoder();
    MovieDecoder(const MovieDecoder&) = delete;
    MovieDecoder& operator=(const MovieDecoder&) = delete;

    /// The next step, or none if it isn't ready yet. With `waits` there always is one, up to the end.
    const MovieStep* Next(bool waits);
    MovieStep Take();
    /// Gives the memory of a picture back for a later one.
    void Recycle(Bitmap picture);
    void Append(std::filesystem::path file);

private:
    struct Shared;
    class Worker;
    std::shared_ptr<Shared> shared;
    std::thread thread;
};

} // namespace engine
