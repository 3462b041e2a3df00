/*
 * Runs a play as a chain of coroutines: Start loads the sounds, PlayGame sets up the fever and the
 * screen, and MainGameProcess repeats PlayTurn until the turns are used up, then reports the play.
 * In a turn the reel runs until a touch or the automatic stop clears isPlayReel; the hit is saved,
 * its scene is shown, and only then are the live counters moved on. Progress lives in the pack
 * behind Play(), and fever is a working copy whose changes have to be written back to it. Waits
 * that take the token of game end when it is cancelled.
 */
#include "game/spin/SpinSceneModel.h"

#include "client/frame/UtilStore.h"
#include "client/frame/services/Spin.h"
#include "client/master/ConstantTable.h"
#include "client/media/AudioManager.h"
#include "client/user/UserData.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/math/Random.h"
#include "schema/ITable.h"
#include "schema/master/Spin.h"
#include "schema/master/SpinScenes.h"
#include "schema/master/System.h"
#include "schema/messages/Spin.h"

namespace k7n::Spin {

using engine::Loop;

namespace {

// Distance per second, as it is multiplied by the frame time: at 60 frames a second the reel moves
// about 83 a frame.
constexpr float ReelSpeed = 5000;

} // namespace

const MstConstant& SpinSceneModel::Constants() const
{
    return GetConstant(*table);
}

int SpinSceneModel::MaxTurn() const
{
    return static_cast<int>(Constants().SpinTurns);
}

/// What the film adds to the gauge, for each of its characters.
int SpinSceneModel::AdditionalFeverGauge(const MstSpinFilm& film) const
{
    return static_cast<int>(Constants().IncreaseFeverGauge * film.CharacterIds.size());
}

// The token is taken before the wait, so it belongs to the play that was running when the effect
// began. If that play has been cancelled, an error here ends the caller too; otherwise it is
// logged and the caller goes on.
Task<> SpinSceneModel::Shown(Task<> effect)
{
    const CancellationToken token = game.Token();
    try {
        co_await effect;
    } catch (const std::exception& error) {
        token.ThrowIfCancellationRequested();
        engine::LogWarning(std::string("the play goes on without an effect: ") + error.what());
    }
}

// The play.

void SpinSceneModel::AfterBind()
{
    // Model::AfterBind is not called here but at the end of Start, once the loading of the sounds
    // is over.
    Begin(Start());
}

Task<> SpinSceneModel::Start()
{
    // PlayGame does not read the gauge from the pack, so it has to be put into fever before the
    // first play.
    fever.gauge = Play().CurrentFeverGauge;
    isAuto = Util::LoadBool(AutoKey);
    isSpeedUp = Util::LoadBool(SpeedUpKey);
    ShowSwitches();
    const auto load = [this](std::string name, std::string wave) {
        return audio->AddCueSheet({name, name + ".acb", std::move(wave)}, true, true);
    };
    const std::string music(ISpinUtil::SpinBgmCueSheetName);
    // A sheet that can't be loaded is only logged, and the play begins without it.
    co_await Shown(load(music, music + ".awb"));
    co_await Shown(load(std::string(ISpinUtil::SpinSeCueSheetName), ""));
    // Not awaited, since it lasts for the whole play and Model::AfterBind has to follow while it
    // runs.
    PlayGame().Forget();
    Model::AfterBind();
}

// The cue depends on fever.isOn, so call this after fever has changed, not before.
void SpinSceneModel::PlayMusic()
{
    const std::string_view cue = fever.isOn ? ISpinUtil::SpinBgmInGameFever : ISpinUtil::SpinBgmInGameNormal;
    engine::WithoutResult(audio->PlayBGM({.cueSheetName = std::string(ISpinUtil::SpinBgmCueSheetName),
                                          .cueName = std::string(cue)}))
        .Forget();
}

// Runs a whole play, whether it is new, resumed or the next in a row. The pack must be filled
// beforehand. The counts are copied into fever before Begin, and isOn is read only after it.
Task<> SpinSceneModel::PlayGame()
{
    SpinSceneDataPack& play = Play();
    // The gauge goes on from one play to the next.
    fever.remaining = play.RemainingFeverTurn;
    fever.continuation = play.ContinuationFeverTurn;
    fever.progress = play.ProgressFeverTurn;
    fever.drawn = static_cast<int>(play.SpinFeverLotteryResult.size());
    fever.block = static_cast<int>(Constants().SpinFeverTurns);
    fever.Begin();
    if (fever.isOn)
        screen->UpdateFeverGaugeInFever(fever.LeftInBlock(), fever.Block(), false, DirectingSpeed());
    else
        screen->UpdateFeverGaugeOutFever(fever.gauge, SpinFever::Full, false);
    // The save made during a turn already counts that turn. With 10 turns, a play cut off in the
    // tenth comes back with turn 11: the text stays at 10 and MainGameProcess goes straight to the
    // finish.
    screen->InitTurnText(std::min(play.CurrentTurn, MaxTurn()));
    screen->InitDropItemCountText(play.DropItemCount);
    results = {};
    const CancellationToken token = game.Renew();
    // Only a play at its first turn is cleared. A resumed one has to keep its drops and pictures.
    // The save makes the play known on the device before a single reel has stopped.
    if (play.CurrentTurn == 1) {
        play.DropItemCount = 0;
        play.KeptSnapshotIdList.clear();
        play.CurrentFeverGauge = fever.gauge;
        SaveSpinIntermediateData(play);
    }
    PlayMusic();
    screen->SetFeverUi(fever.isOn);
    co_await Shown(screen->ShowSpinStartMotions());
    try {
        co_await MainGameProcess(token);
    } catch (const engine::OperationCanceled&) {
        // A cancelled play has been ended from elsewhere. It must not fall through to the handler
        // below, which would give it up.
        throw;
    } catch (const std::exception& error) {
        // Without its films a play can't go on. The server is told, so that another one can begin.
        engine::LogWarning(std::string("the play ends here: ") + error.what());
        SpinGiveUpAPI(Bind(this, &SpinSceneModel::OpenSpinSelectScene));
    }
}

Task<> SpinSceneModel::MainGameProcess(CancellationToken token)
{
    // OnTurnFinish raises the number, which counts from 1, so the turn equal to the maximum is
    // still played.
    while (Play().CurrentTurn <= MaxTurn())
        co_await PlayTurn(token);
    co_await Shown(screen->ShowFinishCutIn());
    co_await SpinClearAPI();
}

Task<> SpinSceneModel::PlayTurn(CancellationToken token)
{
    OnTurnStart();
    co_await PlayReel(token);
    screen->SetupCharacterCutIn();
    co_await PlayDirecting();
    // PlayDirecting takes no token, and its effects may end normally after a cancel. This check
    // keeps the next turn from starting then.
    token.ThrowIfCancellationRequested();
}

// The reel.

std::vector<FilmData> SpinSceneModel::GenerateFilmData()
{
    const SpinSceneDataPack& play = Play();
    const auto& draws = fever.isOn ? play.SpinFeverLotteryResult : play.SpinUsualLotteryResult;
    // Usual and fever turns are drawn from separate lists, each with its own index. With 3 fever
    // turns behind it, a usual turn numbered 8 takes index 8 - 3 - 1 = 4, the fifth usual draw.
    const int turn = fever.isOn ? fever.progress : play.CurrentTurn - fever.progress - 1;
    const SpinOneTurnLotteryResult& draw = *draws.at(static_cast<std::size_t>(turn));
    const MstSpinReelArray& row = table->MstSpinReelArrayTable->FindByReelArrayId(draw.ReelArrayId);
    auto& random = engine::Random::Common();
    announced = Announce(row, static_cast<std::uint32_t>(random.Range(1, 101)));
    std::vector<FilmData> films = MakeFilms(draw, row, announced);
    // Turns the row by a few places, so that it doesn't always begin with the same film: A B C D
    // turned by 1 becomes B C D A. The minimum keeps the iterator inside a shorter row, where
    // turning by the full size changes nothing.
    const auto first = std::min(static_cast<std::size_t>(random.Range(0, 4)), films.size());
    std::ranges::rotate(films, films.begin() + static_cast<std::ptrdiff_t>(first));
    return films;
}

void SpinSceneModel::OnTurnStart()
{
    isPlayReel = false;
    hasMoved = false;
    isDirecting = false;
    // TakeSnap refuses while this is null, so the film of the last turn can't be kept again.
    hitFilmSelectResult = nullptr;
    // GenerateFilmData also sets announced, which the background and the motions below use, so it
    // has to run first.
    reel.SetFilmDataList(GenerateFilmData());
    screen->SetupReel(reel);
    screen->SetFeverUi(fever.isOn);
    screen->SetBg(announced);
    screen->ShowTurnStartMotions(announced);
}

// Clears a flag that PlayReel looks at in its next round. A touch before the reel has made its
// first step is ignored.
void SpinSceneModel::SwitchIsPlayReel()
{
    if (isPlayReel && hasMoved)
        isPlayReel = false;
}

// Goes through three stages: the reel runs until isPlayReel is cleared, slows down until it rests
// on a film, and then the hit is recorded, saved and shown.
Task<> SpinSceneModel::PlayReel(CancellationToken token)
{
    isPlayReel = true;
    while (isPlayReel) {
        // Asked in each frame, so auto or loop also takes hold when switched on while the reel
        // runs. isAutoStopping keeps a second helper from being started.
        if ((isAuto || isLoop) && !isAutoStopping)
            AutoStopReel(token).Forget();
        reel.AdvanceReel(static_cast<float>(Loop::Get().DeltaTime()) * ReelSpeed);
        screen->ShowReel(reel);
        hasMoved = true;
        co_await engine::NextFrame(token);
    }
    screen->ShowHitEffect();
    audio->PlaySE(ISpinUtil::SpinSeCueSheetName, ISpinUtil::SpinSeTap);
    reel.SetOrganizeParameter();
    while (!reel.OrganizeReel(static_cast<float>(Loop::Get().DeltaTime()), ReelSpeed,
                              ReelOrganizeType::Deceleration)) {
        screen->ShowReel(reel);
        co_await engine::NextFrame(token);
    }
    // The step that brings the reel to rest skips the loop's body, so the final position is drawn
    // here.
    screen->ShowReel(reel);
    // The hit must be in its list before the save, and the save must come before the motions.
    // Otherwise a play cut off while the film is shown would let the player stop the reel again.
    UpdateHitFilmIdList();
    SaveSpinIntermediateDataBeforeTurnEnd();
    co_await Shown(screen->HitFilmMotion(hitFilmData, isSpeedUp));
    const MstSpinFilm& film = table->MstSpinFilmTable->FindByFilmId(hitFilmData.FilmId);
    if (film.FilmRarityCode == FilmRarityCode::R || film.FilmRarityCode == FilmRarityCode::SR)
        co_await Shown(screen->ShowRareCutIn(film.CharacterIds, film.FilmRarityCode, DirectingSpeed()));
}

// Runs beside PlayReel and stops it through isPlayReel. The play button is away meanwhile. When
// auto and loop are both switched off before a film is due, the reel runs on and the button comes
// back for the player.
Task<> SpinSceneModel::AutoStopReel(CancellationToken token)
{
    isAutoStopping = true;
    screen->SetInteractablePlayButton(false);
    try {
        bool isDue = false;
        while (!isDue && isPlayReel && (isAuto || isLoop)) {
            co_await engine::NextFrame(token);
            isDue = reel.CheckIsAutoStop(StopFilmCountAtAutoStop());
        }
        // The switches are asked again because they may have changed during the last wait.
        if (isDue && (isAuto || isLoop))
            isPlayReel = false;
    } catch (const engine::OperationCanceled&) {
        // The next play has its own.
    }
    // Reached after a cancel as well. If the flag stayed set, no later turn could stop by itself.
    isAutoStopping = false;
    if (screen)
        screen->SetInteractablePlayButton(true);
}

void SpinSceneModel::UpdateHitFilmIdList()
{
    hitFilmData = reel.Hit();
    hitFilmSelectResult = SpinSelectResult{.FilmId = hitFilmData.FilmId};
    Hits& hits = fever.isOn ? Play().HitFeverFilmSelectResultList : Play().HitFilmSelectResultList;
    // The list and hitFilmSelectResult share one object, so the IsKept that TakeSnap sets later is
    // also in what is sent to the server.
    hits.push_back(hitFilmSelectResult);
}

// The scene.

Task<> SpinSceneModel::PlayDirecting()
{
    const MstSpinFilm& film = table->MstSpinFilmTable->FindByFilmId(hitFilmData.FilmId);
    const std::uint32_t factor = fever.isOn ? Constants().CardStoryLevelExpIncreaseRateBySpin : 1;
    // A character without a value in the film's list gets 0. Values 10 and 20 for three
    // characters, with a factor of 2, give 20, 40 and 0.
    SpinScreen::StoryExps exps;
    for (std::size_t i = 0; i < film.CharacterIds.size(); ++i)
        exps[film.CharacterIds[i]] =
            i < film.GetCardStoryLevelExps.size() ? film.GetCardStoryLevelExps[i] * factor : 0;
    // Held for the whole scene, so that TakeSnap reckons with the speed the scene was started at,
    // even if the player changes the switch meanwhile.
    directingSpeed = DirectingSpeed();
    const auto* snapshot = table->MstSpinSnapshotTable->TryFindBySnapshotId(hitFilmData.SnapshotId);
    isDirecting = true;
    co_await Shown(screen->ShowMiniCharaDirecting(snapshot ? snapshot->SpinSetId : SpinSetId{},
                                                  hitFilmData.DropCharacterIds, std::move(exps),
                                                  directingSpeed));
    isDirecting = false;
    co_await OnTurnFinish();
}

void SpinSceneModel::SetDirectingStartTime()
{
    directingStartTime = Loop::Get().Time();
}

void SpinSceneModel::TakeSnap()
{
    if (!isDirecting || !hitFilmSelectResult || hitFilmSelectResult->IsKept)
        return;
    hitFilmSelectResult->IsKept = true;
    Play().KeptSnapshotIdList.push_back(hitFilmData.SnapshotId);
    // The save made when the reel stopped doesn't know of this picture, so the record is written
    // once more.
    SaveSpinIntermediateDataBeforeTurnEnd();
    const auto* snapshot = table->MstSpinSnapshotTable->TryFindBySnapshotId(hitFilmData.SnapshotId);
    if (!snapshot)
        return;
    // Leaves room for both parts of the flash before the moment of the picture. At speed 1, with
    // ExtractTime 5 and 1 second gone, the wait is 5 - 1 - 0.25 - 1 = 2.75 seconds.
    const float preFlash = 0.25F / directingSpeed;
    const float postFlash = 1 / directingSpeed;
    const auto elapsed = static_cast<float>(Loop::Get().Time() - directingStartTime);
    const float wait =
        (static_cast<float>(snapshot->ExtractTime) - elapsed) / directingSpeed - preFlash - postFlash;
    Flash(snapshot, wait, game.Token()).Forget();
}

Task<> SpinSceneModel::Flash(const MstSpinSnapshot* snapshot, float wait, CancellationToken token)
{
    // After a late touch the wait is zero or less: the flash comes at once and the gauge is not
    // run down.
    if (wait > 0) {
        screen->DecreaseSnapGauge(wait);
        co_await engine::Delay(static_cast<int>(wait * 1000), token);
    }
    co_await screen->PlaySnapshotFlashDirecting(*snapshot, 0.25F / directingSpeed, 1 / directingSpeed,
                                                directingSpeed);
}

// Makes the changes to the live play that SaveSpinIntermediateDataBeforeTurnEnd has already
// written to the device. The two have to count drops, fever and turn in the same way, or a resumed
// play would differ from one that ran through.
Task<> SpinSceneModel::OnTurnFinish()
{
    SpinSceneDataPack& play = Play();
    if (!hitFilmData.DropCharacterIds.empty()) {
        play.DropItemCount += static_cast<int>(hitFilmData.DropCharacterIds.size());
        screen->SetDropItemCountText(play.DropItemCount);
    }
    co_await OnTurnFinishInFeverGauge();
    ++play.CurrentTurn;
    // After the last turn the scene stays, and the number with it.
    if (play.CurrentTurn > MaxTurn())
        co_return;
    // The number changes with this call. Its beat is awaited only after the scene has been closed.
    const Task<> counted = screen->SetTurnText(play.CurrentTurn);
    screen->CloseMiniCharaDirecting();
    co_await Shown(counted);
}

Task<> SpinSceneModel::OnTurnFinishInFeverGauge()
{
    SpinSceneDataPack& play = Play();
    if (!fever.isOn) {
        const auto& film = table->MstSpinFilmTable->FindByFilmId(hitFilmData.FilmId);
        // The turn that fills the gauge was still a usual one; the fever's draws are used from the
        // next turn on.
        const bool begins = fever.Fill(AdditionalFeverGauge(film));
        play.CurrentFeverGauge = fever.gauge;
        screen->UpdateFeverGaugeOutFever(fever.gauge, SpinFever::Full, true);
        if (!begins)
            co_return;
        screen->UpdateFeverGaugeInFever(fever.LeftInBlock(), fever.Block(), false, DirectingSpeed());
        PlayMusic();
        co_return co_await Shown(screen->ShowFeverStartCutIn());
    }
    const SpinFever::Turn turn = fever.EndTurn();
    // The pack is what gets saved and read again, so the new state of fever is copied back to it.
    play.ProgressFeverTurn = fever.progress;
    play.CurrentFeverGauge = fever.gauge;
    switch (turn) {
    case SpinFever::Turn::Goes:
        screen->UpdateFeverGaugeInFever(fever.LeftInBlock(), fever.Block(), false, DirectingSpeed());
        break;
    case SpinFever::Turn::Continues:
        // The ring is emptied here because the cut-in that follows fills it again.
        screen->UpdateFeverGaugeInFever(0, fever.Block(), false, DirectingSpeed());
        co_await Shown(screen->ShowFeverContinuesCutIn(DirectingSpeed()));
        break;
    case SpinFever::Turn::Ends:
        screen->UpdateFeverGaugeOutFever(0, SpinFever::Full, false);
        PlayMusic();
        co_await Shown(screen->ShowFeverFinishCutIn());
        break;
    }
}

// What is kept on the device.

/// The play as it will be once this turn is over: whoever is interrupted has had it.
void SpinSceneModel::SaveSpinIntermediateDataBeforeTurnEnd()
{
    // Both are copies, so the live play stays at this turn: turn 4 is saved as turn 5 while Play()
    // still says 4. That is why TakeSnap can call this again in the same turn without counting it
    // twice.
    SpinIntermediateData record = Play();
    SpinFever after = fever;
    if (after.isOn) {
        after.EndTurn();
    } else {
        const auto& film = table->MstSpinFilmTable->FindByFilmId(hitFilmData.FilmId);
        after.Fill(AdditionalFeverGauge(film));
    }
    ++record.CurrentTurn;
    record.ProgressFeverTurn = after.progress;
    record.CurrentFeverGauge = after.gauge;
    record.DropItemCount += static_cast<int>(hitFilmData.DropCharacterIds.size());
    SaveSpinIntermediateData(record);
}

void SpinSceneModel::SaveSpinIntermediateData(const SpinIntermediateData& record)
{
    Util::SetObject(IntermediateDataKey, record);
    Util::Save();
}

void SpinSceneModel::DeleteSpinIntermediateData()
{
    Util::Delete(IntermediateDataKey);
    Util::Save();
}

// Switches.

void SpinSceneModel::SwitchAuto(bool value)
{
    isAuto = value;
    Util::SaveBool(AutoKey, value);
    Util::Save();
    if (!value)
        reel.OnReleaseAutoLoop();
    // Auto and loop exclude each other. The call with false does not come back here, because only
    // a true value switches the other one off.
    if (value && isLoop)
        SwitchLoop(false);
    ShowSwitches();
}

void SpinSceneModel::SwitchLoop(bool value)
{
    // Unlike auto this is not kept on the device, so a newly opened screen starts without it.
    isLoop = value;
    if (!value)
        reel.OnReleaseAutoLoop();
    if (value && isAuto)
        SwitchAuto(false);
    ShowSwitches();
}

void SpinSceneModel::SetIsAuto(bool value)
{
    if (isLoop)
        LoadSpinLoopResultScene({});
    SwitchAuto(value);
}

void SpinSceneModel::OnSaveSpeedUpState(bool value)
{
    // A scene already running keeps its speed in directingSpeed. The automatic stop follows the
    // new value at once.
    isSpeedUp = value;
    Util::SaveBool(SpeedUpKey, value);
    Util::Save();
    ShowSwitches();
}

} // namespace k7n::Spin
