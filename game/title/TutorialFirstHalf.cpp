/*
 * Leads a new player through the first half of the tutorial as a chain of steps whose progress is
 * saved as flags. ResumeFirstHalfTutorialProcess picks the next step from those flags; a story or
 * the puzzle then ends in EndStep, which reports to the game server, saves the flag and resumes
 * the chain. The report comes before the save, so a refused step stays open and is offered again.
 * The last step sends the saved names and character to the server. Missing files are fetched in
 * the background meanwhile, and the lists of what the stories need are built at the end.
 */
#include "client/assets/DownLoadUtil.h"
#include "client/assets/FileAssetListManager.h"
#include "client/assets/Resources.h"
#include "client/frame/ErrorManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/packs/Plays.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/Stories.h"
#include "client/net/AccountUtil.h"
#include "client/user/UserData.h"
#include "game/title/TutorialUtil.h"
#include "schema/Constants.h"
#include "schema/ITable.h"
#include "schema/master/Home.h"
#include "schema/messages/Friends.h"

#include <algorithm>
#include <array>

namespace k7n {

using enum TutorialProgress;
using Code = TutorialProgressCode;

namespace {

constexpr std::string_view TitleScene = "TitleScene";
constexpr std::string_view PuzzleTutorial_FileName = "prologue_stage";
constexpr std::string_view PrologueB_FileName = "prologue_b.k7nscript";
constexpr std::string_view PrologueC_FileName = "prologue_c.k7nscript";
constexpr std::string_view PrologueD_FileName = "prologue_d.k7nscript";
constexpr std::string_view SpinTutorial_FileName = "spin_introduction.k7nscript";
constexpr std::string_view soundExtension = ".acb";
constexpr std::string_view bgmExtension = ".awb";

// Leads the tutorial team when the saved character has no entry in SelectSrDictionary.
constexpr auto CardOfUnknownCharacter = CharacterCardId{22};
constexpr auto FirstSupportCard = CharacterCardId{46};

} // namespace

/// What comes next once a step is done.
struct TutorialUtil::FirstHalfStep
{
    // The flags that must be set for this row to match; next is then the step that follows them.
    TutorialProgress done;
    void (TutorialUtil::*next)(Action onCancel);
};

/// The latest first: steps may be done already that an earlier player of this device has gone through.
std::span<const TutorialUtil::FirstHalfStep> TutorialUtil::FirstHalfSteps()
{
    // The first match wins. With PrologueB saved but not FirstPuzzleTutorial, the first three rows
    // fail and the fourth starts the puzzle. The row with None has to stay last: it catches a
    // player who has done none of these steps, and further up it would hide the rows below it.
    static constexpr std::array steps{FirstHalfStep{OpeningMovie, &TutorialUtil::InitialDataSet},
                                      FirstHalfStep{PrologueC, &TutorialUtil::PlayOpeningMovie},
                                      FirstHalfStep{FirstPuzzleTutorial, &TutorialUtil::PlayPrologueC},
                                      FirstHalfStep{PrologueB, &TutorialUtil::PlayPuzzleTutorial},
                                      FirstHalfStep{None, &TutorialUtil::PlayPrologueB}};
    return steps;
}

Task<bool> TutorialUtil::SetPlayerName(std::string userName, std::string heroinName)
{
    // Nothing is saved when the report fails, so the caller can simply let the player try again.
    if (!co_await accountUtil->ReportTutorial(Code::ProfileConfirmationWindow))
        co_return false;
    Update([&](TutorialProgressData& data) {
        data.userName = userName;
        data.heroinName = heroinName;
        // The flag is added to those already there; a plain assignment would lose the steps done
        // before.
        data.tutorialProgress = data.tutorialProgress | UserCreate;
    });
    co_return true;
}

Task<bool> TutorialUtil::SetCharacterId(CharacterId characterId)
{
    if (!co_await accountUtil->ReportTutorial(Code::SelectAndReceiveSRCard))
        co_return false;
    // The character and its flag are written in one update, so that SrCardSelect isn't saved
    // without the choice it stands for. GetTutorialTeamPuzzleInfo and SendInitialData read the
    // choice back later.
    Update([&](TutorialProgressData& data) {
        data.selectCharacterId = characterId;
        data.tutorialProgress = data.tutorialProgress | SrCardSelect;
    });
    co_return true;
}

ITutorialUtil::PlayerNames TutorialUtil::GetPlayerNames()
{
    TutorialProgressData data = LoadTutorialProgressData();
    return {std::move(data.userName), std::move(data.heroinName)};
}

Task<> TutorialUtil::ResumeSrCardSelect(Action onCancel)
{
    if (co_await ResumeBackgroundDownload())
        sceneLoaderManager->OpenScene("TutorialHomeScene", LoadSceneMode::Single);
    else if (onCancel)
        onCancel();
}

Task<> TutorialUtil::ResumeFirstHalfTutorialProcess(Action onCancel)
{
    // Each step passes here again through EndStep, so a download that broke off during one step is
    // taken up before the next.
    if (!co_await ResumeBackgroundDownload()) {
        if (onCancel)
            onCancel();
        co_return;
    }
    const TutorialProgress done = GetTutorialProgressData();
    // The result is used without a check for the end, so the table needs a row that matches
    // whatever the progress is.
    const auto step =
        std::ranges::find_if(FirstHalfSteps(), [done](const auto& s) { return HasAll(done, s.done); });
    (this->*step->next)(std::move(onCancel));
}

// Goes straight to the sending of the initial data without looking at the progress, so names and
// character have to be saved by then.
void TutorialUtil::SkipTutorial(Action onCancel)
{
    InitialDataSet(std::move(onCancel));
}

// The files that the first download left out come while the tutorial is played.

/// False when the player declined, or there is no list of files: what follows can't be played then.
Task<bool> TutorialUtil::ResumeBackgroundDownload()
{
    // A download under way counts as agreed to: the player isn't asked again at each step, and the
    // same files aren't requested twice.
    if (backgroundDownloadIsRunning)
        co_return true;
    const Own<FileAssetList> catalogue = co_await FileAssetListManager::GetFileAssetList(false);
    if (!catalogue) {
        co_await errorManager->ShowError(
            std::make_exception_ptr(std::runtime_error("there is no file catalogue")));
        co_return false;
    }
    const auto& missing = catalogue->GetDownloadFiles();
    // Copied, because the catalogue is released when this method returns, while the download still
    // needs its list.
    std::vector<FileAssetList::Info> files(missing.begin(), missing.end());
    if (files.empty())
        co_return true;
    if (!co_await errorManager->ShowDownloadWin(DownloadSize(files), {}, {}, true))
        co_return false;
    // Not awaited: true means that the download has been started, not that the files are there.
    DownloadInBackground(std::move(files)).Forget();
    co_return true;
}

Task<> TutorialUtil::DownloadInBackground(std::vector<FileAssetList::Info> files)
{
    // Stands for as long as the download runs. A caught exception also leads to the line that
    // clears it; if it stayed set, ResumeBackgroundDownload would never look for missing files
    // again.
    backgroundDownloadIsRunning = true;
    try {
        co_await DownLoadUtil::DownloadTutorial(std::move(files), true, {});
    } catch (const std::exception& e) {
        // Whoever enters the road again is asked for what is still missing.
        engine::LogWarning(std::string("the background download has ended early: ") + e.what());
    }
    backgroundDownloadIsRunning = false;
}

// Stories

void TutorialUtil::PlayPrologueB(Action)
{
    // The cancel action isn't needed: a story that can't be completed is handled by EndStep, which
    // goes to GiveUpStep.
    PlayStory(PrologueB_FileName, PrologueB, Code::ProloguePartB);
}

void TutorialUtil::PlayPrologueC(Action)
{
    sceneLoaderManager->OpenTargetSceneWithAdditiveTransition(
        Bind(this, [this] { PlayStory(PrologueC_FileName, PrologueC, Code::ProloguePartC); }));
}

// This step has no row in FirstHalfSteps, so it isn't reached by resuming; EndStep treats it apart
// and opens the home scene after it.
void TutorialUtil::PlayPrologueD()
{
    PlayStory(PrologueD_FileName, PrologueD, Code::ProloguePartD);
}

void TutorialUtil::PlayStory(std::string_view fileName, TutorialProgress step, Code code)
{
    // Progress is written only from this callback. If it doesn't run, the flag stays unset and the
    // next resume chooses the same story.
    storyUtil->PlayStory(std::string(fileName), true,
                         Bind(this, [this, step, code] { EndStep(step, code).Forget(); }),
                         TutorialStoryType::PrologueTutorial);
}

/// A step counts once the game server has heard of it.
Task<> TutorialUtil::EndStep(TutorialProgress step, Code code)
{
    if (!co_await accountUtil->ReportTutorial(code))
        co_return co_await GiveUpStep();
    // Has to come before the resume below, which reads the saved flags: without it the step just
    // finished would be chosen again. Once PrologueB is saved, for example, the resume goes on to
    // the puzzle.
    SaveTutorialProgress(step);
    if (step == PrologueD)
        sceneLoaderManager->OpenScene("HomeScene", LoadSceneMode::Single);
    else
        co_await ResumeFirstHalfTutorialProcess(Bind(this, [this] { ReturnToTitle(); }));
}

/// The next tap at the title screen leads to this step again. First the player reads what has gone wrong.
Task<> TutorialUtil::GiveUpStep()
{
    co_await errorManager->WaitForAnswers();
    // The title may be on screen again by the time the errors are answered; it isn't loaded a
    // second time then.
    if (HistoryManager::IsStaying() && HistoryManager::GetActualSingleSceneName() != TitleScene)
        ReturnToTitle();
}

void TutorialUtil::ReturnToTitle()
{
    sceneLoaderManager->OpenScene(std::string(TitleScene), LoadSceneMode::Single);
}

void TutorialUtil::PlaySpinTutorialStory()
{
    gameManager->SetShortDownLoadTypeBySceneLoad(ShortDownLoadType::SpinTopTransition);
    storyUtil->PlayStory(std::string(SpinTutorial_FileName), true,
                         Bind(this, [this] { sceneLoaderManager->OpenSpinTopScene(); }),
                         TutorialStoryType::SpinTutorial);
}

// The first puzzle

void TutorialUtil::PlayPuzzleTutorial(Action onCancel)
{
    // Nobody waits for the task, so onCancel is the caller's only word that the stage couldn't be
    // found.
    OpenPuzzle(std::move(onCancel)).Forget();
}

Task<> TutorialUtil::OpenPuzzle(Action onCancel)
{
    auto stage = co_await stageUtil->GetStageInfo(std::string(PuzzleTutorial_FileName), {});
    // The stage is looked up by its file name first, and by map 1, stage 1 of type A only if that
    // finds nothing.
    if (!stage)
        stage = co_await stageUtil->GetStageInfo(PuzzleMapId{1}, PuzzleStageNo{1}, PuzzleType::A, {});
    // From here on onCancel isn't used any more: a failure after the puzzle is handled by EndStep.
    if (!stage) {
        co_await errorManager->ShowError(
            std::make_exception_ptr(std::runtime_error("the first stage is missing")));
        if (onCancel)
            onCancel();
        co_return;
    }
    const TeamPuzzleInfo cards = GetTutorialTeamPuzzleInfo();
    auto stageData = engine::New<TutorialPuzzleStageData>();
    stageData->StageInfo = stage;

    Puzzle::PuzzleSceneDataPack pack;
    pack.PuzzleStagePartyData = TeamSetting::PuzzleTeamData{.TeamLeader = cards.TeamLeader,
                                                            .TeamMember1 = cards.TeamMember1,
                                                            .TeamMember2 = cards.TeamMember2,
                                                            .TeamMember3 = cards.TeamMember3};
    pack.SupportCardData = engine::New<SupportCardData>(FirstSupportCard);
    pack.stageData = stageData;
    // Leaving the puzzle is what ends the step, in the same way as the callback of a story does.
    pack.leavePuzzleSceneActionWithoutClearAnimation =
        Bind(this, [this] { EndStep(FirstPuzzleTutorial, Code::TutorialPuzzle).Forget(); });
    // The pack is captured by value, since this coroutine, and its local pack with it, may be gone
    // when the transition calls back.
    sceneLoaderManager->OpenTargetSceneWithAdditiveTransition(
        Bind(this, [this, pack] { sceneLoaderManager->OpenPuzzleScene(pack); }));
}

// Builds the team from the saved choice: the chosen character's SR card leads, and the three
// members are the same for everyone.
TeamPuzzleInfo TutorialUtil::GetTutorialTeamPuzzleInfo()
{
    const CharacterId character = LoadTutorialProgressData().selectCharacterId;
    // May be empty for a player without a team for this character. The name then falls back to a
    // fixed one, and front() isn't touched.
    const auto teams = userData->UserTeamPuzzleTable->FindByCharacterId(character);
    // The binding takes exactly three cards; another number in InitialCharacterCards won't compile
    // here.
    const auto& [first, second, third] = InitialDataConstants::InitialCharacterCards;
    return {.CharacterId = character,
            .TeamNo = 1,
            .TeamName = teams.empty() ? "チーム名1" : teams.front()->TeamName,
            .TeamLeader =
                InitialDataConstants::SelectSrDictionary.Find(character).value_or(CardOfUnknownCharacter),
            .TeamMember1 = first,
            .TeamMember2 = second,
            .TeamMember3 = third};
}

// The end of the first half

void TutorialUtil::PlayOpeningMovie(Action)
{
    // No flag is saved here, unlike after a story, so this method alone doesn't move the chain on
    // to InitialDataSet.
    sceneLoaderManager->OpenTitleMovieScene(std::string(TitleScene), true);
}

void TutorialUtil::InitialDataSet(Action onCancel)
{
    SendInitialData(std::move(onCancel)).Forget();
}

// Sends what the earlier steps have saved. Only after the server's yes is the tutorial marked as
// initialized; after a no, the saved data stay as they are and can be sent again. The caller's
// onCancel takes precedence then, and GiveUpStep steps in only where none was given.
Task<> TutorialUtil::SendInitialData(Action onCancel)
{
    const TutorialProgressData data = LoadTutorialProgressData();
    if (co_await accountUtil->SetInitialData(data.userName, data.heroinName, data.selectCharacterId)) {
        SetInitializeTutorialClear();
        ReturnToTitle();
    } else if (onCancel) {
        onCancel();
    } else {
        co_await GiveUpStep();
    }
}

// What the first download has to bring for the stories

std::vector<std::string> TutorialUtil::GetResourceFileNames(const StoryResources& resources,
                                                            const ITable& table)
{
    // Put in for every script, whatever its resources say, as "story_se.acb".
    std::vector<std::string> names{"story_se" + std::string(soundExtension)};
    std::vector<std::string> images = resources.Image;
    // Portraits stand among the models, but they are pictures.
    constexpr std::string_view Portrait = "po_";
    for (const std::string& model : resources.Puppet) {
        // A model "po_abc" goes to the images as "abc"; a model "abc" keeps its name and place
        // among the models.
        if (model.starts_with(Portrait))
            images.push_back(model.substr(Portrait.size()));
        else
            names.push_back(model);
    }
    // Each piece of music needs two files: "song" gives "song.acb" in the first round and
    // "song.awb" in the second.
    for (const std::string_view extension : {soundExtension, bgmExtension}) {
        for (const std::string& music : resources.BGM)
            names.push_back(music + std::string(extension));
    }
    names.insert(names.end(), images.begin(), images.end());
    names.insert(names.end(), resources.Effect.begin(), resources.Effect.end());
    // Runs over the script's own images, not the longer local list, so portraits aren't looked up
    // as backgrounds. A background with a lighting file brings that file along; an image without a
    // table row adds nothing.
    for (const std::string& image : resources.Image) {
        const auto* backgrounds = table.MstBackgroundDetailTable.Data();
        const auto* background =
            backgrounds ? backgrounds->TryFindByBackgroundDetailFileName(image) : nullptr;
        if (background && !background->LightingFileName.empty())
            names.emplace_back(background->LightingFileName);
    }
    return names;
}

Task<std::vector<std::string>> TutorialUtil::GetTutorialScriptResourceFileList()
{
    std::vector<std::string> names;
    const Own<FileAssetList> catalogue = co_await FileAssetListManager::GetFileAssetList(false);
    for (const std::string_view script : {PrologueB_FileName, PrologueC_FileName}) {
        // Without a catalogue the result is an empty list, and a script that the catalogue doesn't
        // know is passed over. One that is listed but can't be loaded throws instead, so the
        // caller doesn't take a shortened list for a full one.
        if (!catalogue || !catalogue->GetFileInfo(script))
            continue;
        const auto file = co_await ResourceManager::LoadAsync<ScriptResource>(std::string(script));
        if (!file || !file->ScriptData)
            throw std::runtime_error("the script " + std::string(script) + " can't be had");
        const auto more = GetResourceFileNames(storyUtil->GetResourceList(*file->ScriptData), *table);
        // Duplicates stay in: with both scripts, "story_se.acb" is there twice.
        names.insert(names.end(), more.begin(), more.end());
    }
    co_return names;
}

} // namespace k7n
