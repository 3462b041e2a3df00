/*
 * Draws the stage screen and turns taps into choices. The background depends on the map: a
 * character's map gets a looping film, an event's map gets pictures. When the list settles on a
 * stage, a side is picked, the buttons are drawn at once without the stage's file, and drawn again
 * with music when the file arrives. Loads are tied to cancellation tokens that a newer choice
 * renews, so late results are dropped. The UI stays hidden from Initialize until FadeIn, and again
 * while a play is being prepared.
 */
#include "client/assets/ResourceManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/Menu.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/media/AudioSpectrum.h"
#include "client/media/MovieManager.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/HomeInfoBar.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/TouchBlock.h"
#include "client/user/UserData.h"
#include "client/user/UserPuzzleMapTable.h"
#include "client/user/UserTables.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/core/UntilCalled.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "game/map/CoinStageUnlockPopUp.h"
#include "game/map/PuzzleMapStageScene.h"
#include "game/map/SideToggle.h"
#include "game/map/StageDetails.h"
#include "schema/Constants.h"
#include "schema/ITable.h"
#include "schema/master/Music.h"
#include "schema/master/PuzzleStages.h"

#include <algorithm>
#include <cstdio>

namespace k7n::PuzzleMap {

using engine::Tweens;

REGISTER_COMPONENT(GreyTap, engine::Component)
REGISTER_COMPONENT(PuzzleMapStageSceneView, View, highScore, details, eventStaminaInfo,
                   defaultCanvasFadeController, puzzleMapStageRectTransform, puzzleMapStageContentsLoop,
                   movieTransform, backgroundImage, eventCharacterImage, audioSpectrumVisualizer, sideText,
                   sideToggles, homeInfoBar, gradientImage, achivementBtn, startBtn, eventBtn, campaignBtn,
                   labelReturnButton, coolTimeArea, coolTimeText, popUpContainer)

namespace {

// The full size of the panel; FadeIn opens it to this from a height of 0.
constexpr engine::Vec2 PanelSize{715, 690};
// Where the film's centre goes if the card has no place of its own, and the point from which card
// offsets are measured.
constexpr engine::Vec2 MovieCenter{1050, 600};
/// What is shown of the film: whoever stands in it ends not far below.
constexpr engine::Vec2 MovieView{1600, 900};
constexpr float Silence = 0.7F;
constexpr double PatienceForMovie = 3;

// Pads each part to two digits: 1 hour, 5 minutes and 9 seconds give 01:05:09.
std::string ClockText(engine::TimeSpan left)
{
    char text[16];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", left.Hours(), left.Minutes(), left.Seconds());
    return text;
}

} // namespace

void GreyTap::OnPointerClick(engine::PointerEvent&)
{
    // An enabled button handles the tap through OnClick, so only the disabled case is passed on.
    if (!Get<MainButton>()->IsEnabled())
        onTap();
}

// Coming up

void PuzzleMapStageSceneView::Initialize()
{
    SetUpButtons();
    details->Init(Bind(this, [this] {
        tutorialUtil->OpenTutorialSlide(TutorialSlideCode::PersonalSong, popUpContainer,
                                        {.shouldPostTutorialSlideAPI = false, .isForceShowCloseBtn = true});
    }));
    // Hides all but the ground, so the film or picture can already be seen while the rest waits
    // for FadeIn.
    defaultCanvasFadeController->AllHide();
    tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::StageSelect, &GetNode());
}

