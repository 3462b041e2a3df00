/*
 * Runs the jukebox screen: the model keeps the songs and the playlist, the view shows them, and
 * the presenter ties their delegates together. A click goes from the view to the model, which asks
 * the music player to play or offers a download. The display doesn't change on the click but when
 * the player reports a change: UpdateSong then sets the flags of the shared songs and tells the
 * view. musicPlaylist must keep the player's order, since its indices are turned into songs
 * through it. The words follow the seek bar, whose value leads through FindLine to a line.
 */
#include "game/music/JukeboxTopScene.h"

#include "client/assets/Loaders.h"
#include "client/frame/ErrorManager.h"
#include "client/frame/RenderFeatureManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/master/MusicTables.h"
#include "client/media/AudioManager.h"
#include "client/net/WebRequest.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Log.h"
#include "engine/core/Once.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Material.h"
#include "engine/io/Files.h"
#include "game/music/MusicPopUps.h"
#include "schema/ITable.h"
#include "schema/master/Music.h"
#include "schema/messages/Player.h"
#include "schema/runtime/Document.h"

#include <algorithm>
#include <utility>

namespace k7n::JukeboxTop {

using engine::Tweens;

REGISTER_COMPONENT(JukeboxTopSceneView, View, popUpContainer, labelReturnButton, defaultCanvasFadeController,
                   jukeboxTopLoadingAnimation, jukeboxTopBackground, softGround, jukeboxTopMusicContentLoop,
                   jukeboxTopLyricContentLoop, lyricContentLoopCanvasGroup, musicPlayerCanvasGroup, waiting,
                   musicTitleAndArtistTextScroll, oneLineLyricCanvasGroup, oneLineLyricText, musicSeekBar,
                   lyricDisplayToggle, jacket, record, hideUIButton, showUIButton, hideAndShowUIObjectList)
REGISTER_COMPONENT(JukeboxTopSceneLifeTimeScope, MVPLifetimeScope)

// The songs

void JukeboxTopSceneModel::OnDestroy()
{
    // The listeners go before Release, so that nothing the player reports while it shuts down
    // reaches a model that is being destroyed. Loads still under way find IsDestroyed or a
    // cancelled token when they come back.
    lyricInfoListCts.Cancel();
    player->Events.onChanged.Remove(changeListener);
    player->Events.onError.Remove(errorListener);
    engine::LogInfo("Jukebox: MediaPlayer.Release");
    player->Release();
}

void JukeboxTopSceneModel::Initialize()
{
    changeListener = player->Events.onChanged.Add(Bind(this, &JukeboxTopSceneModel::UpdateSong));
    errorListener = player->Events.onError.Add(Bind(this, [this](const std::string&) { Discard(); }));
    musicInfoAllList = GetMusicInfoList();
}

void JukeboxTopSceneModel::AfterBind()
{
    // The view gets its list before the playlist is begun, so the rows are there when the first
    // song is reported. Both sides hold the same MusicInfo objects, which is why a flag set in the
    // model shows in the rows.
    OnSetMusicList(musicInfoAllList);
    Begin(CreatePlaylist());
    Model::AfterBind();
}

std::vector<Song> JukeboxTopSceneModel::GetMusicInfoList() const
{
    std::vector<Song> songs;
    for (const MstMusicOutGame* row : GetMusicOutGameList(*table, userData->UserMusicTable->GetAllData())) {
        // A song without a row in the music table is left out, so the later FindByMusicId calls
        // for listed songs have something to find.
        const MstMusic* music = table->MstMusicTable->TryFindByMusicId(row->MusicId);
        if (!music)
            continue;
        auto song = engine::New<MusicInfo>();
        song->MusicId = row->MusicId;
        song->IsDownloaded = musicUtil->IsDownloadComplete(row->MusicId);
        song->HasLyric = !GetLyricsFileName(*music).empty();
        song->IsPersonalSong = music->MusicType == MusicType::PersonalSong;
        song->MusicTitle = music->DisplayName;
        song->MusicArtist = GetListedArtistName(*music);
        song->BackgroundFileName = row->BackGroundFileName;
        song->AudioFileName = GetAudioFileName(*music);
        songs.push_back(std::move(song));
    }
    return songs;
}

Task<> JukeboxTopSceneModel::CreatePlaylist()
{
    // Play can ask for the playlist again while the player is still starting; such a call ends
    // here and leaves the work to the first.
    const engine::Once turn(isStarting);
    if (!turn)
        co_return;
    engine::LogInfo("Jukebox: MediaPlayer.Initialize");
    const bool hasStarted = co_await player->Initialize({BackgroundAudio::Playlist()});
    if (!hasStarted)
        co_return;
    player->SetShuffleMode(false);
    // Each can be played as soon as its own jacket is here.
    std::vector<Task<>> additions;
    for (const Song& song : musicInfoAllList)
        if (song->IsDownloaded)
            additions.push_back(AddToPlaylist(song));
    co_await engine::WhenAll(std::move(additions));
    if (musicPlaylist.empty())
        engine::LogInfo("Jukebox: No downloaded music");
}

/// It takes the place there that it has in the list.
Task<> JukeboxTopSceneModel::AddToPlaylist(Song song)
{
    auto item = co_await CreateMediaItem(song);
    const auto isThere = [this](const Song& other) { return std::ranges::count(musicPlaylist, other) > 0; };
    // All of this may have changed while the jacket was loading. The song can be there already,
    // because after a download both CreatePlaylist and FetchAndPlay may add it.
    if (IsDestroyed() || !player->IsInitialized() || isThere(song))
        co_return;
    const auto place = std::ranges::find(musicInfoAllList, song);
    // Counts the songs ahead of it in the full list that are in the playlist. With A, B, C, D in
    // the list and A, D in the playlist, C gets index 1, which makes A, C, D.
    const auto index = std::count_if(musicInfoAllList.begin(), place, isThere);
    // Both lists take the song at the same index. If they drifted apart, UpdateSong would show the
    // wrong song and Discard would delete the wrong file.
    musicPlaylist.insert(musicPlaylist.begin() + index, song);
    player->AddMediaItem(std::move(item), static_cast<int>(index));
    if (song == wanted)
        Play(song);
}

Task<BackgroundAudio::MediaItem> JukeboxTopSceneModel::CreateMediaItem(Song song)
{
    BackgroundAudio::MediaItem item{.MetadataType = BackgroundAudio::MetadataType::Custom,
                                    .MediaUri = JukeboxLoader::JukeboxPath() / song->AudioFileName,
                                    .UriType = BackgroundAudio::UriType::LocalAsset};
    const MstMusic& music = table->MstMusicTable->FindByMusicId(song->MusicId);
    item.MediaMetadata.Title = music.DisplayName;
    item.MediaMetadata.Artist = music.ArtistNameInformal;
    const auto jacket = co_await ResourceManager::LoadAsync<AssetBundle>(music.JacketFileName);
    // Without a jacket the item goes to the player all the same, just without artwork.
    if (jacket && !jacket->bundle.Files().empty())
        item.MediaMetadata.ArtworkBase64 = engine::ToBase64(jacket->bundle.Files().front().data);
    co_return item;
}

void JukeboxTopSceneModel::OnClickMusicContent(const Song& song)
{
    if (song->IsDownloaded)
        return Play(song);
    // A song chosen earlier and still waiting for its place would otherwise start behind the
    // pop-up.
    wanted = nullptr;
    player->Pause();
    OnOpenDownloadPopup(song);
}

/// At once, or as soon as it is in the playlist, unless another one is chosen by then. A music player that
/// didn't start gets another chance.
void JukeboxTopSceneModel::Play(const Song& song)
{
    const auto place = std::ranges::find(musicPlaylist, song);
    // Also clears an older wish when the new song can be played at once. AddToPlaylist looks at
    // wanted when a song has got its place, and plays it then.
    wanted = place == musicPlaylist.end() ? song : nullptr;
    if (wanted) {
        // If the player runs, the song is already on its way into the playlist. If not,
        // CreatePlaylist starts it and adds the downloaded songs, this one among them.
        if (!player->IsInitialized())
            CreatePlaylist().Forget();
        return;
    }
    const auto index = static_cast<int>(place - musicPlaylist.begin());
    engine::LogInfo(
        "Jukebox: MediaPlayer.Play musicId: " + std::to_string(static_cast<std::uint32_t>(song->MusicId)) +
        " index: " + std::to_string(index));
    player->Play(index);
}

Task<> JukeboxTopSceneModel::FetchAndPlay(Song song)
{
    {
        const LoadingIndicator indicator(*gameManager);
        // What the load returns is ignored; whether the file is complete is asked below. The block
        // ends the indicator before a failure is told or the song is played.
        co_await engine::WithoutResult(ResourceManager::LoadAsync<JukeboxResource>(song->AudioFileName));
    }
    if (IsDestroyed())
        co_return;
    if (!musicUtil->IsDownloadComplete(song->MusicId))
        co_return TellOfFailure(*song);
    // Set before Play, since Play may start CreatePlaylist, which takes only downloaded songs.
    song->IsDownloaded = true;
    OnChangeDownloads();
    // Play comes first and merely notes the song as wanted, as it isn't in the playlist yet. If
    // the player picks another song while the jacket loads, wanted changes and AddToPlaylist adds
    // this one without starting it.
    Play(song);
    co_await AddToPlaylist(song);
}

/// Without a connection, the player has been asked already.
void JukeboxTopSceneModel::TellOfFailure(const MusicInfo& song)
{
    if (!WebRequest::ContainsFailDownloadNames(song.AudioFileName))
        return;
    WebRequest::ResetFailDownloadNames(); // The next attempt asks the server anew.
    errorManager->ShowWindow(PopUpType::Default, {.titleText = textUtil->GetText(400030),
                                                  .wintext = textUtil->GetText(400032),
                                                  .Button1Text = textUtil->GetText(100028)});
}

/// Its download is offered again.
void JukeboxTopSceneModel::Discard()
{
    // A negative index becomes a huge number in the cast, so the one comparison below covers both
    // ends. UpdateSong relies on the same.
    const auto index = static_cast<std::size_t>(player->CurrentMediaItemIndex());
    if (index >= musicPlaylist.size())
        return;
    // A copy, not a reference, because the entry is erased below and the song is still needed for
    // the pop-up.
    const Song song = musicPlaylist[index];
    std::error_code ignored;
    std::filesystem::remove(JukeboxLoader::JukeboxPath() / song->AudioFileName, ignored);
    // With IsDownloaded cleared, a click offers the download again and CreatePlaylist passes the
    // song over.
    song->IsDownloaded = song->IsPlaying = song->IsSounding = false;
    musicPlaylist.erase(musicPlaylist.begin() + static_cast<std::ptrdiff_t>(index));
    player->RemoveMediaItem(static_cast<int>(index));
    OnChangeDownloads();
    if (musicPlaylist.empty()) {
        // Without a current song, UpdateSong waits for one that really sounds before it brings the
        // panel back.
        current = nullptr;
        OnNoMusic();
    } else {
        UpdateSong();
    }
    OnOpenDownloadPopup(song);
}

// What plays

void JukeboxTopSceneModel::UpdateSong()
{
    const auto index = static_cast<std::size_t>(player->CurrentMediaItemIndex());
    const bool isPlaying = player->IsPlaying();
    // Until a first song sounds, an item that merely lies ready in the player doesn't count as
    // current, and the waiting picture stays. Later a paused song counts too.
    if (index >= musicPlaylist.size() || (!current && !isPlaying))
        return;
    const Song song = musicPlaylist[index];
    const bool isOther = song != current;
    if (isOther && current)
        current->IsPlaying = current->IsSounding = false;
    // The player may report changes that alter nothing here. If A is paused, the index is the same
    // but IsSounding differs, so only OnChangePlaying follows; if B takes over from A,
    // OnChangeMusic comes as well.
    if (!isOther && song->IsSounding == isPlaying)
        return;
    current = song;
    // The flags are set before the view is told, since it redraws its rows from them.
    song->IsPlaying = true;
    song->IsSounding = isPlaying;
    if (isOther) {
        engine::LogInfo("Update Jukebox UI: music changed");
        OnChangeMusic(song);
        LoadLyric(song).Forget();
    }
    OnChangePlaying(song);
}

Task<> JukeboxTopSceneModel::LoadLyric(Song song)
{
    const CancellationToken token = lyricInfoListCts.Renew();
    // Takes the previous song's words away at once. They stay empty if this song has none, if its
    // file doesn't come or if it can't be read.
    OnSetLyric({});
    if (!song->HasLyric)
        co_return;
    const std::string file = GetLyricsFileName(table->MstMusicTable->FindByMusicId(song->MusicId));
    const auto words = co_await ResourceManager::LoadAsync<JukeboxResource>(file, token);
    // The token is checked after the wait, so words that arrive late aren't put under another
    // song.
    if (!words || !words->JukeboxData || token.IsCancellationRequested())
        co_return;
    try {
        std::vector<LyricParam> lines;
        for (const auto& line : Decode<JukeboxLyricsInfo>(*words->JukeboxData).LyricParams)
            if (line)
                lines.push_back(*line);
        engine::LogInfo("GetLyricInfoList 5: " + std::to_string(lines.size()) + " lyric count");
        OnSetLyric(std::move(lines));
    } catch (const std::exception& error) {
        engine::LogWarning("the words " + file + " can't be read: " + error.what());
        ResourceManager::Discard<JukeboxResource>(file);
    }
}

// The view

void JukeboxTopSceneView::Initialize()
{
    defaultCanvasFadeController->AllHide();
    // The music and sounds of the rest of the game make way for the jukebox. OnDestroy takes back
    // the mute and the blur.
    audio->StopBGM(0.7F);
    audio->SetSEMute(true);
    RenderFeatureManager::Instance().SetEnableBlur(BlurLayer::Grab);
    softGround->SetMaterial(engine::Material::Make("Grabbed"));
    labelReturnButton->UpdateButtonType(ViewType::JukeBox, HelpViewScene::JukeBox);
    labelReturnButton->SetCallBack(Bind(this, [this] { LeaveScreen().Forget(); }));

    musicPlayerCanvasGroup->GetNode().SetActive(false);
    lyricDisplayToggle->Onclick = Bind(this, &JukeboxTopSceneView::OnClickLyricDisplayToggle);
    musicSeekBar->OnValuedChanged = Bind(this, &JukeboxTopSceneView::MoveLyric);
    // While the bar is held, the single line is faded out. ForceMove only sets a flag; the list
    // moves with the next value of the bar, through MoveLyric.
    musicSeekBar->OnHeld = Bind(this, [this](bool isHeld) {
        constexpr float OneLineLyricFadeTime = 0.1F;
        Tweens::Fade(oneLineLyricCanvasGroup.Get(), isHeld ? 0 : 1, OneLineLyricFadeTime);
        if (!isHeld)
            jukeboxTopLyricContentLoop->ForceMove();
    });
    showUIButton->OnClick.Set(Bind(this, [this] { SetUIObjectActive(true); }));
    hideUIButton->OnClick.Set(Bind(this, [this] { SetUIObjectActive(false); }));
    showUIButton->GetNode().SetActive(false);
}

void JukeboxTopSceneView::OnDestroy()
{
    audio->SetSEMute(false);
    RenderFeatureManager::Instance().SetDisableBlur(BlurLayer::Grab);
}

Task<> JukeboxTopSceneView::Enter()
{
    co_await jukeboxTopLoadingAnimation->Play();
    co_await defaultCanvasFadeController->Show();
    co_await SetTutorial();
}

Task<> JukeboxTopSceneView::SetTutorial()
{
    if (!popUpContainer) // The player has left already.
        co_return;
    co_await tutorialUtil->ReadTutorialSlide(TutorialSlideCode::Jukebox, popUpContainer,
                                             {.isOpenPlayingTutorialMode = true});
    // Checked again, because the screen may have been left while the first slides were open.
    if (popUpContainer && sceneDataPack->GetData<JukeboxTopSceneDataPack>().IsPlayLyricsDisplayTutorial)
        tutorialUtil->OpenTutorialSlide(TutorialSlideCode::LyricsDisplay, popUpContainer,
                                        {.isOpenPlayingTutorialMode = true});
}

void JukeboxTopSceneView::SetMusicList(std::vector<Song> songs)
{
    jukeboxTopMusicContentLoop->Init(std::move(songs), {OnClickMusicContent});
}

void JukeboxTopSceneView::OpenDownloadPopup(const Song& song)
{
    popUpContainer->CreatePopup<Jukebox::MusicDownloadPopUp>()
        ->Open(song->AudioFileName, Bind(this, [this, song] { OnClickDownload(song); }))
        .Forget();
}

// The current song

void JukeboxTopSceneView::ChangeMusic(const Song& song)
{
    // True for the first song, and again after HideMusicPlayer. The panel then slides in, and so
    // does the light of the row, which fades in for later songs.
    const bool isFirst = std::exchange(isFirstSelectAnimation, false);
    if (isFirst)
        ShowMusicPlayer();
    musicTitleAndArtistTextScroll->SetTexts({{song->MusicTitle, TextScroll::FontStyle::JukeboxMusicTitle},
                                             {song->MusicArtist, TextScroll::FontStyle::JukeboxArtist}},
                                            true, true);
    jacketPicture.Show(jacket.Get(), table->MstMusicTable->FindByMusicId(song->MusicId).JacketFileName);
    lyricDisplayToggle->GetNode().SetActive(song->HasLyric);
    // Each new song begins with the single line. The handler is called directly, so the display is
    // right even if the toggle was off before.
    lyricDisplayToggle->SetIsOn(false);
    OnClickLyricDisplayToggle(false);
    jukeboxTopMusicContentLoop->ShowCurrent(song, isFirst).Forget();
    jukeboxTopBackground->Fade(song).Forget();
}

/// From the right.
void JukeboxTopSceneView::ShowMusicPlayer()
{
    constexpr float MusicPlayerAnimationDuration = 0.2667F;
    constexpr float MusicPlayerInitXPos = 10;
    engine::Node* panel = &musicPlayerCanvasGroup->GetNode();
    panel->SetActive(true);
    musicPlayerCanvasGroup->SetAlpha(0);
    panel->SetLocalPosition({MusicPlayerInitXPos, 0});
    Tweens::LocalMoveX(panel, 0, MusicPlayerAnimationDuration);
    Tweens::Fade(musicPlayerCanvasGroup.Get(), 1, MusicPlayerAnimationDuration);
    Tweens::Fade(waiting.Get(), 0, MusicPlayerAnimationDuration).OnComplete([this] {
        waiting->GetNode().SetActive(false);
    });
}

void JukeboxTopSceneView::HideMusicPlayer()
{
    // The fade from ShowMusicPlayer may still run. Its OnComplete would switch off the waiting
    // picture that is just being shown again.
    Tweens::Kill(waiting.Get());
    waiting->SetAlpha(1);
    waiting->GetNode().SetActive(true);
    musicPlayerCanvasGroup->GetNode().SetActive(false);
    isFirstSelectAnimation = true;
}

void JukeboxTopSceneView::ChangePlaying(const Song& song)
{
    jukeboxTopMusicContentLoop->UpdateContentList();
    TurnRecord(song->IsSounding);
}

/// It turns beside its sleeve while the song plays.
void JukeboxTopSceneView::TurnRecord(bool isPlaying)
{
    constexpr float Out = 321;
    constexpr float In = 185;
    constexpr float Way = 0.4F;
    constexpr float Turn = 4;
    // A quick pause and play would otherwise leave two moves pulling the sleeve's neighbour in
    // opposite directions. The parent moves and the record itself turns, so the two tweens don't
    // disturb each other.
    recordWay.Kill();
    recordWay = Tweens::MoveX(record->Parent(), isPlaying ? Out : In, Way).SetEase(engine::Ease::InOutQuad);
    // Made once and then paused or resumed, so the record goes on from the angle at which it
    // stopped.
    if (!recordTurn.IsActive())
        recordTurn = Tweens::Rotate(record.Get(), -360, Turn)
                         .SetEase(engine::Ease::Linear)
                         .SetLoops(-1, engine::LoopType::Incremental);
    isPlaying ? recordTurn.Play() : recordTurn.Pause();
}

void JukeboxTopSceneView::SetUIObjectActive(bool isShown)
{
    showUIButton->GetNode().SetActive(!isShown);
    for (const auto& group : hideAndShowUIObjectList) {
        // Invisible groups would still take touches, so these are switched along with the alpha.
        group->SetAlpha(isShown ? 1 : 0);
        group->SetBlocksRaycasts(isShown);
        group->SetInteractable(isShown);
    }
}

// Its words

void JukeboxTopSceneView::SetLyric(std::vector<LyricParam> lines)
{
    lyricLine = -1;
    lyricInfoList = std::move(lines);
    oneLineLyricText->SetText("");
    jukeboxTopLyricContentLoop->SetLyrics(lyricInfoList);
}

void JukeboxTopSceneView::OnClickLyricDisplayToggle(bool isOn)
{
    // The list is hidden by its alpha and still follows the song, so it is at the right line when
    // it is switched on.
    lyricContentLoopCanvasGroup->SetAlpha(isOn ? 1 : 0);
    lyricContentLoopCanvasGroup->SetBlocksRaycasts(isOn);
    oneLineLyricText->GetNode().SetActive(!isOn);
}

void JukeboxTopSceneView::MoveLyric(float place)
{
    // The bar gives a share of the song: 0.25 of 200 seconds is second 50.
    ShowLyric(FindLine(lyricInfoList, place * player->GetDuration()));
}

void JukeboxTopSceneView::ShowLyric(int line)
{
    if (line < 0)
        return;
    // The text is set only for a new line, but the list is asked each time: it may have been
    // moving, or leafed away, when this line first came.
    if (std::exchange(lyricLine, line) != line)
        oneLineLyricText->SetText(lyricInfoList[static_cast<std::size_t>(line)].Lyric);
    jukeboxTopLyricContentLoop->ChangeLine(line).Forget();
}

// The presenter

void JukeboxTopScenePresenter::BindToModel()
{
    view->OnClickMusicContent = Bind(model, &JukeboxTopSceneModel::OnClickMusicContent);
    view->OnClickDownload = Bind(model, &JukeboxTopSceneModel::Download);
}

void JukeboxTopScenePresenter::BindToView()
{
    // These must be bound before the model's AfterBind, which sends the list through the first of
    // them.
    model->OnSetMusicList = Bind(view, &JukeboxTopSceneView::SetMusicList);
    model->OnChangeMusic = Bind(view, &JukeboxTopSceneView::ChangeMusic);
    model->OnNoMusic = Bind(view, &JukeboxTopSceneView::HideMusicPlayer);
    model->OnChangePlaying = Bind(view, &JukeboxTopSceneView::ChangePlaying);
    model->OnSetLyric = Bind(view, &JukeboxTopSceneView::SetLyric);
    model->OnOpenDownloadPopup = Bind(view, &JukeboxTopSceneView::OpenDownloadPopup);
    model->OnChangeDownloads = Bind(view, &JukeboxTopSceneView::ShowDownloads);
}

} // namespace k7n::JukeboxTop
