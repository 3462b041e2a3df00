#pragma once

#include "client/frame/Sounds.h"
#include "engine/movie/MovieSurface.h"

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// What a screen tells of the movies that it wants.
namespace k7n {

enum class MoviePlayerType : std::int32_t
{
    ManualSwitch,
    AutoSwitch ///< Goes on to the next movie by itself.
};

enum class MovieShaderType : std::int32_t
{
    Default,
    Custom1, ///< What is dark lets the picture below through.
    Maskable
};

/// How the picture is shown that stands in for a movie which can't be played.
enum class MovieAspectRatioOnErrorType : std::int32_t
{
    Unchanged,
    Square
};

/// The button on a movie that can be tapped.
struct MovieButton
{
    std::int32_t ButtonType = 0;
    CommonSE SE = CommonSE::None;
};

struct MovieMiddlewareSettings
{
    bool IsAdditiveMode = false;
    bool IsApplyTargetAlpha = false; ///< Movies always fade with their image; kept for what screens say.
    int MaxFrameDrop = 6;            ///< -1: any number.
    engine::MovieSurface::RenderMode RenderMode = engine::MovieSurface::RenderMode::OnVisibility;
    bool HasAudio = false;
};

struct MovieToPlay
{
    MovieToPlay(std::string_view fileName, engine::Delegate<void()> onClick = {})
        : FileName(ConvertToValidFileName(fileName)), OnClick(std::move(onClick))
    {
    }
    /// With the ending of movies, if it has none; empty when there is no name.
    static std::string ConvertToValidFileName(std::string_view name);

    std::string FileName;
    engine::Delegate<void()> OnClick;
};

struct MoviePlayerToCreate
{
    std::vector<MovieToPlay> MoviesToPlay;
    MoviePlayerType PlayerType = MoviePlayerType::ManualSwitch;
    bool IsLoop = false; ///< Then they play without sound.
    MovieMiddlewareSettings MiddlewareSettings;
    MovieShaderType ShaderType = MovieShaderType::Default;
    k7n::MovieButton MovieButton;
    MovieAspectRatioOnErrorType AspectRatioOnErrorType = MovieAspectRatioOnErrorType::Unchanged;

    /// Those that are to be downloaded.
    std::vector<std::string> ValidFileNames() const;
};

namespace MovieSearcher {
std::filesystem::path CachePath();
/// In the cache, or else the bare name: of a movie that ships with the app.
std::string GetMoviePath(std::string_view fileName);
/// Whether it can be played without waiting for a download. The name may lack its ending.
bool HasMovie(std::string_view name);
} // namespace MovieSearcher

} // namespace k7n