void PuzzleMapStageSceneView::SetUpButtons()
{
    labelReturnButton->SetCallBack(Bind(this, [this] { BackBtn_OnClick().Forget(); }));
    labelReturnButton->SetHelpBtn();
    achivementBtn->OnClick.Set(Bind(this, &PuzzleMapStageSceneView::OpenAchievement));
    startBtn->OnClick.Set(Bind(this, [this] { PlayStage().Forget(); }));
    // The button is grey for several reasons, such as a locked stage or too little stamina, but
    // only a missing file can be helped by a tap. Choosing the same side again then starts a new
    // load.
    startBtn->Get<GreyTap>()->onTap = Bind(this, [this] {
        if (isFileMissing)
            SetPuzzleType(selectedPuzzleType);
    });
    eventBtn->OnClick.Set(Bind(this, [this] { OnTransToEventHome(); }));
    campaignBtn->OnClick.Set(Bind(this, [this] {
        campaignUtil->OpenCampaignDetail(popUpContainer, CampaignDetailDisplayScene::Puzzle);
    }));
    // Checked once, so the button doesn't come or go while the screen is open.
    campaignBtn->GetNode().SetActive(campaignUtil->CanOpenCampaignDetail(CampaignDetailDisplayScene::Puzzle));
    for (std::size_t i = 0; i < sideToggles.size(); ++i) {
        // Toggles count from 0 and sides from 1: toggle 0 is side A, toggle 2 is side C. The same
        // shift is used wherever toggles and sides meet.
        const auto side = static_cast<PuzzleType>(i + 1);
        sideToggles[i]->SetOnClick(Bind(this, [this, side] {
            // A tap while the list runs is undone.
            SetPuzzleType(puzzleMapStageContentsLoop->IsMoving() ? selectedPuzzleType : side);
        }));
    }
}

Task<> PuzzleMapStageSceneView::ShowMap(const MstPuzzleMap& map)
{
    // Runs beside everything else for as long as the countdown lasts; the map doesn't wait for it.
    InitCoolTimeText().Forget();
    const bool isOfEvent = map.EventId != EventId{};
    eventBtn->GetNode().SetActive(isOfEvent);
    eventStaminaInfo->GetNode().SetActive(isOfEvent);
    using Type = Home::HomeInfoBarContentType;
    // An event's map has no film, so this path returns without waiting and its pictures appear
    // whenever they are loaded.
    if (isOfEvent) {
        labelReturnButton->UpdateButtonType(ViewType::Event, HelpViewScene::PuzzleEventPlayList);
        labelReturnButton->RefreshButtonCallBack();
        homeInfoBar->InitializeForEvent();
        ShowEvent(map.EventId);
        co_return;
    }
    homeInfoBar->Initialize({{.type = Type::Rank, .isActionButton = true},
                             {.type = Type::Stamina, .isActionButton = true},
                             {.type = Type::Money, .isActionButton = true},
                             {.type = Type::Crystal, .isActionButton = true}});
    // Title and colours are set before the wait for the film, so they are right even if the film
    // comes late or not at all.
    ShowCharacter(map.CharacterId);
    // The screen opens with its film, but not at any price.
    co_await engine::WaitAtMost(PatienceForMovie, {SetVideoBackground(map.CharacterId)}, DestroyToken());
}

void PuzzleMapStageSceneView::ShowCharacter(CharacterId id)
{
    labelReturnButton->SetTitle(characterUtil->GetKernedCharacterEngName(id));
    const StringReplaceParam whose{"{0}", characterUtil->GetCharacterJpnName(id)};
    textUtil->SetLabelText(labelReturnButton->LabelText(), 20400001, {&whose, 1});
    const engine::Color color = puzzleMapUtil->GetPuzzleStageCharacterColor(id);
    SetColor(color, color);
}

void PuzzleMapStageSceneView::ShowEvent(EventId id)
{
    textUtil->SetLabelText(labelReturnButton->LabelText(), 20400119);
    eventStaminaInfo->Init();
    const auto event =
        eventUtil->GetValidEventData(id, EventStartTimeType::EventStart, EventEndTimeType::EventEnd, true);
    SetColor(event->mainColor, event->spectrumColor);
    backgroundImage->GetNode().SetActive(true);
    background.Show(backgroundImage, event->bgFileName);
    ShowEventCharacter(id).Forget();
}

