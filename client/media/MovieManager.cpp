/*
 * Builds movie players below a node and passes requests on to those that are still alive.
 * PrepareMovie comes first: it waits for the download, makes a player node with one content node
 * per movie, and enters the player in activeMovies. The other requests pass through
 * IsMoviePlayerValid, which drops dead players from that list and logs a request for one that
 * isn't on it. Such a request yields an empty task, or 0 from WaitUntilMovieFinished, so callers
 * can await it as usual.
 */
#include "client/media/MovieManager.h"

#include "engine/core/Log.h"
#include "engine/draw/Image.h"
#include "engine/scene/Node.h"

#include <algorithm>
#include <stdexcept>

namespace k7n {

namespace {

/// Without a size, a movie fills its place, also when that changes.
void Place(engine::Node& node, Vec2 size)
{
    if (size == Vec2())
        node.SetAnchors({0, 0}, {1, 1});
    node.SetSizeDelta(size);
}

} // namespace

MovieManager::MovieManager(DownloadMovie downloadMovie, CreateButton createButton, GetVolume getVolume)
    : downloadMovie(std::move(downloadMovie)), createButton(std::move(createButton)),
      getVolume(std::move(getVolume))
{
}

Task<Ref<MoviePlayer>> MovieManager::PrepareMovie(MoviePlayerToCreate moviePlayerToCreate,
                                                  engine::Node* transform, CancellationToken token, Vec2 size)
{
    const Ref<engine::Node> parent = transform;
    co_await downloadMovie(moviePlayerToCreate.ValidFileNames(), token); // What can't be had has a stand-in.
    // Asked before anything is made, so a cancelled preparation leaves no nodes behind. The null
    // it returns is logged by IsMoviePlayerValid if it is used later.
    if (token.IsCancellationRequested())
        co_return nullptr;
    MoviePlayer* player = CreateMoviePlayer(*parent, size, moviePlayerToCreate);
    player->ApplyCustomShader(moviePlayerToCreate.ShaderType);
    activeMovies.emplace_back(player);
    co_return player;
}

MoviePlayer* MovieManager::CreateMoviePlayer(engine::Node& transform, Vec2 size,
                                             const MoviePlayerToCreate& player) const
{
    // Thrown before the node is added, as a player without movies has no active one to work on.
    if (player.MoviesToPlay.empty())
        throw std::out_of_range("MoviesToPlay: 再生する動画を少なくても1本指定してください。");
    engine::Node& node = *transform.AddChild("MoviePlayer");
    Place(node, size);
    auto* made = node.AddComponent<MoviePlayer>();
    made->SetUp(player.PlayerType, player.IsLoop);
    for (int i = 0; i < static_cast<int>(player.MoviesToPlay.size()); ++i)
        made->AddMovieToPlay(CreateMovieContent(i, node, size, player));
    return made;
}

Own<MovieContent> MovieManager::CreateMovieContent(int index, engine::Node& transform, Vec2 sizeDelta,
                                                   const MoviePlayerToCreate& player) const
{
    // The index becomes the content's Index, so the numbers that WaitUntilMovieFinished returns
    // follow the order of MoviesToPlay.
    const MovieToPlay& movie = player.MoviesToPlay[static_cast<std::size_t>(index)];
    engine::Node& node = *transform.AddChild("MovieContent:" + std::to_string(index));
    Place(node, sizeDelta);

    const bool isSquare = player.AspectRatioOnErrorType == MovieAspectRatioOnErrorType::Square;
    auto* image = node.AddComponent<engine::Image>();
    image->SetSprite(isSquare ? "Permanent/UI/Loading_tex/tex_banner_loading_564_564"
                              : "Permanent/UI/Loading_tex/tex_illust_movie_loading");
    // Hidden until the movie is played or its placeholder is called for; the sprite set above is
    // what shows when the movie fails.
    image->SetEnabled(false);

    const MovieMiddlewareSettings& settings = player.MiddlewareSettings;
    image->SetAdditive(settings.IsAdditiveMode);
    auto* surface = node.AddComponent<engine::MovieSurface>();
    // AutoSwitch goes on to the next movie when one ends, so its surfaces don't loop even if
    // IsLoop is set.
    surface->SetLoop(player.IsLoop && player.PlayerType != MoviePlayerType::AutoSwitch);
    surface->SetRenderMode(settings.RenderMode);
    surface->GetMovie().SetMaxFrameDrop(settings.MaxFrameDrop);
    if (createButton && movie.OnClick)
        createButton(node, player.MovieButton, movie.OnClick);

    // A looping movie is silent even if its settings have audio: HasAudio and IsLoop both true
    // still give audio off.
    const bool isAudioOff = !settings.HasAudio || player.IsLoop;
    // The volume is read once, here; the content keeps it, so a later change doesn't reach a
    // player made earlier.
    return engine::New<MovieContent>(index, surface, image, movie, isAudioOff, getVolume(),
                                     player.AspectRatioOnErrorType);
}

bool MovieManager::IsMoviePlayerValid(const Ref<MoviePlayer>& moviePlayer)
{
    // Dead players are cleared out on each check, so nothing has to report its end to this list. A
    // player also counts as dead once the surface of its active movie is gone.
    std::erase_if(activeMovies, [](const Ref<MoviePlayer>& player) { return !player || !player->IsAlive(); });
    if (!moviePlayer)
        engine::LogError("MoviePlayerはnull、先にPrepareMovieを呼び出して変数に格納してください。");
    else if (std::ranges::count(activeMovies, moviePlayer) == 0)
        engine::LogError("MoviePlayerは未作成、先にPrepareMovieを呼び出してください。");
    else
        return true;
    return false;
}

Task<> MovieManager::PlayMovie(Ref<MoviePlayer> moviePlayer)
{
    return IsMoviePlayerValid(moviePlayer) ? moviePlayer->Play() : Task<>();
}

Task<> MovieManager::PlayNextMovie(Ref<MoviePlayer> moviePlayer)
{
    return IsMoviePlayerValid(moviePlayer) ? moviePlayer->PlayNextMovie() : Task<>();
}

Task<> MovieManager::PlayPreviousMovie(Ref<MoviePlayer> moviePlayer)
{
    return IsMoviePlayerValid(moviePlayer) ? moviePlayer->PlayPreviousMovie() : Task<>();
}

Task<> MovieManager::PauseMovie(Ref<MoviePlayer> moviePlayer, bool isPause)
{
    return IsMoviePlayerValid(moviePlayer) ? moviePlayer->Pause(isPause) : Task<>();
}

Task<> MovieManager::StopMovie(Ref<MoviePlayer> moviePlayer, bool isDestroy)
{
    if (!IsMoviePlayerValid(moviePlayer))
        return {};
    if (!isDestroy)
        return moviePlayer->Stop();
    // Nothing is awaited on this path. The player drops out of activeMovies at a later check.
    moviePlayer->DestroyPlayer();
    return {};
}

Task<int> MovieManager::WaitUntilMovieFinished(Ref<MoviePlayer> moviePlayer, CancellationToken token)
{
    // 0 is also the index of the first movie, so the number alone doesn't tell a refused request
    // from a finished wait.
    if (!IsMoviePlayerValid(moviePlayer))
        co_return 0;
    co_return co_await moviePlayer->WaitUntilPlayEnd(token);
}

Task<> MovieManager::Fade(Ref<MoviePlayer> moviePlayer, float endValue, float duration)
{
    return IsMoviePlayerValid(moviePlayer) ? moviePlayer->Fade(endValue, duration) : Task<>();
}

} // namespace k7n
