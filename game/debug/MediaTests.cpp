/*
 * Plays films, card illustrations and music on debug screens. Nearly everything here waits for
 * loading, so the coroutines take a token and keep a reference to their screen, and after a wait
 * they check both before touching members. MovieTestHomeSceneView has one stage for films and one
 * for cards, and empties both before it shows something new. The music screens derive from
 * MusicScreen, which notes the music at the start and restores it at the end. One of them uses a
 * separate media player and must also release that.
 */
#include "client/assets/ResourceManager.h"
#include "client/assets/Resources.h"
#include "client/frame/CardData.h"
#include "client/frame/UtilDevice.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/MusicUtil.h"
#include "client/media/AudioManager.h"
#include "client/media/MovieManager.h"
#include "client/player/MediaPlayer.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/illust/CardIllustAnimation.h"
#include "engine/core/Loop.h"
#include "engine/scene/Templates.h"
#include "engine/ui/InputField.h"
#include "game/debug/DebugScreen.h"
#include "game/debug/KeptMusic.h"
#include "game/debug/Spectrum.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Music.h"

/// Screens that try out films and music.
namespace k7n::DebugMode {

/// Films that are played, held, exchanged and drawn in all ways, and cards that move.
class MovieTestHomeSceneView : public DebugScreen
{
    COMPONENT(MovieTestHomeSceneView)

protected:
    void Build() override
    {
        const auto* files =
            &AddField("ファイル名（, で区切る）", "liveclip_1,liveclip_2,liveclip_3,liveclip_4");
        const auto* shader = &AddChoice("描き方", {"Default", "Custom1", "Maskable"});
        const auto* isAdditive = &AddSwitch("加算合成");
        AddButton("再生", [=, this] {
            // The film runs in a coroutine of its own. Its token belongs to preparing, which
            // ShowCard cancels.
            Play(files->Text(), static_cast<MovieShaderType>(shader->Value()), isAdditive->IsOn(),
                 preparing.Renew())
                .Forget();
        });
        // Condition for the buttons that need a film. It holds from the moment Play has stored the
        // player until Stop takes it out.
        const auto isThere = [this] { return static_cast<bool>(player); };
        AddButton(
            "一時停止と再開",
            [this] {
                isPaused = !isPaused;
                movieManager->PauseMovie(player, isPaused).Forget();
            },
            isThere);
        AddButton(
            "次のムービー", [this] { movieManager->PlayNextMovie(player).Forget(); }, isThere);
        AddButton(
            "前のムービー", [this] { movieManager->PlayPreviousMovie(player).Forget(); }, isThere);
        AddButton(
            "停止", [this] { Stop().Forget(); }, isThere);
        AddTitle("カードのイラスト");
        const auto* card = &AddNumber("CharacterCardId");
        AddButton(
            "カードを表示", [=, this] { ShowCard(card->As<CharacterCardId>()); },
            [=, this] {
                // ShowCard is offered only for an id that the card table knows.
                return table->MstCharacterCardTable->TryFindByCharacterCardId(card->As<CharacterCardId>()) !=
                       nullptr;
            });
    }

private:
    Task<> Stop()
    {
        // The next film starts unpaused. Without this the first tap on the pause button would ask
        // it to resume.
        isPaused = false;
        if (cardIllustAnimation)
            cardIllustAnimation->GetNode().Destroy();
        // The member is emptied before the wait, so the buttons see no film at once and a second
        // Stop finds nothing left to stop.
        const Ref<MoviePlayer> old = std::exchange(player, nullptr);
        Refresh();
        if (old)
            co_await movieManager->StopMovie(old, true);
    }
    /// Only the last one that was asked for is seen.
    Task<> Play(std::string names, MovieShaderType shader, bool isAdditive, CancellationToken token)
    {
        const Ref<MovieTestHomeSceneView> self = this;
        co_await Stop();
        // While the old film was being stopped, the screen may have closed or something else may
        // have been asked for.
        if (!self || token.IsCancellationRequested())
            co_return;
        MoviePlayerToCreate wanted{.IsLoop = true, .ShaderType = shader};
        wanted.MiddlewareSettings.IsAdditiveMode = isAdditive;
        // Cuts the text at the commas. For "a,b" the first round finds 1, stores "a" and leaves
        // "b". The second finds no comma, stores "b", empties the text and ends the loop. The
        // first round always runs, so an empty field gives one empty name.
        for (std::size_t end = 0; end != names.npos; names.erase(0, end == names.npos ? end : end + 1)) {
            end = names.find(',');
            wanted.MoviesToPlay.emplace_back(names.substr(0, end));
        }
        const Ref<MoviePlayer> made =
            co_await movieManager->PrepareMovie(std::move(wanted), stage, token, {});
        if (!self || !made)
            co_return;
        // The film was finished although it is no longer wanted. It isn't in player yet, so a
        // later Stop would not find it and it has to be stopped here.
        if (token.IsCancellationRequested())
            co_return co_await movieManager->StopMovie(made, true);
        // Stored before the wait for playback, so that the buttons can already pause or stop it.
        player = made;
        co_await movieManager->PlayMovie(made);
        if (self)
            Say("再生しています");
    }
    /// Like one of a gacha, it moves whether the player has trained it or not.
    void ShowCard(CharacterCardId id)
    {
        // Otherwise a film that is still being prepared would appear after the card.
        preparing.Cancel();
        // Must come before the new card is stored, because Stop destroys the one the member holds.
        Stop().Forget();
        cardIllustAnimation =
            engine::Instantiate("cardIllust", cardStage.Get())->GetInChildren<CardIllustAnimation>(true);
        cardIllustAnimation->Init(true, true);
        cardIllustAnimation->SetResolution(cardStage->Size());
        GachaCardData card;
        card.CharacterCardId = id;
        cardIllustAnimation->SetCharacterCard(card, CardIllustType::Default, true);
    }