Task<> PuzzleMapStageSceneView::ShowEventCharacter(EventId id)
{
    // The view may be destroyed while the picture loads. This call takes no token, so the
    // reference is checked afterwards.
    const Ref<PuzzleMapStageSceneView> self(this);
    const auto character = co_await eventUtil->GetEventCharacterImage(id);
    if (self && character)
        eventCharacter.Show(eventCharacterImage, character);
}

void PuzzleMapStageSceneView::SetColor(const engine::Color& ground, const engine::Color& spectrum)
{
    // Only the hue changes; the gradient keeps its own transparency. An opaque colour on an image
    // with an alpha of 0.4 is drawn at 0.4.
    gradientImage->SetColor(ground.WithAlpha(gradientImage->GetColor().a));
    audioSpectrumVisualizer->SetColor(spectrum);
    sideText->SetColor(spectrum);
}

Task<> PuzzleMapStageSceneView::SetVideoBackground(CharacterId id)
{
    const Ref<MoviePlayer> movie = co_await movieManager->PrepareMovie(
        {.MoviesToPlay = {MovieToPlay(puzzleMapUtil->GetPuzzleStageLiveClipName(id))}, .IsLoop = true},
        movieTransform, DestroyToken(), {});
    // Without a film, filmed stays empty and later size changes have nothing to place.
    if (!movie)
        co_return;
    co_await movieManager->PlayMovie(movie);
    // Has to be set before PlaceMovie, which looks up the card by it, and not before the film
    // plays, as OnRectChanged takes it as the sign that there is a film to place.
    filmed = id;
    PlaceMovie();
}

void PuzzleMapStageSceneView::OnRectChanged()
{
    // The size can change before the film is there, or on an event's map where none comes.
    if (filmed != CharacterId{})
        PlaceMovie();
}

/// It lies where the character's first SR card lies at home.
void PuzzleMapStageSceneView::PlaceMovie()
{
    // A character without an entry gives an empty card id, and the lookup goes on with that.
    const auto card = InitialDataConstants::SelectSrDictionary.Find(filmed).value_or(CharacterCardId{});
    const auto [place, usualScale] =
        cardUtil->GetIllustPositionAndScale(static_cast<std::uint32_t>(card), CardIllustType::Home);
    const engine::Vec2 screen = GetNode().Size();
    // Never smaller than the card's usual scale, and large enough for the film's view to fill the
    // height. A screen 1080 high needs at least 1080 / 900 = 1.2, so a usual scale of 1 becomes
    // 1.2.
    const float scale = std::max(usualScale, screen.y / MovieView.y);
    // A card at (1000, 580) gives an offset of (50, 20); one without a place gives none. Then half
    // of the width that doesn't fit is added: a 1440 by 1080 screen at scale 1.2 shows 1200 of the
    // 1600 units, so 400 are cut and x grows by 200. A 1920 wide screen shows all 1600 and adds
    // nothing.
    engine::Vec2 offset = place == engine::Vec2() ? engine::Vec2() : MovieCenter - place;
    // The left edge stays, since the character stands there.
    offset.x += std::max(0.0F, MovieView.x - screen.x / scale) / 2;
    movieTransform->SetLocalPosition(
        cardUtil->CalcCardIllustAnimationPos(MovieCenter, scale, screen, offset, true));
    movieTransform->SetScale(scale);
}

