#pragma once

#include "client/media/Movies.h"
#include "engine/core/Task.h"

namespace engine {
class Image;
}

namespace k7n {

using engine::CancellationToken;
using engine::Own;
using engine::Ref;
using engine::Task;

/// One movie of a player, on an image of its own. Its waits end quietly when they are cancelled.
class MovieContent : public engine::Object
{
public:
    MovieContent(int index, engine::MovieSurface* controller, engine::Image* image, MovieToPlay movie,
                 bool isAudioOff, float volume, MovieAspectRatioOnErrorType aspectRatioOnErrorType);

    void SetFile();
    /// Ends when the first picture is on screen, or its stand-in.
    Task<> Play(CancellationToken token);
    Task<> Pause(bool isPause, CancellationToken token);
    /// Hides it, and prepares it for the next time.
    Task<> Stop(CancellationToken token);
    Task<> Fade(float endValue, float duration);
    void ApplyCustomShader(MovieShaderType shaderType);

    engine::MovieStatus Status() const;
    void ShowPlaceholder();
    /// Goes back to the start of a loop within the movie, if it has come to the loop's end.
    void SetSeekForLoopStart();

    const int Index;
    const Ref<engine::MovieSurface> Controller;
    const Ref<engine::Image> Image;

private:
    Task<> WaitForStart(CancellationToken token);
    void CuePointCallBack(const engine::MovieCuePoint& eventPoint);

    const MovieToPlay movieToPlay;
    const bool isAudioOff;
    const float volume;
    const MovieAspectRatioOnErrorType aspectRatioOnErrorType;
    double loopStart = 0; ///< Seconds.
    int seekFrame = 0;
    bool RequestedSeek = false;
};

/// Plays a list of movies in one place, one at a time. The first of the list is the active one.
class MoviePlayer : public engine::Component, public engine::IUpdate
{
    COMPONENT(MoviePlayer)

public:
    void SetUp(MoviePlayerType playerType, bool loops);
    void AddMovieToPlay(Own<MovieContent> movie);

    Task<> Play();
    Task<> Pause(bool isPause);
    Task<> Stop();
    Task<> Fade(float endValue, float duration);
    Task<> PlayNextMovie();
    Task<> PlayPreviousMovie();
    /// The index of the movie that comes next. An end that nobody waited for counts for the next who does.
    Task<int> WaitUntilPlayEnd(CancellationToken token);

    void ApplyCustomShader(MovieShaderType shaderType) { GetActiveMovie().ApplyCustomShader(shaderType); }
    MovieContent& GetActiveMovie() const;
    engine::MovieStatus GetStatus() const { return GetActiveMovie().Status(); }
    /// Whether its active movie can still be played.
    bool IsAlive() const { return !movies.empty() && movies.front()->Controller; }
    void DestroyPlayer();

    void Update() override;

private:
    Task<> SwitchPlayingMovies(Own<MovieContent> old);
    bool CanSwitch() const;
    int GetNextMovieId(int currentIndex) const;
    void Finish();

    MoviePlayerType type = MoviePlayerType::ManualSwitch;
    bool isLoop = false;
    std::vector<Own<MovieContent>> movies;
    bool isMovieFinished = false;
    bool isEndTold = false; ///< Of the movie's last start.
    double autoSwitchErrorMovieElapsedTime = 0;
};

} // namespace k7n
