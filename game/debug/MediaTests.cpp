#include "client/frame/services/MusicUtil.h"
#include "client/media/AudioManager.h"
#include "client/media/AudioSpectrum.h"
#include "client/media/MovieManager.h"
#include "engine/core/Loop.h"
#include "engine/ui/InputField.h"
#include "game/debug/DebugScreen.h"
#include "schema/ITable.h"
#include "schema/master/Music.h"

/// Screens that try out films and music.
namespace k7n::DebugMode {

/// Films that are played, held, exchanged and drawn in all ways.
class MovieTestHomeSceneView : public DebugScreen
{
    COMPONENT(MovieTestHomeSceneView)

protected:
    void Build() override
    {
        const auto* files = &AddField("ファイル名（, で区切る）", "liveclip_1");
        const auto* shader = &AddChoice("描き方", {"Default", "Custom1", "Maskable"});
        AddButton("再生", [=, this] {
            Play(files->Text(), static_cast<MovieShaderType>(shader->Value()), preparing.Renew()).Forget();
        });
        AddButton("一時停止と再開", [this] {
            isPaused = !isPaused;
            if (player)
                movieManager->PauseMovie(player, isPaused).Forget();
        });
        AddButton("次のムービー", [this] {
            if (player)
                movieManager->PlayNextMovie(player).Forget();
        });
        AddButton("前のムービー", [this] {
            if (player)
                movieManager->PlayPreviousMovie(player).Forget();
        });
        AddButton("停止", [this] { Stop().Forget(); });
    }

private:
    Task<> Stop()
    {
        isPaused = false;
        if (MoviePlayer* old = std::exchange(player, nullptr).Get())
            co_await movieManager->StopMovie(old, true);
    }
    /// Only the last one that was asked for is seen.
    Task<> Play(std::string names, MovieShaderType shader, CancellationToken token)
    {
        const Ref<MovieTestHomeSceneView> self = this;
        co_await Stop();
        MoviePlayerToCreate wanted{.IsLoop = true, .ShaderType = shader};
        for (std::size_t end = 0; end != names.npos; names.erase(0, end == names.npos ? end : end + 1)) {
            end = names.find(',');
            wanted.MoviesToPlay.emplace_back(names.substr(0, end));
        }
        MoviePlayer* made = co_await movieManager->PrepareMovie(std::move(wanted), stage, token, {});
        if (!self || token.IsCancellationRequested() || !made)
            co_return;
        player = made;
        co_await movieManager->PlayMovie(made);
        if (self)
            Say("再生しています");
    }

    Inject<IMovieManager> movieManager;
    Ref<engine::Node> stage;
    Ref<MoviePlayer> player;
    engine::CancellationSource preparing;
    bool isPaused = false;
};
REGISTER_COMPONENT(MovieTestHomeSceneView, DebugScreen, stage)

/// Music with its spectrum, one song after another.
class AudioVisualizeSceneView : public DebugScreen
{
    COMPONENT(AudioVisualizeSceneView)

protected:
    void Build() override
    {
        std::vector<std::string> names;
        for (const MstMusicOutGame& row : table->MstMusicOutGameTable->All()) {
            songs.push_back(row.MusicId);
            names.emplace_back(table->MstMusicTable->FindByMusicId(row.MusicId).DisplayName);
        }
        song = &AddChoice("曲", std::move(names));
        song->onValueChanged = Bind(this, [this] { Play(playing.Renew()).Forget(); });
        AddButton("再生", [this] { Play(playing.Renew()).Forget(); });
        AddButton("マップの曲を順に再生", [this] { PlayMaps(playing.Renew()).Forget(); });
        AddButton("停止", [this] {
            playing.Cancel();
            AudioManager::Instance->StopBGM();
        });
    }
    void OnDestroy() override
    {
        playing.Cancel();
        AudioManager::Instance->StopBGM();
        DebugScreen::OnDestroy();
    }

private:
    Task<> Play(CancellationToken token)
    {
        if (songs.empty())
            co_return;
        const Ref<AudioVisualizeSceneView> self = this;
        const auto player = co_await musicUtil->PlayMusicAudio(songs[static_cast<std::size_t>(song->Value())],
                                                               MusicOutType::Profile, {}, token);
        if (self && !token.IsCancellationRequested() && player)
            spectrum->SetSoundPlayer(player);
    }
    Task<> PlayMaps(CancellationToken token)
    {
        constexpr int EachOne = 5000;
        for (std::uint32_t map = 1; map <= 3; ++map) {
            const auto player = co_await musicUtil->PlayMusicAudio(MusicPuzzleMapId{map}, false, token);
            if (token.IsCancellationRequested())
                co_return;
            if (player)
                spectrum->SetSoundPlayer(player);
            co_await engine::Delay(EachOne, token);
        }
        AudioManager::Instance->StopBGM();
    }

    Inject<ITable> table;
    Inject<IMusicUtil> musicUtil;
    Ref<AudioSpectrum> spectrum;
    std::vector<MusicId> songs;
    DebugChoice* song = nullptr;
    engine::CancellationSource playing;
};
REGISTER_COMPONENT(AudioVisualizeSceneView, DebugScreen, spectrum)

} // namespace k7n::DebugMode