/// The panel opens from a line, and everything else comes from its side.
Task<> PuzzleMapStageSceneView::FadeIn(bool isPlayedUnlockPopUp)
{
    // The UI was hidden for a play and has not been released since, so it stays hidden until
    // Refresh brings it back.
    if (Pack().IsHidding) {
        SetShowUi(false);
        co_return;
    }
    // The delay happens once per pack, and only if no pop-up came first. The exchange stands on
    // the left so that the flag is set even when a pop-up makes the delay unnecessary.
    if (!std::exchange(Pack().IsFadeInPlayed, true) && !isPlayedUnlockPopUp)
        co_await engine::Delay(697, DestroyToken());
    // Width stays and only the height grows. The tween starts before the fade and runs along with
    // it; the task ends when both are done.
    puzzleMapStageRectTransform->SetSizeDelta({PanelSize.x, 0});
    const engine::Tween opening =
        Tweens::Resize(puzzleMapStageRectTransform, PanelSize, 0.5F).SetEase(engine::Ease::InOutQuint);
    co_await defaultCanvasFadeController->Show();
    co_await opening.Wait(DestroyToken());
}

void PuzzleMapStageSceneView::SetShowUi(bool value)
{
    Pack().IsHidding = !value;
    value ? defaultCanvasFadeController->AllShow() : defaultCanvasFadeController->AllHide();
}

// The chosen stage

Task<> PuzzleMapStageSceneView::OpenPuzzleMapStageList(std::vector<Stage> stages, PuzzleStageNo no,
                                                       PuzzleType side)
{
    const auto isThere = [no](const Stage& stage) { return stage->PuzzleStageNo == no; };
    // The remembered stage may not be in the list, for instance on a first visit. With 7
    // remembered and 1, 2 and 3 listed, stage 1 is opened. This has to be settled before the list
    // is moved away below.
    const PuzzleStageNo first = std::ranges::any_of(stages, isThere) ? no : stages.front()->PuzzleStageNo;
    puzzleMapStageContentsLoop->Init(std::move(stages),
                                     Bind(this, &PuzzleMapStageSceneView::PuzzleStageDataOnSelected));
    return SetPuzzleStageNo(first, side);
}

Task<> PuzzleMapStageSceneView::SetPuzzleStageNo(PuzzleStageNo no, PuzzleType side)
{
    // Set before the list moves, because the callback for the selected stage reads it to pick the
    // side.
    selectedPuzzleType = side;
    return puzzleMapStageContentsLoop->SetPuzzleStageNo(no);
}

void PuzzleMapStageSceneView::PuzzleStageDataOnSelected(const Stage& stage)
{
    selected = stage;
    // The stage is stored here and its side in SetPuzzleType, so the next visit can open at both.
    userData->UserPuzzleMapTable->UpdateLastPlayedPuzzleStageNo(stage->PuzzleMapId, stage->PuzzleStageNo);
    const auto& sides = stage->PuzzleTypeList;
    // Only sides that the stage offers get an active toggle; the second value marks coin stages.
    for (std::size_t i = 0; i < sideToggles.size(); ++i) {
        const auto side = static_cast<PuzzleType>(i + 1);
        sideToggles[i]->SetActive(std::ranges::count(sides, side) > 0,
                                  puzzleMapUtil->IsCoinStage(stage->PuzzleMapId, stage->PuzzleStageNo, side));
    }
    // Stays on the current side if it can. Coming from side C to a stage with only A and B leads
    // to A. The list of sides is never empty here, since ListStages drops stages without any.
    SetPuzzleType(std::ranges::count(sides, selectedPuzzleType) > 0 ? selectedPuzzleType : sides.front());
}

