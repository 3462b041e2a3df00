/*
 * Prepares a puzzle and brings it to the screen. Init checks the given stage, throwing BadStage
 * before it touches the sound if there is a fault, and then loads stories, music, sprites and
 * background one after another. The Play object built by MakeSetup on the way holds the rules, and
 * the later steps read stage, party and pieces from it. ShowPlay comes last, when the loading is
 * done: it creates the views, subscribes to the play's events and starts it.
 */
#include "client/assets/ResourceManager.h"
#include "client/frame/AssetNames.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/EventUtil.h"
#include "client/media/AudioManager.h"
#include "client/media/VibrationUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Seed.h"
#include "engine/device/Phone.h"
#include "engine/draw/Image.h"
#include "game/puzzle/PartyMaker.h"
#include "game/puzzle/PartySkills.h"
#include "game/puzzle/PuzzleManager.h"
#include "game/puzzle/PuzzleMusic.h"
#include "game/puzzle/PuzzleResourcePreloader.h"
#include "game/puzzle/PuzzleScreen.h"
#include "game/puzzle/StoryPuzzleController.h"
#include "game/puzzle/TutorialPuzzleController.h"
#include "game/puzzle/menu/PuzzleMenuController.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"
#include "game/puzzle/screen/BoardLayer.h"
#include "game/puzzle/screen/BoardView.h"
#include "game/puzzle/screen/CounterTexts.h"
#include "game/puzzle/screen/PuzzleCoinStageUIAdjuster.h"
#include "game/puzzle/screen/PuzzleHud.h"
#include "game/puzzle/screen/PuzzleParticles.h"
#include "game/puzzle/screen/PuzzlePuppetCharacter.h"
#include "game/puzzle/screen/ScorePanel.h"
#include "game/puzzle/screen/ScreenAnimationController.h"
#include "game/puzzle/screen/SeekBarView.h"
#include "game/puzzle/screen/SelectionController.h"
#include "game/puzzle/screen/SessionBar.h"
#include "game/puzzle/screen/StageController.h"
#include "game/puzzle/screen/TargetPanel.h"
#include "schema/ITable.h"
#include "schema/master/Home.h"
#include "schema/master/Music.h"
#include "schema/master/Stories.h"
#include "schema/messages/Settings.h"