    Inject<IMovieManager> movieManager;
    Ref<engine::Node> stage;
    Ref<engine::Node> cardStage; ///< As large as a screen, but seen smaller.
    Ref<MoviePlayer> player;
    Ref<CardIllustAnimation> cardIllustAnimation;
    engine::CancellationSource preparing;
    bool isPaused = false;
};
REGISTER_COMPONENT(MovieTestHomeSceneView, DebugScreen, stage, cardStage)

/// Plays music of its own. What was heard before comes back afterwards.
class MusicScreen : public DebugScreen
{
    COMPONENT_BASE(MusicScreen)

public:
    void Initialize() override
    {
        // Comes before the base class sets up the screen, since derived screens may stop or
        // replace the music while they build.
        before.Keep();
        DebugScreen::Initialize();
    }

protected:
    void OnDestroy() override
    {
        // The order matters: the pending song is cancelled and the screen's own music stopped
        // before the earlier one returns. The other way round, StopBGM would silence the music
        // just brought back.
        playing.Cancel();
        audio->StopBGM();
        before.BringBack();
        DebugScreen::OnDestroy();
    }
    Inject<IMusicUtil> musicUtil;
    Inject<AudioManager> audio;
    engine::CancellationSource playing;

private:
    KeptMusic before;
};
COMPONENT_FIELDS(MusicScreen, DebugScreen)

/// Music with its spectrum, one song after another.
class AudioVisualizeSceneView : public MusicScreen
{
    COMPONENT(AudioVisualizeSceneView)

protected:
    void Build() override
    {
        std::vector<std::string> names;
        for (const MstMusicOutGame& row : table->MstMusicOutGameTable->All()) {
            // songs and names grow together, one entry for each row, so the position chosen in the
            // list is also the index into songs.
            songs.push_back(row.MusicId);
            names.emplace_back(table->MstMusicTable->FindByMusicId(row.MusicId).DisplayName);
        }
        song = &AddChoice("曲", std::move(names));
        song->onValueChanged = Bind(this, [this] { Play(playing.Renew()).Forget(); });
        AddButton("再生", [this] { Play(playing.Renew()).Forget(); });
        AddButton("停止", [this] {
            // A song still on its way is cancelled too, so its player is no longer handed to the
            // spectrum.
            playing.Cancel();
            audio->StopBGM();
        });
        AddTitle("スペクトラム");
        auto* sampling = &AddNumber("サンプリング（64〜1024）", bars->sampling, 64);
        sampling->onValueChanged = Bind(this, [=, this] {
            // The number typed is not used as it is but turned into a supported one. Status shows
            // the one in effect, which may differ from the field.
            bars->sampling = AudioVisualizer_Visual::ClosestSampling(sampling->Value());
            Refresh();
        });
        auto* senstivity = &AddNumber("感度 %", 50, 10);
        senstivity->onValueChanged = Bind(this, [=, this] {
            // Held between 10 and 100 before it is made a fraction: 5 gives 0.1, 50 gives 0.5 and
            // 250 gives 1.
            bars->updateSenstivity = static_cast<float>(std::clamp(senstivity->Value(), 10, 100)) / 100;
            Refresh();
        });
    }
    std::string Status() override
    {
        return song->Text() + "\nサンプリング " + std::to_string(bars->sampling) + "  感度 " +
               Decimal(static_cast<double>(bars->updateSenstivity));
    }

private:
    Task<> Play(CancellationToken token)
    {
        // Without songs the index below would reach into an empty vector.
        if (songs.empty())
            co_return;
        const Ref<AudioVisualizeSceneView> self = this;
        const auto player = co_await musicUtil->PlayMusicAudio(songs[static_cast<std::size_t>(song->Value())],
                                                               MusicOutType::Profile, {}, token);
        if (!self || token.IsCancellationRequested())
            co_return;
        // Bars and line follow the same player. They are given the new one only after the checks,
        // so a song that was replaced while loading doesn't take over.
        bars->SetSoundPlayer(player.Get());
        line->SetSoundPlayer(player.Get());
        Refresh();
    }