void PuzzleMapStageSceneView::SetPuzzleType(PuzzleType side)
{
    selectedPuzzleType = side;
    // Done before the check below, so that passing the current side again is enough to put back a
    // toggle that was tapped while the list moved.
    for (std::size_t i = 0; i < sideToggles.size(); ++i)
        sideToggles[i]->SetIsOn(static_cast<PuzzleType>(i + 1) == side);
    // The map is not compared, since all stages on this screen belong to one map.
    const bool isSame = puzzleStageData && puzzleStageData->PuzzleStageNo == selected->PuzzleStageNo &&
                        puzzleStageData->PuzzleType == side;
    // Choosing the same side twice must not load its file and restart its music, unless the last
    // load brought nothing.
    if (isSame && !isFileMissing)
        return;
    isFileMissing = false;
    userData->UserPuzzleMapTable->UpdateLastPlayedPuzzleStageType(selected->PuzzleMapId, side);
    // A new object for each choice, as the old one may still be held by a running load or by the
    // screen it was handed to.
    puzzleStageData = engine::New<PuzzleStageData>();
    puzzleStageData->PuzzleMapId = selected->PuzzleMapId;
    puzzleStageData->PuzzleStageNo = selected->PuzzleStageNo;
    puzzleStageData->PuzzleType = side;
    // Ends the loads of the side chosen before; the two tasks below share the new token.
    const CancellationToken token = loading.Renew();
    // Shows score and details at once. Without a file the side doesn't count as ready, so the
    // start button stays hidden for now.
    ShowStage();
    ShowEventStamina(token).Forget();
    InitPuzzleStageData(token).Forget();
}

/// A stage can be played once its file is there. The newest choice wins, whichever file comes last.
Task<> PuzzleMapStageSceneView::InitPuzzleStageData(CancellationToken token)
{
    // Keeps the data this load belongs to, even if puzzleStageData is replaced during the wait.
    const Own<PuzzleStageData> stage = puzzleStageData;
    auto file =
        co_await stageUtil->GetStageInfo(stage->PuzzleMapId, stage->PuzzleStageNo, stage->PuzzleType, token);
    // An outdated load must stop before the next lines, or it would overwrite isFileMissing for
    // the newer choice.
    if (token.IsCancellationRequested())
        co_return;
    // Tested before the file is moved away in the next line.
    isFileMissing = !file;
    stage->StageInfo = std::move(file);
    ShowStage();
    // Comes after the file, so sides that are passed over quickly never start their music.
    PlayBGM();
    // The other sides are at hand then.
    co_await stageUtil->GetStageInfoList(stage->PuzzleMapId, stage->PuzzleStageNo, token);
}

void PuzzleMapStageSceneView::ShowStage()
{
    const PuzzleStageData& stage = *puzzleStageData;
    const auto record = userData->UserPuzzleMapTable->GetPuzzleStageInfo(
        stage.PuzzleMapId, stage.PuzzleStageNo, stage.PuzzleType);
    // Ready means that the file is there and the side is unlocked. That is enough for the
    // achievements; starting also needs a coin stage that isn't resting and enough event stamina.
    const bool isReady = stage.StageInfo && puzzleMapUtil->IsUnlockStage(record.Get());
    isReady ? achivementBtn->ShowButton() : achivementBtn->HideButton();
    const MstPuzzleStage* row = Row();
    // Coin stages share one waiting time, so all of them rest together. Other stages are not
    // affected, and neither is a side without a row.
    const bool isResting = row && row->IsCoinStage && !puzzleMapUtil->IsPlayableCoinStage();
    isReady && !isResting && HasEventStamina() ? startBtn->ShowButton() : startBtn->HideButton();
    coolTimeArea->SetActive(isResting);
    sideText->SetText(EnumText(stage.PuzzleType));
    highScore->SetData(record.Get());
    details->SetData(stage, record.Get());
}

const MstPuzzleStage* PuzzleMapStageSceneView::Row() const
{
    return table->MstPuzzleStageTable->TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
        puzzleStageData->PuzzleMapId, puzzleStageData->PuzzleStageNo, puzzleStageData->PuzzleType);
}

// What a play takes

/// None on a character's map.
Own<Event::EventData> PuzzleMapStageSceneView::EventOfMap() const
{
    const MstPuzzleMap* map = table->MstPuzzleMapTable->TryFindByPuzzleMapId(puzzleStageData->PuzzleMapId);
    return map && map->EventId != EventId{}
               ? eventUtil->GetValidEventData(map->EventId, EventStartTimeType::EventStart,
                                              EventEndTimeType::EventEnd, true)
               : nullptr;
}