namespace k7n::Puzzle {

namespace {

constexpr std::string_view DefaultBackground = "bg_1_m";

// Only the first phase decides the music; later phases aren't looked at. The result refers to the
// record that the table lookup found, not to a copy.
const MstMusicInfo& MusicOf(const PuzzlePrototype::StageInfo& stage, const ITable& table)
{
    // Guards the access to phaseList[0] below, and the same access in Init and ShowPlay, which run
    // only after this check has passed.
    if (stage.phaseList.empty())
        throw BadStage("the stage has no phase");
    const auto id = stage.phaseList[0]->bgmInfo->MusicInfoId;
    const MstMusicInfo* music = table.MstMusicInfoTable->TryFindByMusicInfoId(id);
    if (!music)
        throw BadStage("the stage's music isn't there");
    return *music;
}

} // namespace

Task<> PuzzleManager::Init(Own<SceneDataPack> arguments)
{
    // Stored first, because the checks below and the later steps read the scene's data from the
    // member and not from the argument.
    sceneDataPack = std::move(arguments);
    if (!Pack().stageData || !Pack().stageData->StageInfo)
        throw BadStage("no stage was given");
    const MstMusicInfo& info = MusicOf(StageInfo(), *table);
    // The check needs the measure of the music, so the music has to be found first.
    if (const auto fault = FindFault(StageInfo(), info.Measure))
        throw BadStage(*fault);

    // Time scale and sound are shared with the rest of the game, so both are brought to a known
    // state before the puzzle uses them.
    engine::Loop::Get().SetTimeScale(1);
    audio->UnPauseBGM();
    audio->StopBGM(0);
    audio->SwitchVolumeType(VolumeType::Puzzle);
    // Has to run before MakeSetup, which hands the category, the coin flag and the old high score
    // on to the play.
    ChooseCategory();
    countDownSeconds = static_cast<float>(info.CountDownLength);
    co_await LoadStories();

    // MakeSetup gets its own copy, so this one stays whole for LoadResources, which reads it by
    // reference while Init waits.
    const PieceInfos pieces = LoadPieceInfo(table.Get(), IsPieceDarkMode());
    play = engine::New<Play>(MakeSetup(pieces));
    // One music object serves both sides: the manager reaches it through its member, and the
    // session's sounds play with it.
    const auto newMusic = engine::New<PuzzleMusic>(*audio);
    music = newMusic.Get();
    play->session->sounds->music = newMusic;
    co_await music->Load(*StageInfo().phaseList[0]->bgmInfo, *table, DestroyToken());
    // Needs the finished play, since the boards, targets and skills to load are read from its
    // stage and party.
    co_await LoadResources(pieces);
    co_await LoadBackground();
    co_await PuzzleHud::Load(*audio, play->party, DestroyToken());
    // With no card in the first place there is no character to show, and the puppet stays without
    // Init.
    if (play->party.cards[0].info)
        co_await puppetCharacter->Init(play->party.cards[0].CharacterId, *table, *characterUtil,
                                       *costumeUtil);
    // Who thinks, or lets the board play by itself, touches nothing for minutes.
    engine::Phone::Get().system->SetScreenSleep(false);
    ShowPlay();
}

// The class of the stage data decides the category, and the first cast that fits wins, so a
// derived class must be tested before its base. Debug is what remains when none fits. The method
// also fills the coin and event flags and the player's earlier result, as far as a master record
// exists.
void PuzzleManager::ChooseCategory()
{
    using enum k7n::Puzzle::PuzzleCategory;
    const Own<StageData>& stage = Pack().stageData;
    if (dynamic_cast<TutorialPuzzleStageData*>(stage.Get()))
        PuzzleCategory = Tutorial;
    else if (dynamic_cast<PuzzleStageData*>(stage.Get()))
        PuzzleCategory = Normal;
    else if (dynamic_cast<StoryStageData*>(stage.Get()))
        PuzzleCategory = Story;
    else
        PuzzleCategory = Debug;
    const MstPuzzleStage* record = GetMstPuzzleStage();
    // Without a master record this is false, and the early return leaves the event flag and the
    // earlier result as they were.
    IsCoinStage = record && record->IsCoinStage;
    if (!record)
        return;
    const MstPuzzleMap* map = table->MstPuzzleMapTable->TryFindByPuzzleMapId(record->PuzzleMapId);
    // A map whose EventId has the default value belongs to no event, and a missing map counts the
    // same.
    isEventPuzzleStage = map && map->EventId != EventId{};
    // A debug play doesn't look up an earlier result, so the old high score isn't set here.
    if (Pack().isDebug)
        return;
    oldStageInfo = userData->UserPuzzleMapTable->GetPuzzleStageInfo(
        record->PuzzleMapId, record->PuzzleStageNo, record->PuzzleType);
    // A stage that the player has no result for starts from a high score of 0.
    oldHighScore = oldStageInfo ? static_cast<int>(oldStageInfo->HighScore) : 0;
}

/// The short stories of a section's puzzle, by the numbers that the stage's chapters name.
Task<> PuzzleManager::LoadStories()
{
    const PuzzleSceneDataPack& pack = Pack();
    // Keyed by story number: if two rows carry the same number, the later one replaces the
    // earlier.
    StoryPuzzleController::Files files;
    for (const MstPuzzleStory& story :
         table->MstPuzzleStoryTable
             ->FindByStoryTypeCodeAndStoryTargetBaseIdAndStoryTargetChapterIdAndStoryTargetSectionNo(
                 pack.StoryTypeCode, pack.StoryTargetBaseId, pack.StoryTargetChapterId,
                 pack.StoryTargetSectionNo))
        files[static_cast<int>(story.PuzzleStoryNo)] = story.StoryFileName;
    // Only the main story has a voice name built for it; the other story types pass an empty one.
    const std::string voices =
        pack.StoryTypeCode == StoryTypeCode::Main
            ? Util::GetMainStoryCueSheetAndVoiceFileName(pack.StoryTargetBaseId, pack.StoryTargetChapterId,
                                                         pack.StoryTargetSectionNo)
            : "";
    // A story that can't be loaded is logged and the puzzle goes on without it. Cancellation must
    // pass through, so its handler stands before the general one; otherwise Init could carry on
    // loading after it was cancelled.
    try {
        co_await storyPuzzleController->Init(files, voices);
    } catch (const engine::OperationCanceled&) {
        throw;
    } catch (const std::exception& e) {
        engine::LogError(std::string("パズルストーリー検索エラー: ") + e.what());
    }
}

// False as long as the user has no settings. It affects the pieces, the dimmer and the stage.
bool PuzzleManager::IsPieceDarkMode() const
{
    const auto& settings = userData->SettingInfo;
    return settings && settings->SettingPuzzleInfo->IsPieceDarkMode;
}

Play::Setup PuzzleManager::MakeSetup(PieceInfos pieces) const
{
    const MstMusicInfo& info = MusicOf(StageInfo(), *table);
    PuzzleParty party = PartyMaker(*table, *userData, *cardUtil).Make(Pack(), GetStageAttribute());
    // The debug skills count only if there is one entry for each place in the party. Any other
    // number, zero included, falls back to the skills of the cards.
    if (Pack().cardDebugDatas.size() == PuzzleParty::Places)
        ReadDebugSkills(party, Pack().cardDebugDatas, *table);
    else
        ReadSkills(party, *table, *cardUtil);
    // The party and the pieces are moved out here, so neither may be used after this point. The
    // seed is drawn anew for each setup.
    return {.stage = Pack().stageData->StageInfo,
            .options = Pack(),
            .party = std::move(party),
            .pieces = std::move(pieces),
            .attribute = GetStageAttribute(),
            .bpm = info.BPM,
            .measure = info.Measure,
            .highScore = oldHighScore,
            .isCoinStage = IsCoinStage,
            .isStory = PuzzleCategory == k7n::Puzzle::PuzzleCategory::Story,
            .seed = engine::NewSeed()};
}

Task<> PuzzleManager::LoadResources(const PieceInfos& pieces)
{
    // The needs of every phase are gathered before a single wait. That matters later: the handler
    // of boardChanged in ShowPlay sets up the next board at once and has no way to wait for
    // loading.
    PuzzleResourcePreloader preloader(pieces);
    for (std::size_t phase = 0; phase < play->stage->phaseList.size(); ++phase) {
        preloader.AddBoard(play->MapOfPhase(phase));
        preloader.AddSeekBars(*play->stage->phaseList[phase]->chapterInfo);
    }
    preloader.AddTargets(*play->stage);
    preloader.AddSkills(play->party);
    co_await preloader.LoadAll(*audio, DestroyToken());
}

/// The sound of deleted pieces, as the player has chosen it.
void PuzzleManager::SwitchTone()
{
    const auto& settings = userData->SettingInfo;
    ToneId tone = settings ? static_cast<ToneId>(settings->SettingPuzzleInfo->PieceEraseSound) : ToneId{1};
    // The scene's choice beats the player's, and tone 1 serves when there are no settings. With 3
    // in the settings, a scene value of 5 gives 5, 0 gives 0 and -1 leaves 3.
    if (Pack().ToneId >= 0)
        tone = static_cast<ToneId>(Pack().ToneId);
    const MstToneInfo* record = table->MstToneInfoTable->TryFindByToneId(tone);
    play->session->sounds->SwitchTone(record ? record->SelectorLabelName : "");
}

Task<> PuzzleManager::LoadBackground()
{
    std::string name = GetStageBackgroundName();
    // A stage may name no background; the default then takes its place. If the picture itself
    // can't be had, both images keep the sprite they already have.
    if (name.empty())
        name = DefaultBackground;
    if (const auto picture = co_await ResourceManager::LoadAsync<engine::Sprite>(name, DestroyToken())) {
        backgroundImage->SetSprite(picture);
        backgroundFlare->SetSprite(picture);
    }
    dimmer->SetActive(IsPieceDarkMode());
}

// Gives the play its PuzzleScreen and passes on the player's choices about skills. ShowPlay calls
// it before Start, because handlers there use play->screen. Without settings, the fields keep
// their initial values.
void PuzzleManager::ShowSkills()
{
    screenAnimationController->Init(play.Get(), puzzleHud.Get());
    const auto screen = engine::New<PuzzleScreen>(&*audio, screenAnimationController.Get(), puzzleHud.Get(),
                                                  puppetCharacter.Get());
    play->screen = screen;
    play->combo->isTutorial = PuzzleCategory == k7n::Puzzle::PuzzleCategory::Tutorial;
    if (const auto& settings = userData->SettingInfo) {
        const SettingPuzzleInfo& puzzle = *settings->SettingPuzzleInfo;
        play->spSkill->isAutoActivation = puzzle.IsSpSkillAutoActivation;
        play->spSkill->isCutInOnce = puzzle.IsSpSkillCutInOnce;
        screen->vibratesWhenFull = puzzle.IsSpSkillGaugeFilledVibration;
        screen->showsHighScore = puzzle.IsVisibleHighScoreDirection;
    }
}

/// From here on the play has a screen.
void PuzzleManager::ShowPlay()
{
    PuzzleSprites sprites;
    sprites.Take();
    const Container::Use use(GetScene()->GetContainer());
    const auto view = engine::New<BoardView>(
        play.Get(), sprites, BoardView::Layers{layers[0], layers[1], layers[2], layers[3]}, particles.Get());
    boardView = view.Get();
    play->board->view = view;
    boardView->counterTexts = counterTexts;
    // The panel's position is converted into the local space of the particles' node. A piece that
    // isn't among the targets gives no position.
    boardView->findTarget = Bind(this, [this](PieceId id) -> std::optional<Vec2> {
        const auto place = targetPanel->GetTargetPos(id);
        return place ? std::optional(particles->GetNode().ToLocal(*place)) : std::nullopt;
    });
    boardView->targetReached.Add(Bind(targetPanel, &TargetPanel::OnArrived));
    ShowSkills();

    // These handlers are added before Start, so that nothing the play reports while starting is
    // lost.
    play->finished.Add(Bind(this, &PuzzleManager::FinishPuzzle));
    play->failed.Add(Bind(this, [this](GameOverType type) { Guard(FailPuzzle(type)).Forget(); }));
    play->story.Add(Bind(this, [this](int number) { storyPuzzleController->Play(*play, number).Forget(); }));
    play->score->OnReachedHighScore.Add(Bind(this, [this] { play->screen->PlayHighScoreAnimation(); }));
    const auto& settings = userData->SettingInfo;
    // Vibration is on unless the player has switched it off, so missing settings also subscribe.
    // The choice is read once, here, and a later change doesn't reach this play.
    if (!settings || settings->SettingPuzzleInfo->IsTargetAchievedVibration)
        play->score->targetReached.Add(Bind(
            this, [this](int) { Scope()->Resolve<IVibrationUtil>().PlayPuzzleTargetVibration().Forget(); }));
    // Where the last chapter comes back again and again, the last target is the end.
    play->score->completeCallback.Add(Bind(this, [this] {
        play->screen->PlayVoiceAndAnimation(PuzzleVoiceType::Target);
        // The loop flag of the first phase speaks for the stage. Without it, reaching the last
        // target only brings the voice and animation, and the end is left to the finished event.
        if (StageInfo().phaseList[0]->chapterInfo->loop)
            Guard(CompletePuzzle(true)).Forget();
    }));
    tutorialPuzzleController->Init(play.Get());
    play->Start();
    puzzleMenuController->Init(play.Get(), PuzzleCategory == k7n::Puzzle::PuzzleCategory::Tutorial,
                               IsCoinStage);

    // The sprites are captured by copy because the handler lives on in boardChanged after this
    // method has returned.
    const auto showBoard = [this, sprites](const StageMap& map) {
        stageController->SetStage(map, sprites, IsPieceDarkMode());
        seekBarView->SetUp(play.Get(), map);
    };
    // The first board is shown by hand, as the handler is added only afterwards; later boards come
    // through the event.
    showBoard(play->MapOfPhase(0));
    play->boardChanged.Add(Bind(this, showBoard));
    scorePanel->Init(play.Get());
    targetPanel->Init(play.Get());
    sessionBar->Init(play.Get());
    if (IsCoinStage)
        coinStageUIAdjuster->AdjustUI(play.Get());
    // Comes after the stage and the score panel have been set up, since the HUD is given both.
    puzzleHud->Init(play.Get(), &stageController->GetNode(), scorePanel.Get(), *table);
}

} // namespace k7n::Puzzle
