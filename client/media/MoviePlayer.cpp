#include "client/media/MoviePlayer.h"

#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"

#include <algorithm>
#include <stdexcept>

namespace k7n {

using engine::MovieStatus;

REGISTER_COMPONENT(MoviePlayer, engine::Component)

namespace {

/// How long the picture stands that stands in for a movie, before the next one plays.
constexpr double errorSeconds = 4;

} // namespace

MovieContent::MovieContent(int index, engine::MovieSurface* controller, engine::Image* image,
                           MovieToPlay movie, bool isAudioOff, float volume,
                           MovieAspectRatioOnErrorType aspectRatioOnErrorType)
    : Index(index), Controller(controller), Image(image), movieToPlay(std::move(movie)),
      isAudioOff(isAudioOff), volume(volume), aspectRatioOnErrorType(aspectRatioOnErrorType)
{
}

void MovieContent::SetFile()
{
    // Without a name the surface gets no file and no cue callback, and nothing is prepared.
    if (movieToPlay.FileName.empty())
        return;
    Controller->SetFile(MovieSearcher::GetMoviePath(movieToPlay.FileName));
    engine::Movie& movie = Controller->GetMovie();
    movie.SetSoundOn(!isAudioOff);
    movie.SetVolume(isAudioOff ? 0 : volume);
    movie.cuePoint.Add({this, [this](const engine::MovieCuePoint& point) { CuePointCallBack(point); }});
    movie.Prepare();
}

MovieStatus MovieContent::Status() const
{
    // A surface that is gone counts as stopped, so the status can still be asked for.
    return Controller ? Controller->Status() : MovieStatus::Stopped;
}

Task<> MovieContent::Play(CancellationToken token)
{
    if (Status() == MovieStatus::Playing)
        co_return;
    // Nobody sees anything until the first picture is there; but an image that is quite invisible gets none.
    Image->SetColor({1, 1, 1, 0.002F});
    Image->SetEnabled(true);
    // Taken from the time scale once, at the start; a later change of the scale doesn't reach the
    // running movie.
    Controller->GetMovie().SetSpeed(static_cast<float>(engine::Loop::Get().TimeScale()));
    Controller->Play();
    try {
        co_await WaitForStart(token);
    } catch (const engine::OperationCanceled&) {
        co_return;
    }
    if (Status() == MovieStatus::Error) {
        // Whoever wants it next gets it anew.
        std::error_code ignored;
        // With the error code given, a file that is missing or can't be removed doesn't throw
        // here.
        std::filesystem::remove(MovieSearcher::CachePath() / movieToPlay.FileName, ignored);
        if (aspectRatioOnErrorType == MovieAspectRatioOnErrorType::Square)
            Image->SetNativeSize();
    }
    Image->SetColor({1, 1, 1, 1});
}

// Waits first for the status to be Playing or Error, then, from the next frame on, for the sprite
// named "movie". An error ends the second wait at once; otherwise it lasts at most half a second
// of unscaled time.
Task<> MovieContent::WaitForStart(CancellationToken token)
{
    const auto hasStarted = [this] {
        Controller->Refresh();
        return Status() == MovieStatus::Playing || Status() == MovieStatus::Error;
    };
    co_await engine::WaitUntil(hasStarted, token);
    co_await engine::NextFrame(token);
    const auto isSeen = [this] {
        const engine::Sprite* picture = Image->GetSprite();
        return (picture && picture->name == "movie") || Status() != MovieStatus::Playing;
    };
    // What else hides the image may last: the movie runs on below it.
    co_await engine::WaitUntil(isSeen, engine::Within::Unscaled(0.5), token);
}

Task<> MovieContent::Pause(bool isPause, CancellationToken token)
{
    // Resuming passes the same test, so it relies on a paused movie still reporting Playing.
    if (Status() != MovieStatus::Playing)
        co_return;
    Controller->Pause(isPause);
    try {
        co_await engine::WaitUntil([=, this] { return Controller->GetMovie().IsPaused() == isPause; }, token);
    } catch (const engine::OperationCanceled&) {
        co_return;
    }
}

Task<> MovieContent::Stop(CancellationToken token)
{
    Image->SetEnabled(false);
    Controller->Stop();
    // A jump left pending would make Update start the movie again as soon as it reports Stopped.
    RequestedSeek = false;
    const auto hasStopped = [this] {
        return Status() == MovieStatus::Stopped || Status() == MovieStatus::Error;
    };
    try {
        co_await engine::WaitUntil(hasStopped, token);
    } catch (const engine::OperationCanceled&) {
        co_return;
    }
    // Reached only once the movie has stopped or failed; a cancelled wait leaves it unprepared.
    Controller->GetMovie().Prepare();
}

Task<> MovieContent::Fade(float endValue, float duration)
{
    return Image ? engine::Tweens::Fade(Image.Get(), endValue, duration).Wait() : Task<>();
}

void MovieContent::ApplyCustomShader(MovieShaderType shaderType)
{
    if (shaderType == MovieShaderType::Custom1)
        Image->SetMaterial(engine::Material::Make("K7N/Movie/Custom1"));
    else if (shaderType == MovieShaderType::Maskable)
        Image->SetMaterial(engine::Material::Make("K7N/Movie/MaskableMovie"));
}

void MovieContent::ShowPlaceholder()
{
    Image->SetEnabled(true);
}

void MovieContent::CuePointCallBack(const engine::MovieCuePoint& eventPoint)
{
    // The unit is the number of time steps in a second: time 3000 with unit 1000 is 3 seconds.
    const double seconds = static_cast<double>(eventPoint.time) / eventPoint.unit;
    const auto isNamed = [&](std::string_view name) {
        return eventPoint.name.find(name) != std::string::npos;
    };
    // Part of the name is enough for a match. A loop end without an earlier loop start goes back
    // to 0 seconds.
    if (isNamed("loopstart")) {
        loopStart = seconds;
    } else if (isNamed("loopend") && seconds > 0) {
        // The movie's own pace tells which picture the loop begins with.
        const double picturesPerSecond = Controller->GetMovie().PictureNumber() / seconds;
        // At picture 300 after 10 seconds the pace is 30 a second, so a loop start at 2 seconds
        // gives picture 60. The test for seconds above 0 keeps the division sound.
        seekFrame = static_cast<int>(loopStart * picturesPerSecond);
        RequestedSeek = true;
        Controller->GetMovie().StopForSeek();
    }
}

void MovieContent::SetSeekForLoopStart()
{
    // Update calls this whenever the movie is stopped. Taking the request away makes each jump
    // happen once, and a movie stopped on purpose stays stopped.
    if (!std::exchange(RequestedSeek, false))
        return;
    Controller->GetMovie().Seek(std::exchange(seekFrame, 0));
    Controller->Play();
}

void MoviePlayer::SetUp(MoviePlayerType playerType, bool loops)
{
    type = playerType;
    isLoop = loops;
}

void MoviePlayer::AddMovieToPlay(Own<MovieContent> movie)
{
    movie->SetFile();
    movies.push_back(std::move(movie));
}

MovieContent& MoviePlayer::GetActiveMovie() const
{
    if (movies.empty())
        throw std::out_of_range("movies: 動画を1つも登録していない");
    return *movies.front();
}

Task<> MoviePlayer::Play()
{
    // Each start counts its error time afresh and may report an end again. isMovieFinished is left
    // alone, so an end not yet waited for isn't lost.
    autoSwitchErrorMovieElapsedTime = 0;
    isEndTold = false;
    return GetActiveMovie().Play(DestroyToken());
}

Task<> MoviePlayer::Pause(bool isPause)
{
    return GetActiveMovie().Pause(isPause, DestroyToken());
}

Task<> MoviePlayer::Stop()
{
    return GetActiveMovie().Stop(DestroyToken());
}

Task<> MoviePlayer::Fade(float endValue, float duration)
{
    return GetActiveMovie().Fade(endValue, duration);
}

bool MoviePlayer::CanSwitch() const
{
    // With a single movie, old and new would be the same, and the switch would stop what it had
    // just started.
    if (movies.size() < 2)
        engine::LogWarning("動画を切り替えるのに、2つ以上登録しておいてください。");
    return movies.size() >= 2;
}

Task<> MoviePlayer::PlayNextMovie()
{
    if (!CanSwitch())
        return {};
    // Taken before the rotation, which puts another movie in front: 0, 1, 2 becomes 1, 2, 0, and 0
    // is the one to stop.
    Own<MovieContent> old = movies.front();
    std::ranges::rotate(movies, movies.begin() + 1);
    return SwitchPlayingMovies(std::move(old));
}

Task<> MoviePlayer::PlayPreviousMovie()
{
    if (!CanSwitch())
        return {};
    Own<MovieContent> old = movies.front();
    // The last movie comes to the front: 0, 1, 2 becomes 2, 0, 1.
    std::ranges::rotate(movies, movies.end() - 1);
    return SwitchPlayingMovies(std::move(old));
}

Task<> MoviePlayer::SwitchPlayingMovies(Own<MovieContent> old)
{
    co_await Play(); // The old picture stays until the new one covers it.
    co_await old->Stop(DestroyToken());
}

Task<int> MoviePlayer::WaitUntilPlayEnd(CancellationToken token)
{
    // Remembered before the wait, because an AutoSwitch player may have rotated its list by the
    // time the wait ends.
    const int index = GetActiveMovie().Index;
    try {
        co_await engine::WaitUntil([this] { return isMovieFinished || IsDestroyed(); }, token);
    } catch (const engine::OperationCanceled&) {
        // A cancelled wait gives the index it began with and leaves a reported end for the next
        // caller.
        co_return index;
    }
    isMovieFinished = false;
    const bool repeatsItself = isLoop && type != MoviePlayerType::AutoSwitch;
    co_return repeatsItself ? index : GetNextMovieId(index);
}

int MoviePlayer::GetNextMovieId(int currentIndex) const
{
    // Finds the smallest index above the current one, whatever the rotation, or 0 to begin again.
    // With 1, 2, 0 in the list, 1 gives 2 and 2 gives 0.
    int next = 0;
    for (const Own<MovieContent>& movie : movies) {
        if (movie->Index > currentIndex && (next == 0 || movie->Index < next))
            next = movie->Index;
    }
    return next;
}

void MoviePlayer::Update()
{
    if (!IsAlive())
        return;
    const MovieStatus status = GetStatus();
    if (status == MovieStatus::Stopped) {
        GetActiveMovie().SetSeekForLoopStart();
    } else if (status == MovieStatus::PlayEnd) {
        Finish();
    } else if (status == MovieStatus::Error) {
        GetActiveMovie().ShowPlaceholder();
        autoSwitchErrorMovieElapsedTime += engine::Loop::Get().DeltaTime();
        if (type == MoviePlayerType::AutoSwitch && autoSwitchErrorMovieElapsedTime < errorSeconds)
            return;
        Finish();
    }
}

void MoviePlayer::Finish()
{
    // It stays at its end for as long as nothing else is played; that is no further end.
    if (!std::exchange(isEndTold, true))
        isMovieFinished = true;
    // Update gets here every frame while the movie is at its end, so a lone movie would log the
    // warning of CanSwitch each time.
    if (type == MoviePlayerType::AutoSwitch && movies.size() > 1)
        PlayNextMovie().Forget();
}

void MoviePlayer::DestroyPlayer()
{
    // Waits that hold the player's DestroyToken end with it.
    GetNode().Destroy();
}

} // namespace k7n