bool PuzzleMapStageSceneView::HasEventStamina() const
{
    const auto event = EventOfMap();
    const MstPuzzleStage* row = Row();
    // Without an event nothing is needed. With one, a missing row counts as not enough; at a cost
    // of 10, holding 10 suffices and 9 does not.
    return !event || (row && userData->UserItemTable->FindById(event->eventStamina)->ItemCount >=
                                 row->ConsumeEventStamina);
}

Task<> PuzzleMapStageSceneView::ShowEventStamina(CancellationToken token)
{
    const auto event = EventOfMap();
    if (!event)
        co_return;
    const MstPuzzleStage* row = Row();
    // A side without a row is shown with a cost of 0, though HasEventStamina doesn't let it start.
    const std::uint32_t cost = row ? row->ConsumeEventStamina : 0;
    auto icon = co_await eventUtil->GetStaminaIconSprite(event->EventId);
    // A newer choice may have come while the icon loaded; its own call then fills the display. The
    // amount held is read only now, after the wait.
    if (!token.IsCancellationRequested())
        eventStaminaInfo->SetItem(std::move(icon),
                                  userData->UserItemTable->FindById(event->eventStamina)->ItemCount, cost);
}

/// Counts the seconds until coin stages can be played again.
Task<> PuzzleMapStageSceneView::InitCoolTimeText()
{
    const auto& info = userData->UserPuzzleMapTable->PuzzleInfo;
    if (!info)
        co_return;
    const engine::DateTime end = info->NextCoinStagePlayableTime;
    // Zero still counts, so the text reaches 00:00:00 before the loop ends. If the time has
    // already passed, the loop is skipped.
    for (engine::TimeSpan left = TimeManager::GetTimeDifference(end); left >= engine::TimeSpan{};
         left = TimeManager::GetTimeDifference(end)) {
        coolTimeText->SetText(ClockText(left));
        // Waits for the server's second to change instead of for a fixed time, so the text keeps
        // step with that clock and doesn't drift. Testing for a difference also covers the step
        // from 59 to 0.
        const int second = TimeManager::GetActualServerTime().Second();
        co_await engine::WaitUntil([second] { return TimeManager::GetActualServerTime().Second() != second; },
                                   DestroyToken());
    }
    // Redraws the stage so that a coin stage can be started as soon as its rest is over. At the
    // opening nothing may be chosen yet, and there is nothing to redraw.
    if (puzzleStageData)
        ShowStage();
}

// Music

void PuzzleMapStageSceneView::PlayBGM()
{
    const MstPuzzleStage* row = Row();
    // Returns before the token is renewed, so the announcement's music keeps running and a side
    // without a row leaves the current music alone.
    if (isCoinStageUnlockDirecting || !row)
        return;
    const CancellationToken token = music.Renew();
    // Only a personal song that is still locked stays silent; other locked stages can be heard.
    const bool isSilent =
        puzzleMapUtil->GetStageMusicType(row->PuzzleMapId, row->PuzzleStageNo) == MusicType::PersonalSong &&
        !puzzleMapUtil->IsUnlockStage(row->PuzzleMapId, row->PuzzleStageNo, row->PuzzleType);
    if (isSilent)
        audio->StopBGM(Silence);
    else
        PlayMusic(row->MusicPuzzleStageId, token).Forget();
    // The spectrum goes flat when there is no music to show, under the same token, so a newer
    // choice ends this change too.
    audioSpectrumVisualizer->SetStrength(isSilent ? 0 : 4, 10, token).Forget();
}

Task<> PuzzleMapStageSceneView::PlayMusic(MusicPuzzleStageId id, CancellationToken token)
{
    const auto player = co_await musicUtil->PlayMusicAudio(id, {}, token);
    // The token is checked as well, because a newer choice may have come while the music loaded,
    // and its player must not be replaced by this one.
    if (!player || token.IsCancellationRequested())
        co_return;
    // The previous player is let go before the spectrum follows the new one.
    audioSpectrumVisualizer->StopSoundPlayer();
    audioSpectrumVisualizer->SetSoundPlayer(player);
}

