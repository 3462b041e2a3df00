#pragma once

#include "client/media/MoviePlayer.h"
#include "engine/math/Math.h"

namespace k7n {

using engine::Vec2;

/// Plays movies on the screens. A player lives until it is destroyed, by itself or with the node that it was
/// made under; whatever is asked of one that is gone is logged and does nothing.
class IMovieManager : public engine::Object
{
public:
    /// Fetches the movies and makes a player for them below the node; none when nobody waits for it any more.
    /// A size of 0 stands for the node's own.
    virtual Task<Ref<MoviePlayer>> PrepareMovie(MoviePlayerToCreate moviePlayerToCreate,
                                                engine::Node* transform, CancellationToken token,
                                                Vec2 size) = 0;
    virtual Task<> PlayMovie(Ref<MoviePlayer> moviePlayer) = 0;
    virtual Task<> PlayNextMovie(Ref<MoviePlayer> moviePlayer) = 0;
    virtual Task<> PlayPreviousMovie(Ref<MoviePlayer> moviePlayer) = 0;
    virtual Task<> PauseMovie(Ref<MoviePlayer> moviePlayer, bool isPause) = 0;
    virtual Task<> StopMovie(Ref<MoviePlayer> moviePlayer, bool isDestroy) = 0;
    /// The index of the movie that comes next.
    virtual Task<int> WaitUntilMovieFinished(Ref<MoviePlayer> moviePlayer, CancellationToken token) = 0;
    virtual Task<> Fade(Ref<MoviePlayer> moviePlayer, float endValue, float duration) = 0;
};

class MovieManager : public IMovieManager
{
public:
    using DownloadMovie = std::function<Task<>(std::vector<std::string> fileNames, CancellationToken token)>;
    using CreateButton =
        std::function<void(engine::Node&, const MovieButton&, engine::Delegate<void()> onClick)>;
    using GetVolume = std::function<float()>;

    MovieManager(DownloadMovie downloadMovie, CreateButton createButton, GetVolume getVolume);

    Task<Ref<MoviePlayer>> PrepareMovie(MoviePlayerToCreate moviePlayerToCreate, engine::Node* transform,
                                        CancellationToken token, Vec2 size) override;
    Task<> PlayMovie(Ref<MoviePlayer> moviePlayer) override;
    Task<> PlayNextMovie(Ref<MoviePlayer> moviePlayer) override;
    Task<> PlayPreviousMovie(Ref<MoviePlayer> moviePlayer) override;
    Task<> PauseMovie(Ref<MoviePlayer> moviePlayer, bool isPause) override;
    Task<> StopMovie(Ref<MoviePlayer> moviePlayer, bool isDestroy) override;
    Task<int> WaitUntilMovieFinished(Ref<MoviePlayer> moviePlayer, CancellationToken token) override;
    Task<> Fade(Ref<MoviePlayer> moviePlayer, float endValue, float duration) override;

private:
    MoviePlayer* CreateMoviePlayer(engine::Node& transform, Vec2 size,
                                   const MoviePlayerToCreate& player) const;
    Own<MovieContent> CreateMovieContent(int index, engine::Node& transform, Vec2 sizeDelta,
                                         const MoviePlayerToCreate& player) const;
    bool IsMoviePlayerValid(const Ref<MoviePlayer>& moviePlayer);

    DownloadMovie downloadMovie;
    CreateButton createButton;
    GetVolume getVolume;
    std::vector<Ref<MoviePlayer>> activeMovies;
};

} // namespace k7n