    Ref<AudioVisualizer_Visual> bars;
    Ref<AudioVisualizer_Line> line;
    std::vector<MusicId> songs;
    DebugChoice* song = nullptr;
};
REGISTER_COMPONENT(AudioVisualizeSceneView, MusicScreen, bars, line)

/// The music of several maps, each for a while.
class AudioManagerCheckSceneView : public MusicScreen
{
    COMPONENT(AudioManagerCheckSceneView)

protected:
    void Build() override
    {
        const auto* isEvent = &AddSwitch("イベントのマップ", true);
        AddButton("マップ1〜3の曲を順に再生",
                  [=, this] { PlayMaps(isEvent->IsOn(), playing.Renew()).Forget(); });
    }

private:
    Task<> PlayMaps(bool isEvent, CancellationToken token)
    {
        constexpr int EachOne = 5000;
        const Ref<AudioManagerCheckSceneView> self = this;
        for (std::uint32_t map = 1; map <= 3; ++map) {
            const auto player = co_await musicUtil->PlayMusicAudio(MusicPuzzleMapId{map}, isEvent, token);
            if (!self || token.IsCancellationRequested())
                co_return;
            // A map without music is named as such and still takes its turn before the next one.
            Say("マップ" + std::to_string(map) + (player ? "" : " : 曲がありません"));
            co_await engine::Delay(EachOne, token);
        }
        audio->StopBGM();
        Say("終わりました");
    }
};
REGISTER_COMPONENT(AudioManagerCheckSceneView, MusicScreen)

/// A song in the system's own player, which goes on while the game is in the background.
class BackgroundMusicSceneView : public MusicScreen
{
    COMPONENT(BackgroundMusicSceneView)

protected:
    void Build() override
    {
        // This screen sounds through a media player of its own, so the game's music is stopped to
        // keep the two from playing together.
        audio->StopBGM();
        file = &AddField("ファイル名", "JUKEBOX_TEST_MP3.mp3");
        AddButton("ダウンロードして準備", [this] { Download(downloading.Renew()).Forget(); });
        // The number is kept because OnDestroy needs it to take the handler off again.
        listener = player->Events.onChanged.Add(Bind(this, &BackgroundMusicSceneView::Refresh));
        Download(downloading.Renew()).Forget();
    }
    std::string Status() override
    {
        // The current item is asked for only once the player is initialized. Until then the text
        // says that there is no song.
        const auto* item = player->IsInitialized() ? player->CurrentMediaItem() : nullptr;
        return item ? item->MediaMetadata.Title + " / " + item->MediaMetadata.Artist + "\n" + item->MediaUri +
                          "\n" + (player->IsPlaying() ? "再生中" : "停止中")
                    : std::string("曲がありません");
    }
    void OnDestroy() override
    {
        // Taken off before Release, so that a change reported while the player is released doesn't
        // refresh a screen that is going away.
        player->Events.onChanged.Remove(listener);
        player->Release();
        MusicScreen::OnDestroy();
    }

private:
    Task<> Download(CancellationToken token)
    {
        const Ref<BackgroundMusicSceneView> self = this;
        const std::string name = file->Text();
        // The download ends with either its own token or the closing of the screen. The linked
        // source is a local of the coroutine and so lives as long as the wait does.
        const auto both = engine::CancellationSource::Linked({token, DestroyToken()});
        const CancellationToken all = both.Token();
        const auto loaded = co_await ResourceManager::LoadAsync<JukeboxResource>(name, all);
        if (!self || all.IsCancellationRequested())
            co_return;
        if (!loaded)
            co_return Say("ダウンロードできませんでした");
        // The title is the file name without its ending: JUKEBOX_TEST_MP3.mp3 becomes
        // JUKEBOX_TEST_MP3. A name without a dot is kept whole, as rfind then returns npos.
        BackgroundAudio::MediaItem item{.MediaMetadata = {.Album = "Album",
                                                          .AlbumArtist = "Album Artist",
                                                          .Title = name.substr(0, name.rfind('.')),
                                                          .Artist = "Artist",
                                                          .Genre = "Genre",
                                                          .ReleaseDate = "2021/01/01"},
                                        .MetadataType = BackgroundAudio::MetadataType::Custom,
                                        .MediaUri = Util::Urls().JUKEBOX_URL + name,
                                        .UriType = BackgroundAudio::UriType::DownloadAndPlay};
        // Copied for the message below, because the item is moved into the playlist.
        const std::string address = item.MediaUri;
        const bool isReady = co_await player->Initialize(
            {BackgroundAudio::Playlist({std::move(item)}, "Playlist Title", "Playlist Artist")});
        if (self)
            Say(isReady ? "mediaItem uri: " + address : std::string("プレイヤーがありません"));
    }

    Inject<BackgroundAudio::MediaPlayer> player;
    const engine::InputField* file = nullptr;
    engine::CancellationSource downloading;
    int listener = 0;
};
REGISTER_COMPONENT(BackgroundMusicSceneView, MusicScreen)

} // namespace k7n::DebugMode