// What is new

Task<> PuzzleMapStageSceneView::TellPersonalSong(MusicId id)
{
    const MstPuzzleMap& map = table->MstPuzzleMapTable->FindByPuzzleMapId(Pack().PuzzleMapId);
    const std::string text = std::string(table->MstMusicTable->FindByMusicId(id).DisplayName) + " / " +
                             characterUtil->GetCharacterJpnName(map.CharacterId) + " が解放されました";
    // The task ends when close is called. It goes first to the ribbon's callback and from there to
    // the song's pop-up, so the model waits through both. The inner function copies what it needs,
    // as it runs after this method has returned.
    return engine::UntilCalled([&](Delegate<void()> close) {
        popUpContainer->CreatePopup<BlackRibbon>()->Init(
            text, 1.5F,
            Bind(this, [=, this] { musicUtil->OpenPersonalSongUnlockPopUp(popUpContainer, {id}, close); }));
    });
}

Task<> PuzzleMapStageSceneView::TellCoinStage(const PuzzleStageInfo& stage)
{
    const Task<> closed = engine::UntilCalled([&](Delegate<void()> close) {
        popUpContainer->CreatePopup<CoinStageUnlockPopUp>()->Init(Pack().PuzzleMapId, stage,
                                                                  std::move(close));
    });
    // Set before the model moves the list to the coin stage, whose file would otherwise start the
    // stage's own music over the announcement. It stays set after the pop-up closes, until the
    // animation is played.
    isCoinStageUnlockDirecting = true;
    musicUtil->PlayMusicAudio("limit_break_bgm", "local_bgm", {}, music.Renew()).Forget();
    return closed;
}

Task<> PuzzleMapStageSceneView::PlayCoinStageUnlockAnimation()
{
    // Cleared first, since PlayBGM does nothing while it is set. The stage's music, held back
    // until now, starts along with the animation.
    isCoinStageUnlockDirecting = false;
    PlayBGM();
    // Side A gives index 0. A value of 0 would wrap around to a huge index, which the check below
    // turns into a finished task.
    const auto index = static_cast<std::size_t>(selectedPuzzleType) - 1;
    return index < sideToggles.size() ? sideToggles[index]->PlayCoinStageUnlockAnimation() : Task<>();
}

// Where one can go

void PuzzleMapStageSceneView::OpenAchievement()
{
    // Taps are dropped while the list moves, since the stage under the finger may not be the
    // selected one yet.
    if (!puzzleMapStageContentsLoop->IsMoving())
        OpenPuzzleMapAchievement(selected, selectedPuzzleType);
}

Task<> PuzzleMapStageSceneView::PlayStage()
{
    if (puzzleMapStageContentsLoop->IsMoving())
        co_return;
    // Taken before the wait, because the view may be gone by the time an error arrives, and the
    // token is what tells.
    const CancellationToken token = DestroyToken();
    // Hidden before the next screen comes up. When that closes, Refresh shows the UI again, so
    // success needs nothing more here.
    SetShowUi(false);
    try {
        co_await PlayPuzzleStageData(puzzleStageData);
    } catch (...) {
        // No screen has come that would show this one again when it closes.
        if (!token.IsCancellationRequested())
            SetShowUi(true);
        throw;
    }
}

Task<> PuzzleMapStageSceneView::BackBtn_OnClick()
{
    // Blocks touches until this coroutine ends, so a second tap can't leave twice.
    const TouchBlock::Hold hold;
    // Cancelled before the music is stopped, or a load still under way could start its song
    // afterwards.
    music.Cancel();
    audio->StopBGM(0);
    co_await LeaveScreen(HistoryManager::RefreshFrontScreen);
}

} // namespace k7n::PuzzleMap
