#pragma once

#include "client/frame/packs/Menu.h"
#include "client/player/MediaControls.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "client/ui/TextScroll.h"
#include "game/music/JukeboxBackground.h"
#include "game/music/JukeboxLists.h"

namespace k7n {
class AudioManager;
class IErrorManager;
class IGameManager;
class IMusicUtil;
class ITable;
class ITextUtil;
class ITutorialUtil;
class IUserData;
class SimpleToggle;
} // namespace k7n

namespace k7n::JukeboxTop {

/// The player's songs and their playlist. What plays is whatever the music player says, since that goes on by
/// itself and listens to others, too.
class JukeboxTopSceneModel : public Model
{
public:
    Delegate<void(std::vector<Song>)> OnSetMusicList;
    Delegate<void(const Song&)> OnChangeMusic;
    Delegate<void()> OnNoMusic;                         ///< The last one that could be played is gone.
    Delegate<void(const Song&)> OnChangePlaying;        ///< It went on, or stopped.
    Delegate<void(std::vector<LyricParam>)> OnSetLyric; ///< Those of the current song.
    Delegate<void(const Song&)> OnOpenDownloadPopup;
    Delegate<void()> OnChangeDownloads;

    void Initialize() override;
    void AfterBind() override;
    void OnClickMusicContent(const Song& song);
    void Download(const Song& song) { FetchAndPlay(song).Forget(); }

protected:
    /// With the jukebox goes its music, whatever is still being loaded for it.
    void OnDestroy() override;

private:
    std::vector<Song> GetMusicInfoList() const;
    Task<> CreatePlaylist();
    Task<> AddToPlaylist(Song song);
    Task<BackgroundAudio::MediaItem> CreateMediaItem(Song song);
    Task<> FetchAndPlay(Song song);
    void TellOfFailure(const MusicInfo& song);
    void Play(const Song& song);
    /// Follows the music player.
    void UpdateSong();
    Task<> LoadLyric(Song song);
    /// Its file is of no use. It is to be fetched anew.
    void Discard();

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IMusicUtil> musicUtil;
    Inject<IGameManager> gameManager;
    Inject<IErrorManager> errorManager;
    Inject<ITextUtil> textUtil;
    Inject<BackgroundAudio::MediaPlayer> player;
    std::vector<Song> musicInfoAllList;
    std::vector<Song> musicPlaylist; ///< As the music player has it.
    Song current;
    Song wanted; ///< Chosen, but not in the playlist yet.
    bool isStarting = false;
    engine::CancellationSource lyricInfoListCts;
    int changeListener = 0;
    int errorListener = 0;
};

class JukeboxTopSceneView : public View
{
    COMPONENT(JukeboxTopSceneView)

public:
    Delegate<void(const Song&)> OnClickMusicContent;
    Delegate<void(const Song&)> OnClickDownload;

    void Initialize() override;
    void AfterBind() override { Begin(Enter()); }
    void SetMusicList(std::vector<Song> songs);
    void ChangeMusic(const Song& song);
    void HideMusicPlayer();
    void ChangePlaying(const Song& song);
    void SetLyric(std::vector<LyricParam> lines);
    void OpenDownloadPopup(const Song& song);
    void ShowDownloads() { jukeboxTopMusicContentLoop->UpdateContentList(); }

protected:
    void OnDestroy() override;

private:
    Task<> Enter();
    Task<> SetTutorial();
    void ShowMusicPlayer();
    void OnClickLyricDisplayToggle(bool isOn);
    void MoveLyric(float place);
    void ShowLyric(int line);
    void SetUIObjectActive(bool isShown);
    void TurnRecord(bool isPlaying);

    Inject<ITutorialUtil> tutorialUtil;
    Inject<ITable> table;
    Inject<AudioManager> audio;
    Inject<BackgroundAudio::MediaPlayer> player;
    Ref<PopUpContainer> popUpContainer;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<JukeboxTopLoadingAnimation> jukeboxTopLoadingAnimation;
    Ref<JukeboxTopBackground> jukeboxTopBackground;
    Ref<engine::Graphic> softGround; ///< The picture behind the songs, out of focus.
    Ref<JukeboxTopMusicContentLoop> jukeboxTopMusicContentLoop;
    Ref<JukeboxTopLyricContentLoop> jukeboxTopLyricContentLoop;
    Ref<engine::CanvasGroup> lyricContentLoopCanvasGroup;
    Ref<engine::CanvasGroup> musicPlayerCanvasGroup; ///< All that belongs to the current song.
    Ref<engine::CanvasGroup> waiting;                ///< In its place before the first one.
    Ref<TextScrollList> musicTitleAndArtistTextScroll;
    Ref<engine::CanvasGroup> oneLineLyricCanvasGroup;
    Ref<TextScroll> oneLineLyricText;
    Ref<BackgroundAudio::UI::SeekBar> musicSeekBar;
    Ref<SimpleToggle> lyricDisplayToggle;
    Ref<engine::Image> jacket;
    Ref<engine::Node> record;
    Ref<MainButton> hideUIButton;
    Ref<MainButton> showUIButton;
    std::vector<Ref<engine::CanvasGroup>> hideAndShowUIObjectList;

    LatePicture jacketPicture;
    engine::Tween recordTurn;
    engine::Tween recordWay;
    std::vector<LyricParam> lyricInfoList;
    int lyricLine = -1;
    bool isFirstSelectAnimation = true;
};

class JukeboxTopScenePresenter : public Presenter<JukeboxTopSceneView, JukeboxTopSceneModel>
{
public:
    explicit JukeboxTopScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};
class JukeboxTopSceneLifeTimeScope
    : public MVPLifetimeScope<JukeboxTopScenePresenter, JukeboxTopSceneModel, JukeboxTopSceneView>
{
    COMPONENT(JukeboxTopSceneLifeTimeScope)
};

} // namespace k7n::JukeboxTop
